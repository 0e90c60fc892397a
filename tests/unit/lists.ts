import { goto, visitParams } from '@/core/screens/navigation';
import type { StateName, StateParams } from '@/core/screens/states';
import { storeMenuHierarchy } from '@/shell/menus';
import { visit } from './screens';

/** Enters a request list by way of the hub, and returns its controller and what ends the visit. */
export async function openList<List extends object>(
  name: StateName,
  controller: (params: StateParams) => List,
  ESSType?: string,
) {
  storeMenuHierarchy(null);
  await goto('goTabMenu.goHome');
  await goto('goTabMenu.listnotification');
  await goto(name, { params: { ...(ESSType && { ESSType }), menuDescription: 'Title', subMenuDescription: 'Group' } });
  return visitList(controller);
}

/** The list on the screen, as its page would have it. */
export function visitList<List extends object>(controller: (params: StateParams) => List) {
  const list = visit(() => controller(visitParams()));
  return { list, leave: list.leave };
}
