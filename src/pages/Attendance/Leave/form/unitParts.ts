interface UnitPart {
  amount: string;
  name: string;
}

/**
 * The amount of leave as the back office words it: "2 days and 4 hours". Its middle word only joins the two, and of
 * "2 days and 0 hours" the second says nothing. Any other wording stands as it came.
 */
export function unitParts(text: string): UnitPart[] {
  const words = text.split(' ');
  if (words.length !== 2 && words.length !== 5) return text ? [{ amount: '', name: text }] : [];
  const [days = '', dayName = '', , hours = '', hourName = ''] = words;
  const parts = [
    { amount: days, name: dayName },
    { amount: hours, name: hourName },
  ].filter(({ amount, name }) => amount || name);
  const telling = parts.filter(({ amount }) => Number(amount) !== 0);
  return telling.length ? telling : parts.slice(0, 1);
}
