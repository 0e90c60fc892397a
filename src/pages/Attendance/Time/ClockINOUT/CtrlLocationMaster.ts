/*
 * Searches the clock locations and lets the user add, edit or delete one, with its coordinates and
 * photo. `openForm` sets `opened`, the load fetches the record, and the form edits a copy while
 * the loaded record remains the measure of what has changed. Saving and deleting both go through
 * `submit`, which also refreshes the list. Saving and the photo methods remember the record they
 * began with and leave the form alone if another has replaced it meanwhile.
 */
import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue';
import { sendClockLocationPhoto } from '@/controls/attachment/clockPhotos';
import { post, RequestFailure } from '@/core/office/backOffice';
import { getImage } from '@/core/office/images';
import { useLoad } from '@/core/office/loads';
import { showCommandFailure } from '@/core/screens/commandFailure';
import { confirm, showSystemMessage } from '@/core/screens/dialogs';
import { gotoPreviousScreen, offerBack } from '@/core/screens/navigation';
import { flagOf, numberOf, textOf, type Sent } from '@/core/values/replies';
import { sendCommand, useCommands } from '@/requests/commands';
import { builtInText, localText, resourceText } from '@/texts';
import { captionOf, isChanged, missingField, toSubmit, type TimeclockLocationMaster } from './locations/locationRecord';
import { encodedList, locationHandler, outcomeFrom, type SubmitReply } from './locations/wire';
import { pageSize, useCodeList, useSearch } from './locations/useCodeList';
import { useMapPicker } from './locations/useMapPicker';

interface LocationReply {
  TimeclockLocationMaster?: TimeclockLocationMaster | null;
  MdtConfig?: Record<string, unknown> | null;
}

async function getLocation({ code }: { code?: string }, signal: AbortSignal) {
  // For a new location the code is left out altogether, yet the reply must still bring a record
  // for the form to start from.
  const fields = { method: 'GET', ...(code && { locationCode: code }) };
  const reply = await post<LocationReply | null>(locationHandler, fields, { signal });
  if (!reply?.TimeclockLocationMaster) throw new RequestFailure('reply');
  return { BackupData: reply.TimeclockLocationMaster, MdtConfig: reply.MdtConfig ?? {} };
}

function photoAddress(code: string): string {
  // The current time makes each address different, so a replaced photo is not shown from the image
  // cache under its old address.
  const query = `Path=${encodeURIComponent(code)}.jpg&date=${Date.now()}&mode=locationMaster&uploadImage=1`;
  // A record without a code has no photo to ask for, and its address stays empty.
  return code && getImage(`Handler/ImageHandler.ashx?${query}`);
}

/** The back office forgets the photo that it holds for the form. */
const dropPhoto = () =>
  post<Sent<{ IsSuccess: boolean }>>('Handler/UploadFileHandler.ashx', { mode: 'DeleteBitmapTimeClockLocationImage' });

export function CtrlLocationMaster() {
  const search = useSearch(() => list.start());
  const list = useCodeList(() => ({ Code: search.text, Mode: 'Location', LimitSearch: pageSize, Active: 0 }));
  void list.start();
  const isEditMode = ref(false);

  /** The open form; that of a new location has no code. Each opening loads anew. */
  const opened = shallowRef<{ code?: string; turn: number } | null>(null);
  const model = ref<TimeclockLocationMaster>();
  const photo = reactive({ address: '', isLoading: false });
  const code = () => textOf(model.value?.TMA13_LocationCode);
  const load = useLoad(
    () => opened.value,
    getLocation,
    loaded => {
      // The model comes first because `code()` reads it for the photo's address. It is a copy, so
      // that `isChanged` can still compare it with the loaded record.
      model.value = loaded && { ...loaded.BackupData };
      photo.address = photoAddress(code());
      // Only an address that is tried can end in `onPhoto`, which clears this flag; without one it
      // would stay set.
      photo.isLoading = !!photo.address;
    },
  );

  function openForm(code?: string): void {
    isEditMode.value = false;
    // `turn` rises while a form is open, so reopening the same code, as after a save, still gives
    // a new value.
    opened.value = { code, turn: (opened.value?.turn ?? 0) + 1 };
  }

  const picker = useMapPicker(({ latitude, longitude }) => {
    // Eight decimals are kept: 13.123456789 becomes 13.12345679. `toFixed` gives text, hence the
    // conversion back to a number.
    const rounded = (degrees: number) => Number(degrees.toFixed(8));
    Object.assign(model.value!, { TMA13_Latitude: rounded(latitude), TMA13_Longitude: rounded(longitude) });
  });

  const commands = useCommands<SubmitReply>({
    read: reply => outcomeFrom(flagOf(reply.Success), reply),
    reload: list.reload,
  });

  /** The reply, when the back office has taken it. */
  async function submit(record: TimeclockLocationMaster): Promise<SubmitReply | undefined> {
    let reply: SubmitReply | undefined;
    const fields = { method: 'SUBMIT', timeclockLocationMaster: encodedList([record]) };
    // `run` hands back only the outcome, so the reply is caught on the way for the caller, who
    // needs its LocationCode.
    const outcome = await commands.run(async () => (reply = await post<SubmitReply>(locationHandler, fields)));
    if (outcome?.level !== 'S') return undefined;
    // Not awaited, so the form can go on while the list loads.
    void list.reload();
    return reply;
  }

  function previousPage(): unknown {
    // Each step back closes one layer: the map, then the form, then the screen. Closing the map
    // keeps the held photo, as the form is still in use.
    if (picker.isMapShow) return picker.close();
    // Neither waited for nor reported: a failure here must not hold the user on the screen.
    void dropPhoto().catch(() => undefined);
    return opened.value ? (opened.value = null) : gotoPreviousScreen();
  }
  onScopeDispose(offerBack(previousPage));

  return {
    search,
    list,
    isEditMode,
    load,
    model,
    photo,
    picker,
    openForm,
    isFormOpen: computed(() => !!opened.value),
    heading: computed(() => localText(load.data.value?.BackupData, 'TMA13_Description')),

    /** The photo's address has been tried. */
    onPhoto(isThere: boolean): void {
      photo.isLoading = false;
      if (!isThere) photo.address = '';
    },

    async openUploadImage(): Promise<void> {
      const record = model.value!;
      const address = await sendClockLocationPhoto({ locationCode: code() });
      // Without an address, or with another record in the form by now, nothing is marked.
      if (!address || record !== model.value) return;
      photo.address = address;
      record.imageStatus = 'A';
    },

    async deleteImageLocation(): Promise<void> {
      const record = model.value!;
      const reply = await sendCommand(dropPhoto);
      if (!reply || record !== model.value) return;
      // An answer that is not a success keeps the photo and its status; both change only after a
      // yes.
      if (!flagOf(reply.IsSuccess)) return void showCommandFailure();
      photo.address = '';
      record.imageStatus = 'D';
    },

    onClickMapButton(): Promise<void> {
      const [latitude, longitude] = [numberOf(model.value!.TMA13_Latitude), numberOf(model.value!.TMA13_Longitude)];
      // The picker gets a starting point only when both coordinates are present and not zero.
      return picker.open(latitude && longitude ? { latitude, longitude } : undefined);
    },

    async btnCommand(): Promise<void> {
      const [record, loaded] = [model.value, load.data.value];
      if (!record || !loaded) return;
      const missing = missingField(record, loaded.MdtConfig);
      const title = resourceText('Result');
      if (missing) return void showSystemMessage('E', `${builtInText('PleaseInsert')} ${captionOf(missing)}`, title);
      // A new record, in state A, may be sent untouched, as it has yet to be saved; any other
      // needs a difference from the loaded one.
      if (record.SDataState !== 'A' && !isChanged(record, loaded.BackupData))
        return void showSystemMessage('I', resourceText('DataNotChange'), title);
      const reply = await submit(toSubmit(record));
      // The reply's code comes first, since a new location may have had none in the form. Opening
      // it again ends edit mode and makes the saved record the new basis for comparison.
      if (reply && record === model.value) openForm(reply.LocationCode || code());
    },

    async deleteLocation(TMA13_LocationCode: string): Promise<void> {
      // The state and the code are all that a deletion sends, so it needs no open form.
      if (await confirm(resourceText('ConfirmDelete'), { danger: true }))
        await submit({ SDataState: 'D', TMA13_LocationCode });
    },
  };
}
