/*
 * Builds the list rows of document and tax allowance requests. A document row words its title and
 * copies two fields of the record, while a tax row sets the declaration before beside the one now
 * and lists the differences.
 */
import type { Call } from '../../call';
import { storedFiles } from '../../handlers/common/files';
import { maritalStatuses, taxGroups, type Declared, type TaxRecord } from '../../payroll/taxGroups';
import type { RequestRows } from '../requestRow';

function taxChanges(call: Call, { before, now }: TaxRecord) {
  // The code must have an entry in maritalStatuses: spreading a missing one throws.
  const marital = ({ marital }: Declared) => call.say(...maritalStatuses[marital]!);
  const self = {
    Description: call.say('Spouse', 'คู่สมรส'),
    ValueType: 'SELF',
    MaritalStatusPrev: marital(before),
    MaritalStatus: marital(now),
    IDNSpousePrev: before.spouseCard,
    IDNSpouse: now.spouseCard,
  };
  // A group of several items names each of them, a group of one goes by the group's name. An
  // absent value counts as 0, so a new amount of 2000 reads from "0" to "2000", and absent against
  // 0 is no change.
  const items = taxGroups.flatMap(group =>
    group.items.map(({ code, name, type }) => ({
      Description: call.say(...(group.items.length > 1 ? name : group.name)),
      ValueType: type === 'NI' ? 'NUM' : type,
      ValueFrom: String(before.values[code] ?? 0),
      ValueTo: String(now.values[code] ?? 0),
      FileNamePrev: storedFiles(call).get(before.files[code] ?? '')?.name ?? '',
      FileName: storedFiles(call).get(now.files[code] ?? '')?.name ?? '',
    })),
  );
  // The spouse entry comes first and stays even when unchanged; an item stays when its value or
  // its file name differs.
  return [self, ...items.filter(item => item.ValueFrom !== item.ValueTo || item.FileNamePrev !== item.FileName)];
}

export default {
  DOC: {
    name: ['Documents', 'เอกสาร'],
    row: (call, { title, record }) => ({
      DocumentTypeDesc: call.say(...title),
      HR46_DocumentType: record.HR46_DocumentType,
      Remark: record.HR46_RequestedRemark ?? '',
    }),
  },
  TAX: {
    name: ['Tax allowance', 'ลดหย่อนภาษี'],
    row: (call, { record }) => ({
      TX25_Year: String(record.year),
      TaxAllowanceDetail: taxChanges(call, record as TaxRecord),
    }),
  },
} satisfies RequestRows;
