/** What a function of another window's page answers. Only pages of the app's own origin have one for us. */
export async function answerOf(page: Window | null, name: string): Promise<unknown> {
  try {
    return await (page as unknown as Record<string, (() => unknown) | undefined> | null)?.[name]?.();
  } catch {
    return undefined;
  }
}
