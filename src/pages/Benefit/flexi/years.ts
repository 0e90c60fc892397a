import { flagOf, list, shape, textOf } from '@/core/values/replies';

/** Reads the years that a statement offers, and the one to begin with: the one that is marked, else the last. */
export function yearsOf(value: string, text: string) {
  const read = list(shape({ [value]: textOf, [text]: textOf, isDefault: flagOf }));
  return (sent: unknown) => {
    const years = read(sent);
    return {
      choices: years.map(year => ({ value: textOf(year[value]), text: textOf(year[text]) })),
      usual: textOf((years.find(year => year.isDefault) ?? years.at(-1))?.[value]),
    };
  };
}
export type Years = ReturnType<ReturnType<typeof yearsOf>>;
