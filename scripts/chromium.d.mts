/**
 * Tells TypeScript callers what the browser search gives them.
 */
export function findChromium(): string | undefined;
export const howToGetChromium: string;
