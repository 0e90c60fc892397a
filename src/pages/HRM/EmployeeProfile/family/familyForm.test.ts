/*
 * Runs the same scenarios against the two family editors, which differ here in their path, in the
 * name of their rows and in the flag that marks a colleague. Each scenario but the last starts
 * with `open`, which lets it alter the stored family before the editor loads it. It then enters
 * values into live member records, waits for the replies that fill them, and checks either the
 * record or the rows that `run` sent.
 */
import { profileOf } from '@sandbox/profile/records';
import { describe, expect, test, vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import { closePopups } from '@/core/screens/popups';
import { fieldSettings, type OpenRecord } from '@/requests/fields/descriptor';
import { connectOffice } from '../../../../../tests/unit/office';
import { bendReplies, visitEditor } from '../../../../../tests/unit/profileEditors';
import { picked } from '../../../../../tests/unit/screens';
import { CtrlFamily } from '../CtrlFamily';
import { CtrlFamilyEditor } from '../CtrlFamilyEditor';

const unchanged = 'I Cannot save because data is not change';
/**
 * Must stay the same text as the address in `loadReferenceEmployee`, since requests are counted
 * and replies are bent by it.
 */
const colleagues = 'HRM/eHR/eEmployeeFamily.aspx';

describe.each([
  { controller: CtrlFamilyEditor, path: 'Handler/EmpProfileFamily.ashx', rows: 'data', linkFlag: 'refEmp' },
  { controller: CtrlFamily, path: 'HRM/Handler/FamilyHandler.ashx', rows: 'FamilyData', linkFlag: 'IsRefEmp' },
])('$path', ({ controller, path, rows, linkFlag }) => {
  async function open(prepare?: (family: OpenRecord[]) => void) {
    const office = await connectOffice({ signedInAs: 'employee' });
    // This has to precede the visit, because the editor loads the family as it stands at that
    // moment.
    prepare?.(profileOf(office, '10010').family);
    const visit = await visitEditor(office, controller, { screencode: 'EHRM000095' });
    expect(visit.buttons()).toBe('(SUB)');
    const { record, name } = visit.form().acknowledgement!;
    record[name] = true;
    // Looks the row up again at each call, so after a deletion it gives the member who is first by
    // then, not the deleted one.
    const first = (category: string) => visit.list(category).rows()[0]!;
    return { ...visit, office, first, members: () => visit.sent(path, rows) };
  }

  test('opening, and members that are added in vain, change nothing', async () => {
    const { office, form, first, list, enter, fieldOf, run } = await open(
      ([father]) => (father!.HR09_LiveStatus = true),
    );
    await vi.waitUntil(() => first('SP').HR09_AgeDesc);
    list('P').addItem();
    enter(first('C'), { HR09_FirstNameI: 'Ganda' });
    list('C').deleteItem(first('C'));
    // The father was stored with the flag `true`, which `read` turns into '1' so that it matches a
    // choice. That conversion must not count as a change, nor may the blank parent or the deleted
    // child.
    expect([form().tabs.length, first('P').HR09_LiveStatus, await run()]).toEqual([5, '1', unchanged]);
    // This end date comes without a divorce date, so `derive` has to leave it alone.
    expect(first('SP').HR09_RelationEndDate).toBeTruthy();
    // Parents can be older than what a date picker offers by itself.
    expect(fieldSettings(fieldOf(first('P'), 'HR09_BirthDate'), first('P'))).toMatchObject({ min: '1901-01-01' });
    expect(office.sent(colleagues)).toEqual([]);
  });

  test('relation, title, dates and address fill what follows from them', async () => {
    const { first, enter } = await open();
    const spouse = first('SP');
    const { HR09_RelationStartDate, HR09_RelationEndDate } = spouse;
    // Copied now, because the rules write into the same record and the loaded dates would be gone
    // later.
    const loadedDates = { HR09_RelationStartDate, HR09_RelationEndDate };
    // Relation ME gives 'F'. The title DR brings no gender of its own, so 'F' stays, while its
    // code is copied to the other language.
    enter(spouse, { HR09_RelationType: picked('ME'), HR09_TitleI: picked('DR', { Extra2: '' }) });
    expect(spouse).toMatchObject({ HR09_Gender: 'F', HR09_TitleL: 'DR' });
    enter(spouse, { HR09_TitleL: picked('MR', { Extra2: 'M' }), HR09_SameEmpAddressType: picked('REG') });
    // The relation ends the day before the divorce: 2024-03-01 gives 2024-02-29, across a leap
    // day.
    enter(spouse, { HR01_MarrieDate: '2020-01-02', HR01_DivorceDate: '2024-03-01', HR09_Mobile: '08-1a' });
    expect(spouse).toMatchObject({
      HR09_Gender: 'M',
      HR09_TitleI: 'MR',
      HR09_Address: '10/1 Si Lom Road Si Lom, Bang Rak, Bangkok, 10500',
      HR09_RelationStartDate: '2020-01-02',
      HR09_RelationEndDate: '2024-02-29',
      HR09_Mobile: '081',
    });
    enter(spouse, { IsSameEmpAddressType: false, HR09_Address: 'Elsewhere' });
    // The tick comes before the type, as it is the tick that keeps 'Elsewhere' for later. The
    // other way round, the registered address would be kept instead.
    enter(spouse, { IsSameEmpAddressType: true, HR09_SameEmpAddressType: picked('REG') });
    enter(spouse, { HR01_MarrieDate: '', HR01_DivorceDate: '', IsSameEmpAddressType: false, HR09_LiveStatus: '0' });
    enter(spouse, { HR09_DeathDate: '2024-05-01', HR09_LiveStatus: '1' });
    expect(spouse).toMatchObject({
      ...loadedDates,
      HR09_SameEmpAddressType: '',
      HR09_DeathDate: '',
      HR09_Address: 'Elsewhere',
    });
  });

  test('a colleague picked by mistake leaves no trace, and one whose details do not come is not linked', async () => {
    const { office, first, enter, run } = await open();
    const father = first('P');
    // The age arrives after the load. A copy taken earlier would lack it and differ at the end.
    await vi.waitUntil(() => father.HR09_AgeDesc);
    const before = { ...father };
    const naree = picked('10001');
    const link = (HR09_FamilyEmployeeID: string) => enter(father, { HR09_FamilyEmployeeID });
    link(naree);
    await vi.waitUntil(() => father.HR09_FirstNameI === 'Naree');
    // The father is already linked here, so `link` must not store what it replaces again.
    // Otherwise clearing the number would bring back colleague 10001 instead of the father.
    link(picked('10020'));
    await vi.waitUntil(() => father.HR09_FirstNameI === 'Kanya');
    link('');
    await vi.waitUntil(() => father.HR09_AgeDesc);
    expect(father).toEqual({ ...before, [linkFlag]: false });
    expect(await run()).toBe(unchanged);

    // An empty reply counts as a failure: `giveBack` restores the former number, here '', and the
    // name stays because `link` did not run.
    office.answer(colleagues, () => []);
    link(naree);
    await vi.waitUntil(() => openDialogs.length);
    closePopups();
    expect([father.HR09_FamilyEmployeeID, father.HR09_FirstNameI]).toEqual(['', 'Sombat']);
  });

  test('only a spouse needs the start of the relation, and a stored gap stops the request too', async () => {
    // Both dates have to be blank, since `derive` would fill the start of the relation from a
    // marriage date.
    const { first, enter, run } = await open(family =>
      Object.assign(family[2]!, { HR01_MarrieDate: '', HR09_RelationStartDate: '' }),
    );
    expect(await run()).toBe('E Please insert Related since');
    enter(first('SP'), { HR01_MarrieDate: '2020-01-02' });
    expect(await run()).toMatch(/^S/);
  });

  test('the colleague picked last is linked, sent as codes, and cancelled again', async () => {
    const { office, first, list, enter, run, members } = await open();
    // Holds back the reply for the first colleague, so that it arrives after the second one's and
    // has to be ignored.
    let letGo = () => {};
    const held = new Promise<void>(resolve => (letGo = resolve));
    bendReplies<OpenRecord[]>(colleagues, async ([colleague]) => {
      if (colleague!.HR01_EmployeeFirstNameI === 'Kyaw') await held;
      // Mandatory, but hidden for a colleague.
      else colleague!.HR03_Gender = null;
    });
    const sibling = first('SB');
    enter(sibling, { HR09_LiveStatus: '0', HR09_DeathDate: '2024-05-01' });
    enter(sibling, { HR09_RelationType: picked('SIS'), HR09_FamilyEmployeeID: picked('10011') });
    // Without this wait the second pick could come before the first request is out, and there
    // would be no late reply to test.
    await vi.waitUntil(() => office.sent(colleagues).length);
    enter(sibling, { HR09_FamilyEmployeeID: picked('10020') });
    await vi.waitUntil(() => sibling[linkFlag]);
    letGo();
    await vi.waitUntil(() => sibling.HR09_AgeDesc);
    list('P').deleteItem(first('P'));

    expect(await run()).toMatch(/^S/);
    // Father deleted, mother untouched, sibling added, spouse untouched: stored members go along
    // even if unchanged, but the unused blanks of the other categories do not.
    expect(members().map(({ SDataState }) => SDataState)).toEqual(['D', 'U', 'A', 'U']);
    expect(members()[2]).toMatchObject({
      CatagoryCode: 'SB',
      HR09_RelationType: 'SIS',
      HR09_FamilyEmployeeID: '10020',
      HR09_FirstNameI: 'Kanya',
      HR09_LiveStatus: true,
      HR09_DeathDate: '',
      HR09_Taxable: false,
    });

    // A pending request gets no blank members, so the categories without anyone lose their tabs.
    const pending = await visitEditor(office, controller);
    expect([pending.buttons(), pending.form().tabs.map(({ key }) => key)]).toEqual(['RQC', ['P', 'SB', 'SP']]);
    expect(await pending.run('RQC')).toMatch(/^S/);
    expect(members().map(({ SDataState }) => SDataState)).toEqual(['D', 'U', 'A', 'U']);
  });

  test("a stranger's family is a failed load", async () => {
    const office = await connectOffice({ signedInAs: 'employee' });
    const { editor, buttons } = await visitEditor(office, controller, { HR01_EmployeeID: '10011' });
    expect([editor.load.state.value, buttons()]).toEqual(['failed', '']);
  });
});
