import { isOne, text } from '../values/text';

/** What a host page may define. All of it is read when needed, since its scripts come in any order. */
interface HostPage {
  document: { RootURL?: string; IsLocal?: unknown; CurrentOU?: string };
  Resource?: Record<string, string>;
  BeforeAutoComplete?(widget: object): void;
  ChangeAutoComplete?(widget: object): void;
  beforePopUpShow?(url: string, widget?: object): string;
  __doPostBack?(id: string, argument: string): void;
}

export const page = window as unknown as HostPage;

export const pageText = (key: string): string => text(page.Resource?.[key]);

export const isLocalLanguage = (): boolean => isOne(page.document.IsLocal);

export const underRoot = (path: string): string => text(page.document.RootURL) + path;

export function tellPage(name: 'BeforeAutoComplete' | 'ChangeAutoComplete', widget: object): void {
  try {
    page[name]?.(widget);
  } catch {
    // A fault in the page's script must not stop the field halfway.
  }
}
