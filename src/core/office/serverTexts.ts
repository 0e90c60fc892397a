import { setServerTexts } from '@/texts';
import { post } from './backOffice';
import { resourceKeyParams } from './serverTextKeys';

interface ResourceItem {
  SC31_ResourceKey: string;
  Languages?: { SC31_CultureName: string; SC31_Description: string }[] | null;
}

let latest = 0;

/**
 * Fetches the company's own wording in all its languages. Screens that add keys to `resourceKeyParams` ask again.
 * A failed request leaves the texts as they are.
 */
export async function getResourceKey(): Promise<void> {
  const asked = ++latest;
  const form = new FormData();
  form.append('ResourceKeyParam', JSON.stringify(resourceKeyParams));
  const reply = await post<unknown>('Handler/GetResourceKey.ashx', form, { timeout: 10_000 }).catch(() => undefined);
  if (reply === undefined || asked !== latest) return;
  const items = Array.isArray(reply) ? (reply as ResourceItem[]) : [];
  setServerTexts(
    new Map(
      items.map(item => [
        item.SC31_ResourceKey,
        new Map(item.Languages?.map(language => [language.SC31_CultureName, language.SC31_Description])),
      ]),
    ),
  );
}
