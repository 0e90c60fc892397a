import { ref } from 'vue';
import { readDay } from '@/controls/dates/days';
import { AppRoot } from '@/AppRoot';
import { post, postTo, RequestFailure, type Fields } from '@/core/office/backOffice';
import { getImage } from '@/core/office/images';
import { showSystemMessage } from '@/core/screens/dialogs';
import { parseDate } from '@/core/values/dates';
import {
  getMessageLevel,
  isRefused,
  outcomeOf,
  type MessageLevel,
  type MessageList,
  type ResultEnvelope,
  type SessionReply,
} from '@/core/values/outcome';
import { flagOf, listOf, numberOf, textOf, type Present, type Sent } from '@/core/values/replies';
import { replaceTagbr } from '@/core/values/typedText';
import { sendCommand } from '@/requests/commands';
import { catchUp, type Shown } from '@/requests/shown';
import { resourceText } from '@/texts';
import { distanceFrom, type Point } from '../position';

export const clockMenu = 'ETM0000122';
export const historyMenu = 'ETM0000130';

interface SwipeTimeRow {
  TM11_EffectiveDate: string;
  TM07_DayType: string;
  SwipeDate: string;
  TM06_SwipeDate: string;
  TM06_ClockType: string;
  RawSwipeDate: string;
  TM06_Distance: number;
  Description: string;
  TMA13_LocationCode: string;
  TM06_ReferenceImage: string;
}

interface TimeClockLocationMaster {
  TMA13_LocationCode: string;
  TMA13_Description: string;
  TMA13_Latitude: number;
  TMA13_Longitude: number;
  TMA13_Distance: number;
  /** Despite its name, the time on the location's own wall. */
  UTCDate: string;
  FileCode: string;
}

type TimeClockData = Present<{
  isTimeClockAnywhere: boolean;
  OriginalEmpBase64: string;
  SwipeTimeAll: SwipeTimeRow[];
  TimeClockLocationMaster: TimeClockLocationMaster[];
  TimeClockConfig: { TimeParameter: { TM01_ParameterCode: string; TM01_ParameterValue: string }[] };
  ClockType: string;
  ClockLocationHistory: {
    TM06_Latitude: number;
    TM06_Longitude: number;
    TM06_LocAddrDescriptionL: string;
    TM06_LocAddrDescriptionI: string;
  }[];
  MessageDetails: { MessageType: string; MessageCode: string; Description: string }[];
  hasError: boolean;
}>;

export const isAnywhere = (code: Sent<string>) => textOf(code).toUpperCase() === 'CLOCKANYWHERE';

const readSwipe = (row: Present<SwipeTimeRow>) => ({
  /** The working day that it counts for, and the day on which it was made. */
  day: readDay(row.TM11_EffectiveDate),
  madeOn: readDay(row.SwipeDate),
  dayType: textOf(row.TM07_DayType),
  time: textOf(row.TM06_SwipeDate),
  type: textOf(row.TM06_ClockType),
  key: textOf(row.RawSwipeDate),
  photo: textOf(row.TM06_ReferenceImage),
  description: distanceFrom(
    isAnywhere(row.TMA13_LocationCode) ? 0 : numberOf(row.TM06_Distance),
    replaceTagbr(row.Description),
  ),
});
export type Swipe = ReturnType<typeof readSwipe>;

export const readLocation = (row: Present<TimeClockLocationMaster>) => ({
  row,
  code: textOf(row.TMA13_LocationCode),
  name: replaceTagbr(row.TMA13_Description),
  latitude: numberOf(row.TMA13_Latitude),
  longitude: numberOf(row.TMA13_Longitude),
  /** In metres; without one it contains every position. The number 0 means none, and the text "0" a circle of 0 m. */
  radius: row.TMA13_Distance ? numberOf(row.TMA13_Distance) : undefined,
  /**
   * Counted from the phone's clock, in milliseconds, so that a phone whose clock is wrong still shows the right time.
   */
  timeZoneDiff: (parseDate(row.UTCDate)?.getTime() ?? Date.now()) - Date.now(),
});
export type ClockLocation = ReturnType<typeof readLocation>;

/** An address in the company's language, and in the second one. */
export interface Address {
  local: string;
  global: string;
}

/** What the replies so far have said. */
export interface ClockData {
  swipes: Swipe[];
  locations: ClockLocation[];
  parameters: Record<string, string>;
  earlierPlaces: (Point & Address)[];
  ClockType: string;
  isTimeClockAnywhere: boolean;
  /** The photo that a face is compared with, as a data address. */
  referencePhoto: string;
}

export const noClockData: ClockData = {
  swipes: [],
  locations: [],
  parameters: {},
  earlierPlaces: [],
  ClockType: '',
  isTimeClockAnywhere: false,
  referencePhoto: '',
};

const orFormer = <Item>(list: Item[], former: Item[]) => (list.length ? list : former);

/** A list that a reply leaves empty stays as it was, except the records after the last one's deletion. */
export function withReply(former: ClockData, reply: TimeClockData, of: 'GetDate' | 'Clock' | 'DeleteDate'): ClockData {
  const swipes = listOf(reply.SwipeTimeAll).map(readSwipe);
  const parameters = listOf(reply.TimeClockConfig?.TimeParameter).map(parameter => [
    parameter.TM01_ParameterCode,
    textOf(parameter.TM01_ParameterValue),
  ]);
  const earlierPlaces = listOf(reply.ClockLocationHistory).map(row => ({
    latitude: numberOf(row.TM06_Latitude),
    longitude: numberOf(row.TM06_Longitude),
    local: textOf(row.TM06_LocAddrDescriptionL),
    global: textOf(row.TM06_LocAddrDescriptionI),
  }));
  return {
    ...former,
    swipes: of === 'DeleteDate' && reply.SwipeTimeAll ? swipes : orFormer(swipes, former.swipes),
    locations: orFormer(listOf(reply.TimeClockLocationMaster).map(readLocation), former.locations),
    parameters: { ...former.parameters, ...Object.fromEntries(parameters) },
    earlierPlaces: orFormer(earlierPlaces, former.earlierPlaces),
    ClockType: textOf(reply.ClockType),
    ...(of === 'GetDate' && {
      isTimeClockAnywhere: flagOf(reply.isTimeClockAnywhere),
      referencePhoto: reply.OriginalEmpBase64 ? `data:image/jpeg;base64,${reply.OriginalEmpBase64}` : '',
    }),
  };
}

let changes = 0;
/** Grows with each clock and deletion, whatever came of it: records that were asked for before may not know of it. */
export const recordChanges = () => changes;

export async function postClock(method: string, fields: Fields, signal?: AbortSignal): Promise<TimeClockData | null> {
  try {
    return await post('Handler/ClockINOUT.ashx', { Mode: 'MB', method, ...fields }, { signal });
  } finally {
    if (method !== 'GetDate') changes++;
  }
}

/** Grows when clocks that waited on the phone were sent: the user may have the time clock open meanwhile. */
export const offlineSendings = ref(0);

export const coordinatesOf = ({ latitude, longitude }: Point) => ({ Latitude: latitude, Longitude: longitude });

/**
 * Throws when the back office refuses and names no locations: as data, that would read as "out of range". Before that,
 * `onReason` gets the refusal, if it says why.
 */
export async function getDate(
  position: Point,
  signal: AbortSignal,
  onReason?: (refusal: TimeClockData) => void,
): Promise<TimeClockData> {
  const reply = await postClock('GetDate', { isRefresh: false, ...coordinatesOf(position) }, signal);
  if (!reply || typeof reply !== 'object') throw new RequestFailure('reply');
  const { isRefused, reason } = verdictOf(reply);
  if (!isRefused || reply.TimeClockLocationMaster?.length) return reply;
  if (reason) onReason?.(reply);
  throw new RequestFailure('reply');
}

/** The session has ended: nothing is said about the clock. */
export function isSessionRefusal(reply: TimeClockData): boolean {
  const { data } = reply as SessionReply;
  return !!data && isRefused(data);
}

/** Whether a reply in the form of another handler, which may answer in place of the clock's, is a clear refusal. */
function isClearNo(reply: TimeClockData): boolean {
  const { Success, ...list } = reply as ResultEnvelope & MessageList;
  return isSessionRefusal(reply) || (Success != null && !flagOf(Success)) || /[CE]/.test(getMessageLevel(list));
}

/** Only the first entry of a reply's messages counts. */
export function verdictOf(reply: TimeClockData) {
  const [first] = listOf(reply.MessageDetails);
  const type = textOf(first?.MessageType);
  const remark = type === 'S' ? '' : textOf(first?.Description);
  return {
    type,
    /** What the back office has to say to a command that it has taken. */
    remark,
    isRefused: flagOf(reply.hasError) || type === 'E' || type === 'C' || isClearNo(reply),
    /** To be read where the command did not succeed; it may be empty. */
    reason: remark || outcomeOf(reply).lines.join(' '),
  };
}

export function showRefusal(reply: TimeClockData): void {
  const { type, reason } = verdictOf(reply);
  const level = /^[CWI]$/.test(type) ? (type as MessageLevel) : 'E';
  void showSystemMessage(level, reason || resourceText('SomethingWrong'));
}

/**
 * Resolves with the reply once the record is gone; else with nothing, after saying why. Then it may be gone all the
 * same, or have been before.
 */
export async function deleteClock(fields: Fields, records: Shown): Promise<TimeClockData | undefined> {
  const reply = await sendCommand(() => postClock('DeleteDate', fields), records);
  const isRefused = !!reply && verdictOf(reply).isRefused;
  if (reply && !isRefused) return reply;
  if (isRefused) showRefusal(reply);
  void catchUp(records);
  return undefined;
}

/** Some companies hand out the photos of clocks as text only. */
export const photosComeAsText = () =>
  flagOf(AppRoot.ClientDetail?.GetImgBase64) && flagOf(AppRoot.ClientDetail?.PenTestSecurity);

const dataAddressIn = (text: string) => (text.startsWith('data:image/') ? text : '');

/** The photo at an address that answers with its text, which no image can show by itself. */
export const photoText = (address: string, signal: AbortSignal) =>
  postTo<string>(address, {}, { method: 'GET', raw: true, aside: true, signal }).then(dataAddressIn);

/** What an image can show a record's photo from. */
export async function swipePhoto(Path: string, signal: AbortSignal): Promise<string> {
  if (!photosComeAsText()) return getImage(`Handler/ImageHandler.ashx?Path=${encodeURIComponent(Path)}&mode=timeclock`);
  const handler = 'Handler/ImageHandler.ashx?mode=timeclock&Type=base64';
  return dataAddressIn(await post<string>(handler, { Path }, { raw: true, signal }));
}
