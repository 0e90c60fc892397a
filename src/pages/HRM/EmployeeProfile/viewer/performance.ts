/*
 * Prepares an employee's yearly results for a bar chart: the bars, the axis, the legend and a
 * summary of the latest year. The axis is labelled with the names of levels or runs to 100,
 * depending on the rows. Without results there are three empty years, so the chart still has bars.
 */
import type { Axis, Bar } from '@/controls/charts/BarChart.vue';
import { convertYear } from '@/core/values/dates';
import { numberOf, textOf } from '@/core/values/replies';
import { noValue } from './facts';
import type { Profile, ProfileRow } from './profile';

/** The scores that make up a year's total, by the key of their name, with the colour of legend and pop-up. */
const partColors = [
  ['KPIScore', '#5C77FC'],
  ['UDScore1', '#FEB723'],
  ['UDScore2', '#00C5DC'],
  ['UDScore3', '#9216EC'],
] as const;

/**
 * Called without a row it still gives the keys and colours, which is how the legend gets its
 * entries.
 */
export const partScoresOf = (row: ProfileRow = {}) =>
  partColors.map(([key, color]) => ({
    key,
    color,
    value: textOf(row[`PM11_${key}Value`]),
    caption: textOf(row[`PM11_${key}Desc`]),
    display: textOf(row[`PM11_${key}Display`]),
  }));

/** The back office sends the levels in any order: each has its name at its own score. */
function levelAxis(levels: ProfileRow[]): Axis {
  // Starts from 0, so the maximum stays a number even if no level has a score.
  const max = levels.reduce((highest, level) => Math.max(highest, numberOf(level.GraphScoreValue)), 0);
  const nameAt = (value: number) =>
    levels.find(level => numberOf(level.GraphScoreValue) === value)?.PM04_AbbDescription;
  // The axis goes in steps of 1. A score without a level of its own is labelled with the number,
  // and 0 gets no label.
  return { max, step: 1, textOf: value => (value ? textOf(nameAt(value) ?? value) : '') };
}

/**
 * In 2024 these are 2022, 2023 and 2024, put through `convertYear` for the label.
 */
function emptyYears(): Bar[] {
  const year = new Date().getFullYear();
  return [year - 2, year - 1, year].map(one => ({ label: String(convertYear(one)), value: 0 }));
}

export function chartOf({ PMS: rows, list }: Profile) {
  const levels = list('ScoreLevel');
  // One row set to "LEVEL", in upper or lower case, is enough to switch the whole axis, provided
  // that levels were sent.
  const isDisplayLevel = rows.some(row => textOf(row.DisplaySetting).toUpperCase() === 'LEVEL');
  const results = rows.map(row => ({
    label: textOf(row.PM01_Year),
    value: numberOf(row.GraphTotalScoreValue),
    color: textOf(row.PM11_TotalScoreColor),
    figure: textOf(row.PM11_TotalScoreDisplay),
  }));
  const bars: Bar[] = rows.length ? results : emptyYears();
  // Takes the last row for the latest year, so the rows have to come in ascending order. Without
  // rows the summary takes its year from the first empty bar.
  const latest = rows.at(-1);
  return {
    bars,
    axis: isDisplayLevel && levels.length ? levelAxis(levels) : { max: 100, step: 20 },
    legend: partScoresOf().filter(({ key }) => rows.some(row => textOf(row[`PM11_${key}Value`]))),
    summary: {
      figure: latest ? textOf(latest.PM11_TotalScoreDisplay) || noValue : '',
      year: latest ? textOf(latest.PM01_Year) : bars[0]!.label,
      level: textOf(latest?.PM11_TotalScoreLevelDesc),
      color: textOf(latest?.PM11_TotalScoreColor),
    },
  };
}
