/**
 * Listens for what is typed while a keyboard still composes the word, as Android's do with every word: `v-model` alone
 * takes it only once the word has ended, and until then a button that waits for a text stays grey.
 */
export function whileComposing(take: (text: string) => void): (event: Event) => void {
  return event => {
    if ((event as InputEvent).isComposing) take((event.target as HTMLInputElement).value);
  };
}
