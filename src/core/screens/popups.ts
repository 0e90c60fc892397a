import { shallowReactive } from 'vue';

export interface Popup {
  /** Pickers and sheets go with their screen; messages and dialogs stay until they are read. */
  kind: 'sheet' | 'dialog';
  /** Stands above the others, also above those that open later. */
  isAbove?: boolean;
  /** Closes it without a choice, as Back does. */
  close(): void;
}

/** Everything open above the screen, oldest first. */
export const openPopups = shallowReactive<Popup[]>([]);

/** Registers an open popup and returns the function that takes it off again. */
export function registerPopup(popup: Popup): () => void {
  openPopups.push(popup);
  return () => {
    const index = openPopups.indexOf(popup);
    if (index >= 0) openPopups.splice(index, 1);
  };
}

/** Back closes what was opened last, and before it what stands above that. */
export function closeTopPopup(): boolean {
  const top = openPopups.findLast(popup => popup.isAbove) ?? openPopups.at(-1);
  top?.close();
  return !!top;
}

export function closePopups(kind?: Popup['kind']): boolean {
  const closing = openPopups.filter(popup => !kind || popup.kind === kind).reverse();
  for (const popup of closing) popup.close();
  return closing.length > 0;
}
