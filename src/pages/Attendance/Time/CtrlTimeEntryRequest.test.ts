/*
 * Runs the time entry screen against a simulated office and checks what a user sees and what is
 * posted. Each test opens the screen through open, changes the entry directly or through the
 * screen's methods, and compares entry fields, the offered commands as one string and the recorded
 * calls. Office answers are altered, broken or held back before the screen opens when the first
 * load is to meet them. Counts and loads run on their own time, so tests wait for counted, loaded
 * or nextTick before they compare.
 */
import { dayAfter, today } from '@sandbox/company/days';
import { working } from '@sandbox/company/sampleRequest';
import { describe, expect, test, vi } from 'vitest';
import { nextTick, watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { post } from '@/core/office/backOffice';
import { goBack } from '@/core/screens/navigation';
import { handedOver, type RequestConfig } from '@/requests/attendance/configuration';
import { fromList, monday, openScreen, type Opens } from '../../../../tests/unit/attendance';
import { amendGet, breakLine, holdBack, loseAnswer } from '../../../../tests/unit/line';
import { connectOffice } from '../../../../tests/unit/office';
import { picked, readMessages } from '../../../../tests/unit/screens';
import { CtrlTimeEntryRequest } from './CtrlTimeEntryRequest';
import { overtimeText } from './entry/words';

/**
 * Returns once the pay types have loaded or failed, so tests start with the offer settled. The
 * entry is read anew through a function, because a load or a tab can put another object in the
 * place of the model.
 */
async function open(opens: Opens = { effectiveDate: [monday] }, user = 'employee') {
  const opened = await openScreen(CtrlTimeEntryRequest, user, opens);
  const { screen } = opened;
  await vi.waitUntil(() => screen.payTypes.state.value !== 'loading');
  const counted = () => vi.waitUntil(() => !screen.sums.TEOTTime.isPending.value);
  const entry = () => screen.model.value!;
  return {
    ...opened,
    entry,
    counted,
    // Leaves the tab open with a counted unit and the consent given, so that a test can confirm,
    // spoil or drop the draft itself.
    async enterOvertime(From: string, To: string) {
      screen.openTab('OT');
      screen.changeSpan('TEOTTime', 0, { From, To });
      entry().OTConsent = true;
      await counted();
    },
  };
}

const ownOvertime: Opens = requests => fromList(requests, 'OT');

describe('a new time entry', () => {
  test('from the menu is of today, and offers Submit only once something has changed', async () => {
    const { screen, entry, buttons, sent } = await open({});
    expect([entry().MultiDates, entry().TECSHReason, screen.hasFooter.value]).toEqual([today(), 'PLAN', false]);
    expect(sent('get')[0]!.field('tk')).toMatch(/^tk-/);
    // Choosing the default reason again and an empty list of copies must both count as no change,
    // although the stored values differ in form from the loaded ones.
    entry().TECSHReason = picked('PLAN');
    entry().TECCList = '[]';
    expect(buttons()).toBe('');
    entry().TERemark = 'Late bus';
    expect(buttons()).toBe('SUB');
  });

  test('from the roster takes the calendar’s configuration, and posts to the roster’s handler', async () => {
    await connectOffice({ signedInAs: 'employee' });
    AppRoot.VersionPublish = '4.2';
    const metadata = handedOver(await post<RequestConfig>('K5/MyCalendar.aspx', {}), 'IsDisplayTimeUnit60');
    const params = { screenCode: 'ETMH000001', subScreenCode: 'ETMH000002' };
    // The configuration comes along in metadata, which is why no call to MyCalendar.aspx is
    // expected after the screen has opened.
    const { screen, office, sent, posted, enterOvertime } = await open({ effectiveDate: [monday], metadata, params });
    await enterOvertime('18:00', '20:30');
    screen.confirmTab();
    await screen.btnCommand('SUB');
    expect(office.sent('MyCalendar.aspx')).toEqual([]);
    expect(sent('SUB')[0]!.request.url).toMatch(
      /Hospital\/CalendarDataprovider.aspx\?Mode=MB&m=TE&isCSSv16=true&AppVersion=4.2/,
    );
    // From 18:00 to 20:30 is two and a half hours, hence 2.50. The OTPayType flags tell which
    // types were offered for the day, not which one was chosen: P is chosen here, yet CDO is true.
    expect(posted()).toMatchObject({
      Mode: 'TE',
      EmployeeID: '10010',
      MultiDates: monday,
      TEOTPayType: 'P',
      OTUnit: '2.50',
      OTPayTypeCDO: true,
      OTPayTypeDP: false,
      IsFlexibleShift: false,
      TEOTTime: [{ IsOverSchedule: true, IsAfterShift: true }],
    });
    expect([screen.text('newShift'), screen.isReadonly.value]).toEqual(['New Schedule', true]);
  });

  test('names what a tab lacks, and Back drops the tab’s edits', async () => {
    const { screen, entry } = await open();
    // Confirms first and reads the messages afterwards. A refused tab stays open, so the next step
    // can go on filling the same draft.
    const problem = () => (screen.confirmTab(), readMessages().join());
    screen.openTab('CSH');
    expect(problem()).toBe('Please insert Schedule');
    entry().TEDeviationShift = picked('H1', { Extra1: 'HFX' });
    expect(problem()).toMatch(/^Please insert Second shift or Check Confirm : .* to half day shift\.$/);
    goBack();
    // Opening the tab had already put a first change type into the draft; Back has to undo that as
    // well as the chosen shift.
    expect([screen.tab.value, entry().TEChangeType, entry().TEDeviationShift]).toEqual([undefined, 'N', '']);

    screen.openTab('EDT');
    expect(problem()).toBe('Please insert Reason');
    goBack();
    screen.openTab('OT');
    // The consent is asked for before the times: once it is given, the same empty row is refused
    // for its missing start.
    expect(problem()).toBe('Overtime needs your consent.');
    entry().OTConsent = true;
    expect([problem(), screen.tab.value]).toEqual(['Please insert Time from', 'OT']);
  });

  test.each([{ isShown: false }, { isReadonly: true }])(
    'does not wait for a consent that nobody can give: %o',
    async consent => {
      const { screen, enterOvertime, entry } = await open();
      await enterOvertime('18:00', '19:00');
      // This changes the object that the computed setup has cached, so it holds until setup is
      // computed anew.
      Object.assign(screen.setup.value.consent, consent);
      // enterOvertime has given the consent, so it is taken back to show that its absence does not
      // stop the tab.
      entry().OTConsent = false;
      screen.confirmTab();
      expect([readMessages(), screen.tab.value]).toEqual([[], undefined]);
    },
  );

  test('for days of different types lists them as they are, and offers no other shift', async () => {
    const days = [monday, dayAfter(monday, 5)];
    const { screen, posted, enterOvertime } = await open({ effectiveDate: days });
    // SCH is filtered out because the two days differ in type, which leaves DT.
    expect(screen.dataChangeType.value.map(({ value }) => value)).toEqual(['DT']);
    await enterOvertime('18:00', '19:00');
    screen.confirmTab();
    await screen.btnCommand('SUB');
    expect(posted()).toMatchObject({ MultiDates: days.join(), IsMultiDate: true, IsManyDays: true, DateTo: days[1] });
  });

  test('on flexible hours is offered no times from the schedule', async () => {
    const { screen } = await open({}, 'lb0033');
    // The type AT is withheld when the day's context says flexible hours, and MA remains.
    expect(screen.dataAdjustmentType.value.map(({ value }) => value)).toEqual(['MA']);
  });

  test('on a day in process cannot be made', async () => {
    const { screen, buttons } = await open({ effectiveDate: [dayAfter(today(), -1)] }, 'lb0019');
    expect([screen.isProcessing.value, screen.isReadonly.value, buttons()]).toEqual([true, true, '']);
  });

  test('takes its remark, copies and attachment along to another day, but not to another employee', async () => {
    const { screen, entry, buttons, loaded } = await open({ params: { HR01_EmployeeID: '10010' } }, 'manager');
    const notes = { TERemark: 'Late bus', TECCList: picked('10004'), TEAttachmentID: 'F1' };
    Object.assign(entry(), notes, { TM25_Allw1: '5.00' });
    // From here each loaded day has a fixed shift, where the attachment is the one note that can
    // be entered.
    const stop = amendGet({ CSHCantChangeShift: true });
    screen.chooseDate(dayAfter(monday));
    await loaded();
    // Remark and copies are not shown on such a day, but they are still remembered and must come
    // back on a later one.
    expect(entry()).toMatchObject({ TERemark: '', TECCList: '', TEAttachmentID: 'F1' });
    stop();
    // Two days in a row, so that the notes are seen to survive more than one load after the fixed
    // day.
    for (const day of [dayAfter(today(), working(1)), monday]) {
      screen.chooseDate(day);
      await loaded();
    }
    // The allowance is no note and stays behind. The notes that were brought along count as a
    // change, hence SUB.
    expect([entry(), buttons()]).toEqual([expect.objectContaining({ ...notes, TM25_Allw1: '' }), 'SUB']);
    // Notes belong to one employee; with another the entry starts empty and there is nothing to
    // submit.
    screen.accEmpID.value = picked('10020');
    await loaded();
    expect([entry().TERemark, buttons()]).toEqual(['', '']);
  });

  test('is not stopped by a document or remark that cannot be entered, and is by one that can', async () => {
    // The comma expression alters the office's answer first and then yields an empty set of
    // options, so the screen opens as from the menu.
    const { screen, entry, sent } = await open(
      () => (amendGet({ IsRequireDocument: 1, CSHCantChangeShift: true }), {}),
    );
    // A remark is now demanded as well, but the fixed shift leaves no way to enter it, so the
    // attachment alone may be named.
    screen.setup.value.needsRemark = true;
    entry().TM25_Allw1 = '5.00';
    await screen.btnCommand('SUB');
    expect([readMessages(), sent('SUB')]).toEqual([['Please insert Attachment'], []]);
  });
});

describe('the overtime unit', () => {
  test('is empty from a change of the times until its answer, and OK waits for it', async () => {
    const { screen, entry, counted, enterOvertime } = await open();
    // The span runs over midnight: 22:00 to 01:30 is three and a half hours, given both as 3.50
    // and as 3 hours and 30 minutes.
    await enterOvertime('22:00', '01:30');
    expect(entry()).toMatchObject({ OTUnit: '3.50', OTUnithour: '3', OTUnitminute: '30' });

    const mend = breakLine('TMSHC00009');
    screen.changeSpan('TEOTTime', 0, { To: '23:00' });
    await vi.waitUntil(() => screen.sums.TEOTTime.hasFailed.value);
    // With the count failed, confirming has no effect: the unit stays empty and the tab open until
    // retry brings an answer.
    screen.confirmTab();
    expect([entry().OTUnit, screen.tab.value]).toEqual(['', 'OT']);
    mend();
    await screen.sums.TEOTTime.retry();
    await counted();
    // A unit typed over the counted one does not last: confirming puts back 1.00, the hour from
    // 22:00 to 23:00.
    entry().OTUnit = '9';
    screen.confirmTab();
    expect([screen.tab.value, entry().OTUnit]).toEqual([undefined, '1.00']);
  });

  test('of a filed request survives the load, and a tab that is closed before its answer', async () => {
    const { screen, entry, buttons } = await open((requests, office) => {
      // The three figures agree, 4 less 0.5 being 3.5, and they are numbers where a fresh count
      // gives text such as 3.50.
      requests.change(requests.requestsOf('10010', 'OT')[0]!, { OTUnit: 4, OTXBreak: 0.5, OTNet: 3.5 });
      return ownOvertime(requests, office);
    });
    screen.openTab('OT');
    screen.changeSpan('TEOTTime', 0, { To: '21:00' });
    // Back comes before the count is answered. The draft is dropped, and the late answer must not
    // touch the filed figures.
    goBack();
    await nextTick();
    expect([entry().OTUnit, entry().OTXBreak, overtimeText(entry(), false), buttons()]).toEqual([
      4,
      0.5,
      '3.5 HR',
      'CNL SUB',
    ]);

    screen.openTab('OT');
    // A changed break makes the filed net invalid, so it is emptied and the text works it out: 4
    // less 1.00 is 3 HR.
    entry().OTXBreak = '1.00';
    screen.confirmTab();
    expect([entry().OTNet, overtimeText(entry(), false), buttons()]).toEqual(['', '3 HR', 'SUB']);
    // A break longer than the overtime, 4.50 against 4, gives zero and not a negative time.
    expect(overtimeText({ ...entry(), OTXBreak: '4.50' }, false)).toBe('0 HR');
  });
});

describe('a filed time entry', () => {
  test('that is approved is not sent again for a part that was opened and left empty', async () => {
    await connectOffice({ signedInAs: 'employee' });
    const config = await post<RequestConfig>('K5/MyCalendar.aspx', {});
    // The configuration is handed over with its demands emptied, so that a tab without any input
    // passes the check on confirming.
    const metadata = handedOver({ ...config, RequireByMode: {} }, 'ReasonPlan');
    const { screen, entry, buttons } = await open(() => {
      amendGet({ TransID: '1', TEStatus: 'A' });
      return { effectiveDate: [monday], metadata };
    });
    screen.openTab('EDT');
    screen.confirmTab();
    // Opening had set the type to MA; confirming a blank row sets it back to N, so the approved
    // request shows no change and no command.
    expect([screen.tab.value, entry().TEAdjustmentType, buttons()]).toEqual([undefined, 'N', '']);
    screen.openTab('EDT');
    screen.changeSpan('TEAWTime', 0, { From: '08:00' });
    // Changed times start a count, and confirmTab does nothing while that is pending.
    await vi.waitUntil(() => screen.canConfirm.value);
    screen.confirmTab();
    expect(entry().TEAdjustmentType).toBe('MA');
  });

  test('loses a cancelled row only in what is posted, and keeps all when that is refused', async () => {
    const { screen, office, entry, buttons, posted, counted } = await open(ownOvertime);
    screen.deleteTEOTTime(1);
    // While the count is pending, SUB appears in brackets; CNL is gone because the entry has
    // changed.
    expect(buttons()).toBe('(SUB)');
    await counted();
    expect([overtimeText(entry(), true), entry().TEOTReason]).toEqual(['2 HR 30 MIN', 'URG']);
    office.switches.refusal = true;
    await screen.btnCommand('SUB');
    // The posted copy has lost the cancelled row, while the screen still holds both, marked A and
    // C, for another attempt.
    expect([posted().TEOTTime.length, entry().TEOTTime.map(row => row.Action)]).toEqual([1, ['A', 'C']]);

    // Deleting a cancelled row a second time restores it, so the entry equals the filed one again
    // and CNL returns.
    screen.deleteTEOTTime(1);
    await counted();
    expect(buttons()).toBe('CNL SUB');
  });

  test('is cancelled unchecked, and loaded again when the answer to that is lost', async () => {
    const { screen, buttons, loaded } = await open((requests, office) => {
      // A missing document would stop SUB; CNL has to go through all the same.
      amendGet({ IsRequireDocument: true });
      return ownOvertime(requests, office);
    });
    // The cancellation is carried out but its answer is lost, so the screen learns the new status
    // C by loading the request again.
    loseAnswer('saction=CNL');
    await screen.btnCommand('CNL');
    await loaded();
    expect([screen.tempModel.value!.TEStatus, buttons()]).toEqual(['C', 'SUB']);
  });

  test('shows a half day as agreed to', async () => {
    const { entry, screen } = await open(requests => {
      requests.change(requests.requestsOf('10010', 'CSH')[0]!, { TEDeviationShift: 'H1' });
      return fromList(requests, 'CSH');
    });
    // The agreement to a half day is filled in while loading, before changes are measured, so it
    // does not count as one.
    expect([entry().cshAcceptHalfDay, entry().TECSHReason, screen.modelHasChange.value]).toEqual([
      true,
      'SCHOOL',
      false,
    ]);
  });

  test('is forgotten with its day', async () => {
    const { screen, entry, loaded, sent } = await open({ effectiveDate: [dayAfter(today(), working(1))] });
    expect(entry().TEStatus).toBe('WA');
    screen.chooseDate(monday);
    // Checked without waiting: the old entry must be gone as soon as the day changes, not when the
    // new answer arrives.
    expect(screen.tempModel.value).toBeUndefined();
    await loaded();
    // Both loads ask by day with an empty TransID, so the request filed for the first day is not
    // carried over to the second.
    expect([entry().TransID, sent('get').map(call => call.field('TransID'))]).toEqual(['', ['', '']]);
  });

  test('of several days keeps a type of overtime that only the last of them allows', async () => {
    const days = [dayAfter(monday, 4), dayAfter(monday, 5)];
    const { entry } = await open((requests, office) => {
      const filed = requests.requestsOf('10010', 'OT')[0]!;
      Object.assign(filed, { dates: days }).record.TEOTPayType = 'DP';
      // The first day alone offers P, while a query that reaches the last day offers DP. The filed
      // type survives if the offer is asked for all days of the request and not for the one that
      // was opened.
      office.answer('HelpSearch/AutoComplete.ashx', call =>
        call.field('XmlParam').includes(days[1]!) ? [{ Code: 'DP' }] : [{ Code: 'P' }],
      );
      return { effectiveDate: [days[0]!] };
    });
    await nextTick();
    expect([entry().DateTo, entry().TEOTPayType]).toEqual([days[1], 'DP']);
  });

  // An approver sees the filed type as it is. The owner's entry falls back to N when DP is not
  // offered, and CNL SUB shows that this correction is not taken for a change by the user.
  test.each([
    ['for its approver', 'manager', true, 'DP', 'REJ APR'],
    ['on its day in the calendar', 'employee', false, 'N', 'CNL SUB'],
  ])('with a type of overtime that is not offered, %s', async (_, user, isListed, type, commands) => {
    const { entry, buttons } = await open(requests => {
      const filed = requests.requestsOf('10010', 'OT')[0]!;
      Object.assign(filed, { dates: [monday] }).record.TEOTPayType = 'DP';
      return isListed ? fromList(requests, 'OT', { isEssApproval: true }) : { effectiveDate: [monday] };
    }, user);
    await nextTick();
    expect([entry().TEOTPayType, buttons()]).toEqual([type, commands]);
  });
});

describe('when loads fail', () => {
  // Configuration and request are indispensable, so their failure leaves no form. Without the
  // day's facts or the pay types a filed request can still be worked on.
  test.each([
    ['MyCalendar', true],
    ['saction=get', true],
    ['effectiveDateFrom', false],
    ['AutoComplete', false],
  ])('that of %s leaves no command: %s', async (request, isStuck) => {
    const { screen, buttons } = await open((requests, office) => (breakLine(request), ownOvertime(requests, office)));
    expect([!!screen.failedLoad.value, buttons()]).toEqual([isStuck, isStuck ? '' : 'CNL SUB']);
    // CDO stays although the offer failed to load: a type is dropped when it is known not to be
    // offered, not while that is unknown.
    expect(screen.tempModel.value?.TEOTPayType).toBe(isStuck ? undefined : 'CDO');
  });

  test('a new entry waits for the facts of its day: flexible hours are among them', async () => {
    let mend = () => {};
    // The line is broken while the screen opens, and mend is kept outside so that the test can
    // repair it later.
    const opens = () => ((mend = breakLine('effectiveDateFrom')), { effectiveDate: [monday] });
    const { screen, loaded, buttons, posted } = await open(opens, 'lb0007');
    expect([!!screen.failedLoad.value, buttons()]).toEqual([true, '']);
    mend();
    await screen.tryAgain();
    await loaded();
    screen.tempModel.value!.TERemark = 'Stock count';
    await screen.btnCommand('SUB');
    // The flag comes from the facts that failed at first, so it shows that the second attempt
    // reached the posted entry.
    expect(posted()).toMatchObject({ IsFlexibleShift: true });
  });

  test('a day whose facts are lost again offers no third try, but the entry, with a word that it was not checked', async () => {
    const { screen, loaded } = await open(() => (breakLine('effectiveDateFrom'), { effectiveDate: [monday] }));
    const tries: boolean[] = [];
    // Watching synchronously records even a brief failure. The first one lies before the watch, so
    // a single false means that it was cleared and no other was offered.
    watch(screen.failedLoad, load => tries.push(!!load), { flush: 'sync' });
    await screen.tryAgain();
    await loaded();
    expect([tries, screen.isUnchecked.value, !!screen.tempModel.value]).toEqual([[false], true, true]);
  });

  test('overtime waits for its types, and takes the first once they come', async () => {
    let mend = () => {};
    const { screen, entry, enterOvertime } = await open(() => ((mend = breakLine('OTPayType')), {}));
    // No type is on offer yet, so the draft keeps N and is refused on confirming, although times
    // and consent are in place.
    await enterOvertime('18:00', '20:00');
    screen.confirmTab();
    expect(readMessages()).toEqual(['Please insert Request type']);
    mend();
    await screen.payTypes.reload();
    // The arriving offer fills in its first type, P, through a watcher, which needs a tick; the
    // unit counted before stays.
    await nextTick();
    expect([entry().TEOTPayType, entry().OTUnit]).toEqual(['P', '2.00']);
  });

  test('a slow configuration is waited for', async () => {
    // The configuration is held back at once, and the timer gets the function that releases it
    // after 50 ms.
    const { screen, entry } = await open(() => (setTimeout(holdBack('MyCalendar'), 50), {}));
    expect([screen.isReadonly.value, entry().TECSHReason]).toEqual([false, 'PLAN']);
  });
});
