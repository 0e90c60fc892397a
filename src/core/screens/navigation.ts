import { nextTick, shallowReactive, shallowRef } from 'vue';
import { AppRoot, onUserReset } from '@/AppRoot';
import { openSystemBrowser } from '@/device/windows';
import { isWebAddress } from '@/device/addresses';
import { environmentUrl } from '../known/company';
import { restartRequestCount } from '../office/backOffice';
import { copy } from '../values/copy';
import { closePopups } from './popups';
import { states, type ScreenState, type StateName, type StateParams } from './states';
import '../known/user';

export interface Visit {
  id: number;
  state: ScreenState;
  /** The menu that guards the visit: for the second-password gate, that of the screen behind it. */
  screenCode: string;
  params: StateParams;
  /** What `keptForBack` has put there. */
  kept: Map<string, unknown>;
  /** What was entered has arrived, so that leaving loses nothing. */
  isSent?: boolean;
  /** Nothing has been begun on the screen, so that the app could start anew unnoticed. Only where it is said. */
  isUntouched?(): boolean;
  /** The screen that Back came from. */
  comeBackFrom?: ScreenState;
}

interface BackStackEntry {
  toState: ScreenState;
  toParams: StateParams;
  fromState: ScreenState;
  fromParams: StateParams;
  fromKept: Visit['kept'];
}

/** The screen shown now. */
export const current = shallowRef<Visit | null>(null);

/** The way back, newest last. */
export const parentPrevious = shallowReactive<BackStackEntry[]>([]);
export const backStack = {
  peek: () => parentPrevious.at(-1),
  dropLast: () => parentPrevious.pop(),
  clear: () => parentPrevious.splice(0),
  /** Back passes these screens over. */
  leaveOut: (isClosed: (state: ScreenState) => boolean) =>
    parentPrevious.splice(0, Infinity, ...parentPrevious.filter(({ fromState }) => !isClosed(fromState))),
};

/** Asked before a screen is entered; a refusal keeps the user where he is. */
type Guard = (target: Visit, from: Visit | null) => boolean | Promise<boolean>;
const guards: Guard[] = [];
export function guardNavigation(guard: Guard): void {
  guards.push(guard);
}

type VisitListener = (visit: Visit, from: Visit | null) => void;
const listeners: VisitListener[] = [];
/** Called once a new screen has been chosen, before it is drawn. */
export function onVisit(listener: VisitListener): void {
  listeners.push(listener);
}

export function isAt(...names: StateName[]): boolean {
  return names.some(name => current.value?.state.name === name);
}

let lastId = 0;

/** The parameters that reach a screen: those it declares, its defaults under the caller's non-empty ones. */
function acceptedParams(state: ScreenState, given: StateParams | undefined, defaultsOwner: ScreenState): StateParams {
  const accepted = copy(state.params);
  for (const name of Object.keys(accepted)) {
    if (given && given[name] !== undefined) accepted[name] = given[name];
  }
  if (given?.params && 'params' in state.params) {
    const isEmpty = Object.keys(given.params).length === 0;
    accepted.params = isEmpty ? {} : { ...copy(defaultsOwner.params.params), ...given.params };
  }
  return accepted;
}

const gate: StateName = 'goTabMenu.goLoginPassword2';

/** Screens that are two editions of one: going between them is no step that Back should retrace. */
const editions: ReadonlySet<StateName>[] = [
  new Set<StateName>(['goTabMenu.leave', 'goTabMenu.leave2']),
  new Set<StateName>(['goTabMenu.timeentry', 'goTabMenu.timeentry2']),
];

const screenBack = shallowRef<(() => unknown) | null>(null);

interface Back {
  /** How much of the way back remains once the screen is entered. */
  keep: number;
  kept?: Visit['kept'];
}

async function enter(name: StateName, given?: StateParams, back?: Back): Promise<boolean> {
  const state = states.get(name)!;
  const owner = ownerOf(state, given);
  const from = current.value;
  const visit: Visit = {
    id: ++lastId,
    state,
    screenCode: owner.screenCode,
    params: acceptedParams(state, given, owner),
    kept: back?.kept ?? new Map(),
  };
  for (const guard of guards) {
    if (!(await guard(visit, from))) return false;
  }
  // A later navigation overtook this one while a guard was asking.
  if (visit.id !== lastId) return false;

  if (back) {
    visit.comeBackFrom = from?.state;
    parentPrevious.splice(back.keep);
  } else if (from && !editions.some(pair => pair.has(from.state.name) && pair.has(name))) {
    parentPrevious.push({
      toState: state,
      toParams: visit.params,
      fromState: from.state,
      fromParams: from.params,
      fromKept: from.kept,
    });
  }
  // Nothing lies behind home, and nothing of the last user behind the sign-in screen.
  if (name === 'goTabMenu.goHome' || name === 'goLogin') backStack.clear();
  screenBack.value = null;
  closePopups(name === 'goLogin' ? undefined : 'sheet');
  for (const listener of listeners) listener(visit, from);
  restartRequestCount();
  current.value = visit;
  await nextTick();
  return true;
}

/** Where the defaults of a visit come from: for the second-password gate, from the screen behind it. */
const ownerOf = (state: ScreenState, given?: StateParams) =>
  (state.name === gate && states.get(String(given?.params?.stateTo ?? ''))) || state;

/** Whether `goto` would find the screen there already. */
export function isShown(name: StateName, given: StateParams = {}): boolean {
  const visit = current.value;
  if (visit?.state.name !== name) return false;
  const accepted = acceptedParams(visit.state, given, ownerOf(visit.state, given));
  return Object.keys(given).every(key => JSON.stringify(accepted[key]) === JSON.stringify(visit.params[key]));
}

/** Where a back-office address wants to be shown: its query may name the browser or the in-app viewer. */
function browseType(address: string): string | undefined {
  return isWebAddress(address) ? new URL(address).searchParams.get('mb_browseType')?.toUpperCase() : undefined;
}

/**
 * Opens a screen by name. Resolves once it is drawn, with true, or at once when the app is already there;
 * with false when it may not or cannot be entered.
 */
export async function goto(name: StateName, given?: StateParams): Promise<boolean> {
  if (isShown(name, given)) {
    // It may lie under a panel of its own.
    closePopups('sheet');
    return true;
  }
  const address = given?.params?.url;
  if (typeof address === 'string' && address) {
    const target = address.replace(/^~\//, environmentUrl());
    const type = browseType(target);
    if (type === 'BROWSER') {
      await openSystemBrowser(target);
      return true;
    }
    if (type === 'INAPPBROWSER') return enter('goTabMenu.pageViewer', given);
  }
  return enter(name, given);
}

interface WayBack extends Back {
  name: StateName;
  params?: StateParams;
}

/** The last visit to the second-password gate below a position of the way back. */
const gateBelow = (position: number) =>
  parentPrevious.slice(0, position).findLastIndex(entry => entry.toState.name === gate);

/** The gate as it was first entered: what was opened behind it goes, so that Back leaves it. */
function backToGate(position: number): WayBack | null {
  const index = gateBelow(position);
  return index < 0 ? null : { name: gate, params: parentPrevious[index]!.toParams, keep: index + 1 };
}

function backTarget(): WayBack | null {
  const last = parentPrevious.length - 1;
  // Never back to the gate itself, but to where it was opened from.
  const keep = backStack.peek()?.fromState.name === gate ? gateBelow(last) : last;
  const step = parentPrevious[keep];
  const home: WayBack = { name: 'goTabMenu.goHome', keep: 0 };
  if (!step) return AppRoot.IsAuthen && !isAt('goTabMenu.goHome') ? home : null;

  const { fromState, fromParams, fromKept } = step;
  if (AppRoot.IsAuthen && !fromState.inFrame) return home;
  const guarded = fromState.secondPassword && backToGate(keep);
  if (guarded) return guarded;
  // Whom and what a screen is about stands in its parameters. What signed somebody in does so once.
  return { name: fromState.name, params: fromState.signIn ? {} : fromParams, keep, kept: fromKept };
}

/** Puts the second-password gate back in front of the protected screen shown now. */
export async function lockScreen(): Promise<void> {
  const { state, params } = current.value ?? {};
  if (!state?.secondPassword) return;
  const behind = { ...params?.params, stateTo: state.name, menuCode: state.screenCode };
  const back = backToGate(parentPrevious.length) ?? {
    name: gate,
    params: { params: behind },
    keep: parentPrevious.length,
  };
  await enter(back.name, back.params, back);
}

let goingBack: Promise<boolean> | null = null;

/** One step back; taps that follow while it is under way make no second one. */
export function gotoPreviousScreen(): Promise<boolean> {
  goingBack ??= (async () => {
    if (!AppRoot.IsAuthen && isAt('goLogin')) return false;
    const target = backTarget();
    return target ? enter(target.name, target.params, target) : false;
  })().finally(() => (goingBack = null));
  return goingBack;
}

/** A screen's own way back, for instance to ask before input is lost. Returns the function that withdraws it. */
export function offerBack(back: () => unknown): () => void {
  screenBack.value = back;
  return () => {
    if (screenBack.value === back) screenBack.value = null;
  };
}

/** What the header's arrow, the phone's Back key and the browser's Back button all run. */
export function goBack(): unknown {
  return screenBack.value ? screenBack.value() : gotoPreviousScreen();
}

/** Whether Back leads out of the app: nothing lies behind the screen, and it has no way back of its own. */
export function isLastScreen(): boolean {
  return !current.value || (!!current.value.state.lastScreen && !screenBack.value);
}

/**
 * What the user chooses on the screen being built, and finds again when Back leads there: `create` runs only on the way
 * forward. Elsewhere, and in the next visit, it begins anew.
 */
export function keptForBack<T>(name: string, create: () => T): T {
  const kept = current.value?.kept ?? new Map<string, unknown>();
  if (!kept.has(name)) kept.set(name, create());
  return kept.get(name) as T;
}
onUserReset(() => current.value?.kept.clear());

/** The parameters the screen being built was entered with. */
export function visitParams<P extends StateParams = StateParams>(): P {
  return (current.value?.params ?? {}) as P;
}
