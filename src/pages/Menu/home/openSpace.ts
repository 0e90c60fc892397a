import { post } from '@/core/office/backOffice';
import { millisecondsNow, withAppVersion } from '@/core/office/commonFields';
import { flagOf, listOf, textOf, type Sent } from '@/core/values/replies';
import type { Pictured } from '@/shell/linkPicture';
import type { LinkItem } from '@/shell/links';
import { useWidgetLoad } from './cache';

export interface OpenSpaceItem extends LinkItem, Pictured {
  Detail?: Sent<string>;
}

export interface OpenSpaceCategory {
  CategoryName: string;
  Items: OpenSpaceItem[];
}

/** Older back offices send the bare list of one category. */
type OpenSpaceReply = Sent<{ Category: OpenSpaceCategory[] } | OpenSpaceItem[]>;

/** A picture given by its address is the card's only one. */
const withPicture = (item: OpenSpaceItem): OpenSpaceItem =>
  flagOf(item.isImgURL) ? { ...item, PictureContent: null } : item;

async function askOpenSpace(signal: AbortSignal): Promise<OpenSpaceCategory[]> {
  const path = withAppVersion('K5/SysView/PortalHandler.ashx');
  const fields = { Date: millisecondsNow(), Mode: 'MB', Flag: 'P', CMD: 'OSP' };
  const reply = await post<OpenSpaceReply>(path, fields, { signal });
  const categories = Array.isArray(reply) ? [{ CategoryName: '', Items: reply }] : listOf(reply?.Category);
  return categories
    .map(({ CategoryName, Items }) => ({ CategoryName: textOf(CategoryName), Items: listOf(Items).map(withPicture) }))
    .filter(category => category.Items.length);
}

export const useOpenSpace = (isWanted: () => boolean) => useWidgetLoad('Openspace', isWanted, askOpenSpace);

/** How many cards a category shows at first, and how many more whenever the last of them is reached. */
export const step = 2;
