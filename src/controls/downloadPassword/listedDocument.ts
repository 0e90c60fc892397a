import { textOf, type Present } from '@/core/values/replies';
import { downloadDocuments, type GuardedDocument } from './protection';
import { fileRenderAddress } from './staticReport';

/** A finished document, as a reply lists it together with all that fetches it. */
export interface ListedDocument {
  /** Its title, and the name of its file. */
  Desc: string;
  SubType: string;
  SubGroup: string;
  Code: string;
  Extra2: string;
  Index: string;
  UsePIN: boolean;
  PIN: string;
}

/** A document's title as the name of its file: "Form 50/2567" is no path. */
export const titleAsName = (title: unknown) => textOf(title).replace(/[/\\]/g, '_');

export function downloadListed(
  { Index, SubType, SubGroup, Code, Extra2, UsePIN, PIN, Desc }: Present<ListedDocument>,
  HshNavigator: string | null | undefined,
  guard: Pick<GuardedDocument, 'owner' | 'isProtected'>,
): Promise<boolean> {
  const item = { SubType, GroupSubCode: SubGroup, ItemCode: Code, Extra2 };
  const address = fileRenderAddress({ Index, HshNavigator }, item);
  return downloadDocuments({ UsePIN, PIN, ...guard }, [{ address, name: titleAsName(Desc) }]);
}
