/*
 * Answers the metadata call with a fixed list of twelve tables. The caller finds a table by its
 * place in the list, so the three empty ones must stay: without them the turnover flag, at index
 * 10, and ouLength, at index 11, would move up. A new table can go only at the end. Labels go
 * through call.say for each call, while codes and colours are the same for all callers.
 */
import type { Call, Handlers } from '../../handler';

/** Colours and thresholds, in the tables that the back office calls them by position. */
const metadata = (call: Call) => [
  [
    { ParameterCode: 'VARNORMAL', ParameterValue: '#3D9B74' },
    { ParameterCode: 'VAROVER', ParameterValue: '#D9822B' },
    { ParameterCode: 'VARUNDER', ParameterValue: '#D1495B' },
    { ParameterCode: 'VAROVERCRITICAL', ParameterValue: '0.2' },
    { ParameterCode: 'VARUNDERCRITICAL', ParameterValue: '0.3' },
    { ParameterCode: 'VARTEMPORARY', ParameterValue: '#6C5FC7' },
    { ParameterCode: 'TORTHRESHOLD', ParameterValue: '10' },
    { ParameterCode: 'TOROVERCOLOR', ParameterValue: '#C62F3B' },
    { ParameterCode: 'TORUNDERCOLOR', ParameterValue: '#1A7A4C' },
    { ParameterCode: 'TORNORMALCOLOR', ParameterValue: '#565E6F' },
  ],
  [
    { CM04_GeneralCode: 'MP', CM04_Description: call.say('Position', 'ตำแหน่ง') },
    { CM04_GeneralCode: 'VIEW', CM04_Description: call.say('Grade', 'ระดับ') },
  ],
  [{ MP11_ParameterValue: 'MP|VIEW' }],
  [
    { ParameterCode: 'DISPLAYTABLE', ParameterValue: 'BUDGET' },
    { ParameterCode: 'DISPLAYCARD', ParameterValue: 'BUDGET' },
    { ParameterCode: 'DISPLAYSLIDE', ParameterValue: 'ACTUAL' },
  ],
  [
    { CM04_GeneralCode: 'POS', CM04_Description: call.say('Position', 'ตำแหน่ง') },
    { CM04_GeneralCode: 'LVL', CM04_Description: call.say('Job level', 'ระดับงาน') },
  ],
  [{ IsPlanCategory: 1 }],
  [
    { value: 'HR01_EmployeeID', description: call.say('Number', 'รหัสพนักงาน'), isReverse: false },
    { value: 'EmployeeName', description: call.say('Name', 'ชื่อ'), isReverse: false },
    { value: 'PositionDescription', description: call.say('Position', 'ตำแหน่ง'), isReverse: false },
  ],
  [],
  [],
  [],
  [{ ShowTurnoverRate: true }],
  [{ ouLength: 2 }],
];

/**
 * The list is built anew for each call, since its labels depend on that call's language.
 * Thresholds travel as text, '0.2' and not 0.2, in the same column as the colours.
 */
export default { 'Handler/WM/ManPower/GetMetaDataManpower.ashx': metadata } satisfies Handlers;
