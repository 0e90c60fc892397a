import { textOf } from '@/core/values/replies';

/** A document's title as the name of its file: "Form 50/2567" is no path. */
export const documentName = (title: unknown) => textOf(title).replace(/[/\\]/g, '_');
