/*
 * Builds the form in which employees change their personal data and approvers read such a change.
 * `CtrlPersonalEditor` loads the layout of addresses and, for an approver, the profile as it
 * stands, and `ctrlProfileEditor` gets `open` to turn these and the reply into a form. `open`
 * keeps the untouched reply, a reactive `record` that the fields write to, and `before`, against
 * which changes are measured. Tabs, the search for gaps and the body to send all work on that one
 * record.
 */
import { reactive } from 'vue';
import { loadAddressConfig, type AddressConfig } from '@/controls/address/address';
import { readDay, today } from '@/controls/dates/days';
import { reportFault } from '@/core/office/loads';
import type { StateParams } from '@/core/screens/states';
import { copy } from '@/core/values/copy';
import { listOf, textOf } from '@/core/values/replies';
import { isUnderWay } from '@/requests/codes';
import { canFill, type OpenRecord } from '@/requests/fields/descriptor';
import { wording } from '@/texts/wording';
import { ctrlProfileEditor, type Opened, type ProfileEditorReply } from './editor/ctrlProfileEditor';
import { captionKey, fieldsIn, firstGap, type EditorField, type FieldGroup, type Gap } from './editor/fields';
import { ageKeeper } from './editor/rowCalls';
import { gapInLists, type EditorForm, type Tab } from './editor/useEditor';
import { asLoaded, differs, isBlank, type EmployeeAddresses } from './editor/values';
import { countries, useAddresses, type Addresses } from './personal/addresses';
import {
  columnOf,
  contactGroups,
  generalGroups,
  isTransfer,
  paymentGroups,
  paymentOption,
  transferFields,
  type BankFormats,
} from './personal/information';
import { compareWith, nameChoices } from './personal/comparison';
import { cardList, contactList } from './personal/lists';
import { loadProfile, teamMenu, type Profile } from './viewer/profile';

interface PersonalData {
  HR01_EmployeeInformation?: OpenRecord[] | null;
  HR06_EmployeeCard?: OpenRecord[] | null;
  EmergencyContact?: OpenRecord[] | null;
  EmployeeAddress?: EmployeeAddresses | null;
  HR01_EmployeeInformationChange?: unknown;
  AttachFile?: unknown;
}

type Reply = ProfileEditorReply<PersonalData> & { cards?: object | null; bank?: BankFormats | null };

const effectiveDate = 'HR01_NewEffectiveDate';

const uncompared = () =>
  wording({
    en: 'What stands today could not be loaded, so please look at every tab.',
    th: 'โหลดข้อมูลปัจจุบันไม่ได้ กรุณาดูทุกแท็บ',
    ms: 'Butiran semasa tidak dapat dimuatkan, jadi sila lihat setiap tab.',
    my: 'လက်ရှိ အချက်အလက် မရနိုင်သဖြင့် တက်ဘ်တိုင်းကို ကြည့်ပါ။',
  });

/** The profile does not hold all that can be changed: no former surname, for instance, and no type of account. */
const partlyCompared = () =>
  wording({
    en: 'Please look at every tab: some changes may not be marked.',
    th: 'กรุณาดูทุกแท็บ บางสิ่งที่เปลี่ยนอาจไม่มีเครื่องหมาย',
    ms: 'Sila lihat setiap tab: mungkin ada perubahan tanpa tanda.',
    my: 'တက်ဘ်တိုင်းကို ကြည့်ပါ။ ပြောင်းလဲမှုအချို့တွင် အမှတ်အသား မပါနိုင်ပါ။',
  });

interface Beside {
  addressConfig: AddressConfig;
  /** What an approver compares with; null when it did not come. */
  profile?: Profile | null;
}

function open(reply: Reply, handed: Opened, { addressConfig, profile }: Beside): EditorForm & { addresses: Addresses } {
  const { data } = reply;
  const [loaded = {}] = listOf(data.HR01_EmployeeInformation);
  // A request is pending if the hand-over says so, or if the record itself names a transaction
  // whose status is still under way.
  const isPending = handed.request.isPending || (!!loaded.HR60_TransactionID && isUnderWay(loaded.HR60_Status));
  const status = handed.request.status || textOf(loaded.HR60_Status);
  const opened = { ...handed, request: { ...handed.request, status, isPending } };
  const { kit, request } = opened;

  const record = reactive(copy(loaded));
  const before = copy(loaded);
  /** Fills an empty field in. That counts as a change, unless the back office does not keep the field at all. */
  function fillIn(name: string, value: unknown, isFilled = !isBlank(record[name])): void {
    // A pending request has to go back as it came, so nothing is filled in there.
    if (isPending || isFilled) return;
    record[name] = value;
    // If the reply has the date as null, `before` keeps null and the record differs. If the reply
    // lacks the name, both get the same value and nothing has changed.
    if (!(name in before)) before[name] = value;
  }
  // `readDay` decides here because a placeholder such as 0001-01-01T00:00:00 is not blank, yet is
  // no day either.
  fillIn(effectiveDate, today(), !!readDay(record[effectiveDate]));
  // Each default is worked out from the record as it stands by then, countries filled in just
  // before included. Going past `onChange` keeps the places within a country from being emptied.
  for (const { name, otherwise } of countries) fillIn(name, otherwise(record, addressConfig));

  const age = ageKeeper(opened.EmpID, 'HR03_BirthDate', opened.signal);
  age.fill(record);

  const addresses = useAddresses(kit, record, addressConfig);
  const cards = cardList(opened, listOf(data.HR06_EmployeeCard), reply.cards ?? {});
  const contacts = contactList(opened, listOf(data.EmergencyContact), data.EmployeeAddress ?? {});
  const leadField = columnOf(kit)(effectiveDate, 'date', {
    shownIf: () => kit.isListed(effectiveDate),
    settings: { clearable: false, minSelect: 1 },
  });

  const comparison = profile ? compareWith(profile, record) : undefined;
  const part = (groups: FieldGroup[]) => ({ part: { record, groups, formerOf: comparison?.formerOf } });
  // Returns a list to be spread, so a tab that is not visible leaves no hole and the later ones
  // move up.
  const tab = (key: string, caption: string, content: Partial<Tab> = {}): Tab[] =>
    kit.isVisible(key) ? [{ key, title: kit.text(caption), ...content }] : [];
  const tabs = [
    ...tab('GeneralInfo', 'GeneralInfo', part(generalGroups(kit, age.follow))),
    ...tab('PersonalContact', 'PersonalContact', part(contactGroups(kit))),
    ...tab('PaymentMethod', 'PaymentInformation', part(paymentGroups(kit, record, reply.bank))),
    ...tab('Card', 'Card', { list: cards }),
    ...tab('Address', 'Address', {
      isChanged: () =>
        !!comparison && addresses.blocks.some(({ kind, title }) => comparison.isOtherAddress(kind, title)),
    }),
    ...tab('EMC', 'EmergencyContact', { list: contacts }),
  ];

  // The Address tab has no `part`, so its fields come from `addresses`. Tabs with a list yield
  // none, because their rows are checked by `gapInLists`.
  const fieldsOf = ({ key, part }: Tab) => (key === 'Address' ? addresses.fields : fieldsIn(part?.groups ?? []));
  const fields = [leadField, ...tabs.flatMap(fieldsOf)];
  if (comparison) {
    const compared = fields.filter(field => field.kind === 'lookup' && comparison.knows(field));
    // Not awaited: the form opens with bare codes, and the names follow when they arrive. The
    // signal ends this with the editor.
    void nameChoices(compared, record, opened.signal);
  }
  // The leading date belongs to no tab, so its gap carries none.
  const gapAt = (field: EditorField): Gap => ({
    label: kit.text(captionKey(field.name), field.label as string),
    name: field.name,
    row: record,
    tab: tabs.find(one => fieldsOf(one).includes(field))?.key,
  });

  // Reports the first blank transfer field in the order of the form, and nothing at all unless
  // payment is by transfer.
  function transferGap(): Gap | undefined {
    const needed = isTransfer(record) ? fields.filter(({ name }) => transferFields.includes(name)) : [];
    const missing = needed.find(field => canFill(field, record) && isBlank(record[field.name]));
    return missing && gapAt(missing);
  }

  function recordGap(): Gap | undefined {
    // The transfer fields are checked when the payment option has its turn, even if the field
    // settings do not require them. With a transfer and a blank account number, the gap names the
    // account.
    const columnGap = firstGap(
      record,
      fields,
      field => {
        if (kit.isRequired(field.name) && canFill(field, record) && isBlank(record[field.name])) return gapAt(field);
        return field.name === paymentOption && transferGap();
      },
      // Locked fields too: who is paid by transfer needs an account, also where the payment option cannot be changed.
      () => true,
    );
    // A gap in the addresses is reported only if no single field is missing.
    const label = kit.isVisible('Address') && addresses.findGap();
    return columnGap ?? (label ? { label, tab: 'Address' } : undefined);
  }

  const isRecordChanged = () => differs(record, before, fields);

  function information(): OpenRecord {
    // `asLoaded` starts from the untouched reply, so a choice that has been given its name since
    // goes back as the bare code.
    if (isPending) return asLoaded(loaded, record);
    const sent: OpenRecord = { ...copy(record), SDataState: isRecordChanged() ? 'E' : 'U' };
    // An account may also come as a number, which has no hyphens to remove and no `replaceAll`.
    if (typeof sent.PY30_AccountCode === 'string') sent.PY30_AccountCode = sent.PY30_AccountCode.replaceAll('-', '');
    return sent;
  }

  // The caution tells three cases apart: an undefined profile means that nobody compares, null
  // that loading failed, and with a comparison the approver is still told that it is partial.
  return {
    request,
    text: kit.text,
    lead: { record, groups: [{ fields: [leadField] }] },
    caution: profile === undefined ? undefined : comparison ? partlyCompared() : uncompared(),
    tabs,
    addresses,
    findGap: () => recordGap() ?? gapInLists(tabs),
    isChanged: () => isRecordChanged() || cards.isChanged() || contacts.isChanged(),
    // A list without entries is left out of the body rather than sent empty.
    body: () => ({
      HR01_EmployeeInformation: [information()],
      ...(cards.entries.length > 0 && { HR06_EmployeeCard: cards.toSend() }),
      ...(contacts.entries.length > 0 && { EmergencyContact: contacts.toSend() }),
      HR01_EmployeeInformationChange: copy(data.HR01_EmployeeInformationChange),
      AttachFile: copy(data.AttachFile),
    }),
  };
}

export function CtrlPersonalEditor({ params = {} }: StateParams = {}) {
  /**
   * The profile is loaded again whenever the approver returns. If that fails, this one still serves: without it, the
   * request would pass for changed, and his first tap would be refused.
   */
  let known: Profile | null = null;

  return ctrlProfileEditor(params, 'EmpProfilePersonal', open, async (signal, EmpID): Promise<Beside> => {
    // Only the profile may fail: its error is caught and reported, whereas a failed address layout
    // rejects the whole load and no form is shown.
    const [addressConfig, profile] = await Promise.all([
      loadAddressConfig(signal),
      // The request can be read without it, and shall not wait for it for ever.
      params.isEssApproval
        ? loadProfile(EmpID, teamMenu, signal, 20_000).catch(failure => {
            reportFault(failure, signal);
            return known;
          })
        : undefined,
    ]);
    // After a failed reload `profile` is already the kept one, so this never loses it. For anyone
    // but an approver it stays null.
    known = profile ?? null;
    return { addressConfig, profile };
  });
}
