/*
 * Sets up two editable row lists of an employee: the cards and the emergency contacts. Both hand
 * `rowList` the loaded rows together with functions that make a blank row, title a row, name its
 * first gap and say what may be added or deleted. An emergency contact can borrow one of the
 * employee's own addresses, and a tick box that is worked out on reading switches between the
 * borrowed address and a typed one.
 */
import { AppRoot } from '@/AppRoot';
import { lastDayOfAll } from '@/controls/dates/days';
import { acGetDesc } from '@/core/values/lookupValues';
import { filledWith } from '@/core/values/records';
import { flagOf, textOf } from '@/core/values/replies';
import { hasProp } from '@/core/values/values';
import type { OpenRecord } from '@/requests/fields/descriptor';
import { comparable } from '@/requests/fields/meaning';
import type { Opened } from '../editor/ctrlProfileEditor';
import { captionKey, firstGap } from '../editor/fields';
import { rowList, type RowList } from '../editor/rows';
import { isBlank, isNew, type EmployeeAddresses } from '../editor/values';
import { columnOf, mailKeys, phoneKeys } from './information';

/**
 * A new row carries the listed columns as empty texts, so that it has the same members as a loaded
 * one. The company and the employee are filled in here because no field of these lists asks for
 * them.
 */
const blankRow = (EmpID: string, names: string[]): OpenRecord => ({
  CM01_CompanyCode: AppRoot.CompanyCode,
  HR01_EmployeeID: EmpID,
  ...filledWith(names, ''),
  HR60_TransactionID: '',
});

// prettier-ignore
const cardColumns = [
  'HR06_ApplicationDate', 'HR06_CancellationDate', 'HR06_CardNumber', 'HR06_CardType', 'HR06_CardTypeDesc',
  'HR06_Country', 'HR06_DateOfIssue', 'HR06_ExpireDate', 'HR06_PlaceOfIssue',
];

/** `predefined` names the types of which every employee keeps a card. */
export function cardList({ kit, request, EmpID }: Opened, loaded: OpenRecord[], predefined: object): RowList {
  const column = columnOf(kit);
  // Settled once when the list is made: the card section must have an entry that is not empty and
  // must not be read-only. Adding and deleting both depend on it.
  const isOpen = hasProp(kit.entry('Card')) && !kit.isReadonly('Card');
  const typeOf = (row: OpenRecord) => textOf(row.HR06_CardTypeDesc) || acGetDesc(textOf(row.HR06_CardType));
  const fields = [
    column('HR06_CardType', 'lookup', {
      key: null,
      shownIf: isNew,
      required: true,
      settings: { helpCode: 'HRMCARD001' },
    }),
    column('HR06_CardNumber'),
    column('HR06_DateOfIssue', 'date'),
    column('HR06_PlaceOfIssue'),
    column('HR06_CancellationDate', 'date'),
    column('HR06_ExpireDate', 'date', { settings: { max: lastDayOfAll } }),
  ];

  return rowList({
    loaded,
    isPending: request.isPending,
    groups: [{ fields }],
    blank: () => blankRow(EmpID, cardColumns),
    // The type of a stored card cannot be changed, as its field is shown for new rows only; it
    // serves as the title instead.
    titleOf: row => (isNew(row) ? kit.text('Card') : typeOf(row)),
    // Names the gap with the type of its card, so that the user can tell which of several cards is
    // meant. While a new card has no type yet, `trim` takes off the space that would be left
    // before the label.
    gapOf: row =>
      firstGap(
        row,
        fields,
        ({ name, required }, label) => required === true && isBlank(row[name]) && `${typeOf(row)} ${label}`.trim(),
      ),
    canAdd: () => isOpen,
    // A new row can be taken back whatever its type. A stored one stays if its type is a key of
    // `predefined`; `hasOwn` keeps inherited names such as "toString" from counting as types.
    canDelete: row => isOpen && (isNew(row) || !Object.hasOwn(predefined, comparable(row.HR06_CardType))),
  });
}

/**
 * The order numbers a contact can have, and through their count also the limit on the number of
 * contacts.
 */
const contactNumbers = [1, 2, 3, 4];
/**
 * The box is a member for the screen, worked out from the type when a row is read. The type is the
 * column that says which own address is borrowed.
 */
const [sameBox, sameType] = ['IsSameEmpAddressType', 'HR40_SameEmpAddressType'];
const addressLines = ['HR40_Address1', 'HR40_Address2'];

// prettier-ignore
const contactColumns = [
  'HR40_Title', 'HR40_FullName', 'HR40_Relation', sameType, ...addressLines,
  'HR40_Telephone', 'HR40_Mobile', 'HR40_Email', 'HR40_LineID',
];

export function contactList({ kit, request, EmpID }: Opened, loaded: OpenRecord[], own: EmployeeAddresses): RowList {
  const { field, text } = kit;
  const column = columnOf(kit);
  const isSame = (row: OpenRecord) => flagOf(row[sameBox]);
  const hasAddress = () => kit.isVisible('HR40_Address1');
  const numberOf = (row: OpenRecord) => `${text('No')} ${textOf(row.HR40_OrderNo)}`;

  /** What the other state of the box had: its address is back when the tick is taken back. */
  const others = new WeakMap<OpenRecord, OpenRecord>();
  // Swaps the type and both lines with what the row had in the other state. With "A" and "B"
  // typed, the first tick puts them aside and leaves blanks; taking the tick back restores "A" and
  // "B" and puts the chosen type and its lines aside for the next tick.
  function switchAddress(row: OpenRecord): void {
    const names = [sameType, ...addressLines];
    // Has to be taken before the assignment below, which overwrites these same members.
    const left = Object.fromEntries(names.map(name => [name, row[name]]));
    Object.assign(row, others.get(row) ?? filledWith(names, ''));
    others.set(row, left);
  }

  function copyAddress(row: OpenRecord): void {
    // `own` is keyed by address type. For a type without an address of the employee the lines are
    // still written, so nothing of the type chosen before remains.
    const address = own[comparable(row[sameType])];
    row.HR40_Address1 = textOf(address?.HR04_Address1);
    row.HR40_Address2 = textOf(address?.HR04_Address2);
  }

  // While the box is ticked the lines hold a copy of the employee's address, so they are locked; a
  // change goes through the type instead.
  const line = (name: string) =>
    field(name, 'area', 'Address', { shownIf: hasAddress, lockedIf: isSame, settings: { showLabel: false, rows: 1 } });

  return rowList({
    loaded,
    isPending: request.isPending,
    sendsBlanks: true,
    groups: [
      { fields: [field('HR40_OrderNo', 'text', 'No', { settings: { inputmode: 'numeric' } })] },
      {
        title: text('EmergencyContactName'),
        fields: [
          column('HR40_Title', 'lookup', { settings: kit.master('HRM0001') }),
          column('HR40_FullName'),
          column('HR40_Relation', 'lookup', { settings: { helpCode: 'HRM000033C', onlyDesc: true } }),
        ],
      },
      {
        title: text('Address'),
        required: kit.isRequired('HR40_Address1'),
        fields: [
          field(sameBox, 'check', 'SameAsEmpAddress', {
            shownIf: hasAddress,
            // The box empties the lines.
            lockedIf: row => kit.isReadonly('HR40_Address1', row),
            onChange: switchAddress,
          }),
          field(sameType, 'lookup', 'AddressType', {
            // The type has a meaning only for a borrowed address, so it shows up with the tick and
            // goes with it.
            shownIf: row => hasAddress() && isSame(row),
            lockedIf: row => kit.isReadonly('HR40_Address1', row),
            required: true,
            settings: kit.master('HRM0064'),
            onChange: copyAddress,
          }),
          ...addressLines.map(line),
        ],
      },
      {
        fields: [
          column('HR40_Telephone', 'text', { shownIf: () => kit.isListed('HR40_Telephone') }),
          column('HR40_Mobile', 'text', phoneKeys),
          field('HR40_Email', 'text', 'PersonalEmail', mailKeys),
          column('HR40_LineID'),
        ],
      },
    ],
    // A stored type means that the address was borrowed, so the box starts out ticked exactly when
    // there is one.
    read: row => (row[sameBox] = !isBlank(row[sameType])),
    blank(rows) {
      // Takes the lowest number not in use: with contacts 1 and 3 present the new one becomes 2.
      // The numbers are compared through `Number` because the column may hold text. As `canAdd`
      // stops at four rows, a number is free whenever a row may be added.
      const free = contactNumbers.find(number => !rows.some(row => Number(row.HR40_OrderNo) === number));
      return { HR40_OrderNo: free, HR40_Sequence: free, ...blankRow(EmpID, contactColumns), [sameBox]: false };
    },
    titleOf: row => `${text('EmergencyContact')} ${textOf(row.HR40_OrderNo)}`,
    gapOf: (row, fields) =>
      firstGap(row, fields, ({ name, required }, label) => {
        if (required !== true || !isBlank(row[name])) return undefined;
        // These two columns keep the label they were given, since their fields are captioned by
        // "AddressType" and "Address" and not by the column's own key. The contact's number
        // follows, as several contacts can have the same gap.
        const caption = name === sameType || name === 'HR40_Address1' ? label : text(captionKey(name), label);
        return `${caption} ${numberOf(row)}`;
      }),
    canAdd: rows => rows.length < contactNumbers.length,
  });
}
