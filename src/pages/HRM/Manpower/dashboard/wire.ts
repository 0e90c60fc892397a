/*
 * Asks the office about manpower and reads the replies into typed records. `makeManpowerParams`
 * settles which unit is meant; `askStart` gets the user's layer and the settings, `askDashboard`
 * the slides, and `loadBusinessUnitData` five parts of one unit side by side. Replies about slides
 * and units pass through readers built with `shape` and `list`, so the table can add up figures
 * that were sent as text or null.
 */
import type { ManpowerEmployee } from '@/controls/manpower/employees';
import { readFigure, readSlides, type ManpowerFigure, type ManpowerMetadata } from '@/controls/manpower/figures';
import { post } from '@/core/office/backOffice';
import { codeOf } from '@/core/values/lookupValues';
import {
  asItCame,
  flagOf,
  list,
  numberOf,
  shape,
  textOf,
  type Present,
  type Read,
  type Sent,
} from '@/core/values/replies';

const members = ['LayerCode', 'LayerLevel', 'DisplayType', 'OUCode', 'HierarchyCode', 'ParentLayerCode'] as const;

/** Which part of the company is asked about: plain codes, or the values of the pickers. */
export type ManpowerRequestParams = Record<(typeof members)[number], string>;
export type GivenParams = Partial<Record<keyof ManpowerRequestParams, unknown>>;

/** The codes of what is given, and for the rest those of `current`. */
export function makeManpowerParams(given: GivenParams, current: GivenParams = {}): ManpowerRequestParams {
  // An empty code counts as not given, so it cannot clear what `current` has. LayerCode SAL over a
  // current DEPT with display type POS gives SAL and POS.
  return Object.fromEntries(
    members.map(name => [name, codeOf(given[name]) || codeOf(current[name])]),
  ) as ManpowerRequestParams;
}

const headcount = shape({
  /** The staff outside of the budget; `Actual` is that within it. */
  TempActual: numberOf,
  /** Those who have left, and of how many. */
  TurnoverRate: numberOf,
  TurnoverRateEmp: numberOf,
});
export type Headcount = ManpowerFigure & Read<typeof headcount>;

const businessUnit = shape({ Code: textOf, Level: numberOf, OU01_OUCode: textOf, HierarchyCode: textOf });
export type BusinessUnit = Read<typeof businessUnit>;

/**
 * One entry is read three times, for its identity, its figures and its headcounts, and merged into
 * one record.
 */
const layer = shape({
  Description: textOf,
  List: list(sent => ({ ...businessUnit(sent), ...readFigure(sent), ...headcount(sent) })),
});

/**
 * The table puts some of these names together from a prefix, so Budget, Actual and Variance must
 * exist after both MP02_ and MP02_Object.
 */
export const tableRow = shape({
  MP02_CategoryType: textOf,
  MP02_CategoryTypeDescription: textOf,
  MP02_ObjectTempGroup: textOf,
  MP02_ObjectCode: textOf,
  MP02_ObjectDescription: textOf,
  MP02_DescriptionTempGroup: textOf,
  MP02_ViewCode: textOf,
  MP02_Description: textOf,
  MP02_Budget: numberOf,
  MP02_Actual: numberOf,
  MP02_Variance: numberOf,
  MP02_ObjectBudget: numberOf,
  MP02_ObjectActual: numberOf,
  MP02_ObjectVariance: numberOf,
  TotalTurnoverRateView: numberOf,
  TotalTurnoverRateViewEmp: numberOf,
  IsPlan: flagOf,
});
export type ManpowerTableRow = Read<typeof tableRow>;

type DefaultLayer = Record<
  'MP01_LayerCode' | 'MP01_LayerLevel' | 'MP02_DisplayType' | 'OU01_OUCode' | 'OU08_HierarchyCode',
  string
>;

const dashboard = shape({ Code: textOf, Slides: readSlides });

/**
 * `Reply` merely types the answer; nothing here checks it.
 */
const ask = <Reply = unknown>(name: string, fields: GivenParams, signal: AbortSignal) =>
  post<Sent<Reply>>(`Handler/WM/ManPower/${name}.ashx`, { ...fields }, { signal });

/** The user's own layer, of which somebody without manpower data has none, and the company's settings. */
export async function askStart(signal: AbortSignal) {
  // If either call fails, the whole start fails, unlike the parts of a unit further down.
  const [layer, metadata] = await Promise.all([
    ask<DefaultLayer>('GetDefaultManpower', {}, signal),
    ask<ManpowerMetadata>('GetMetaDataManpower', {}, signal),
  ]);
  return {
    metadata,
    defaultLayer: layer?.MP01_LayerCode
      ? {
          LayerCode: layer.MP01_LayerCode,
          LayerLevel: layer.MP01_LayerLevel,
          DisplayType: layer.MP02_DisplayType,
          OUCode: layer.OU01_OUCode,
          HierarchyCode: layer.OU08_HierarchyCode,
        }
      : undefined,
  };
}

export async function askDashboard(params: ManpowerRequestParams, signal: AbortSignal) {
  return dashboard(await ask('GetManpowerDataDashboard', params, signal));
}

/** All about one business unit. A part whose call fails is empty; the others are still worth showing. */
export async function loadBusinessUnitData(params: ManpowerRequestParams, signal: AbortSignal) {
  let failure: unknown;
  // A failed call goes on as undefined, which the reader turns into the empty form of its part.
  // The first reason is kept and returned with the data, so the caller has to look at `failure`
  // even when this resolves.
  const part = <Part>(name: string, read: (sent: unknown) => Part) =>
    ask(`GetManpowerData${name}`, params, signal)
      .catch(reason => void (failure ??= reason))
      .then(read);
  const [own, next, previous, table, employees] = await Promise.all([
    part('CurrentBusinessUnit', layer),
    part('NextBusinessUnit', layer),
    part('PreviousBusinessUnit', businessUnit),
    part('Table', list(tableRow)),
    part('Employee', list(asItCame<Present<ManpowerEmployee>>)),
  ]);
  // Entries with another code, or with the same code in another hierarchy, are dropped, so the
  // totals on top belong to the unit asked for.
  const isAsked = (unit: BusinessUnit) => unit.Code === params.LayerCode && unit.HierarchyCode === params.HierarchyCode;
  // An empty reply reads as level 0, which is taken for having no unit above. Employees stay as
  // they were sent, except for the two fields made text here.
  return {
    failure,
    CurrentBusinessUnit: { ...own, List: own.List.filter(isAsked) },
    NextBusinessUnit: next,
    PreviousBusinessUnit: previous.Level ? previous : undefined,
    DataTable: table,
    Employees: employees.map(employee => ({
      ...employee,
      EmployeeID: textOf(employee.EmployeeID),
      EmployeeName: textOf(employee.EmployeeName),
    })),
  };
}
