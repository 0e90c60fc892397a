/** A variance with its sign: a plus in front of what is above zero. */
export function plusOrMinus(value: string | number | null | undefined): string {
  if (!value) return '';
  return Number(String(value).replace(/[^\d.-]/g, '')) > 0 ? `+${value}` : String(value);
}
