/*
 * Answers two dashboard calls from company data, where headcount's last argument is true if
 * call.say picks the Thai text.
 */
import { headcount, manpowerMetadata } from '../../company/manpower';
import type { Handlers } from '../../handler';

export default {
  'Handler/WM/ManPower/GetMetaDataManpower.ashx': manpowerMetadata,
  'Handler/WM/ManPower/GetManpowerDataDashboardWidget.ashx': call =>
    headcount(call.company, call.field('LayerCode'), call.say('', 'th') === 'th'),
} satisfies Handlers;
