/*
 * Lets the user walk through the organization chart, one employee in the middle with the head
 * above, the peers beside and the staff below. Replies are stored by `keep` in maps that outlive
 * the screen, and `rootModel` puts the visible chart together from them for `currentId`. A tap
 * goes through `fnGetHierarchy`, which asks the back office only for employees without a stored
 * place. The order matters there: a place has to be stored before `show` moves to it.
 */
import { computed, onScopeDispose, ref, shallowReactive } from 'vue';
import { AppRoot, onUserReset } from '@/AppRoot';
import { post, RequestFailure } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { showConnectionFailure } from '@/core/screens/connection';
import { list, numberOf, shape, textOf, type Read } from '@/core/values/replies';
import { menuTitle } from '@/requests/menuRights';

const screenCode = 'EHRM000117';

const sentNode = shape({
  EmployeeID: textOf,
  HR01_EmployeeID: textOf,
  EmployeeName: textOf,
  EmployeeImageCode: textOf,
  Position: textOf,
  BusinessUnit: textOf,
  /** The number of staff. */
  Total: numberOf,
});
export type OrgChartNode = Omit<Read<typeof sentNode>, 'HR01_EmployeeID'>;

/**
 * The ID may come under either of two names; afterwards it is found under `EmployeeID` alone.
 */
function node(sent: unknown): OrgChartNode {
  const { HR01_EmployeeID, ...read } = sentNode(sent);
  return { ...read, EmployeeID: read.EmployeeID || HR01_EmployeeID };
}

const hierarchy = shape({
  Supervisor: list(node),
  EmpInfo: shape({ Information: list(node) }),
  TotalEmployeeHierarchy: list(node),
  EmployeeHierarchy: list(node),
  CurrentEmployeeHierarchy: list(node),
});

/**
 * The maps are keyed by employee ID. `staffOf` also provides the peers, as the staff of the common
 * head, and `selectedOf` remembers which of a head's staff was last chosen.
 */
const createChart = () => ({
  /** Those who can stand in the middle without a request. */
  places: shallowReactive(new Map<string, { own: OrgChartNode; head?: OrgChartNode }>()),
  staffOf: shallowReactive(new Map<string, OrgChartNode[]>()),
  selectedOf: shallowReactive(new Map<string, string>()),
});

/** By language, in which the back office words names and positions. */
const charts = new Map<string, ReturnType<typeof createChart>>();
// What one user was shown must not appear for the next.
onUserReset(() => charts.clear());

async function askHierarchy(id: string, signal: AbortSignal) {
  const reply = await post(
    'K5/SysHandler/MobileEmpProfile.ashx',
    {
      Mode: 'GetMobileEmpsHierarchyOrgChart',
      HR01_EmployeeID: id,
      UserID: AppRoot.SecurityDetail?.UserID,
      MenuCode: screenCode,
    },
    { signal },
  );
  const { Supervisor, EmpInfo, TotalEmployeeHierarchy, EmployeeHierarchy, CurrentEmployeeHierarchy } = hierarchy(reply);
  // The employee is taken from `TotalEmployeeHierarchy` if it has an entry, else from the general
  // information. With neither there is nobody to put in the middle.
  const own = TotalEmployeeHierarchy[0] ?? EmpInfo.Information[0];
  if (!own) throw new RequestFailure('reply', 200);
  // Drops nodes without an ID, which could not be tapped or stored, and the employee asked for,
  // whom `keep` puts back exactly once.
  const others = (nodes: OrgChartNode[]) => nodes.filter(node => node.EmployeeID && node.EmployeeID !== id);
  return {
    own: { ...own, EmployeeID: id },
    head: others(Supervisor)[0],
    staff: others(EmployeeHierarchy),
    peers: others(CurrentEmployeeHierarchy),
  };
}

export function CtrlOrgChart() {
  if (!charts.has(AppRoot.Lang)) charts.set(AppRoot.Lang, createChart());
  const { places, staffOf, selectedOf } = charts.get(AppRoot.Lang)!;
  const empID = textOf(AppRoot.SecurityDetail?.EmployeeID);
  const currentId = ref(empID);
  /** The employee to whom the chart moves once the reply is in. */
  const awaitedId = ref('');
  let move = new AbortController();
  onScopeDispose(() => move.abort());

  // Stores a reply without moving the chart. A row already known for the head is preferred to the
  // peers of the reply, so the order on screen does not change under the user. The employee is put
  // in front only if the row lacks them: peers B and C become A, B, C for employee A.
  function keep({ own, head, staff, peers }: Awaited<ReturnType<typeof askHierarchy>>): void {
    staffOf.set(own.EmployeeID, staff);
    if (head) {
      const row = staffOf.get(head.EmployeeID) ?? peers;
      const isListed = row.some(node => node.EmployeeID === own.EmployeeID);
      staffOf.set(head.EmployeeID, isListed ? row : [own, ...row]);
      selectedOf.set(head.EmployeeID, own.EmployeeID);
    }
    places.set(own.EmployeeID, { own, head });
  }

  const load = useLoad(
    () => empID,
    async (id, signal) => {
      // `currentId` already holds this employee at the start, so storing the reply is enough to
      // make the chart appear.
      if (places.has(id)) show(id);
      else keep(await askHierarchy(id, signal));
    },
  );

  // Expects a stored place for `id`; without one `rootModel` would be undefined. Marking the
  // employee under their head keeps the selection right when the user moves up.
  function show(id: string): void {
    const head = places.get(id)?.head;
    if (head) selectedOf.set(head.EmployeeID, id);
    currentId.value = id;
  }

  /** Only the latest tap counts. */
  function dropMove(): void {
    // An aborted controller cannot be used again, so the next move gets a fresh one.
    move.abort();
    move = new AbortController();
    awaitedId.value = '';
  }

  async function fnGetHierarchy(id: string, fromHead = false): Promise<void> {
    // Comes first even when the place is known, or an earlier reply could still move the chart
    // away afterwards.
    dropMove();
    if (places.has(id)) return show(id);
    const { signal } = move;
    awaitedId.value = id;
    try {
      const hierarchy = await askHierarchy(id, signal);
      // A later tap has already set `awaitedId` for itself, so an overtaken move must leave it
      // alone, here and after a failure.
      if (signal.aborted) return;
      awaitedId.value = '';
      // A head whose reply lists no staff is not moved to, and nothing is stored, so a further tap
      // asks again.
      if (fromHead && !hierarchy.staff.length) return;
      keep(hierarchy);
      show(id);
    } catch (failure) {
      if (signal.aborted) return;
      awaitedId.value = '';
      void showConnectionFailure(failure);
    }
  }

  // Undefined until the first place is stored. The head's own stored entry is preferred to the one
  // that came with the employee's reply. Without a head, or without a known row for it, the
  // employee stands alone among the peers.
  const rootModel = computed(() => {
    const place = places.get(currentId.value);
    if (!place) return undefined;
    const { own, head } = place;
    return {
      own,
      head: head && (places.get(head.EmployeeID)?.own ?? head),
      peers: (head && staffOf.get(head.EmployeeID)) ?? [own],
      staff: staffOf.get(own.EmployeeID) ?? [],
      selectedStaffId: selectedOf.get(own.EmployeeID),
    };
  });

  return {
    menuDescription: menuTitle(screenCode),
    load,
    rootModel,
    awaitedId,
    onItemTapHead: (node: OrgChartNode) => fnGetHierarchy(node.EmployeeID, true),
    onItemTapSliderOrgCurrent(node: OrgChartNode) {
      // A peer without staff needs no request: the node is already here, and peers share the head
      // of the employee in the middle. With the place stored, `fnGetHierarchy` moves at once.
      if (!node.Total && !places.has(node.EmployeeID))
        places.set(node.EmployeeID, { own: node, head: rootModel.value?.head });
      return fnGetHierarchy(node.EmployeeID);
    },
    async onItemTapSliderOrgChild(node: OrgChartNode) {
      // Someone with staff moves to the middle. Anyone else is only marked below the present
      // employee, and a move still under way is given up so that it cannot override this tap.
      if (node.Total) return fnGetHierarchy(node.EmployeeID);
      dropMove();
      selectedOf.set(currentId.value, node.EmployeeID);
    },
  };
}
