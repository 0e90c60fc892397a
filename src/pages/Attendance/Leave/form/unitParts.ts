interface UnitPart {
  amount: string;
  name: string;
}

/**
 * The amount of leave as the back office words it: "2 days and 4 hours". Its middle word only joins the two, and of
 * "2 days and 0 hours" the second says nothing.
 */
export function unitParts(text: string): UnitPart[] {
  const [days = '', dayName = '', , hours = '', hourName = ''] = text.split(' ');
  const parts = [
    { amount: days, name: dayName },
    { amount: hours, name: hourName },
  ].filter(({ amount, name }) => amount || name);
  const telling = parts.filter(({ amount }) => Number(amount) !== 0);
  return telling.length ? telling : parts.slice(0, 1);
}
