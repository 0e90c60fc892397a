/*
 * Drives the two administration screens, locations and their groups, against a simulated back
 * office. Each `open` signs in, visits a screen and waits until its data is there; the tests then
 * act through the screen's own members, read the dialogs that appear, and compare the rows or the
 * requests sent. The office's switches and replaced answers produce refusals, lost connections and
 * malformed replies, so that both the screen's state and what reached the office can be checked
 * after a failure.
 */
import { locationStore } from '@sandbox/clock/locations';
import { describe, expect, test, vi } from 'vitest';
import { goBack } from '@/core/screens/navigation';
import { breakLine, loseAnswer } from '../../../../../../tests/unit/line';
import { connectOffice } from '../../../../../../tests/unit/office';
import { readDialog, visit } from '../../../../../../tests/unit/screens';
import { CtrlLocationMapping } from '../CtrlLocationMapping';
import { CtrlLocationMaster } from '../CtrlLocationMaster';
import { locationHandler, mappingHandler } from './wire';

/**
 * Text in the form that a lookup control writes: `lookupValue('TH')` gives
 * `[{"Code":"TH","Desc":"The TH"}]`.
 */
const lookupValue = (...codes: string[]) => JSON.stringify(codes.map(Code => ({ Code, Desc: `The ${Code}` })));
const decoded = (text: string) => JSON.parse(decodeURIComponent(text));

describe('the locations', () => {
  async function open() {
    const office = await connectOffice({ signedInAs: 'admin' });
    const screen = visit(CtrlLocationMaster);
    const settled = () => vi.waitFor(() => expect(screen.list.state).toBe('ready'));
    await settled();
    return {
      office,
      screen,
      settled,
      // Resolves with the form's own record, not a copy, so what a test assigns to it counts as
      // input.
      form: (code?: string) => (screen.openForm(code), vi.waitUntil(() => screen.model.value, 10_000)),
      // Each submission carries a list of records; flattened, the index counts records in the
      // order they were sent.
      submitted: () =>
        office
          .sent(locationHandler)
          .filter(call => call.field('method') === 'SUBMIT')
          .flatMap(call => decoded(call.field('timeclockLocationMaster'))),
    };
  }

  test('a failed page is asked for again, and a deletion keeps as many rows as there were', async () => {
    const { office, screen, settled } = await open();
    // The second page fails and `retry` fetches it, which makes 40 rows. The deletion reloads 40
    // at once, so the next page is 40 / 20 = 2, and `loadMore` ends at 60 without a gap or a
    // duplicate.
    office.switches.noNetwork = true;
    await screen.list.loadMore();
    office.switches.noNetwork = false;
    await screen.list.retry();
    // The deletion waits for its confirmation, so both have to run together; awaiting the deletion
    // first would never end.
    await Promise.all([screen.deleteLocation('SHOP0002'), readDialog('Delete this entry?', 1)]);
    await settled();
    await screen.list.loadMore();
    const firstCodes = [...locationStore(office).locations.keys()].slice(0, 60);
    expect(screen.list.rows.map(row => row.Code)).toEqual(firstCodes);
    expect(screen.list.counts).toEqual({ Items: 60, Total: 4999 });
  });

  test('a reply without its page is a failure, neither the end of the list nor an empty one', async () => {
    const { office, screen } = await open();
    // Null is accepted as an empty list for the first page only. On a further page it must leave
    // rows and counts alone, so that `hasMore` still holds and a retry is possible.
    office.answer(mappingHandler, () => ({ UserGroupMapping: null }));
    await screen.list.loadMore();
    expect(screen.list).toMatchObject({ state: 'failed', hasMore: true, counts: { Items: 20 } });
    office.answer(mappingHandler, () => ({ hasError: true }));
    await screen.list.start();
    expect(screen.list.state).toBe('failed');
  });

  test('what the controls rewrite is no change; a refusal keeps the input', async () => {
    const { office, screen, form, submitted } = await open();
    const record = await form('BKK');
    // Same country and distance in another spelling: compared by meaning, the lookup text is `TH`
    // and `200.00` is 200.
    Object.assign(record, { TMA13_Country: lookupValue('TH'), TMA13_Distance: '200.00' });
    await screen.btnCommand();
    await readDialog('data is not change');
    // Two required fields are now missing, a latitude of zero counting as none. They are reported
    // one at a time, in the record's order.
    Object.assign(record, { TMA13_DescriptionI: '', TMA13_Latitude: '0.00000000' });
    await screen.btnCommand();
    await readDialog('Please insert Name (international)');
    // The percent sign and ampersand show that the text is encoded on its way out and arrives
    // whole.
    record.TMA13_DescriptionI = '100% & more';
    await screen.btnCommand();
    await readDialog('Please insert Latitude');
    expect(submitted()).toEqual([]);

    record.TMA13_Latitude = '-13.50000000';
    office.switches.refusal = true;
    await screen.btnCommand();
    await readDialog('does not accept');
    // The very same object has to remain, otherwise the user's input would be gone after the
    // refusal.
    expect(screen.model.value).toBe(record);
    expect(submitted()).toMatchObject([{ SDataState: 'E', TMA13_Country: 'TH', TMA13_DescriptionI: '100% & more' }]);
  });

  test('neither a refused deletion nor the way back bears on the next form', async () => {
    const { office, screen, form, submitted } = await open();
    await Promise.all([screen.deleteLocation('BKK'), readDialog('Delete this entry?', 1)]);
    await readDialog('assigned to a group');
    await form('PEN');
    goBack();
    (await form('SKN')).TMA13_Active = false;
    await vi.waitFor(() => expect(office.sent('Handler/UploadFileHandler.ashx')).toHaveLength(1));
    await screen.btnCommand();
    // Entry 0 is the refused deletion. The edit must equal the stored record but for its state, so
    // anything left over from BKK or PEN would show here.
    expect(submitted()[1]).toEqual({ ...locationStore(office).locations.get('SKN'), SDataState: 'E' });
  });

  test('the map says so when there is neither marker nor position, and Back closes it alone', async () => {
    const { screen, form } = await open();
    // Without geolocation no position can be had, so once the marker is cleared there is nothing
    // left to use.
    vi.stubGlobal('navigator', { geolocation: undefined });
    await form('BKK');
    await screen.onClickMapButton();
    expect(screen.picker.marker).toEqual({ latitude: 13.7236, longitude: 100.5285 });
    await screen.picker.clear();
    await screen.picker.useThisLocation();
    vi.unstubAllGlobals();
    await readDialog('could not be found');
    goBack();
    expect([screen.picker.isMapShow, screen.isFormOpen.value]).toEqual([false, true]);
  });
});

describe('their groups', () => {
  async function open() {
    // The Thai language decides both the wording of the dialogs and the calendar of the dates
    // checked below.
    const office = await connectOffice({ signedInAs: 'admin', lang: 'th-TH' });
    const screen = visit(CtrlLocationMapping);
    screen.tab.value = 'Grouping';
    screen.getData('SHOW');
    await vi.waitFor(() => expect(screen.header.value).toBeDefined());
    return { office, screen, states: () => screen.rows.value.map(row => `${screen.codeOf(row)} ${row.SDataState}`) };
  }

  test('what is undone is no change', async () => {
    const { screen, states } = await open();
    screen.groupCodeMapping.value = lookupValue('PEN');
    // A stored row that is no longer chosen stays in the list, marked D, while a new one is marked
    // A.
    expect(states()).toEqual(['SHOWROOM D', 'PEN A']);
    // Choosing the stored code again drops PEN and revives SHOWROOM. Deleting twice then marks the
    // row and unmarks it.
    screen.groupCodeMapping.value = lookupValue('SHOWROOM');
    screen.deleteData(screen.rows.value[0]!);
    screen.deleteData(screen.rows.value[0]!);
    await screen.btnCommand();
    await readDialog('data is not change');
  });

  test.each([
    ['has arrived', loseAnswer, ['PEN U']],
    ['has not', breakLine, ['SHOWROOM D', 'PEN A']],
  ])('a save without an answer that %s leaves as changes what is still to do', async (_, disturb, left) => {
    const { screen, states } = await open();
    screen.groupCodeMapping.value = lookupValue('PEN');
    // Input outside the rows, which has to survive the reload in both cases.
    screen.header.value!.AllowsAnywhere = true;
    disturb('method=SUBMIT');
    await screen.btnCommand();
    await readDialog('ไม่ได้รับการตอบกลับ');
    await vi.waitFor(() => expect(screen.load.state.value).toBe('ready'));
    expect([states(), screen.header.value!.AllowsAnywhere]).toEqual([left, true]);
  });

  test('an empty record is no yes', async () => {
    const { office, screen, states } = await open();
    screen.groupCodeMapping.value = lookupValue('PEN');
    // Neither an error nor a confirmation: the rows must keep their pending states instead of
    // passing for saved.
    office.answer(mappingHandler, () => ({}));
    await screen.btnCommand();
    await readDialog('Something went wrong');
    expect(states()).toEqual(['SHOWROOM D', 'PEN A']);
  });

  test('all rows are sent, stay after a refusal, and come back unchanged after a success', async () => {
    const { office, screen, states } = await open();
    screen.groupCodeMapping.value = lookupValue('SHOWROOM', 'PEN');
    office.switches.refusal = true;
    await screen.btnCommand();
    await readDialog('"level":"E"');
    // Unchanged rows travel along as U, without a modifier. The new row's date is in the Buddhist
    // calendar, 543 years ahead: 2024 becomes 2567.
    expect(decoded(office.sent(mappingHandler).at(-1)!.field('UserTimeclockLocationMapping'))).toMatchObject([
      { SDataState: 'U', TMA14_ModifiedBy: null },
      {
        SDataState: 'A',
        CM89_GroupingCode: 'SHOW',
        TMA13_LocationCode: 'PEN',
        TMA14_CreatedBy: '10004',
        TMA14_CreatedDate: expect.stringContaining(`.${new Date().getFullYear() + 543} `),
      },
    ]);
    office.switches.refusal = false;
    await screen.btnCommand();
    await vi.waitFor(() => expect(states()).toEqual(['SHOWROOM U', 'PEN U']));
  });
});
