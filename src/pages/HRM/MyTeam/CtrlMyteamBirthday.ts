/*
 * Shows the team's birthdays by group and lets the user write and send a wish to each person. The
 * lists come from the back office and are replaced whole by Load more and by a reload, while
 * unfinished wishes live in a map of their own and are joined to the lists by `wishOf`. Sending
 * runs through `sendCommand`, which is given `lists` so that a wish without a clear answer can be
 * settled by reading the lists again. Until then `canSend` holds back further wishes.
 */
import { computed, onScopeDispose, reactive, shallowReactive } from 'vue';
import { encodeOnce, getImage } from '@/core/office/images';
import { useLoad } from '@/core/office/loads';
import { showConnectionFailure } from '@/core/screens/connection';
import { whileLoading } from '@/core/screens/overlays';
import { flagOf } from '@/core/values/replies';
import { sendCommand } from '@/requests/commands';
import { failureOf, type Shown } from '@/requests/shown';
import { askBirthdayHandler, readBirthdays, type BirthdayEmployee, type GroupCode } from './birthdays';

/**
 * What the user has prepared for one person. Text and templates stay when the state changes, so a
 * closed or refused wish can be taken up again.
 */
interface Wish {
  state: 'closed' | 'open' | 'sending' | 'posted';
  HBDText: string;
  emojiSelected: string[];
}

/**
 * "0" and "12" are whole, "007" and "" are not. Comparing as numbers puts 9 before 10, so "b",
 * "10", "9" are sent as "9", "10", "b".
 */
const isWhole = (id: string) => /^(0|[1-9]\d*)$/.test(id);

/** Whole numbers rising, then the others as they were chosen. */
const inSendingOrder = (ids: string[]) => [
  ...ids.filter(isWhole).sort((one, other) => Number(one) - Number(other)),
  ...ids.filter(id => !isWhole(id)),
];

export function CtrlMyteamBirthday(params: { fNotification?: unknown } = {}) {
  const openedAt = Date.now();
  const rootModel = reactive({ fNotification: flagOf(params.fNotification), tabIndex: 0, showsWishes: false });
  /** By `EmployeeCode` and beside the lists, which Load more replaces. */
  const wishes = reactive(new Map<string, Wish>());

  const load = useLoad(
    () => true,
    async (_, signal) => {
      const data = readBirthdays(await askBirthdayHandler('GetMyTeamBirthday', { Mode: 'MB', Group: '' }, signal));
      // Opened from a notification, the screen goes to the tab that holds the user's own birthday
      // and shows the wishes received. Without a status for that day it stays on the first tab.
      if (rootModel.fNotification && data.ownStatus)
        Object.assign(rootModel, { tabIndex: data.ownStatus === 'RECENT' ? 1 : 0, showsWishes: true });
      return data;
    },
  );
  const model = load.data;

  const tabCodes = computed<GroupCode[]>(() => (rootModel.tabIndex ? ['RECENT'] : ['TODAY', 'UPCOM']));
  const showsOwn = computed(() => tabCodes.value.some(code => code === model.value?.ownStatus));
  // Empty groups are dropped. With `Isshow` off, today's group is hidden and the others lose their
  // headings.
  const groups = computed(() => {
    const data = model.value;
    if (!data) return [];
    return tabCodes.value
      .map(code => ({ code, heading: data.Isshow ? data.headings[code] : '', ...data.groups[code] }))
      .filter(({ code, EmployeeList }) => EmployeeList.length && (data.Isshow || code !== 'TODAY'));
  });

  /** All lists anew, as long as they are, and one of them longer by `more`. */
  async function askLists(Group: GroupCode, more: number, signal?: AbortSignal): Promise<void> {
    // The handler is told how long each list should be. The lists must have been loaded before,
    // since their present totals are the starting point.
    const total = (code: GroupCode) => model.value!.groups[code].TotalEmployee + (code === Group ? more : 0);
    const body = {
      Mode: 'MB',
      Group,
      TotalEmployeeToday: total('TODAY'),
      TotalEmployeeUpcoming: total('UPCOM'),
      TotalEmployeeRecent: total('RECENT'),
    };
    model.value = readBirthdays(await askBirthdayHandler('LoadMore', body, signal));
  }

  const leaving = new AbortController();
  onScopeDispose(() => leaving.abort());
  /** They tell which wishes have arrived. */
  const lists: Shown = shallowReactive({
    // With 0 more the lists keep their length, so it does not matter which of the tab's groups is
    // named. Leaving the screen aborts the reload.
    reload: () => failureOf(askLists(tabCodes.value[0]!, 0, leaving.signal), leaving.signal),
  });

  async function loadMore(Group: GroupCode): Promise<void> {
    try {
      await whileLoading(askLists(Group, model.value!.LoadMoreAmount));
    } catch (failure) {
      void showConnectionFailure(failure);
    }
  }

  function wishOf({ EmployeeCode, Posted }: BirthdayEmployee): Wish {
    const wish = wishes.get(EmployeeCode) ?? { state: 'closed', HBDText: '', emojiSelected: [] };
    // A person the lists mark as posted counts as posted, whatever the map says. A wish on its way
    // is the exception: it stays in sending until its own answer is in.
    return Posted && wish.state !== 'sending' ? { ...wish, state: 'posted' } : wish;
  }

  // Starts from `wishOf`, so the first change for a person stores a complete wish and later ones
  // keep what they don't mention.
  const change = (person: BirthdayEmployee, changes: Partial<Wish>) =>
    void wishes.set(person.EmployeeCode, { ...wishOf(person), ...changes });

  function canSend(person: BirthdayEmployee): boolean {
    const { state, HBDText, emojiSelected } = wishOf(person);
    // As long as the lists are in doubt, no wish goes out to anyone. Spaces alone do not count as
    // text.
    return state === 'open' && !lists.doubt && (!!HBDText.trim() || emojiSelected.length > 0);
  }

  async function SubmitMyteamBirthday(person: BirthdayEmployee): Promise<void> {
    if (!canSend(person)) return;
    const { HBDText, emojiSelected } = wishOf(person);
    // Set before anything is awaited, so that a second tap finds the wish no longer open and is
    // turned away by `canSend`.
    change(person, { state: 'sending' });
    // Spreading an empty text adds no property, so a wish of templates alone has no
    // `BlessingText`.
    const wish = {
      EmployeeCode: person.EmployeeCode,
      ...(HBDText.trim() && { BlessingText: HBDText.trim() }),
      EmojiIDList: inSendingOrder(emojiSelected),
    };
    const reply = await sendCommand(() => askBirthdayHandler('SubmitMyTeamBirthday', wish), lists);
    // Without a reply the wish opens again with its contents. If it did arrive, the reloaded lists
    // show it as posted through `wishOf`.
    change(person, { state: reply ? 'posted' : 'open' });
  }

  return {
    load,
    model,
    rootModel,
    showsOwn,
    groups,
    loadMore,
    wishOf,
    canSend,
    SubmitMyteamBirthday,
    togglePost: (person: BirthdayEmployee) =>
      change(person, { state: wishOf(person).state === 'open' ? 'closed' : 'open' }),
    typeWish: (person: BirthdayEmployee, HBDText: string) => change(person, { HBDText }),
    clickEmoji(person: BirthdayEmployee, id: string) {
      const chosen = wishOf(person).emojiSelected;
      change(person, { emojiSelected: chosen.includes(id) ? chosen.filter(other => other !== id) : [...chosen, id] });
    },
    // The time is fixed when the screen opens, so a picture keeps one address while it is in use
    // and gets a new one at the next opening.
    getPathImage: (code: string) =>
      code && getImage(`Handler/EmpImageHandler.ashx?FileName=${encodeOnce(code)}&date=${openedAt}`),
  };
}

export type BirthdayScreen = ReturnType<typeof CtrlMyteamBirthday>;
