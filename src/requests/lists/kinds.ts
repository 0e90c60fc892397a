/*
 * Maps the code of a request kind to what a list row needs: an icon, an optional way to open the
 * screen behind it, and the function that turns the row into lines of text. Callers go through
 * `kindOf`, which looks the row's code up in the table and falls back to a neutral entry, so an
 * unknown code gets traits as well. The line builders come from the modules under `lines`, the
 * openers from `opening`; the table pairs them and supplies menu codes, routes and parameters. As
 * a `Record` over `RequestKind`, it does not compile while a kind of that type lacks its entry.
 */
import flexibleIcon from '@tabler/icons/outline/adjustments-heart.svg?raw';
import exchangeIcon from '@tabler/icons/outline/arrows-exchange.svg?raw';
import leaveIcon from '@tabler/icons/outline/beach.svg?raw';
import dayOffIcon from '@tabler/icons/outline/calendar-off.svg?raw';
import shiftIcon from '@tabler/icons/outline/calendar-repeat.svg?raw';
import timeEntryIcon from '@tabler/icons/outline/calendar-time.svg?raw';
import adjustmentIcon from '@tabler/icons/outline/clock-edit.svg?raw';
import overtimeIcon from '@tabler/icons/outline/clock-plus.svg?raw';
import documentIcon from '@tabler/icons/outline/file-text.svg?raw';
import informationIcon from '@tabler/icons/outline/id-badge-2.svg?raw';
import timeSheetIcon from '@tabler/icons/outline/list-details.svg?raw';
import offsiteIcon from '@tabler/icons/outline/map-pin.svg?raw';
import fundIcon from '@tabler/icons/outline/pig-money.svg?raw';
import claimIcon from '@tabler/icons/outline/receipt-refund.svg?raw';
import taxIcon from '@tabler/icons/outline/receipt-tax.svg?raw';
import movementIcon from '@tabler/icons/outline/user-share.svg?raw';
import manpowerIcon from '@tabler/icons/outline/users-plus.svg?raw';
import otherIcon from '@tabler/icons/outline/clipboard-text.svg?raw';
import type { RequestKind } from '@/core/known/requestKinds';
import type { Sent } from '@/core/values/replies';
import { claim, flexibleBenefit, providentFund } from './lines/benefits';
import type { Lines } from './lines/line';
import { documentRequest, employeeInformation, manpowerBudget, movement } from './lines/people';
import { taxAllowance } from './lines/tax';
import {
  adjustment,
  leave,
  offsiteWork,
  overtime,
  plannedDayOff,
  shiftChange,
  shiftExchange,
  timeEntry,
  timeSheet,
} from './lines/time';
import { behind, datedBehind, inCalendar, movementScreen, profileEditor, type Opens } from './opening';

interface KindTraits {
  /**
   * The SVG markup itself, since `?raw` imports the text of the file and not its address. It has
   * to be placed in the page as markup, not as the source of an image.
   */
  icon: string;
  /** The screen behind a row; kinds without one are decided in the list alone. */
  opens?: Opens;
  /** Only whoever decides looks at it there. */
  opensForApproverOnly?: boolean;
  /** The field of its total, where that is not "Total" and the kind. */
  total?: string;
  /**
   * Gets the row and whether it stands in one's own list. The result can hold `false` and lines
   * with an empty text; the caller has to drop both.
   */
  lines: Lines;
}

/**
 * One object for the time screens, the shift exchange and the planned day off, so a change here
 * reaches the parameters of all of them.
 */
const onSummary = { selectedMode: 'SUM' };
/**
 * Shared by four kinds below. Each pair is a menu code and the route that goes with it, and their
 * order matters: for leave, openRequest.test.ts expects the first pair's route when the user holds
 * the menus of both.
 */
const timeScreen = inCalendar(
  [
    ['ETMH000002', 'goTabMenu.timeentry2'],
    ['EME0000005', 'goTabMenu.timeentry'],
  ],
  onSummary,
);

/** What the lists know of each kind of request. */
// prettier-ignore
const kinds: Record<RequestKind, KindTraits> = {
  LV: { icon: leaveIcon, opens: inCalendar([['ELVH000001', 'goTabMenu.leave2'], ['EME0000001', 'goTabMenu.leave']]), lines: leave },
  OFFS: { icon: offsiteIcon, opens: inCalendar([['ELVH000002', 'goTabMenu.offsiteWork']]), lines: offsiteWork },
  TE: { icon: timeEntryIcon, opens: timeScreen, lines: timeEntry },
  EDT: { icon: adjustmentIcon, opens: timeScreen, lines: adjustment },
  OT: { icon: overtimeIcon, opens: timeScreen, lines: overtime },
  CSH: { icon: shiftIcon, opens: timeScreen, lines: shiftChange },
  EXCHG: { icon: exchangeIcon, opens: datedBehind('ETMH000003', 'goTabMenu.shiftExchange', onSummary), lines: shiftExchange },
  CHDO: { icon: dayOffIcon, opens: datedBehind('ETMH000009', 'goTabMenu.planDayOff', onSummary), lines: plannedDayOff },
  TS: { icon: timeSheetIcon, lines: timeSheet },
  TC: {
    icon: claimIcon,
    opens: behind('TB00000021', 'goTabMenu.ClaimRequest', row => ({ ReimbursementType: row.BenefitClaimCode, ReimbursementGroup: row.BenefitClaimType })),
    lines: claim,
  },
  FLEXI: { icon: flexibleIcon, opens: behind('EHRM000099', 'goTabMenu.flexiBenefitRequest'), total: 'TotalFLX', lines: flexibleBenefit },
  PF: { icon: fundIcon, opens: behind('EHRM000097', 'goTabMenu.providentFundRequest'), lines: providentFund },
  DOC: { icon: documentIcon, opens: behind('HRM0000040', 'goTabMenu.documentRequest', row => ({ type: row.HR46_DocumentType })), lines: documentRequest },
  TAX: { icon: taxIcon, opens: behind('TX00000023', 'goTabMenu.taxAllowance', row => ({ TX25_Year: row.TX25_Year })), lines: taxAllowance },
  INF: { icon: informationIcon, opens: profileEditor, opensForApproverOnly: true, lines: employeeInformation },
  MP: {
    icon: manpowerIcon,
    opens: behind('MP00000021', 'goTabMenu.budgetRequest', row => ({
      disableControl: true,
      OU03_FunctionCode: row.BUCode,
      OU08_HierarchyCode: row.HierarchyCode,
      MP02_DisplayType: row.ObjectCode,
      OU01_OUCode: row.OUCode,
      IsCategory: row.IsCategory,
      BusinessUnitDesc: row.BusinessUnitDesc,
    })),
    lines: manpowerBudget,
  },
  MM: { icon: movementIcon, opens: movementScreen, lines: movement },
};

/** One that the back office has and the app does not know yet can still be read and decided. */
const other: KindTraits = { icon: otherIcon, lines: plannedDayOff };

/**
 * `Object.hasOwn` keeps inherited names out: for the code "constructor" a plain lookup would find
 * the function of `Object.prototype`, which has no `lines`. After this check the cast holds. An
 * absent or empty code is falsy and ends at `other` too.
 */
export const kindOf = (code: Sent<string>): KindTraits =>
  code && Object.hasOwn(kinds, code) ? kinds[code as RequestKind] : other;
