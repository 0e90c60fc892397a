export const cultures = { en: 'en-US', th: 'th-TH', ms: 'ms-MY', my: 'my-MM' } as const;

export type Wording = Partial<Record<keyof typeof cultures, string>>;

/**
 * The company's own wording by text key, where it differs from the app's or the app has none. Each file in `wordings/`
 * brings its own as its default export; two may word one key in different languages.
 */
export type Wordings = Record<string, Wording>;

const files = import.meta.glob<Wordings>('./wordings/*.ts', { import: 'default', eager: true });

export const wordings = new Map<string, Wording>();
for (const [key, wording] of Object.values(files).flatMap(file => Object.entries(file)))
  wordings.set(key, { ...wordings.get(key), ...wording });
