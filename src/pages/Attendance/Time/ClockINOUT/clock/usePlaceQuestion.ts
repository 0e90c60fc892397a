/*
 * Asks what the place of a clock is called and keeps the answer for later clocks. `ask` loads
 * suggestions, opens the reactive `question` and returns a promise that only `answer` settles.
 * `remember` belongs after the clock has counted; until then an agreed name waits in `unsent`, to
 * be offered when the same spot is asked about again.
 */
import { onScopeDispose, reactive } from 'vue';
import { confirm, showSystemMessage } from '@/core/screens/dialogs';
import { whileLoading } from '@/core/screens/overlays';
import { resourceText } from '@/texts';
import type { Point } from '../position';
import { addressesFor } from './addresses';
import type { Address, ClockData } from './wire';
import { forgetName, namesAt, placeKey, rememberAddress, rememberName } from './placeMemory';

export interface Place {
  name: string;
  address?: Address;
}

/** The question where somebody is, before a clock anywhere. */
export function usePlaceQuestion() {
  let settle: ((place?: Place) => void) | undefined;
  /** The name of a clock that did not get through, for the next try at that spot. */
  let unsent: { key: string; name: string } | undefined;
  let isLeft = false;

  const question = reactive({
    isOpen: false,
    position: { latitude: 0, longitude: 0 },
    remark: '',
    names: [] as string[],
    addresses: [] as Address[],
    chosen: 0,
    isAPIFail: false,

    /** Resolves with nothing when the user closes it. */
    async ask(position: Point, earlierPlaces: ClockData['earlierPlaces']): Promise<Place | undefined> {
      // Failing names only leave the suggestions empty, while a failure of the addresses rejects
      // `ask` itself.
      const [found, names] = await whileLoading(
        Promise.all([addressesFor(position, earlierPlaces), namesAt(position).catch(() => [])]),
      );
      // The scope may end during the load. Opening now would leave a promise that nobody settles.
      if (isLeft) return undefined;
      // An unsent name wins even when empty: a user who cleared the suggestion and agreed finds it
      // still cleared.
      const remark = unsent?.key === placeKey(position) ? unsent.name : (names[0] ?? '');
      Object.assign(question, { ...found, position, names, remark, chosen: 0, isOpen: true });
      return new Promise(resolve => (settle = resolve));
    },

    answer(isAgreed: boolean): void {
      // A second call must not get further, since `answer(false)` after an agreement would wipe
      // `unsent`.
      if (!question.isOpen) return;
      question.isOpen = false;
      const name = question.remark.trim();
      unsent = isAgreed ? { key: placeKey(question.position), name } : undefined;
      settle?.(isAgreed ? { name, address: question.addresses[question.chosen] } : undefined);
    },

    async deleteTag(name: string): Promise<void> {
      if (!(await confirm(resourceText('ConfirmDelete'), { danger: true }))) return;
      try {
        await forgetName(question.position, name);
        question.names = question.names.filter(other => other !== name);
      } catch {
        void showSystemMessage('E', resourceText('SomethingWrong'), resourceText('Error'));
      }
    },

    /** Notes what the place of a clock is called, once that has counted. */
    async remember(position: Point, { name, address }: Place): Promise<void> {
      unsent = undefined;
      if (!name) return;
      await rememberName(position, name);
      if (address?.local && address.global) await rememberAddress(position, address);
    },
  });

  onScopeDispose(() => {
    // Set before the answer, because an `ask` that is still loading has no open question to close
    // and must find this flag.
    isLeft = true;
    question.answer(false);
  });
  return question;
}

export type PlaceQuestion = ReturnType<typeof usePlaceQuestion>;
