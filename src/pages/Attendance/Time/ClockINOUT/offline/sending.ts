import { AppRoot, onUserReset } from '@/AppRoot';
import { uploadClockPhoto } from '@/core/files/uploads';
import { alert, showOutcome } from '@/core/screens/dialogs';
import { whileLoading } from '@/core/screens/overlays';
import { convertFormatDate, K5ctrl } from '@/core/values/dates';
import { hasMenu } from '@/requests/menuRights';
import { resourceText } from '@/texts';
import { wording } from '@/texts/wording';
import { clockMenu, coordinatesOf, offlineSendings, postClock, verdictOf } from '../clock/office';
import { getAttendanceLog, keyOf, photoOf, removeEntry, type AttendanceLogEntry } from './attendanceLog';

/** Not offered again before the next sign-in: those that were refused, and sent ones that could not be removed. */
const settled = new Set<string>();
onUserReset(() => settled.clear());

const words = {
  noPhoto: () =>
    wording({
      en: 'Its photo can no longer be read.',
      th: 'ไม่สามารถอ่านรูปถ่ายของรายการนี้ได้',
      ms: 'Gambarnya tidak dapat dibaca lagi.',
      my: 'ဓာတ်ပုံကို ဖတ်၍ မရတော့ပါ။',
    }),
  notRemoved: () =>
    wording({
      en: 'It was sent, but could not be removed from this phone.',
      th: 'ส่งแล้ว แต่ไม่สามารถลบออกจากโทรศัพท์เครื่องนี้ได้',
      ms: 'Telah dihantar, tetapi tidak dapat dibuang daripada telefon ini.',
      my: 'ပို့ပြီးပါပြီ။ သို့သော် ဤဖုန်းမှ ဖယ်ရှား၍ မရပါ။',
    }),
};

interface Result {
  isSent: boolean;
  /** What the user has to know about it. */
  remark?: string;
}

/** Rejects when the photo or the clock did not get through. */
async function sendRecord(entry: AttendanceLogEntry): Promise<Result> {
  const blob = await photoOf(entry);
  if (!blob) return { isSent: false, remark: words.noPhoto() };
  const reply = await postClock(entry.method, {
    TL: entry.tl,
    ...coordinatesOf(entry),
    ReferenceImage: await uploadClockPhoto({ blob, name: '' }),
    isFromOffline: true,
    DateTime: entry.dateTime,
  });
  if (!reply) return { isSent: false };
  const { isRefused, reason } = verdictOf(reply);
  if (isRefused) return { isSent: false, remark: reason || resourceText('SomethingWrong') };
  return removeEntry(entry).then(
    () => ({ isSent: true }),
    () => ({ isSent: true, remark: words.notRemoved() }),
  );
}

/** All at once, hundreds of photos would fill the phone's memory and wait for each other until their time is up. */
const sideBySide = 4;

async function sendOfflineClockRecords(entries: AttendanceLogEntry[]) {
  const session = AppRoot.SecurityDetail?.UserID;
  const waiting = [...entries];
  const remarks: string[] = [];
  let succeedCount = 0;

  async function sendOn(): Promise<void> {
    // The back office files a clock under whoever is signed in.
    for (let entry; AppRoot.UserID === session && (entry = waiting.shift());) {
      const { isSent, remark } = await sendRecord(entry).catch((): Result => ({ isSent: false }));
      if (isSent) succeedCount++;
      if (!remark) continue;
      settled.add(keyOf(entry));
      remarks.push(`${convertFormatDate(new Date(entry.dateTime), K5ctrl.datetimeformat)}: ${remark}`);
    }
  }

  await Promise.all(Array.from({ length: sideBySide }, sendOn));
  return { succeedCount, remarks };
}

async function remind(): Promise<void> {
  const entries = (await getAttendanceLog(AppRoot.UserID)).filter(entry => !settled.has(keyOf(entry)));
  if (!entries.length || !AppRoot.IsAuthen) return;
  const buttons = [{ text: 'Ok', look: 'main' as const }];
  if (!hasMenu(clockMenu)) return void (await alert(resourceText('MsgDoNotHaveAccessToTimeclockMenu'), { buttons }));
  const notice = resourceText('MsgYouHaveOfflineTimeclockDataThatHasNotBeenSaved');
  if ((await alert(notice, { title: resourceText('MsgNotice'), buttons })) !== 0) return;

  const { succeedCount, remarks } = await whileLoading(sendOfflineClockRecords(entries));
  offlineSendings.value++;
  const count = [resourceText('MsgSending'), succeedCount, resourceText('MsgOf'), entries.length];
  void showOutcome({
    level: succeedCount === entries.length && !remarks.length ? 'S' : 'W',
    lines: [[...count, resourceText('MsgRecord')].join(' '), ...remarks],
    id: '',
    details: [],
  });
}

let reminding: Promise<void> | undefined;

/** Tells the user of the clocks that wait on the phone, and sends them when he agrees. Never twice at once. */
export function showAlertHasTimeClockOffline(): Promise<void> {
  return (reminding ??= remind().finally(() => (reminding = undefined)));
}
