import { asItCame, type Sent } from '@/core/values/replies';

/** What a group's next page is asked for with, as it came. A reply leaves out what stays. */
export const pageMembers = {
  GroupCode: asItCame<Sent<string>>,
  PageIndex: asItCame<Sent<number>>,
  PageSize: asItCame<Sent<number>>,
  LastEmployeeID: asItCame<Sent<string>>,
  IsNextPageEnable: asItCame<Sent<boolean>>,
};

/** How the page that a group has last asked for stands. */
export type Paging = 'idle' | 'loading' | 'failed';

/** What a page says about its group. A member that it leaves out changes nothing there. */
export const broughtBy = <Page extends object>(page: Page, ...members: (keyof Page)[]): Partial<Page> =>
  Object.fromEntries(members.filter(name => page[name] != null).map(name => [name, page[name]])) as Partial<Page>;

/** Loads a page of a group, one at a time. One that is no longer wanted has not failed. */
export async function loadPage(group: { paging: Paging }, load: () => Promise<void>, signal?: AbortSignal) {
  if (group.paging === 'loading') return;
  group.paging = 'loading';
  try {
    await load();
    group.paging = 'idle';
  } catch {
    group.paging = signal?.aborted ? 'idle' : 'failed';
  }
}
