import { deployment } from '@/core/known/deployment';
import { postTo } from '@/core/office/backOffice';
import { formatDate } from '@/core/values/dates';
import type { Sent } from '@/core/values/replies';
import { isPhone } from '@/device/platform';
import type { Point } from '../position';

/** "+07:00": of a zone, or of the phone's own. Throws for a zone that it does not know. */
function offsetOf(timeZone?: string): string {
  const text = new Intl.DateTimeFormat('en-US', { timeZone, timeZoneName: 'longOffset' }).format();
  return /GMT([+-]\d\d:\d\d)/.exec(text)?.[1] ?? '+00:00';
}

function phoneTime(): string {
  const now = new Date();
  return `${formatDate(now, 'yyyy-MM-ddTHH:mm:ss')}.${String(now.getMilliseconds()).padStart(3, '0')}${offsetOf()}`;
}

async function serviceTime({ latitude, longitude }: Point): Promise<string | undefined> {
  const reply = await postTo<Sent<{ dateTime: string; timeZone: string }>>(
    `${deployment.timeService}api/Time/current/coordinate`,
    { latitude, longitude },
    { method: 'GET', timeout: 10_000 },
  );
  const time = reply?.dateTime && reply.timeZone ? reply.dateTime + offsetOf(reply.timeZone) : '';
  return Number.isNaN(Date.parse(time)) ? undefined : time;
}

/** By how much the phone's clock was wrong when the time service last answered, in milliseconds. */
let correction = 0;

/** Now, by a clock that is set right as far as the app knows: else a new record could lie on another day than today. */
export const correctedNow = () => new Date(Date.now() + correction);

/** A phone's own clock is easily set forward or back, so it counts only when the time service does not answer. */
export async function getTimeByLocation(position: Point): Promise<string> {
  const time = isPhone() && (await serviceTime(position).catch(() => undefined));
  if (!time) return phoneTime();
  correction = Date.parse(time) - Date.now();
  return time;
}
