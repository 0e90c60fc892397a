import { AppRoot, onUserReset } from '@/AppRoot';
import { uploadClockPhoto, UploadRefusal } from '@/core/files/uploads';
import { RequestFailure } from '@/core/office/backOffice';
import { alert, confirm, showOutcome, showSystemMessage } from '@/core/screens/dialogs';
import { whileLoading } from '@/core/screens/overlays';
import { convertFormatDate, K5ctrl } from '@/core/values/dates';
import { HttpFailure } from '@/device/http';
import { hasMenu } from '@/requests/menuRights';
import { resourceText } from '@/texts';
import { wording } from '@/texts/wording';
import { clockMenu, coordinatesOf, isSessionRefusal, offlineSendings, postClock, verdictOf } from '../clock/wire';
import { getAttendanceLog, clockKeyOf, photoOf, removeEntries, type AttendanceLogEntry } from './attendanceLog';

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
  keep: () => wording({ en: 'Keep', th: 'เก็บไว้', ms: 'Simpan', my: 'သိမ်းထားရန်' }),
  keepOrRemove: () =>
    wording({
      en: 'Keep on this phone, to be sent again after the next sign-in, or remove?',
      th: 'เก็บไว้ในโทรศัพท์เครื่องนี้เพื่อส่งอีกครั้งหลังเข้าสู่ระบบครั้งถัดไป หรือลบออก',
      ms: 'Simpan pada telefon ini untuk dihantar semula selepas log masuk seterusnya, atau buang?',
      my: 'နောက်တစ်ကြိမ် ဝင်ပြီးနောက် ထပ်ပို့ရန် ဤဖုန်းတွင် သိမ်းထားမလား၊ ဖယ်ရှားမလား။',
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
  /** Why it would hardly fare better another time. */
  refusal?: string;
  /** What the user has to know about one that was sent. */
  remark?: string;
}

/** Rejects when the photo or the clock did not get through. */
async function sendRecord(entry: AttendanceLogEntry): Promise<Result> {
  const blob = await photoOf(entry);
  if (!blob) return { isSent: false, refusal: words.noPhoto() };
  const reply = await postClock(entry.method, {
    TL: entry.tl,
    ...coordinatesOf(entry),
    ReferenceImage: await uploadClockPhoto({ blob, name: '' }),
    isFromOffline: true,
    DateTime: entry.dateTime,
  });
  if (!reply || isSessionRefusal(reply)) return { isSent: false };
  const { isRefused, reason, remark } = verdictOf(reply);
  if (isRefused) return { isSent: false, refusal: reason || resourceText('SomethingWrong') };
  return removeEntries([entry]).then(
    () => ({ isSent: true, remark }),
    () => ({ isSent: true, remark: `${remark} ${words.notRemoved()}`.trim() }),
  );
}

const isTimeUp = (failure: unknown) =>
  failure instanceof RequestFailure && failure.cause instanceof HttpFailure && failure.cause.kind === 'timeout';

const timeOf = ({ dateTime }: AttendanceLogEntry) => convertFormatDate(new Date(dateTime), K5ctrl.datetimeformat);

/** All at once, hundreds of photos would fill the phone's memory and wait for each other until their time is up. */
const sideBySide = 4;

async function sendOfflineClockRecords(entries: AttendanceLogEntry[], isStillIn: () => boolean) {
  const waiting = [...entries];
  const remarks: string[] = [];
  const refused = new Map<AttendanceLogEntry, string>();
  let succeedCount = 0;

  async function sendOn(): Promise<void> {
    // The back office files a clock under whoever is signed in.
    for (let entry; isStillIn() && (entry = waiting.shift());) {
      const { isSent, refusal, remark } = await sendRecord(entry).catch((failure: unknown): Result => {
        // On a dead line each of the others would cover the screen for as long.
        if (isTimeUp(failure)) waiting.length = 0;
        return { isSent: false, refusal: failure instanceof UploadRefusal ? failure.message : '' };
      });
      if (isSent) succeedCount++;
      if (remark) remarks.push(`${timeOf(entry)}: ${remark}`);
      if (refusal) refused.set(entry, refusal);
      if (remark || refusal) settled.add(clockKeyOf(entry));
    }
  }

  await Promise.all(Array.from({ length: sideBySide }, sendOn));
  return { succeedCount, remarks, refused };
}

/** Asks what becomes of refused clocks: one that the back office will never take would come back at every sign-in. */
async function askToKeep(refusal: string, entries: AttendanceLogEntry[]): Promise<void> {
  const what = `${entries.map(timeOf).join(', ')}: ${refusal}`;
  const choice = { ok: resourceText('Remove'), cancel: words.keep(), danger: true };
  if (!(await confirm(`${what}\n\n${words.keepOrRemove()}`, choice))) return;
  await removeEntries(entries).catch(() => showSystemMessage('E', resourceText('SomethingWrong')));
}

async function remind(): Promise<void> {
  const entries = (await getAttendanceLog(AppRoot.UserID)).filter(entry => !settled.has(clockKeyOf(entry)));
  if (!entries.length || !AppRoot.IsAuthen) return;
  const buttons = [{ text: 'Ok', look: 'main' as const }];
  if (!hasMenu(clockMenu)) return void (await alert(resourceText('MsgDoNotHaveAccessToTimeclockMenu'), { buttons }));
  const notice = resourceText('MsgYouHaveOfflineTimeclockDataThatHasNotBeenSaved');
  if ((await alert(notice, { title: resourceText('MsgNotice'), buttons })) !== 0) return;

  const user = AppRoot.UserID;
  const isStillIn = () => AppRoot.UserID === user;
  const { succeedCount, remarks, refused } = await whileLoading(sendOfflineClockRecords(entries, isStillIn));
  offlineSendings.value++;
  const count = [resourceText('MsgSending'), succeedCount, resourceText('MsgOf'), entries.length];
  await showOutcome({
    level: succeedCount === entries.length && !remarks.length ? 'S' : 'W',
    lines: [[...count, resourceText('MsgRecord')].join(' '), ...remarks],
    id: '',
    details: [],
  });
  const isRefusedBy = (refusal: string) => (entry: AttendanceLogEntry) => refused.get(entry) === refusal;
  for (const refusal of new Set(entries.flatMap(entry => refused.get(entry) ?? [])))
    if (isStillIn()) await askToKeep(refusal, entries.filter(isRefusedBy(refusal)));
}

let reminding: Promise<void> | undefined;

/** Tells the user of the clocks that wait on the phone, and sends them when he agrees. Never twice at once. */
export function showAlertHasTimeClockOffline(): Promise<void> {
  return (reminding ??= remind().finally(() => (reminding = undefined)));
}
