import type { ManpowerEmployee } from '@/controls/manpower/employees';
import {
  readFigure,
  readSlides,
  type ManpowerFigure,
  type ManpowerMetadata,
  type ManpowerSlide,
} from '@/controls/manpower/figures';
import { post } from '@/core/office/backOffice';
import { codeOf } from '@/core/values/lookupValues';
import { listOf, numberOf, textOf, type Present, type Sent } from '@/core/values/replies';

const members = ['LayerCode', 'LayerLevel', 'DisplayType', 'OUCode', 'HierarchyCode', 'ParentLayerCode'] as const;

/** Which part of the company is asked about: plain codes, or the values of the pickers. */
export type ManpowerRequestParams = Record<(typeof members)[number], string>;
export type GivenParams = Partial<Record<keyof ManpowerRequestParams, unknown>>;

/** The codes of what is given, and for the rest those of `current`. */
export function makeManpowerParams(given: GivenParams, current: GivenParams = {}): ManpowerRequestParams {
  return Object.fromEntries(
    members.map(name => [name, codeOf(given[name]) || codeOf(current[name])]),
  ) as ManpowerRequestParams;
}

export interface Headcount extends ManpowerFigure {
  /** The staff outside of the budget; `Actual` is that within it. */
  TempActual: number;
  /** Those who have left, and of how many. */
  TurnoverRate: number;
  TurnoverRateEmp: number;
}

export interface BusinessUnit {
  Code: string;
  Level: number;
  OU01_OUCode: string;
  HierarchyCode: string;
}

type BusinessUnitFigure = BusinessUnit & Headcount;

export type ManpowerTableRow = Present<
  Record<
    `MP02_${'CategoryType' | 'CategoryTypeDescription' | 'ObjectTempGroup' | 'ObjectCode' | 'ObjectDescription' | 'DescriptionTempGroup' | 'ViewCode' | 'Description'}`,
    string
  > &
    Record<
      `MP02_${'' | 'Object'}${'Budget' | 'Actual' | 'Variance'}` | `TotalTurnoverRateView${'' | 'Emp'}`,
      number
    > & {
      IsPlan: boolean;
    }
>;

type DefaultLayer = Record<
  'MP01_LayerCode' | 'MP01_LayerLevel' | 'MP02_DisplayType' | 'OU01_OUCode' | 'OU08_HierarchyCode',
  string
>;

interface Layer {
  Description: string;
  List: BusinessUnitFigure[];
}

const ask = <Reply>(name: string, fields: GivenParams, signal: AbortSignal) =>
  post<Sent<Reply>>(`Handler/WM/ManPower/${name}.ashx`, { ...fields }, { signal });

/** The user's own layer, of which somebody without manpower data has none, and the company's settings. */
export async function askStart(signal: AbortSignal) {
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
  const reply = await ask<{ Code: string; Slides: ManpowerSlide[] }>('GetManpowerDataDashboard', params, signal);
  return { Code: textOf(reply?.Code), Slides: readSlides(reply?.Slides) };
}

const readUnit = (unit: Present<BusinessUnit>): BusinessUnit => ({
  Code: textOf(unit.Code),
  Level: numberOf(unit.Level),
  OU01_OUCode: textOf(unit.OU01_OUCode),
  HierarchyCode: textOf(unit.HierarchyCode),
});

const readLayer = (layer: Sent<Layer>): Layer => ({
  Description: textOf(layer?.Description),
  List: listOf(layer?.List).map(unit => ({
    ...readUnit(unit),
    ...readFigure(unit),
    TempActual: numberOf(unit.TempActual),
    TurnoverRate: numberOf(unit.TurnoverRate),
    TurnoverRateEmp: numberOf(unit.TurnoverRateEmp),
  })),
});

/** All about one business unit. A part whose call fails is empty; the others are still worth showing. */
export async function loadBusinessUnitData(params: ManpowerRequestParams, signal: AbortSignal) {
  let failure: unknown;
  const part = <Reply>(name: string) =>
    ask<Reply>(`GetManpowerData${name}`, params, signal).catch(reason => void (failure ??= reason));
  const [own, next, previous, table, employees] = await Promise.all([
    part<Layer>('CurrentBusinessUnit'),
    part<Layer>('NextBusinessUnit'),
    part<BusinessUnit>('PreviousBusinessUnit'),
    part<ManpowerTableRow[]>('Table'),
    part<ManpowerEmployee[]>('Employee'),
  ]);
  const { Description, List } = readLayer(own);
  const isAsked = (unit: BusinessUnit) => unit.Code === params.LayerCode && unit.HierarchyCode === params.HierarchyCode;
  return {
    failure,
    CurrentBusinessUnit: { Description, List: List.filter(isAsked) },
    NextBusinessUnit: readLayer(next),
    PreviousBusinessUnit: previous && numberOf(previous.Level) ? readUnit(previous) : undefined,
    DataTable: listOf(table),
    Employees: listOf(employees).map(employee => ({
      ...employee,
      EmployeeID: textOf(employee.EmployeeID),
      EmployeeName: textOf(employee.EmployeeName),
    })),
  };
}
