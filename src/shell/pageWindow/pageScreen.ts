import { computed, onScopeDispose, reactive, watch, watchEffect } from 'vue';
import { AppRoot } from '@/AppRoot';
import { pictureAddress, plainText, resolveAddress } from '@/core/known/markup';
import { gotoPreviousScreen } from '@/core/screens/navigation';
import { flagOf } from '@/core/values/replies';
import { showStatusBar } from '@/device/statusBar';
import { isWebAddress } from '@/device/addresses';
import { pageTabs } from '../tabs';
import { usePageWindow } from './pageWindow';
import { allowQuestions, downloadFile, downloadFileWithBase64, redirectMenuCode, type Fields } from './requests';

/** What a page adds to the bars at the bottom: a menu, or a script of its own. */
export interface PageMenuItem {
  title: string;
  /** A drawing as text, or a picture's address. */
  svg?: string;
  image?: string;
  type: 'MENU' | 'CODE';
  value: string;
  /** Where the page came from: its script runs nowhere else. */
  origin: string;
}

/** Within a page a drawing needs no name for its language, as a picture it does. */
const asPicture = (svg: string) =>
  svg.includes('xmlns=') ? svg : svg.replace('<svg', '<svg xmlns="http://www.w3.org/2000/svg"');

function pageMenuItem(item: unknown, origin: string): PageMenuItem {
  const text = (name: string) => String((Object(item) as Fields)[name] ?? '');
  const type = text('type').toUpperCase() === 'CODE' ? 'CODE' : 'MENU';
  return {
    title: text('title'),
    svg: asPicture(text('svg')),
    image: pictureAddress(text('image')),
    type,
    value: text('value'),
    origin,
  };
}

/** What an address wants of the app around its page. */
function settingsIn(address: string): Fields {
  const query = new URL(address).searchParams;
  const names = { mb_isToolbar: 'isToolbar', mb_isBottomBar: 'isBottomBar', mb_title: 'title' };
  return Object.fromEntries(
    Object.entries(names).flatMap(([key, name]) => (query.has(key) ? [[name, query.get(key)]] : [])),
  );
}

const allBars = { isToolbar: true, isBottomBar: true, isStatusBar: true };
const bars = Object.keys(allBars) as (keyof typeof allBars)[];

/** A screen that shows a page, and does what the page asks for. */
export function usePageScreen(title: string, findAddress: () => string | Promise<string>) {
  const configUi = reactive({ title: '', ...allBars, menu: [] as PageMenuItem[] });

  const setToolbar = (title: unknown) => void (configUi.title = plainText(String(title)));

  function setConfigUi(settings: Fields, origin = ''): void {
    if (settings.title != null) setToolbar(settings.title);
    for (const name of bars) {
      if (settings[name] != null) configUi[name] = flagOf(settings[name]);
    }
    if (Array.isArray(settings.menu)) configUi.menu = settings.menu.map(item => pageMenuItem(item, origin));
  }

  const exit = () => gotoPreviousScreen();

  const requests: Record<string, (value: Fields, origin: string) => unknown> = {
    CONFIGUI: setConfigUi,
    EXIT: exit,
    REDIRECTMENUCODE: redirectMenuCode,
    DOWNLOADURL: downloadFile,
    DOWNLOADBASE64: downloadFileWithBase64,
  };

  const capitals = (value: unknown) => String(value ?? '').toUpperCase();

  /** Older pages ask for a file or a menu without saying that they ask. */
  function receive(message: Fields, origin: string): unknown {
    const { mode, method, value, URL: address, fileName, type } = message;
    if (capitals(mode) === 'REQUEST') return requests[capitals(method)]?.(Object(value), origin);
    if (address) return downloadFile({ url: resolveAddress(String(address)), fileName }, origin);
    if (type === 'openMenu') return redirectMenuCode({ menuCode: value });
    return undefined;
  }

  const page = usePageWindow({ message: receive, closed: exit });

  function actionClick({ type, value, origin }: PageMenuItem): unknown {
    return type === 'CODE' ? page.run(value, origin) : redirectMenuCode({ menuCode: value });
  }

  /** Those that can do something on the page shown now. */
  const menu = computed(() =>
    configUi.menu.filter(({ type, origin }) => type === 'MENU' || (origin && origin === page.origin.value)),
  );

  watchEffect(() => void (pageTabs.value = menu.value.map(item => ({ ...item, open: () => actionClick(item) }))));
  // A page that goes without the bars has a way out of its own; the next site may have none.
  watch(page.origin, (_, before) => before && page.state.value === 'ready' && Object.assign(configUi, allBars));
  watch(
    () => configUi.isStatusBar,
    isShown => void showStatusBar(isShown).catch(() => undefined),
  );
  onScopeDispose(() => {
    pageTabs.value = [];
    // The next screen knows nothing of what this page wanted.
    if (!configUi.isStatusBar) void showStatusBar(true).catch(() => undefined);
  });

  /** The address as the page is to be opened with it. Rejects one that leads to no page. */
  async function pageAddress(): Promise<string> {
    const address = resolveAddress(await findAddress());
    if (!isWebAddress(address)) throw new Error('No page');
    setConfigUi(settingsIn(address));
    return address;
  }

  setToolbar(title);
  allowQuestions();
  return {
    configUi,
    /** A page may do without the header, but only once it is there to offer a way out. */
    hasHeader: computed(() => configUi.isToolbar || page.state.value !== 'ready' || page.isForeign.value),
    host: page.host,
    /** What the tab bar has no place for. */
    ownMenu: computed(() =>
      configUi.isBottomBar ? menu.value.slice(0, AppRoot.hasShortcutMenu ? -2 : undefined) : [],
    ),
    state: page.state,
    address: page.address,
    open: (over: HTMLElement) => page.open(over, pageAddress, configUi.title),
    receive,
    actionClick,
    exit,
  };
}
