import { setServerTexts } from '@/texts';
import { RequestFailure, post, type PostOptions } from './backOffice';
import { listOf, textOf, type Present, type Sent } from '../values/replies';
import { resourceKeyParams } from './serverTextKeys';

interface ResourceItem {
  SC31_ResourceKey: string;
  Languages?: { SC31_CultureName: string; SC31_Description: string }[] | null;
}

let latest = 0;
/** The last request brought no answer. */
let isMissing = false;

/**
 * Fetches the company's own wording in all its languages. Screens that add keys to `resourceKeyParams` ask again.
 * A failed request leaves the texts as they are.
 */
export async function getResourceKey(options: PostOptions = { timeout: 10_000 }): Promise<void> {
  const asked = ++latest;
  const form = new FormData();
  form.append('ResourceKeyParam', JSON.stringify(resourceKeyParams));
  const reply = await post<Sent<ResourceItem[]>>('Handler/GetResourceKey.ashx', form, options).catch(
    // A reply that cannot be read is one without texts.
    failure => (failure instanceof RequestFailure && failure.kind === 'reply' ? null : undefined),
  );
  if (asked !== latest) return;
  isMissing = reply === undefined;
  if (reply === undefined) return;
  const wordings = (item: Present<ResourceItem>) =>
    new Map(listOf(item.Languages).map(text => [textOf(text.SC31_CultureName), textOf(text.SC31_Description)]));
  setServerTexts(new Map(listOf(reply).map(item => [textOf(item.SC31_ResourceKey), wordings(item)])));
}

/** Fetches the texts that a slow line has kept from the start: after the sign-in nobody waits for them. */
export async function fetchMissingTexts(): Promise<void> {
  if (isMissing) await getResourceKey({ aside: true });
}
