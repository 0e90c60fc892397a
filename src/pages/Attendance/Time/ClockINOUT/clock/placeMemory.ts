/*
 * Keeps place names and address pairs in the settings, each under a key made of rounded
 * coordinates. Names are grouped by three decimals, roughly a hundred metres, and addresses by
 * four, roughly ten. A write reads the whole row, changes the entry of one spot and stores the row
 * again, so writes to the same row have to follow one another.
 */
import { fnSQLExecute } from '@/core/known/settings';
import { listOf, textOf } from '@/core/values/replies';
import { hasProp } from '@/core/values/values';
import type { Point } from '../position';
import type { Address } from './wire';

/** By spot, the most recent first. */
type PlaceNames = Record<string, string[]>;

declare module '@/core/known/settings' {
  interface SettingRows {
    AutoFillTimeClockPlace: PlaceNames;
    /** Texts at the same position of the two lists belong together. */
    AutoFillTimeClockLocDesc: Record<string, { local: string[]; global: string[] }>;
    /** Where earlier versions kept the names. */
    AutoFill: { TimeClockPlace?: PlaceNames };
  }
}

const keyOf = ({ latitude, longitude }: Point, decimals: number) =>
  `${latitude.toFixed(decimals)},${longitude.toFixed(decimals)}`;
export const placeKey = (point: Point) => keyOf(point, 3);
const addressKey = (point: Point) => keyOf(point, 4);

/** A row that is no JSON comes as a text. */
const recordIn = <Row extends object>(row: Row | null | undefined) => (typeof row === 'object' ? row : null);

async function allNames(): Promise<PlaceNames> {
  // The older row is asked first: names under its `TimeClockPlace` win over the newer row. Without
  // them the newer row counts, and failing that the older row is itself read as the names by spot.
  const older = recordIn(await fnSQLExecute.get('AutoFill'));
  if (hasProp(recordIn(older?.TimeClockPlace))) return older!.TimeClockPlace!;
  return recordIn(await fnSQLExecute.get('AutoFillTimeClockPlace')) ?? (older as PlaceNames | null) ?? {};
}

export const namesAt = async (point: Point) => listOf((await allNames())[placeKey(point)]);

/**
 * All names read are written back, so the first change carries every spot of the older row over,
 * not just this one.
 */
async function changeNames(point: Point, change: (names: string[]) => string[]): Promise<void> {
  const all = await allNames();
  const key = placeKey(point);
  // The older row would go on speaking in place of the new one.
  await fnSQLExecute.change({ AutoFillTimeClockPlace: { ...all, [key]: change(listOf(all[key])) }, AutoFill: null });
}

/**
 * A known name moves to the front instead of appearing twice: 'Bank' added to Market, Bank gives
 * Bank, Market.
 */
export const rememberName = (point: Point, name: string) =>
  changeNames(point, names => [name, ...names.filter(other => other !== name)]);

export const forgetName = (point: Point, name: string) =>
  changeNames(point, names => names.filter(other => other !== name));

const allAddresses = async () => recordIn(await fnSQLExecute.get('AutoFillTimeClockLocDesc')) ?? {};

/**
 * The list of local texts sets the number of addresses; the global text is looked up at the same
 * index.
 */
export async function addressesAt(point: Point): Promise<Address[]> {
  const lists = (await allAddresses())[addressKey(point)];
  return listOf(lists?.local).map((local, index) => ({ local, global: textOf(lists?.global?.[index]) }));
}

/**
 * An earlier address is dropped as a duplicate only when both its texts are equal. The new one
 * goes first, and whatever then comes after the third is forgotten.
 */
export async function rememberAddress(point: Point, address: Address): Promise<void> {
  const isOther = ({ local, global }: Address) => local !== address.local || global !== address.global;
  const kept = [address, ...(await addressesAt(point)).filter(isOther)].slice(0, 3);
  await fnSQLExecute.set('AutoFillTimeClockLocDesc', {
    ...(await allAddresses()),
    [addressKey(point)]: { local: kept.map(({ local }) => local), global: kept.map(({ global }) => global) },
  });
}
