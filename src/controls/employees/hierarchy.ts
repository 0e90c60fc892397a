import { computed, getCurrentScope, onScopeDispose, shallowRef, triggerRef } from 'vue';
import { AppRoot } from '@/AppRoot';
import { post, RequestFailure } from '@/core/office/backOffice';
import { showConnectionFailure } from '@/core/screens/connection';
import { keptForBack } from '@/core/screens/navigation';
import { list, shape, textOf, type Read } from '@/core/values/replies';
import '@/core/known/user';
import { localText, resourceText } from '@/texts';

/** An employee in the strip, or with `isAll` a whole team: its ids and codes are then joined by commas. */
export interface HierarchyNode {
  EmployeeID: string;
  EmployeeCode: string;
  EmployeeName: string;
  EmployeeImageCode: string;
  Children: HierarchyNode[];
  ParentNode?: HierarchyNode;
  /** Not of the team: a colleague whose deputy the user is. */
  IsDelegate?: boolean;
  isAll?: boolean;
}

const hierarchyItem = shape({
  EmployeeID: textOf,
  EmployeeCode: textOf,
  EmployeeName: textOf,
  EmployeeImageCode: textOf,
  HierarchyType: textOf,
});
const hierarchyReply = shape({ EmployeeHierarchy: list(hierarchyItem) });

const isOf = (type: string) => (item: Read<typeof hierarchyItem>) => item.HierarchyType.toUpperCase() === type;

function wholeTeam(children: HierarchyNode[], ParentNode: HierarchyNode): HierarchyNode {
  // The back office knows a list of codes by its comma.
  const joined = (codes: string[]) => codes.join(',') + (codes.length === 1 ? ',' : '');
  return {
    EmployeeID: children.map(child => child.EmployeeID).join(','),
    EmployeeCode: joined(children.map(child => child.EmployeeCode)),
    EmployeeName: resourceText('AllTeammate'),
    EmployeeImageCode: joined(children.map(child => child.EmployeeImageCode)),
    Children: [],
    ParentNode,
    isAll: true,
  };
}

function signedInEmployee(): HierarchyNode {
  return {
    EmployeeID: AppRoot.EmployeeID,
    EmployeeCode: AppRoot.EmployeeCode,
    EmployeeImageCode: textOf(AppRoot.SecurityDetail?.EmployeeImageCode),
    EmployeeName: localText(AppRoot.SecurityDetail, 'EmployeeName'),
    Children: [],
  };
}

export interface HierarchyOptions {
  /** The menu on whose behalf the team is asked for. */
  menuCode?: string;
  /** Offers the whole team as one choice. */
  withAll?: boolean;
}

/**
 * Whose data a screen shows: the user's own, or those of somebody below. A screen keys its loads on
 * `active.value.EmployeeID`, and hands the whole to `EmployeeStrip`, which draws it.
 */
export function useHierarchy({ menuCode = '', withAll = false }: HierarchyOptions = {}) {
  const { root, level, active } = keptForBack(`team ${menuCode}`, () => {
    const root = signedInEmployee();
    return {
      root,
      /** The employee whose team is shown. */
      level: shallowRef(root),
      active: shallowRef(root),
    };
  });
  /** Whom the back office is being asked about. */
  const pending = shallowRef<HierarchyNode | null>(null);
  let line = new AbortController();
  function abandon(): void {
    line.abort();
    pending.value = null;
  }

  async function loadChildren(parent: HierarchyNode): Promise<void> {
    abandon();
    const { signal } = (line = new AbortController());
    pending.value = parent;
    try {
      const fields = { Mode: 'GetMobileEmpsHierarchy', HR01_EmployeeID: parent.EmployeeID, MenuCode: menuCode };
      const reply = await post('K5/SysHandler/MobileEmpProfile.ashx', fields, { signal });
      const { EmployeeHierarchy: items } = hierarchyReply(reply);
      const isDelegate = isOf('DLG');
      // Only the user's own team is sorted, and holds no other kinds.
      const shown = parent === root ? [...items.filter(isOf('DIR')), ...items.filter(isDelegate)] : items;
      const children = shown.map((item): HierarchyNode => ({
        ...item,
        IsDelegate: isDelegate(item),
        Children: [],
        ParentNode: parent,
      }));
      parent.Children = withAll && children.length ? [wholeTeam(children, parent), ...children] : children;
    } finally {
      if (!signal.aborted) pending.value = null;
    }
  }

  /** Shows an employee's data, and the employee's team where there is one. */
  async function select(node: HierarchyNode): Promise<void> {
    if (node.EmployeeCode === active.value.EmployeeCode) {
      // A change of mind, unless it is his own team that is still to come.
      if (pending.value !== node) abandon();
      return;
    }
    if (node !== level.value && !node.isAll) {
      try {
        await loadChildren(node);
      } catch (failure) {
        if (!(failure instanceof RequestFailure && failure.kind === 'aborted')) void showConnectionFailure(failure);
        return;
      }
      if (node.Children.length) level.value = node;
    } else {
      abandon();
    }
    active.value = node;
  }

  function gotoParent(): void {
    const parent = level.value.ParentNode;
    if (!parent) return;
    abandon();
    level.value = active.value = parent;
  }

  /** Those of the loaded employees whose name, number or id holds the text. */
  function search(text: string): HierarchyNode[] {
    const wanted = text.trim().toLowerCase();
    const matches = (node: HierarchyNode) =>
      [node.EmployeeCode, node.EmployeeID, node.EmployeeName].some(value => value.toLowerCase().includes(wanted));
    const below = (node: HierarchyNode): HierarchyNode[] => [
      ...(!node.isAll && matches(node) ? [node] : []),
      ...node.Children.flatMap(below),
    ];
    return wanted ? below(root) : [];
  }

  if (AppRoot.SecurityDetail && !root.Children.length) {
    // Without a team the strip shows the user alone, whose data the screen has already.
    void loadChildren(root).then(
      () => triggerRef(level),
      () => undefined,
    );
  }
  if (getCurrentScope()) onScopeDispose(abandon);
  return { level, active, pending, isAllProfile: computed(() => !!active.value.isAll), select, gotoParent, search };
}

export type Hierarchy = ReturnType<typeof useHierarchy>;
