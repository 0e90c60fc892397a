/*
 * Describes which fields a transaction shows, in what order and which are required, depending on
 * the expense type. masterFields and itemFields put the fields of the type between those that all
 * types share, while otherFields serves the type without items. createExpense picks the lists once
 * per transaction, and the same descriptors then drive input, the check for missing values and the
 * captions in error messages.
 */
import { generalMaster } from '@/controls/lookup/helpSearch';
import { lookupOf } from '@/controls/lookup/presets';
import type { ControlGroup } from '@/core/screens/controlNavigation';
import type { FieldDescriptor } from '@/requests/fields/descriptor';
import type { FieldKind } from '@/requests/fields/meaning';
import { resourceText, type TextKey } from '@/texts';
import { claimMenu } from '../totalBenefit';

type More = Partial<FieldDescriptor>;

/**
 * Whatever is in more comes last and so overrides the basic values.
 */
const field = (name: string, kind: FieldKind, caption: TextKey, more: More = {}): FieldDescriptor => ({
  name,
  kind,
  // A function, so the text is looked up when the caption is needed and not when the module loads.
  label: () => resourceText(caption),
  ...more,
});

const required = { required: true };
/**
 * Shared lookup settings. param1 narrows the search, for instance to the items of one expense
 * type.
 */
const search = (helpCode: string, param1?: unknown) => ({ helpCode, param1, msc: claimMenu, onlyDesc: true });

/** Typed in a sheet, so that Back and Next lead through it. */
const text = (name: string, caption: TextKey, more?: More) =>
  field(name, 'amount', caption, { settings: { type: 'text' }, ...more });
const whole = { hasPoint: false, isCurrency: false };
/**
 * Typed by the user, whereas unit shows the same Quantity as a count that itemChanged takes from
 * the attending employees.
 */
const distance = field('Quantity', 'amount', 'Distance', { ...required, settings: whole });
/** Next leads past it: at a read-only input the walk would end. */
const unit = field('Quantity', 'amount', 'Unit', {
  ...required,
  readonly: true,
  settings: { ...whole, notJoinGroup: true },
});
/**
 * Optional for ENT, where it belongs to the master, and required for MEAL_G, where it belongs to
 * the item.
 */
const attending = (more?: More) =>
  field('AdditionalString1', 'lookup', 'EmployeeAttending', {
    settings: { ...lookupOf('employee', claimMenu), multiple: true },
    ...more,
  });

const date = field('ReceiptDate', 'date', 'Date', required);
/**
 * Used for items and for OTHER alike; isAfterthought recognises it by this name.
 */
const attachment = field('CM57_FileCode', 'attachment', 'Attach');

/** What can still be changed while a claim waits for its approval. */
export const isAfterthought = ({ name }: FieldDescriptor) => name === 'RequestRemark' || name === 'CM57_FileCode';

/**
 * The group is that of the transaction and goes to the remark's textarea.
 */
export function masterFields(type: string, group: ControlGroup): FieldDescriptor[] {
  // AdditionalString1 holds attending employees for ENT but a place for BST, so its meaning
  // depends on the type.
  const own: Record<string, FieldDescriptor[]> = {
    ENT: [attending(), text('AdditionalString2', 'ClientName')],
    BST: [
      field('AdditionalCode1', 'lookup', 'Country', { settings: search(generalMaster, 'GGN0012') }),
      text('AdditionalString1', 'TravelPlace'),
    ],
  };
  return [
    field('TB17_ChargeTo', 'lookup', 'ChargeTo', { ...required, settings: search(generalMaster, 'TB00029') }),
    field('TB17_ChargeInfo', 'lookup', 'ChargeInfo', {
      ...required,
      // A function of the record, because the choices depend on TB17_ChargeTo. When that changes,
      // masterChanged empties this field, as the old choice may not belong to the new one.
      settings: master => search('TBEXPEN001', master.TB17_ChargeTo),
    }),
    ...(own[type] ?? []),
    field('RequestRemark', 'generated', 'Remark', {
      settings: () => ({ type: 'textarea', head: resourceText('Remark'), group }),
    }),
  ];
}

/** "OTHER" has no items: these stand in their place, and belong to the master. */
export const otherFields = [date, field('ReceiptAmount', 'amount', 'Amount', required), attachment];

/**
 * The entries in own replace date and amount instead of adding to them. TRS_M therefore has no
 * Amount to fill in: workOutItem sets it from the distance.
 */
export function itemFields(type: string): FieldDescriptor[] {
  const amount = field('Amount', 'amount', 'Amount', required);
  const detail = text('AdditionalString1', 'Detail', required);
  const own: Record<string, FieldDescriptor[]> = {
    MEAL_G: [attending(required), date, unit, amount],
    TRS_P: [detail, date, amount],
    TRS_M: [detail, date, distance],
  };
  return [
    field('TB04_ItemCode', 'lookup', 'Item', {
      ...required,
      settings: { ...search('TBITEM0001', type), notNull: true },
    }),
    ...(own[type] ?? [date, amount]),
    field('CM25_CurrencyCode', 'lookup', 'Currency', { settings: search('HELPCUR') }),
    field('ClaimableAmount', 'amount', 'Claimable', { readonly: true }),
    attachment,
  ];
}
