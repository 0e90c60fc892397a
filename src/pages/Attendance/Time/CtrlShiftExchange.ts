/*
 * Describes the form on which an employee swaps a shift with a colleague, and hands loading,
 * standing and sending to useDayRequest. The fields come in two groups, the exchange itself and
 * the notes besides it, and their lookups take the owner, day or colleague from the current state.
 * When colleague or date changes, followField decides whether the chosen shift still holds. A
 * command ends in request.run, with the values to check and the extra fields to post.
 */
import type { StateParams } from '@/core/screens/states';
import { codeOf } from '@/core/values/lookupValues';
import { textOf } from '@/core/values/replies';
import { loadedDay, pickDates } from '@/requests/attendance/dates';
import type { FieldDescriptor } from '@/requests/fields/descriptor';
import { resourceText, type TextKey } from '@/texts';
import { useDayRequest, type DayRequestKind } from './dayRequest/useDayRequest';

const notes = ['XCHReason', 'XCHRemark', 'XCHCCList', 'XCHAttachmentID'];
/**
 * XCHSwapDate is left out because it is read as a day, not as text. The notes are spread in, so a
 * name added there is loaded as well.
 */
const textFields = ['TransID', 'XCHMyShift', 'XCHSwapEmp', 'XCHSwapShift', ...notes];

const shiftExchange: DayRequestKind = {
  mode: 'EX',
  rights: 'XCH',
  subScreenCode: 'ETMH000003',
  showsOthers: true,
  read: found => ({
    ...Object.fromEntries(textFields.map(name => [name, textOf(found[name])])),
    XCHSwapDate: loadedDay(found.XCHSwapDate),
  }),
  notes,
};

/** An employee's shift of one day for that of a colleague. */
export function CtrlShiftExchange(params: StateParams = {}) {
  const request = useDayRequest(shiftExchange, params);
  const { model, dates, ownerId, isReadonly, screenCode: msc } = request;

  // Built on each call, so that a lookup follows the owner and day of the moment; a constant would
  // keep those from when the screen was opened.
  const ofOwnDay = (helpCode: string) => ({
    helpCode,
    msc,
    param1: ownerId.value,
    param2: dates.value.DateFrom,
    param3: '',
  });

  const exchange: FieldDescriptor[] = [
    {
      name: 'XCHMyShift',
      kind: 'lookup',
      label: resourceText('MenuSchedule'),
      required: true,
      settings: () => ofOwnDay('TMSHC00014'),
    },
    {
      name: 'XCHSwapEmp',
      kind: 'lookup',
      label: resourceText('ExchangeWithEmployee'),
      required: true,
      settings: () => ({ ...ofOwnDay('EMPEXC'), onlyDesc: true }),
    },
    {
      name: 'XCHSwapDate',
      kind: 'date',
      label: resourceText('ExchangeDate'),
      required: true,
      settings: { minSelect: 1 },
    },
    {
      name: 'XCHSwapShift',
      kind: 'lookup',
      label: resourceText('ExchangeSchedule'),
      required: true,
      // The two parameters stand after the spread to replace the owner and his day: the same
      // lookup then lists by the colleague and the exchange date.
      settings: ({ XCHSwapEmp, XCHSwapDate }) => ({
        ...ofOwnDay('TMSHC00014'),
        param1: XCHSwapEmp,
        param2: XCHSwapDate,
      }),
    },
  ];
  const besides: FieldDescriptor[] = [
    {
      name: 'XCHReason',
      kind: 'lookup',
      label: resourceText('Reason'),
      settings: { helpCode: 'ME00000001', param1: 'EXCHG', msc, onlyDesc: true, clearable: true },
    },
    { name: 'XCHRemark', kind: 'area', label: resourceText('Remark') },
    {
      name: 'XCHCCList',
      kind: 'lookup',
      label: resourceText('CCTo'),
      settings: ({ TransID }) => ({
        helpCode: 'HREMP00009',
        param1: TransID ? '' : ownerId.value,
        msc,
        multiple: true,
        onlyDesc: true,
        notEllipsis: true,
        clearable: true,
      }),
    },
    { name: 'XCHAttachmentID', kind: 'attachment', label: resourceText('Attach') },
  ];

  const item = (key: TextKey, name: string) => ({
    name,
    label: resourceText(key),
    value: model.value[name],
    isReadonly: isReadonly.value,
  });

  return {
    ...request,
    groups: [exchange, besides],

    // An empty pick, or the day already chosen, leaves the request as it is.
    chooseDate(day: string | null | undefined): void {
      if (day && day !== dates.value.DateFrom) request.chooseDays(pickDates(day));
    },

    /** The colleague's shift is that of one person on one day. */
    followField(name: string, value: unknown, former: unknown): void {
      // Lookup values are compared by code, so the same choice in another form is no change.
      const isOther = codeOf(value) !== codeOf(former);
      // Going from one colleague to another voids the shift, but filling in the first one keeps it
      // if a date is there. Without a date the shift goes in any case. For the date, any change
      // voids it; other fields never do.
      const voidsShift =
        name === 'XCHSwapEmp' ? (isOther && !!former) || !model.value.XCHSwapDate : name === 'XCHSwapDate' && isOther;
      if (voidsShift) model.value.XCHSwapShift = '';
    },

    btnCommand(command: string): Promise<void> {
      const { DateFrom } = dates.value;
      // A function, so that the values are read when request.run calls it, whereas DateFrom above
      // is fixed as the command is given.
      const items = () => [
        { name: 'DateFrom', label: resourceText('EffDate'), value: dates.value.DateFrom },
        item('Schedule', 'XCHMyShift'),
        item('ExchangeWithEmployee', 'XCHSwapEmp'),
        item('ExchangeDate', 'XCHSwapDate'),
        item('ExchangeSchedule', 'XCHSwapShift'),
      ];
      return request.run(command, items, { DateFrom, XCHChangeType: model.value.XCHChangeType || 'EXCHG' });
    },
  };
}
