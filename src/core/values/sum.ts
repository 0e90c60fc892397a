/** Without the dust that adding decimals leaves. */
export const sum = (amounts: readonly number[]) =>
  Number(amounts.reduce((total, amount) => total + amount, 0).toFixed(8));
