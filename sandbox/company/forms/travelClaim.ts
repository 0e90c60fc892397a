/*
 * Builds a sample claim in two halves: a scope with the values and the list of choices, and the
 * fields that show them. A field holds no value of its own but names one by its path in the scope,
 * such as "model.Hotel". Rules between fields are texts too, written as expressions over the same
 * scope. Headings, choices and the status are put in the user's language here, so they arrive as
 * plain strings.
 */
import type { Call } from '../../call';

/** A claim with one field of each type, over the record `model` that holds their values. */
export function travelClaim(call: Call) {
  // Bound so that it can be called on its own without losing the call that knows the language.
  const say = call.say.bind(call);
  // Each key of the model has one field that names it, so a key must be renamed on both sides. The
  // drop-down takes its choices from "kinds", and the model's "T" is one of their values. Lists
  // are single texts with commas: "10004,10016" are two employee ids. A parameter in mdparam1 is a
  // literal, while dynparam1 holds a path. With the departure at "08:30", the condition that locks
  // the return time is false, and clearing the departure makes it true.
  return {
    scope: {
      model: {
        Province: '',
        Reason: '',
        Countries: '',
        Places: '10,83',
        CopiesTo: '10004,10016',
        Kind: 'T',
        ReceiptDate: '2026-05-04',
        Days: '2026-05-04,2026-05-05',
        Departure: '08:30',
        Return: '17:30',
        Amount: 1234.5,
        Rate: '',
        Latitude: 13.7563,
        Nights: 2,
        TaxYear: 2026,
        CardNo: 1234567890123,
        Hotel: 'Baan Suan Rim Nam',
        Purpose: '',
        WithFamily: false,
        Receipt: '',
        Status: say('Draft', 'ฉบับร่าง'),
      },
      kinds: [
        { value: 'M', text: say('Meals', 'อาหาร') },
        { value: 'T', text: say('Travel', 'เดินทาง') },
        { value: 'H', text: say('Hotel', 'ที่พัก') },
      ],
    },
    fields: [
      { type: 'DROPDOWN', head: say('Kind of claim', 'ประเภทการเบิก'), mdvalue: 'model.Kind', mdt: 'kinds' },
      {
        type: 'AUTOCOMPLETE',
        head: say('Province', 'จังหวัด'),
        mdvalue: 'model.Province',
        mdhelpcode: 'CMGMC00001',
        mdparam1: 'GGN0009',
      },
      {
        type: 'ACWITHCODE',
        head: say('Reason', 'เหตุผล'),
        mdvalue: 'model.Reason',
        mdhelpcode: 'LVMAS00002',
        dynparam1: 'model.Province',
      },
      {
        type: 'MULTIAUTOCOMPLETE',
        head: say('Countries', 'ประเทศ'),
        mdvalue: 'model.Countries',
        mdhelpcode: 'GMCGGN0012',
      },
      {
        type: 'MULTIACWITHCODE',
        head: say('Stops on the way', 'จุดแวะ'),
        mdvalue: 'model.Places',
        mdhelpcode: 'CMGMC00001',
        mdparam1: 'GGN0009',
      },
      { type: 'MULTIAUTOCOMPLETEEMP', head: say('Copies to', 'สำเนาถึง'), mdvalue: 'model.CopiesTo', msc: 'TB00000021' },
      { type: 'DATEPICKER', head: say('Receipt date', 'วันที่ใบเสร็จ'), mdvalue: 'model.ReceiptDate' },
      { type: 'MULTIDATEPICKER', head: say('Days away', 'วันที่เดินทาง'), mdvalue: 'model.Days' },
      { type: 'TIMEPICKER', head: say('Departure', 'เวลาออกเดินทาง'), mdvalue: 'model.Departure' },
      {
        type: 'TIME',
        head: say('Return, once the departure is known', 'เวลากลับ เมื่อทราบเวลาออกเดินทาง'),
        mdvalue: 'model.Return',
        isreadonly: "model.Departure == ''",
      },
      {
        type: 'CURRENCY',
        head: say('Amount, up to 5,000', 'จำนวนเงิน ไม่เกิน 5,000'),
        mdvalue: 'model.Amount',
        maxvalue: '5000',
      },
      {
        type: 'DECIMAL',
        head: say('Exchange rate, not below 0', 'อัตราแลกเปลี่ยน ไม่ต่ำกว่า 0'),
        mdvalue: 'model.Rate',
        conditionclear: 'value<0',
      },
      { type: 'CDECIMAL', head: say('Latitude', 'ละติจูด'), mdvalue: 'model.Latitude', mdparam1: '8' },
      { type: 'NUMERIC', head: say('Nights', 'จำนวนคืน'), mdvalue: 'model.Nights' },
      { type: 'YEARBOX', head: say('Tax year', 'ปีภาษี'), mdvalue: 'model.TaxYear' },
      { type: 'IDENTITYCARD', head: say('Traveller', 'ผู้เดินทาง'), mdvalue: 'model.CardNo' },
      { type: 'TEXTBOX', head: say('Hotel', 'โรงแรม'), mdvalue: 'model.Hotel' },
      { type: 'TEXTAREA', head: say('Purpose', 'วัตถุประสงค์'), mdvalue: 'model.Purpose' },
      { type: 'CHECKBOX', head: say('My family came along', 'ครอบครัวเดินทางด้วย'), mdvalue: 'model.WithFamily' },
      { type: 'FILEATTACH', head: say('Receipt', 'ใบเสร็จ'), mdvalue: 'model.Receipt' },
      { type: 'DUMMY', head: say('Status', 'สถานะ'), mdvalue: 'model.Status' },
    ],
  };
}
