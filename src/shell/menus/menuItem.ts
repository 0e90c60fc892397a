import { textOf } from '@/core/values/replies';
import type { MenuAccessRecord, MenuDetail, MenuItem } from './types';

type Named = Pick<MenuAccessRecord, 'DescriptionL' | 'DescriptionI' | 'AbbreviateL' | 'AbbreviateI'>;

const description = (menu: Named, isLocal: boolean) => textOf(isLocal ? menu.DescriptionL : menu.DescriptionI);
const abbreviation = (menu: Named, isLocal: boolean) => textOf(isLocal ? menu.AbbreviateL : menu.AbbreviateI);

/** The menu's short name, or its whole one when the back office has no short one. */
export function menuName(menu: Named, isLocal: boolean): string {
  return (menu.AbbreviateI && abbreviation(menu, isLocal)) || description(menu, isLocal) || otherName(menu, !isLocal);
}

/** For a company that keeps its names in one language. */
const otherName = (menu: Named, isLocal: boolean) => abbreviation(menu, isLocal) || description(menu, isLocal);

/** A menu that the app knows nothing about can be granted, but neither shown nor opened. */
const unknown: MenuDetail = { icon: 'more', state: '', params: {}, level: 1, hiddenFromLandingPage: false };

/** Joins the user's record of a menu with what the menu opens. */
export function menuItem(record: MenuAccessRecord, detail: MenuDetail | null, isLocal: boolean): MenuItem {
  const { state, params } = detail ?? unknown;
  return {
    ...(detail ?? unknown),
    menuCode: textOf(record.MenuCode),
    description: description(record, isLocal) || description(record, !isLocal),
    abbreviate: menuName(record, isLocal),
    // Without a state the address alone could still open a browser.
    params: state
      ? {
          params: {
            ...params.params,
            url: textOf(record.URL),
            title: abbreviation(record, isLocal) || menuName(record, isLocal),
          },
        }
      : {},
  };
}
