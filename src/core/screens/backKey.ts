import { watch } from 'vue';
import { exitApp, moveToBackground, onBackKey } from '@/device/appLife';
import { showToast } from '@/device/toast';
import { wording } from '@/texts/wording';
import { isRecent } from '../values/recent';
import { current, goBack, isAt, isLastScreen, onVisit } from './navigation';
import { isLoading, isSplashShown } from './overlays';
import { closeTopPopup, openPopups } from './popups';
import type { ScreenState } from './states';

const pressAgain = () =>
  wording({
    en: 'Press back button again to exit',
    th: 'กดปุ่มย้อนกลับอีกครั้งเพื่อออก',
    ms: 'Tekan butang kembali sekali lagi untuk keluar',
    my: 'ထွက်ရန် နောက်သို့ခလုတ်ကို ထပ်နှိပ်ပါ',
  });

/** What comes before a step back: a running task allows none, and an open popup takes it for itself. */
const isTaken = () => isLoading.value || isSplashShown.value || closeTopPopup();

/** Whether a step back would do anything in the app. */
const hasWayBack = () => isLoading.value || isSplashShown.value || openPopups.length > 0 || !isLastScreen();

const patience = 2000;
let lastPress = -Infinity;

async function leaveApp(): Promise<void> {
  const isSecond = isRecent(lastPress, patience);
  lastPress = Date.now();
  if (!isSecond) await showToast(pressAgain());
  else if (!(await moveToBackground())) await exitApp();
}

/** Only its own Close leaves this form: a key is too easily hit while typing. */
const stepBack = () => (isAt('goTabMenu.providentFundRequest') ? undefined : goBack());

async function pressBackKey(): Promise<void> {
  if (isTaken()) return;
  if (isLastScreen()) await leaveApp();
  else await stepBack();
}

const addressOf = (state: ScreenState) => `#!${state.inFrame ? '/tabmenu' : ''}${state.address}`;

/** A browser's Back button leaves this entry, which stands for the screen shown, for the one below it. */
function holdPage(state: ScreenState): void {
  if (history.state?.isScreen) history.replaceState({ isScreen: true }, '', addressOf(state));
  else history.pushState({ isScreen: true }, '', addressOf(state));
}

async function pressBrowserBack({ state: entry }: PopStateEvent): Promise<void> {
  const state = current.value?.state;
  if (!state || entry?.isScreen) return;
  const isTakenHere = isTaken();
  // With nothing behind the screen, the next press leaves the app.
  if (isLastScreen() && !isTakenHere) return;
  holdPage(state);
  if (!isTakenHere) await stepBack();
}

export function followBackKeys(): void {
  onBackKey(() => void pressBackKey());
  onVisit(({ state }) => holdPage(state));
  // At home, one press too many has used up the entry. What opens there needs another.
  watch(hasWayBack, has => has && current.value && holdPage(current.value.state));
  addEventListener('popstate', event => void pressBrowserBack(event));
}
