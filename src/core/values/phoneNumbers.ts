/** A mobile number as it is dialled from abroad; other texts stay as they are. */
export function formatPhoneNumber(text: string | null | undefined): string {
  return (text ?? '').replace(/^.(..)(...)(....)$/, '+66 $1 $2 $3');
}

/** The same for a landline, which may name an extension. */
export function formatTelephoneNumber(text: string | null | undefined): string {
  const number = (text ?? '').replace(/\s/g, '');
  return number.replace(
    /^.(.)(...)(....)(?:$|ext\.(.*)$)/,
    (_, area, first, last, extension) => `+66 ${area} ${first} ${last}${extension ? ` ext. ${extension}` : ''}`,
  );
}

/** A long dash joins two numbers as well as the parts of one: only where it runs on is it taken for a hyphen. */
const firstNumber = /\+?\d(?:[\d\s().-]|[‒–—](?=\d{3}))*/;
/** Dialled from abroad, the zero in front of the area goes, but in Italy. */
const zeroWithin = /^((?:\+|00)\s*(?!39)\d[\d\s.-]*)\(0\)/;

/** What a phone dials for the first number of a text, without an extension or a second number behind it. */
export function dialled(text: string): string {
  const number = firstNumber.exec(text)?.[0] ?? '';
  return number.replace(zeroWithin, '$1').replace(/[^\d+]/g, '');
}
