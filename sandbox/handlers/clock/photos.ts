/*
 * Takes in and hands out the photos of clock-ins and of clock locations. Clock-in photos go into
 * the common file store and are found again by name, while a location's photo waits under its
 * uploader until the location is saved. Sample records have no file, so their photo is drawn on
 * request.
 */
import { locationStore } from '../../clock/locations';
import { findRecord, samplePhoto } from '../../clock/records';
import { wearerOf } from '../../clock/timeLogs';
import { byMode, type Call, type Handlers } from '../../handler';
import { avatar, silhouette } from '../../pictures/avatar';
import { refusalText } from '../../replies';
import { storedFiles, storeFile } from '../common/files';

function handOut(bytes: Buffer | undefined, asData: boolean) {
  if (!bytes) return new Response('No such photo', { status: 404 });
  // The drawn pictures are SVG text and are known by their first four bytes; whatever else is
  // stored goes out as JPEG.
  const type = bytes.subarray(0, 4).toString() === '<svg' ? 'image/svg+xml' : 'image/jpeg';
  if (asData) return `data:${type};base64,${bytes.toString('base64')}`;
  return new Response(new Uint8Array(bytes), { headers: { 'Content-Type': type } });
}

function clockPhoto(call: Call, name: string | undefined, badge = call.employee.code): Buffer | undefined {
  // The store is keyed by file code, but a clock record knows only the name, hence the search
  // through the values.
  if (name !== samplePhoto) return [...storedFiles(call).values()].find(file => file.name === name)?.bytes;
  const employee = call.company.employees.find(({ code }) => code === badge);
  return Buffer.from(employee ? avatar(employee) : silhouette);
}

/**
 * A refusal comes before keep, so nothing is stored then.
 */
const upload = (keep: (call: Call, bytes: Buffer) => object) => (call: Call) =>
  call.switches.refusal
    ? { IsSuccess: false, Message: refusalText(call) }
    : { IsSuccess: true, Message: '', Data: keep(call, Buffer.from(call.field('fileBase64'), 'base64')) };

export default {
  'Handler/UploadFileHandler.ashx': byMode({
    UploadFileTimeClock: upload((call, bytes) => {
      // The count of stored files tells one name from the next, so it is read before storeFile
      // adds to it: with four files kept, employee 7 gets clock-7-4.jpg.
      const name = `clock-${call.employee.id}-${storedFiles(call).size}.jpg`;
      storeFile(call, { name, bytes });
      return { FileName: name };
    }),
    UploadFileTimeClockLocationImage: upload((call, bytes) => {
      // One photo waits for each user; a second upload replaces the first.
      locationStore(call).waitingPhotos.set(call.user.id, bytes);
      return {};
    }),
    DeleteBitmapTimeClockLocationImage: call => {
      locationStore(call).waitingPhotos.delete(call.user.id);
      return { IsSuccess: true };
    },
  }),
  'Handler/ImageHandler.ashx': byMode({
    timeclock: call => handOut(clockPhoto(call, call.field('Path')), call.field('Type') === 'base64'),
    locationMaster: call => handOut(locationStore(call).photos.get(call.field('Path').replace(/\.jpg$/, '')), false),
  }),
  'Handler/TeamAttendanceImage.ashx': call => {
    const { empId, rawData, formatCode, imageType } = JSON.parse(call.field('params'));
    const record = findRecord(call.office, wearerOf(call, empId), rawData, formatCode);
    return handOut(clockPhoto(call, record?.photo, empId), imageType === 'base64');
  },
} satisfies Handlers;
