/*
 * Tells the movement screens which kinds of movement exist and how the fields of each are to
 * appear. Both answers are drawn from movementKinds, whose rows carry their traits as letters that
 * traitsOf turns into flags. A third mode hands out a blank allowance row.
 */
import { byMode, type Call, type Handlers } from '../../handler';
import { movesPeople } from '../../movement/desk';
import { allowanceRow } from '../../movement/employment';
import { movementKinds, type ConfigRow } from '../../movement/kinds';
import { envelope, refuse } from '../../replies';

/**
 * The letters combine freely: '*r' gives a field that is visible, mandatory and read-only. A row
 * without traits is visible, optional and open to editing.
 */
const traitsOf = (call: Call, [, , nameI, nameL, traits = '']: ConfigRow) => ({
  Description: call.say(nameI, nameL),
  IsVisible: !traits.includes('h'),
  IsMandatory: traits.includes('*'),
  IsReadonly: traits.includes('r'),
});

function kinds(call: Call) {
  if (!movesPeople(call)) return refuse(call.say('You may not file movements.', 'คุณไม่มีสิทธิ์ยื่นคำขอเปลี่ยนแปลงสถานภาพ'));
  // Here category[0] is the whole first wording in capitals, not its initial, so rewording a
  // category also changes its code. An empty route is sent as null.
  return envelope(
    Object.entries(movementKinds).map(([MovementType, kind]) => ({
      Category: kind!.category[0].toUpperCase(),
      CategoryDescription: call.say(...kind!.category),
      MovementType,
      ESSMenuCode: kind!.menuCode,
      Description: call.say(...kind!.title),
      Route: kind!.route || null,
    })),
  );
}

function configuration(call: Call) {
  const kind = movementKinds[call.field('MovementType')];
  if (!kind) return refuse(call.say('This kind of movement is not set up.', 'ยังไม่ได้ตั้งค่าการเปลี่ยนแปลงสถานภาพประเภทนี้'));
  // A kind without documents sends null for the attachments, not an empty list.
  return envelope({
    MovementFieldConfig: kind.rows.map(row => ({ FieldName: row[0], ColumnName: row[1], ...traitsOf(call, row) })),
    MovementAttachmentConfig: kind.documents?.map(row => ({ DocumentType: row[0], ...traitsOf(call, row) })) ?? null,
  });
}

export default {
  'HRM/Handler/MovementHandler.ashx': byMode({
    INITDATA: kinds,
    GetMovementFieldConfig: configuration,
    GetAllowanceDataModel: () => envelope([{ ...allowanceRow('A', '', 0), HR41_Mode: null, SDataState: null }]),
  }),
} satisfies Handlers;
