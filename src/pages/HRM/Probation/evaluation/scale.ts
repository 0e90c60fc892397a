import type { ItemKind, ScoreMaster } from './records';

/** Answered by one of a few buttons; every other question is rated on a bar. */
export const isChoiceItem = ({ PM04_ScoreCode: code, PM04_ScoreDisplay: display }: ItemKind) =>
  !!code && (display ? display === 'BUTTON' : code === 'PROBPASS');

const displayOf = ({ PM04_ScoreCode: code, PM04_ScoreDisplay: display }: ItemKind) =>
  display || (code === 'PROBPASS' ? 'BUTTON' : 'RATING');

export function readScale(master: ScoreMaster) {
  const points = master.ScoreDetails.map(point => ({
    value: point.Value,
    title: point.Title,
    caption: point.Desc,
    explanation: point.Explain,
    color: point.Color,
    display: displayOf(point),
  })).sort((one, other) => one.value - other.value);
  const criteria = points.length ? master.ScoreCriteria : undefined;
  // Only a scale with criteria knows choices.
  const ratings = criteria ? points.filter(({ display }) => display === 'RATING') : points;
  const choices = criteria ? points.filter(({ display }) => display === 'BUTTON') : [];
  const isDisplayZero = ratings[0]?.value === 0;
  const steps = master.ScoreRange + (isDisplayZero ? 1 : 0);
  const ratingOf = (score: number | null) => ratings.find(({ value }) => value === score);
  return {
    ratings,
    choices,
    criteria,
    isDisplayZero,
    /** The steps of the bar. */
    maxScore: steps || undefined,
    scoreColors: Array.from({ length: steps + 1 }, (_, score) => ratingOf(score)?.color ?? ''),
    titleOf: (score: number | null) => ratingOf(score)?.title ?? '',
  };
}

export type Scale = ReturnType<typeof readScale>;

/** The bar counts its steps from 1, whatever is written on them. */
export const stepOf = (scale: Scale, score: number | null) =>
  score === null ? null : score + Number(scale.isDisplayZero);
export const scoreAt = (scale: Scale, step: number | null | undefined) =>
  step ? step - Number(scale.isDisplayZero) : null;

interface WeightedScore {
  score: number | null;
  weight: number;
  isChoice: boolean;
}

/** Without what binary fractions add far behind the point. */
const exact = (number: number) => Number(number.toPrecision(12));

/** The weighted mean of what is scored, to two decimals, or with `asSum` the weighted sum. */
export function totalOf(scale: Scale, items: WeightedScore[], asSum: boolean): number {
  const scored = items.filter(({ score, isChoice }) => score !== null && (isChoice || stepOf(scale, score)! > 0));
  const sum = scored.reduce((all, { score, weight }) => all + score! * weight, 0);
  const weights = scored.reduce((all, { weight }) => all + weight, 0);
  if (asSum) return exact(sum);
  return weights > 0 ? Math.round(exact((sum / weights) * 100)) / 100 : 0;
}

export function getScoreDescription({ criteria, ratings, choices, titleOf }: Scale, total: number): string {
  if (!criteria) return titleOf(Math.max(0, Math.min(5, Math.floor(total))));
  const isByRange = choices.length > 0 && !ratings.length;
  const met = criteria.find(({ Value, RangeFrom, RangeTo }) =>
    isByRange ? RangeFrom <= total && total <= RangeTo : Value === Math.floor(total),
  );
  return met?.Title ?? '';
}
