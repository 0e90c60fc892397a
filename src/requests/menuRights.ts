import { AppRoot } from '@/AppRoot';
import { getAccessRight, getMenuDescription } from '@/core/known/accessRights';
import { findMenuAccess } from '@/core/known/menuAccess';
import { flagOf } from '@/core/values/replies';
import { replaceTagbr } from '@/core/values/typedText';
import '@/core/known/user';

const menus = () => AppRoot.SecurityDetail?.MenuAccess;

/** The title of the screen that a menu opens; empty when the user lacks the menu. */
export const menuTitle = (menuCode: string) => replaceTagbr(getMenuDescription(menus(), menuCode));

/** What the menu lets the user do, with the captions of the buttons. */
export const menuRights = (menuCode: string) => getAccessRight(findMenuAccess(menus(), menuCode)?.ModeAccess);

export const hasMenu = (menuCode: string) => findMenuAccess(menus(), menuCode) !== undefined;

/** Whether the menu lets the user act for other employees. */
export const showsEmployee = (menuCode: string) => flagOf(findMenuAccess(menus(), menuCode)?.DisplayEmployeeID);
