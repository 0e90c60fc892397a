/*
 * Records one clock in the phone's own log: first the checks, then the photo, then position and
 * time, and last the entry. The run ends at the first step that fails, so an entry is written only
 * after all the others have succeeded.
 */
import { AppRoot } from '@/AppRoot';
import { keepOfflineClockPhoto } from '@/controls/attachment/clockPhotos';
import { fnSQLExecute } from '@/core/known/settings';
import { checkInternetAccess } from '@/core/screens/connection';
import { showSystemMessage } from '@/core/screens/dialogs';
import { showNoRoom } from '@/core/screens/noRoom';
import { whileLoading } from '@/core/screens/overlays';
import { checkPermission } from '@/core/screens/permissions';
import { showUntrustedPosition } from '@/core/screens/untrustedPosition';
import { resourceText } from '@/texts';
import { fetchLocation, showNoPosition } from '../position';
import { addEntry, UnreadableLog, type AttendanceLogEntry } from './attendanceLog';
import { getTimeByLocation } from './timeAtPosition';

type Clock = Pick<AttendanceLogEntry, 'method' | 'userId'>;

async function isOnline(): Promise<boolean> {
  if (await checkInternetAccess()) return true;
  void showSystemMessage('E', resourceText('NoNetworkConnection'));
  return false;
}

async function store(clock: Clock, image: string): Promise<void> {
  // Checked again, since the connection may have gone while the camera was open.
  if (!(await isOnline())) return;
  const position = await fetchLocation().catch(() => undefined);
  if (!position) return showNoPosition();
  // A made-up position ends the run here, so tl is true in every entry written below.
  if (position.isMocked) return void showUntrustedPosition();
  const { latitude, longitude } = position;
  const dateTime = await getTimeByLocation(position);
  try {
    // False means a clock in the same minute; an exception means that the log could not be read or
    // written.
    if (await addEntry({ tl: true, latitude, longitude, dateTime, ...clock, image, companyCode: AppRoot.CompanyCode }))
      void showSystemMessage('S', resourceText('MsgSuccessfullyRecordTime'));
    else void showSystemMessage('E', resourceText('MsgNotAllowedSameTime'));
  } catch (failure) {
    if (failure instanceof UnreadableLog) void showSystemMessage('E', resourceText('SomethingWrong'));
    else showNoRoom();
  }
}

async function mayClock(): Promise<boolean> {
  // Comes before the camera so that no photo is taken that could not be kept. A check that fails
  // counts as no.
  if (!(await fnSQLExecute.isLasting().catch(() => false))) {
    showNoRoom();
    return false;
  }
  for (const kind of ['location', 'camera', 'storage'] as const) if (!(await checkPermission(kind))) return false;
  return isOnline();
}

/** One clock on the phone alone, from the permissions to the message. */
export async function recordOfflineClock(clock: Clock): Promise<void> {
  // The camera opens after the loading cover of the checks has ended, and a closed camera leaves
  // no image to store.
  const image = (await whileLoading(mayClock)) && (await keepOfflineClockPhoto());
  if (image) await whileLoading(store(clock, image));
}
