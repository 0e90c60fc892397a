/** The step under a finger `offset` from the bar's left end; nothing left of it. */
export function levelAt(offset: number, width: number, steps: number, min = 0): number | null {
  if (offset <= 0) return null;
  return Math.min(Math.max(Math.ceil((offset * steps) / width), min), steps);
}

const light = (channel: number) => ((channel / 255 + 0.055) / 1.055) ** 2.4;

/** The colour in which a number can be read on a colour such as "#fca311". */
export function inkOn(color: string): string {
  const digits = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(color)?.[1];
  if (!digits) return '#fff';
  const size = digits.length / 3;
  const [red, green, blue] = [0, 1, 2].map(part =>
    parseInt(digits.slice(part * size, (part + 1) * size).padEnd(2, digits[part * size]), 16),
  );
  // Black and white read equally well at this luminance.
  return light(red!) * 0.2126 + light(green!) * 0.7152 + light(blue!) * 0.0722 > 0.179 ? '#000' : '#fff';
}
