/*
 * Maps the icon names used by the menus to the SVG markup of Tabler outline icons. The ?raw suffix
 * makes Vite deliver each file's text as a string, so an icon is part of the bundle and needs no
 * request of its own. The keys are the app's own names and often differ from the file names:
 * 'leaverequest' draws the beach icon and 'payroll' the wallet. A new icon needs both an import
 * and an entry in the map; the type of allowed names then follows by itself. Menu details hold
 * only the name, so the drawing behind it can be changed here without touching the menu table.
 */
import adjustmentsHeart from '@tabler/icons/outline/adjustments-heart.svg?raw';
import adjustmentsHorizontal from '@tabler/icons/outline/adjustments-horizontal.svg?raw';
import arrowsExchange from '@tabler/icons/outline/arrows-exchange.svg?raw';
import award from '@tabler/icons/outline/award.svg?raw';
import beach from '@tabler/icons/outline/beach.svg?raw';
import bell from '@tabler/icons/outline/bell.svg?raw';
import buildingStore from '@tabler/icons/outline/building-store.svg?raw';
import cake from '@tabler/icons/outline/cake.svg?raw';
import calendar from '@tabler/icons/outline/calendar.svg?raw';
import calendarEvent from '@tabler/icons/outline/calendar-event.svg?raw';
import calendarMonth from '@tabler/icons/outline/calendar-month.svg?raw';
import calendarOff from '@tabler/icons/outline/calendar-off.svg?raw';
import calendarStats from '@tabler/icons/outline/calendar-stats.svg?raw';
import calendarTime from '@tabler/icons/outline/calendar-time.svg?raw';
import calendarUser from '@tabler/icons/outline/calendar-user.svg?raw';
import calendarWeek from '@tabler/icons/outline/calendar-week.svg?raw';
import clipboardCheck from '@tabler/icons/outline/clipboard-check.svg?raw';
import clipboardText from '@tabler/icons/outline/clipboard-text.svg?raw';
import clock from '@tabler/icons/outline/clock.svg?raw';
import clockCheck from '@tabler/icons/outline/clock-check.svg?raw';
import clockEdit from '@tabler/icons/outline/clock-edit.svg?raw';
import coins from '@tabler/icons/outline/coins.svg?raw';
import crown from '@tabler/icons/outline/crown.svg?raw';
import dots from '@tabler/icons/outline/dots.svg?raw';
import externalLink from '@tabler/icons/outline/external-link.svg?raw';
import fileAnalytics from '@tabler/icons/outline/file-analytics.svg?raw';
import fileCv from '@tabler/icons/outline/file-cv.svg?raw';
import fileInvoice from '@tabler/icons/outline/file-invoice.svg?raw';
import filePercent from '@tabler/icons/outline/file-percent.svg?raw';
import filePlus from '@tabler/icons/outline/file-plus.svg?raw';
import fileStar from '@tabler/icons/outline/file-star.svg?raw';
import folder from '@tabler/icons/outline/folder.svg?raw';
import gift from '@tabler/icons/outline/gift.svg?raw';
import heartbeat from '@tabler/icons/outline/heartbeat.svg?raw';
import history from '@tabler/icons/outline/history.svg?raw';
import home from '@tabler/icons/outline/home.svg?raw';
import id from '@tabler/icons/outline/id.svg?raw';
import idBadge2 from '@tabler/icons/outline/id-badge-2.svg?raw';
import infoCircle from '@tabler/icons/outline/info-circle.svg?raw';
import listCheck from '@tabler/icons/outline/list-check.svg?raw';
import listDetails from '@tabler/icons/outline/list-details.svg?raw';
import mapPinCog from '@tabler/icons/outline/map-pin-cog.svg?raw';
import mapPins from '@tabler/icons/outline/map-pins.svg?raw';
import messages from '@tabler/icons/outline/messages.svg?raw';
import news from '@tabler/icons/outline/news.svg?raw';
import pigMoney from '@tabler/icons/outline/pig-money.svg?raw';
import pills from '@tabler/icons/outline/pills.svg?raw';
import receipt from '@tabler/icons/outline/receipt.svg?raw';
import receiptRefund from '@tabler/icons/outline/receipt-refund.svg?raw';
import receiptTax from '@tabler/icons/outline/receipt-tax.svg?raw';
import reportMedical from '@tabler/icons/outline/report-medical.svg?raw';
import rocket from '@tabler/icons/outline/rocket.svg?raw';
import scale from '@tabler/icons/outline/scale.svg?raw';
import school from '@tabler/icons/outline/school.svg?raw';
import settings from '@tabler/icons/outline/settings.svg?raw';
import shieldHeart from '@tabler/icons/outline/shield-heart.svg?raw';
import sitemap from '@tabler/icons/outline/sitemap.svg?raw';
import stairsUp from '@tabler/icons/outline/stairs-up.svg?raw';
import star from '@tabler/icons/outline/star.svg?raw';
import target from '@tabler/icons/outline/target.svg?raw';
import targetArrow from '@tabler/icons/outline/target-arrow.svg?raw';
import ticket from '@tabler/icons/outline/ticket.svg?raw';
import trendingUp from '@tabler/icons/outline/trending-up.svg?raw';
import userCheck from '@tabler/icons/outline/user-check.svg?raw';
import userCircle from '@tabler/icons/outline/user-circle.svg?raw';
import userPlus from '@tabler/icons/outline/user-plus.svg?raw';
import userSearch from '@tabler/icons/outline/user-search.svg?raw';
import userShare from '@tabler/icons/outline/user-share.svg?raw';
import usersPlus from '@tabler/icons/outline/users-plus.svg?raw';
import wallet from '@tabler/icons/outline/wallet.svg?raw';

/** Every icon of the menus, one by one, so that no other is shipped. Outlines only: they share one weight. */
export const menuIcons = {
  'myprofile': userCircle,
  'leaverequest': beach,
  'leavebalance': calendarStats,
  'time': clock,
  'timerequest': clockEdit,
  'payroll': wallet,
  'payslip': receipt,
  'e-payslip': fileInvoice,
  calendar,
  'roster': calendarWeek,
  'my-calendar': calendarMonth,
  'notification': bell,
  'pending': clipboardCheck,
  'myrequest': clipboardText,
  'shiftexchange': arrowsExchange,
  'plandayoff': calendarOff,
  'benefit': gift,
  'claim': receiptRefund,
  'provident-fund': pigMoney,
  'insurance-plan': shieldHeart,
  'flexi-benefit': adjustmentsHeart,
  'core-benefit': award,
  'special-privilege': crown,
  'allowance': coins,
  'coupon': ticket,
  'performance': trendingUp,
  'manpower': usersPlus,
  'collaboration': messages,
  'personnel': idBadge2,
  'docrequest': filePlus,
  'employee-movement': userShare,
  'probation': userCheck,
  'mydocument': folder,
  'taxallowance': receiptTax,
  'tax-form': filePercent,
  'pf': fileAnalytics,
  'benefit-sheet': fileStar,
  'clockinout': clockCheck,
  'team-attendance': calendarUser,
  'clock-location-setting': mapPinCog,
  'clock-location-mapping': mapPins,
  'timeclock-history': history,
  'orgchart': sitemap,
  'survey': listCheck,
  'onboarding': rocket,
  'birthday': cake,
  'mycard': id,
  'learning': school,
  'recruiting': userSearch,
  'recruitment-request': userPlus,
  'applicant': fileCv,
  'activity': calendarEvent,
  'blog': news,
  'objective-setting': targetArrow,
  'pms-period': calendarTime,
  'pms-okr': target,
  'pms-planning': listDetails,
  'pms-evaluation': star,
  'pms-calibration': scale,
  'succession-planning': stairsUp,
  'health': heartbeat,
  'health-personal-record': reportMedical,
  'health-telepharmacy': pills,
  'health-nearby-stores': buildingStore,
  home,
  'more': dots,
  'setting': settings,
  'preference': adjustmentsHorizontal,
  'about': infoCircle,
  'integration': externalLink,
} satisfies Record<string, string>;

/**
 * Derived from the keys, so the map is the one place to add or remove a name. This works because
 * the map is checked with satisfies: an annotation as Record<string, string> would widen the keys
 * to string, and a misspelt name such as 'payslp' would then compile in the menu table. Removing
 * or renaming a key turns its remaining uses under this type into compile errors. The name 'more'
 * has to stay in any case, since menuItem falls back to it for a menu that the app does not know.
 */
export type MenuIconName = keyof typeof menuIcons;
