/*
 * Plays a failed code fetch against a stubbed server page and follows it to a dialog, a restart or
 * nothing. fetchCode raises the event and then throws the same object, because the explanation is
 * looked up by that object. The followed module keeps its memory between tests, so a user who
 * declined in one has still declined in the next.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { readDialog, said } from '../../../tests/unit/screens';
import { restartApplication } from '../known/restart';
import { showConnectionFailure } from '../screens/connection';
import { fetchAhead, isOutdated } from '../screens/missingCode';
import { current, goto } from '../screens/navigation';
import { whileSplash } from '../screens/overlays';
import { closePopups, registerPopup } from '../screens/popups';
import { followBuilds } from './newBuild';

vi.mock('../known/restart');

const pageWith = (script: string) => `<!doctype html><head><script type="module" src="${script}"></script></head>`;
const own = pageWith('./assets/index-aaaa.js');
const newer = pageWith('./assets/index-bbbb.js');

/** What the server sends as `index.html`. */
let held = newer;

// The page that runs here names its script, too.
vi.spyOn(document, 'querySelector').mockImplementation(selector =>
  new DOMParser().parseFromString(own, 'text/html').querySelector(selector),
);
// Called a single time, since a further call would add a second listener for the same event.
followBuilds();

beforeEach(async () => {
  held = newer;
  vi.stubGlobal('fetch', async () => new Response(held));
  closePopups();
  // The mark of a build already loaded lives here, and with it left over no later test would see
  // the app restart by itself.
  sessionStorage.clear();
  isOutdated.value = false;
  vi.mocked(restartApplication).mockClear();
  await goto('goLogin');
  await goto('goTabMenu.goHome');
});

/** Asks for code that the server no longer has. */
async function fetchCode(): Promise<never> {
  const payload = new TypeError('Failed to fetch dynamically imported module');
  dispatchEvent(Object.assign(new Event('vite:preloadError'), { payload }));
  throw payload;
}

// No row yields another build: the first names the running script, the second has no module
// script, and the third lacks the dot before /assets that the selector asks for.
test.each([
  ['the same build', own],
  ["a proxy's page", '<!doctype html><title>Sign in</title><script src="/sign-in.js"></script>'],
  ["another program's page", pageWith('/assets/index-bbbb.js')],
])('%s is no new version, and the failure is said', async (_, answer) => {
  held = answer;
  void fetchCode().catch(showConnectionFailure);
  await readDialog('Something went wrong');
  expect(isOutdated.value).toBe(false);
});

test('a new version is offered to who needs it, and not again once he has declined, unless he has to sign in', async () => {
  expect(await fetchAhead(fetchCode())).toBe(false);
  await vi.waitUntil(() => isOutdated.value);
  expect(said()).toEqual([]);

  const needed = () => fetchCode().catch(failure => showConnectionFailure(failure));
  // Both failures share one search and one question, hence a single dialog.
  await Promise.all([needed(), needed()]);
  expect(said()).toEqual([expect.stringContaining('There is a new version')]);
  await readDialog('There is a new version', 0);
  // Inside the app a declined offer is not repeated, so the plain failure is said.
  void needed();
  await readDialog('Something went wrong');
  await goto('goLogin');
  await needed();
  await readDialog('There is a new version', 1);
  await vi.waitFor(() => expect(restartApplication).toHaveBeenCalledOnce());
});

test('after a sign-in that has broken off the offer stands on the sign-in screen', async () => {
  await goto('goMultipleFactorAuthentication');
  await whileSplash(async () => {
    void fetchCode().catch(() => undefined);
    // The offer now waits for the splash to end, and the change of screen falls within that wait.
    await vi.waitUntil(() => isOutdated.value);
    await goto('goLogin');
  });
  await readDialog('There is a new version');
});

test('a line that hangs does not keep the failure from being said', async () => {
  vi.stubGlobal('fetch', () => new Promise(() => undefined));
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  void fetchCode().catch(showConnectionFailure);
  // This is the full patience of the search, after which it counts as having found nothing.
  await vi.advanceTimersByTimeAsync(5000);
  vi.useRealTimers();
  await readDialog('Something went wrong');
});

test('it loads by itself only where nothing has been begun, and once', async () => {
  await goto('goLogin');
  current.value!.isUntouched = () => true;
  const close = registerPopup({ kind: 'sheet', close: () => undefined });
  await fetchAhead(fetchCode());
  await vi.waitUntil(() => isOutdated.value);
  // The choice is made in the same step that sets isOutdated, so it has fallen by now. The open
  // sheet stopped it before the build was marked as loaded, which leaves the first load for later.
  expect(restartApplication).not.toHaveBeenCalled();
  close();
  await fetchAhead(fetchCode());
  await vi.waitFor(() => expect(restartApplication).toHaveBeenCalledOnce());
  // Another server still had the old one.
  void fetchCode().catch(() => undefined);
  await readDialog('There is a new version');
  expect(restartApplication).toHaveBeenCalledOnce();
});
