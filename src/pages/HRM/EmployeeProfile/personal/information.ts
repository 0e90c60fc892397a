/*
 * Describes the personal part of an employee's profile as groups of fields: the names in two
 * variants, the general data, the contact details and the payment method. The group builders take
 * a kit that makes the fields, and hand back plain descriptors whose callbacks run later on the
 * row being edited. In the payment group the fields form a chain, so a change of one empties those
 * that hang on it and settles the mask of the account number anew.
 */
import { ref } from 'vue';
import { textOf } from '@/core/values/replies';
import type { OpenRecord } from '@/requests/fields/descriptor';
import { comparable, type FieldKind } from '@/requests/fields/meaning';
import {
  captionKey,
  empty,
  genderChoices,
  onOtherCode,
  type FieldGroup,
  type FieldKit,
  type FieldOptions,
} from '../editor/fields';

/** A field whose caption is named after its column. */
export const columnOf =
  ({ field }: FieldKit) =>
  (name: string, kind: FieldKind = 'text', options?: FieldOptions) =>
    field(name, kind, captionKey(name), options);

export const phoneKeys = { settings: { type: 'tel' } };
export const mailKeys = { settings: { inputmode: 'email', autocapitalize: 'off' } };

/**
 * Builds the name fields for one suffix, "L" or "I". The whole group hangs on the visibility of
 * its block, asked again through `shownIf` rather than read once.
 */
function nameGroup(kit: FieldKit, twin: 'L' | 'I'): FieldGroup {
  const block = `HR01_EmployeeName${twin}`;
  const shownIf = () => kit.isVisible(block);
  // For twin "L" these are HR01_TitleNameL and HR01_TitleNameI, for "I" the reverse. A title
  // chosen in one group is written to the other as its comparable code, so the two groups stay in
  // step though each has a lookup of its own.
  const [title, otherTitle] = [`HR01_TitleName${twin}`, `HR01_TitleName${twin === 'L' ? 'I' : 'L'}`];
  const fields = [
    kit.field(title, 'lookup', captionKey(title), {
      shownIf,
      settings: kit.preset(twin === 'L' ? 'titleLocal' : 'titleInternational'),
      onChange: onOtherCode(title, row => (row[otherTitle] = comparable(row[title]))),
    }),
    kit.field(`HR01_EmployeeFirstName${twin}`, 'text', 'FirstName', { shownIf }),
    kit.field(`HR01_MiddleName${twin}`, 'text', 'MiddleName', { shownIf }),
    kit.field(`HR01_EmployeeLastName${twin}`, 'text', 'LastName', { shownIf }),
    kit.field(`HR01_Suffix${twin}`, 'text', 'SuffixName', { shownIf }),
    kit.field(`HR01_AbbEmployeeName${twin}`, 'text', 'AbbEmployeeNameL', { shownIf }),
  ];
  // One required field is enough to mark the group, even when the block itself is not required.
  const required = [block, ...fields.map(({ name }) => name)].some(kit.isRequired);
  return { title: kit.text(captionKey(block)), required, fields };
}

/**
 * The caller passes `followBirthDate` to bring along whatever depends on the birth date. The age
 * has no handler here and is locked for every row, so it can change only from outside the field.
 */
export function generalGroups(kit: FieldKit, followBirthDate: (row: OpenRecord) => void): FieldGroup[] {
  const { preset, master, isListed } = kit;
  const column = columnOf(kit);
  const lookup = (name: string, settings: object) => column(name, 'lookup', { settings });
  return [
    nameGroup(kit, 'L'),
    { fields: [column('HR01_LegalName')] },
    nameGroup(kit, 'I'),
    {
      fields: [
        column('HR03_BirthDate', 'date', { shownIf: () => isListed('HR03_BirthDate'), onChange: followBirthDate }),
        kit.field('HR09_AgeDesc', 'text', 'Age', { key: 'Age', lockedIf: () => true }),
        column('HR03_DistrictOfBirth'),
        lookup('HR03_ProvinceOfBirth', preset('province')),
        column('HR03_Gender', 'radio', { settings: { choices: genderChoices() } }),
        column('HR03_Weight', 'number', { shownIf: () => isListed('HR03_Weight') }),
        column('HR03_Height', 'number'),
        lookup('HR03_BloodGroup', preset('bloodGroup')),
        lookup('HR03_DisabilityStatus', preset('disabilityStatus')),
        column('HR03_IdentificationMark'),
        lookup('HR01_MaritalStatus', master('HRM0003')),
        lookup('HR01_MilitaryStatus', master('HRM0022')),
        lookup('HR01_Nationality', preset('nationality')),
        lookup('HR01_Race', preset('race')),
        lookup('HR01_Religion', preset('religion')),
      ],
    },
  ];
}

export function contactGroups(kit: FieldKit): FieldGroup[] {
  const column = columnOf(kit);
  const fields = [
    column('HR03_Mobile', 'text', phoneKeys),
    column('HR03_Telephone'),
    column('HR03_PersonalEmail', 'text', mailKeys),
    column('HR03_OfficeTelephone'),
    column('HR03_Email', 'text', mailKeys),
    column('HR03_LineID'),
  ];
  return [{ fields }];
}

/** How each bank writes its account numbers, by bank code: "#" stands for a digit. */
export type BankFormats = Record<string, { PY20_BankAccountFormat?: string | null } | null | undefined>;

export const paymentOption = 'PY30_PaymentOption';
/** Each belongs to the one before it. */
const account = ['PY24_CompanyOBCode', 'PY20_BankCode', 'PY21_BranchCode', 'PY30_AccountCode'];
/** What a bank transfer cannot do without. */
export const transferFields = [...account, 'PY30_AccountType'];

/**
 * Decides for the payment group whether its fields are open, whether they are demanded and whether
 * their values survive a change of the option.
 */
export const isTransfer = (record: OpenRecord) => comparable(record[paymentOption]) === 'BK';

/**
 * `record` has to be the very row that the fields edit: the handlers empty columns of the row they
 * are given, while the mask is worked out from `record`.
 */
export function paymentGroups(kit: FieldKit, record: OpenRecord, banks: BankFormats | null | undefined): FieldGroup[] {
  const column = columnOf(kit);
  const lockedIf = (row: OpenRecord) => !isTransfer(row);
  // A function of the row, because the answer changes with the payment option: a transfer demands
  // the field even where the configuration does not.
  const required = (name: string) => (row: OpenRecord) => kit.isRequired(name) || isTransfer(row);

  // Held in a ref so that settings which read it follow a change of bank. This first mask stands
  // until a bank with an entry in `banks` is found.
  const mask = ref('999-9-99999-9');
  function formatAccountNO(): void {
    const bank = banks?.[comparable(record.PY20_BankCode)];
    // A format of "###-#-#####-#" becomes the mask "999-9-99999-9". For a bank without an entry
    // the mask stays as it was.
    if (bank) mask.value = textOf(bank.PY20_BankAccountFormat).replaceAll('#', '9');
  }
  formatAccountNO();

  // Makes one lookup of the chain company bank, bank, branch. Its `settings` take the row, since
  // the bank list is narrowed by the chosen company bank and the branch list by the chosen bank.
  const link = (name: string, settings: (row: OpenRecord) => object) =>
    column(name, 'lookup', {
      lockedIf,
      settings,
      required: required(name),
      onChange: onOtherCode(name, row => {
        // Empties what comes after the changed field: for PY20_BankCode, at index 1, that is the
        // branch, the account number and the IBAN, while the company bank and the account type
        // stay. The mask is formatted afterwards, so that it goes by the bank code the row has
        // then.
        empty(row, [...account.slice(account.indexOf(name) + 1), 'PY30_IBAN']);
        formatAccountNO();
      }),
    });

  // Leaving the transfer option empties the chain, the account type and the IBAN, because those
  // fields are locked from then on and the user could no longer clear them.
  const fields = [
    column(paymentOption, 'lookup', {
      settings: kit.master('CPY0045'),
      onChange: onOtherCode(paymentOption, row => isTransfer(row) || empty(row, [...transferFields, 'PY30_IBAN'])),
    }),
    link('PY24_CompanyOBCode', () => ({ helpCode: 'PYCOB00003' })),
    link('PY20_BankCode', row => ({ helpCode: 'PYBKM00022', param1: row.PY24_CompanyOBCode })),
    link('PY21_BranchCode', row => ({ helpCode: 'PYBNKBRN02', param1: row.PY20_BankCode })),
    column('PY30_AccountCode', 'masked', {
      lockedIf,
      required: required('PY30_AccountCode'),
      // A function, so that the mask is read when the settings are asked for and not once when the
      // group is built.
      settings: () => ({ mask: mask.value }),
    }),
    column('PY30_AccountType', 'lookup', {
      lockedIf,
      required: required('PY30_AccountType'),
      settings: kit.master('CPY0014', false),
    }),
    column('PY30_IBAN', 'text', { lockedIf }),
  ];
  return [{ fields }];
}
