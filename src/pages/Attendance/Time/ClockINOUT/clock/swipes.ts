import { shownDay } from '@/controls/dates/dateValue';
import { monthOf, monthTitle } from '@/controls/dates/days';
import type { Swipe } from './wire';

/** A clock-in with its clock-out; either may be missing. */
export type SwipePair = Partial<Record<'I' | 'O', Swipe>>;

/** A run of clock-ins and the run of clock-outs after it make one pair, of the last of each. */
export function pairsOf(swipes: readonly Swipe[]): SwipePair[] {
  const pairs: SwipePair[] = [];
  for (const swipe of swipes) {
    if (swipe.type !== 'I' && swipe.type !== 'O') continue;
    const open = pairs.at(-1);
    if (!open || (swipe.type === 'I' && open.O)) pairs.push({ [swipe.type]: swipe });
    else open[swipe.type] = swipe;
  }
  return pairs;
}

export const firstInLastOut = (swipes: readonly Swipe[]): SwipePair => ({
  I: swipes.find(({ type }) => type === 'I'),
  O: swipes.findLast(({ type }) => type === 'O'),
});

export interface SwipeDay {
  day: string;
  dayType: string;
  swipes: Swipe[];
}

/** The records of one working day stand next to each other. */
export function byDay(swipes: readonly Swipe[]): SwipeDay[] {
  const days: SwipeDay[] = [];
  for (const swipe of swipes) {
    const { day, dayType } = swipe;
    const before = days.at(-1)?.day === day ? days.pop()!.swipes : [];
    days.push({ day, dayType, swipes: [...before, swipe] });
  }
  return days;
}

/** "5 May 2024", in the years that the user reads. */
export const dayTitle = (day: string, monthNames?: string[]) =>
  day && `${Number(day.slice(8))} ${monthTitle(monthOf(day), monthNames)}`;

export const madeAt = ({ madeOn, time }: Swipe) => `${shownDay(madeOn)} ${time}`.trim();
