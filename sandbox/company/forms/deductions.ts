/*
 * Builds the sample tax declaration as a list of groups, each with a description and deductions
 * that hold lists of controls. Small helpers make the parts that recur: an identity card field, a
 * parent's checkbox with its card, and one half of a day. Texts are chosen in the user's language
 * while the list is built, so the answer holds plain strings. Values that controls share or refer
 * to lie in their group's metadata and are named there by path.
 */
import type { Call } from '../../call';

/** The groups of a tax declaration, whose forms hold every type of control and each rule that links two of them. */
export function deductions(call: Call) {
  // Bound, because the method is called below without its object and would otherwise lose its
  // "this".
  const say = call.say.bind(call);
  // The type code ties the card to another control of the same list: a checkbox under "CI", or the
  // number of children under "NI". Both sides must carry the same code.
  const card = (TypeCode: string, Description: string) => ({
    ControlType: 'IDENTITYCARD',
    TypeCode,
    Description,
    ControlValue: '',
  });
  // A value of 1 starts the checkbox ticked and 0 leaves it clear, as for the father and the
  // mother below. The controls are new objects at each call, so the father in the locked group
  // shares nothing with the one among the parents.
  const parent = (Description: string, ControlValue: number) => ({
    ControlList: [{ ControlType: 'CHECKBOX', TypeCode: 'CI', Description, ControlValue }, card('CI', Description)],
  });
  // A text such as "metadata.Morning" is a path, and the key has to exist in the metadata of the
  // same group. Values come in mixed shapes on purpose of the controls: amounts as the number
  // 12500.5 or the text "2,000.00", several days as one text with commas, and some settings as the
  // texts "true" and "1". The children's group has ten cards though its number says 2. One control
  // has no type at all, and its text has to be shown nonetheless.
  return [
    {
      Description: `${say('Myself', 'ตนเอง')}<br>${say('Married', 'สมรส')}`,
      metadata: {
        MaritalStatusSource: [
          { value: 'S', text: say('Single', 'โสด') },
          { value: 'M', text: say('Married', 'สมรส') },
        ],
      },
      DeductList: [
        {
          GroupCode: 'HSELF',
          ControlList: [
            {
              ControlType: 'DROPDOWN',
              Description: say('Marital status', 'สถานภาพสมรส'),
              ControlValue: 'M',
              Source: 'metadata.MaritalStatusSource',
            },
            {
              ControlType: 'CHECKBOX',
              TypeCode: 'CI',
              Description: say('My spouse has an income', 'คู่สมรสมีรายได้'),
              ControlValue: 1,
            },
            card('CI', say('Spouse with an income', 'คู่สมรสมีรายได้')),
            {
              ControlType: 'DECIMAL',
              Description: say('Own allowance', 'ค่าลดหย่อนส่วนตัว'),
              ControlValue: 60000,
              isReadonly: true,
            },
          ],
        },
      ],
    },
    {
      Description: say('Children', 'บุตร'),
      GroupRemark: say(
        'Children <b>under 20</b>, or under 25 while they study.',
        'บุตรอายุ<b>ไม่เกิน 20 ปี</b> หรือไม่เกิน 25 ปีหากกำลังศึกษา',
      ),
      DeductList: [
        {
          ControlList: [
            {
              ControlType: 'NUMBER',
              TypeCode: 'NI',
              Description: say('Number of children', 'จำนวนบุตร'),
              ControlValue: 2,
            },
            ...Array.from({ length: 10 }, () => card('NI', say('ID card no.', 'เลขประจำตัวประชาชน'))),
          ],
        },
      ],
    },
    {
      Description: say('Parents', 'บิดามารดา'),
      DeductList: [
        parent(say('Father', 'บิดา'), 1),
        {
          ...parent(say('Mother', 'มารดา'), 0),
          ResourceRemark: say('Parents over 60 with an income up to 30,000.', 'อายุ 60 ปีขึ้นไป และมีรายได้ไม่เกิน 30,000 บาท'),
        },
      ],
    },
    {
      Description: say('Insurance', 'ประกันชีวิต'),
      DeductList: [
        {
          ControlList: [
            {
              ControlType: 'DECIMAL',
              Description: say('Premium paid', 'เบี้ยประกันที่ชำระ'),
              ControlValue: 12500.5,
              isMandatory: true,
            },
            {
              ControlType: 'AUTOCOMPLETE',
              Description: say('Province of the branch', 'จังหวัดของสาขา'),
              HelpCode: 'CMGMC00001',
              Extra1: "'GGN0009'",
            },
            {
              ControlType: 'MULTIAUTOCOMPLETE',
              Description: say('Who is insured', 'ผู้เอาประกัน'),
              HelpCode: 'CMGMC00001',
              Extra1: "'HRM0033'",
            },
            {
              ControlType: 'DATEPICKER',
              Description: say('Start of the policy', 'วันเริ่มกรมธรรม์'),
              ControlValue: '2026-01-15',
            },
            { ControlType: 'TEXTAREA', Description: say('Remark', 'หมายเหตุ') },
            { ControlType: 'ATTACHFILE' },
            {
              ControlType: 'TEXT',
              DescriptionI: say('Keep the receipt for <b>five years</b>.', 'โปรดเก็บใบเสร็จไว้ <b>5 ปี</b>'),
            },
          ],
        },
      ],
    },
    {
      Description: say('Voluntary work', 'งานอาสา'),
      metadata: {
        Until: '12:00',
        First: '',
        Last: '',
        Morning: session('F', say('Morning', 'เช้า'), '08:30 - 12:00'),
        Afternoon: session('L', say('Afternoon', 'บ่าย'), '13:00 - 17:30'),
      },
      DeductList: [
        {
          ControlList: [
            {
              ControlType: 'DATEPICKERIMAGE',
              Description: say('Days', 'วันที่'),
              MultiSelect: 'true',
              MinSelect: '1',
              Start: 'metadata.First',
              End: 'metadata.Last',
              ControlValue: '2026-05-04,2026-05-05',
            },
            {
              ControlType: 'TIMEPICKER',
              Description: say('Hours', 'เวลา'),
              ControlValue: '09:00',
              value2: 'metadata.Until',
            },
            {
              ControlType: 'SWITCHCLOCK',
              Description: say('Half of the day', 'ครึ่งวัน'),
              DatasOn: 'metadata.Morning',
              DatasOff: 'metadata.Afternoon',
              ControlValue: 'F',
            },
            { DescriptionI: say('Without a type this is a text.', 'ไม่มีประเภท จึงเป็นข้อความ') },
          ],
        },
      ],
    },
    {
      Description: say('Last year, locked', 'ปีที่แล้ว (ล็อก)'),
      Disable: true,
      DeductList: [
        {
          ControlList: [
            { ControlType: 'DECIMAL', Description: say('Donations', 'เงินบริจาค'), ControlValue: '2,000.00' },
            ...parent(say('Father', 'บิดา'), 1).ControlList,
          ],
        },
      ],
    },
  ];
}

/**
 * One side of the half-day switch, whose value is the code of the chosen side: "F" is the morning.
 * The description goes out twice, as desc and extra1, and the hours as extra2. Being a constant
 * below its user, it exists only once the module has loaded, so deductions must not be called
 * while that is still going on.
 */
const session = (code: string, desc: string, hours: string) => ({ code, desc, extra1: desc, extra2: hours });
