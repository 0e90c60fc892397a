/*
 * Tells the address form which fields to show, what to call them and which must be filled in, in
 * the language of the caller.
 */
import type { Call, Handlers } from '../../handler';

/** Which parts of an address the company keeps: names, and those that may not be missing. */
const parts = (call: Call): [part: string, name: string, isRequired?: boolean][] => [
  ['Country', call.say('Country', 'ประเทศ'), true],
  ['AddressL1', call.say('Address in Thai', 'ที่อยู่'), true],
  ['AddressL2', ''],
  ['AddressI1', call.say('Address in English', 'ที่อยู่ (ภาษาอังกฤษ)')],
  ['State', call.say('Region', 'ภาค')],
  ['Province', call.say('Province', 'จังหวัด'), true],
  ['City', call.say('District', 'เขต/อำเภอ')],
  ['District', call.say('Subdistrict', 'แขวง/ตำบล')],
  ['Area', call.say('Quarter', 'ย่าน')],
  ['Telephone', call.say('Telephone', 'โทรศัพท์')],
];

/**
 * Each part turns into three fields: Province gives `ShowProvince` true, `RequireProvince` true
 * and `ResProvince` with its name. A part without a third element is optional. `DefaultCountry` is
 * JSON text inside the reply, not an array, so it has to be parsed separately.
 */
export default {
  'K5/SysHandler/MobileZAddress.ashx': call => ({
    data: {
      ...Object.fromEntries(
        parts(call).flatMap(([part, name, isRequired = false]) => [
          [`Show${part}`, true],
          [`Require${part}`, isRequired],
          [`Res${part}`, name],
        ]),
      ),
      DefaultCountry: JSON.stringify([{ Code: 'TH', Desc: call.say('Thailand', 'ไทย') }]),
    },
    order: 'DESC',
    showCountry: true,
  }),
} satisfies Handlers;
