/** A plain phone against this machine. */
export const slowness = 4;

export const median = times => times.toSorted((one, other) => one - other)[Math.floor(times.length / 2)];
export const ms = time => `${Math.round(time)} ms`;
