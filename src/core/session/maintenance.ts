import { AppRoot, addState } from '@/AppRoot';
import { postTo } from '../office/backOffice';
import { environmentUrl } from '../known/company';
import { deployment } from '../known/deployment';
import { goto, isAt } from '../screens/navigation';
import { flagOf } from '../values/replies';
import { stopExpiryChecks } from './sessionChecks';
import { openSignIn } from './signInLink';

type Subject = 'Description' | 'Date' | 'Time' | 'Remark';

/** The central service's answer about one back office, each text in the company's language and in the other. */
type MaintenanceData = { Maintenance?: string | boolean; GMT?: string } & Partial<
  Record<`${Subject}${'Local' | 'Global'}`, string>
>;

declare module '@/AppRoot' {
  interface AppRootState {
    /** The last answer, also when it knows of no maintenance. */
    MaintenanceData: MaintenanceData | null;
    readonly MaintenanceDescription: string;
    readonly MaintenanceDate: string;
    readonly MaintenanceTime: string;
    readonly MaintenanceGMT: string;
    readonly MaintenanceRemark: string;
  }
}

function notice(subject: Subject): string {
  // Without a company there is no local language.
  const { [`${subject}Local` as const]: local, [`${subject}Global` as const]: global } = AppRoot.MaintenanceData ?? {};
  return (AppRoot.IsRegist && AppRoot.IsLocal ? local || global : global || local) ?? '';
}

addState({
  MaintenanceData: null,
  get MaintenanceDescription() {
    return notice('Description');
  },
  get MaintenanceDate() {
    return notice('Date');
  },
  get MaintenanceTime() {
    return notice('Time');
  },
  get MaintenanceGMT() {
    return AppRoot.MaintenanceData?.GMT ?? '';
  },
  get MaintenanceRemark() {
    return notice('Remark');
  },
});

/** The back office that the notice on the screen is about. */
let noticed = '';

/**
 * Whether a back office is down for maintenance; the notice then stands in place of every screen but the offline time
 * clock. A central service that does not answer knows of none.
 */
export async function checkMaintenance(address = environmentUrl()): Promise<boolean> {
  const handler = `${deployment.centralService}Handler/CheckMaintenance.ashx?URL=${encodeURIComponent(address)}`;
  const reply = await postTo<MaintenanceData | null>(handler, {}, { timeout: 10_000, aside: true }).catch(() => null);
  if (!reply) return false;
  AppRoot.MaintenanceData = reply;
  if (!flagOf(reply.Maintenance)) return false;
  noticed = address;
  stopExpiryChecks();
  if (!isAt('goOfflineMode')) await goto('goMaintenance');
  return true;
}

/** Another company's notice came up on the way to its registration. */
const leaveNotice = () => (noticed === environmentUrl() ? openSignIn() : goto('goRegister'));

/** By the user's hand: whoever registers need not wait here, since the registration asks as well. */
export async function tryAgain(): Promise<void> {
  if (noticed !== environmentUrl() || !(await checkMaintenance())) await leaveNotice();
}

const period = 60_000;

async function checkAgain(): Promise<void> {
  const address = isAt('goMaintenance') ? noticed : environmentUrl();
  if (!address || (await checkMaintenance(address)) || !isAt('goMaintenance')) return;
  // Without an answer, the last one holds.
  if (!flagOf(AppRoot.MaintenanceData?.Maintenance)) await leaveNotice();
}

export function startMaintenanceChecks(): void {
  setInterval(() => void checkAgain(), period);
}
