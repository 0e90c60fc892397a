/*
 * Offers the kinds of movement as a grouped menu that can be searched, and opens the screen of the
 * chosen one. The kinds are loaded once for each role and language and kept in the work space, so
 * later visits need no call; an empty list is asked for again. What is typed reaches the filter
 * only after a pause, and the groups are computed from the filtered list.
 */
import { computed, ref, watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { useLoad } from '@/core/office/loads';
import { goto, gotoPreviousScreen } from '@/core/screens/navigation';
import { isState } from '@/core/screens/states';
import { useDebounced } from '@/core/values/debounce';
import { listOf, textOf, type Present } from '@/core/values/replies';
import { menuTitle } from '@/requests/menuRights';
import { movementMenuCode, type MovementScreenParams } from './shared/form';
import { commonHandler, readData } from './shared/wire';

type MovementTypeItem = Present<{
  Category: string;
  CategoryDescription: string;
  MovementType: string;
  ESSMenuCode: string;
  Description: string;
  /** The state of its screen. */
  Route: string;
}>;

declare module '@/core/known/user' {
  interface WorkSpace {
    /** The kinds of movement seen since the sign-in, by role and language. */
    EmpMovement: Partial<Record<string, MovementTypeItem[]>>;
  }
}

/**
 * In milliseconds, counted from the last change of the text.
 */
const typingPause = 1000;

/** In the order in which their categories first occur. */
function grouped(kinds: MovementTypeItem[]) {
  // A Map keeps the order of insertion, which gives the promised order: B in category 2 followed
  // by A in category 1 stays that way. A group takes its description from its first kind.
  const groups = new Map<string, { Category: string; CategoryDescription: string; Types: MovementTypeItem[] }>();
  for (const kind of kinds) {
    const Category = textOf(kind.Category);
    if (!groups.has(Category))
      groups.set(Category, { Category, CategoryDescription: textOf(kind.CategoryDescription), Types: [] });
    groups.get(Category)!.Types.push(kind);
  }
  return [...groups.values()];
}

/** The kinds of movement that the user may file. */
export function CtrlEmployeeMovement() {
  AppRoot.WorkSpace.EmpMovement ??= {};
  const seen = AppRoot.WorkSpace.EmpMovement;
  // Computed, so a change of role or language gives a new key and thereby a new load.
  const key = computed(() => `${AppRoot.SecurityDetail?.RoleID} ${AppRoot.Lang}`);
  const load = useLoad(
    () => key.value,
    async (now, signal) => {
      // A failed read throws before anything is stored, so a refusal is not kept.
      if (seen[now]) return seen[now];
      const found = listOf(await readData<MovementTypeItem[]>(`${commonHandler}?mode=INITDATA`, undefined, signal));
      // Whoever has none yet may get some while he is signed in.
      if (found.length) seen[now] = found;
      return found;
    },
  );
  // The remembered list comes first; the loaded data covers the empty answer, which is not
  // remembered.
  const kinds = computed(() => seen[key.value] ?? load.data.value);

  const searchText = ref<string | null>('');
  const isSearchOpen = ref(false);
  const wanted = ref('');
  // Both sides are compared in capitals, and outer blanks do not count: ' change OF ' looks for
  // 'CHANGE OF'. An empty text is contained in every title and so filters nothing.
  const search = () => (wanted.value = textOf(searchText.value).trim().toUpperCase());
  watch(searchText, useDebounced(search, typingPause));
  // No key is to come once the box is closed.
  watch(isSearchOpen, isOpen => isOpen || (wanted.value = ''));

  return {
    load,
    kinds,
    searchText,
    isSearchOpen,
    groups: computed(() =>
      grouped(listOf(kinds.value).filter(kind => textOf(kind.Description).toUpperCase().includes(wanted.value))),
    ),

    // Leaves the screen only when no search is open.
    back: () => (isSearchOpen.value ? (isSearchOpen.value = false) : gotoPreviousScreen()),

    async open({ Route, MovementType, ESSMenuCode, Description }: MovementTypeItem): Promise<void> {
      // A kind without a route, or with one that is not a known state, does nothing when chosen.
      if (!Route || !isState(Route)) return;
      const params = {
        MovementType,
        ESSMenuCode,
        MenuDescription: menuTitle(movementMenuCode),
        SubMenuDescription: textOf(Description),
      } satisfies MovementScreenParams;
      // The params are wrapped once more, so the screen finds them under its own `params`.
      await goto(Route, { params });
    },
  };
}
