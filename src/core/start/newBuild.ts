import { watch } from 'vue';
import { wording } from '@/texts/wording';
import { restartApplication } from '../known/restart';
import { explainFailures } from '../screens/connection';
import { confirm } from '../screens/dialogs';
import { isOutdated, unmissed } from '../screens/missingCode';
import { current } from '../screens/navigation';
import { isLoading, isSplashShown } from '../screens/overlays';
import { openPopups } from '../screens/popups';

const entryOf = (page: Document) =>
  page.querySelector('script[type=module][src^="./assets/index-"]')?.getAttribute('src');

/** The entry script of the build that the server holds, if it is another one. A proxy may send a page of its own. */
async function findNewBuild(): Promise<string | null> {
  const reply = await fetch('index.html', { cache: 'no-store' });
  const held = entryOf(new DOMParser().parseFromString(await reply.text(), 'text/html'));
  return held && held !== entryOf(document) ? held : null;
}

/** The user reads of a failure only once this search has ended. On a line that hangs he waits no longer than this. */
const patience = 5000;
const giveUp = () => new Promise<null>(resolve => setTimeout(resolve, patience, null));

let finding: Promise<string | null> | null = null;

const isNothingUnderWay = () =>
  current.value?.isUntouched?.() && !openPopups.length && !isLoading.value && !isSplashShown.value;

/**
 * False when the app has already been loaded anew for this build. Where two servers hold different builds, it would go
 * on loading for ever.
 */
function isFirstLoad(build: string): boolean {
  const name = `loaded ${build}`;
  try {
    if (sessionStorage.getItem(name)) return false;
    sessionStorage.setItem(name, '1');
    return true;
  } catch {
    return false;
  }
}

const question = () =>
  wording({
    en: 'There is a new version of the app, and some parts open only there. Load it now? You then sign in again, and what you have not sent is lost.',
    th: 'มีแอปเวอร์ชันใหม่แล้ว และบางส่วนเปิดได้ในเวอร์ชันใหม่เท่านั้น โหลดตอนนี้หรือไม่ คุณจะต้องเข้าสู่ระบบอีกครั้ง และสิ่งที่ยังไม่ได้ส่งจะหายไป',
    ms: 'Terdapat versi baharu aplikasi, dan sesetengah bahagian hanya dapat dibuka di dalamnya. Muatkan sekarang? Anda perlu log masuk semula, dan apa yang belum dihantar akan hilang.',
    my: 'အက်ပ်ဗားရှင်းအသစ် ရှိပါပြီ။ အချို့အပိုင်းများကို ဗားရှင်းအသစ်တွင်သာ ဖွင့်နိုင်ပါသည်။ ယခု ဖွင့်မလား။ အကောင့်ပြန်ဝင်ရမည်ဖြစ်ပြီး မပို့ရသေးသည်များ ပျောက်သွားပါမည်။',
  });

let asking: Promise<void> | null = null;
let hasDeclined = false;

async function offerNewBuild(): Promise<void> {
  // During a sign-in the question could disappear unread: a sign-in that fails closes every dialog.
  if (isSplashShown.value) await new Promise(resolve => watch(isSplashShown, resolve, { once: true }));
  if (await confirm(question())) restartApplication();
  else hasDeclined = true;
}

/** Whether a new build explains why code could not be fetched, and the user has been told. */
async function explain(failure: object): Promise<boolean> {
  finding ??= Promise.race([findNewBuild(), giveUp()]).finally(() => (finding = null));
  const build = await finding.catch(() => null);
  if (!build) return false;
  isOutdated.value = true;
  if (unmissed.has(failure)) {
    if (isNothingUnderWay() && isFirstLoad(build)) restartApplication();
    return false;
  }
  // A user who has declined is not asked again while he is signed in. On the sign-in screen he is: without the missing
  // code nobody gets in.
  if (hasDeclined && current.value?.state.inFrame) return false;
  asking ??= offerNewBuild().finally(() => (asking = null));
  return true;
}

const explanations = new WeakMap<object, Promise<boolean>>();

/** When code cannot be fetched, finds out whether a new build has taken the place of this one's files on the server. */
export function followBuilds(): void {
  addEventListener('vite:preloadError', ({ payload }) => void explanations.set(payload, explain(payload)));
  explainFailures(async failure => (failure instanceof Error && (await explanations.get(failure))) || false);
}
