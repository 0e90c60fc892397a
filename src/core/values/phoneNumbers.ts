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
