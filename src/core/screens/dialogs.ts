import { shallowReactive } from 'vue';
import { AppRoot, addState } from '@/AppRoot';
import { platform } from '@/device/platform';
import { openSystemBrowser } from '@/device/windows';
import { builtInText, resourceText, type TextKey } from '@/texts';
import {
  flatDetails,
  groupDetails,
  isFailure,
  messageContent,
  type ErrorDetailGroup,
  type MessageDetail,
  type MessageLevel,
  type Outcome,
  type OutcomeDetail,
} from '../values/outcome';
import { registerPopup } from './popups';
import '../known/company';

declare module '@/AppRoot' {
  interface AppRootState {
    /** The back office's last word on updates: "Y" offers one, "F" forces one, "N" or nothing knows of none. */
    VersionUpdate: string;
  }
}

addState({ VersionUpdate: '' });

/** The word may come while the prompt stands already. */
export const isUpdateForced = () => AppRoot.VersionUpdate === 'F';

export interface DialogButton {
  text: string;
  /** The one that most users want, or one that destroys something. */
  look?: 'main' | 'danger';
}

export interface Choice {
  value: string;
  text: string;
  /** A second line. */
  note?: string;
  disabled?: boolean;
}

export type DialogContent =
  | { kind: 'message'; level: MessageLevel; title: string; lines: string[]; details: OutcomeDetail[] }
  | { kind: 'alert'; title: string; message: string; buttons: DialogButton[] }
  | { kind: 'choice'; title: string; choices: Choice[]; chosen?: string }
  | { kind: 'connection'; message: string; button: string; exit: boolean }
  | { kind: 'update' };

interface Dialog {
  id: number;
  content: DialogContent;
  /** Ends it with what the user chose; without an argument it counts as cancelled. */
  settle(result?: unknown): void;
}

/** What is asked or told at this moment, oldest first. */
export const openDialogs = shallowReactive<Dialog[]>([]);

/** Back and the way to the sign-in screen end a dialog as cancelled, but are no way round a forced update. */
function leave(dialog: Dialog): void {
  if (dialog.content.kind !== 'update') dialog.settle();
  else if (!isUpdateForced()) void fnUpgradeVersion(false);
}

let lastId = 0;

function open<Result>(content: DialogContent): Promise<Result | undefined> {
  return new Promise(resolve => {
    const dialog: Dialog = {
      id: ++lastId,
      content,
      settle(result) {
        unregister();
        const index = openDialogs.indexOf(dialog);
        if (index >= 0) openDialogs.splice(index, 1);
        resolve(result as Result | undefined);
      },
    };
    // A choice is drawn as a sheet.
    const isAbove = content.kind !== 'choice';
    const unregister = registerPopup({
      kind: isAbove ? 'dialog' : 'sheet',
      isAbove,
      close: () => leave(dialog),
    });
    openDialogs.push(dialog);
  });
}

const levelTitles: Record<MessageLevel, TextKey> = {
  C: 'MessageCriticalError',
  E: 'MessageValidationError',
  W: 'MessageWarning',
  S: 'MessageSuccess',
  I: 'MessageInformation',
};

async function showMessage(
  level: MessageLevel,
  lines: string[],
  title = '',
  details: OutcomeDetail[] = [],
): Promise<void> {
  await open({ kind: 'message', level, title: title || resourceText(levelTitles[level]), lines, details });
}

/** Shows a text, a `MessageList` or a list of its items. Resolves once the user has closed it. */
export function showSystemMessage(level: MessageLevel, content: unknown, title?: string): Promise<void> {
  const shown = messageContent(level, content);
  return showMessage(shown.level, shown.lines, title);
}

/**
 * Shows what came of a command; a failure without a word gets the general one. Resolves with true when the back office
 * asks for a confirmation and the user gives it, by the button that says `ok`: the command is then sent again, confirmed.
 */
export async function showOutcome(
  outcome: Outcome,
  { title, ok, danger }: Omit<ConfirmOptions, 'cancel'> = {},
): Promise<boolean> {
  if (outcome.ask !== undefined)
    return confirm(outcome.ask, { title: title ?? builtInText('Confirmation'), ok, danger });
  const { level, lines, details } = outcome;
  const isWordless = isFailure(outcome) && !lines.length && !details.length;
  await showMessage(level, isWordless ? [resourceText('SomethingWrong')] : lines, title, details);
  return false;
}

/**
 * Shows a message that waits for one of its buttons, and resolves with the button's position, or with nothing when
 * it is closed by Back. Without `buttons` it has Close; with an empty list it stays until the app closes it.
 */
export function alert(
  message: string,
  options: { title?: string; buttons?: (string | DialogButton)[] } = {},
): Promise<number | undefined> {
  const buttons = (options.buttons ?? [resourceText('Close')]).map(button =>
    typeof button === 'string' ? { text: button } : button,
  );
  return open<number>({ kind: 'alert', title: options.title ?? '', message, buttons });
}

interface ConfirmOptions {
  title?: string;
  ok?: string;
  cancel?: string;
  /** Agreeing destroys something. */
  danger?: boolean;
}

export async function confirm(question: string, options: ConfirmOptions = {}): Promise<boolean> {
  const { title, ok = builtInText('OK'), cancel = builtInText('Cancel'), danger } = options;
  return (await alert(question, { title, buttons: [cancel, { text: ok, look: danger ? 'danger' : 'main' }] })) === 1;
}

/** Asks before what was entered is lost. */
export const confirmDiscard = () =>
  confirm(builtInText('ChangesModifyPage'), { title: builtInText('Warning'), danger: true });

/** Lets the user pick one of a few actions or values; nothing when he leaves it. Goes with its screen. */
export function choose(
  choices: Choice[],
  options: { title?: string; chosen?: string } = {},
): Promise<string | undefined> {
  return open<string>({ kind: 'choice', title: options.title ?? '', choices, chosen: options.chosen });
}

/** Covers the app with the notice of a failed connection; true when the user taps its button. */
export async function popupFailedToConnect(
  message: string,
  options: { button?: string; exit?: boolean } = {},
): Promise<boolean> {
  const button = options.button ?? builtInText('GotIt');
  return !!(await open<boolean>({ kind: 'connection', message, button, exit: options.exit ?? false }));
}

let updatePrompt: Promise<unknown> | null = null;
let afterSkip: (() => unknown) | null = null;

/** What a skipped update leads to on the screen shown now. Returns the function that withdraws it. */
export function onUpdateSkipped(run: () => unknown): () => void {
  afterSkip = run;
  return () => {
    if (afterSkip === run) afterSkip = null;
  };
}

/** Asks for an update of the app, once however many ask for it, and without a way round it when it is forced. */
export async function popupUpdateVersion(): Promise<void> {
  updatePrompt ??= open({ kind: 'update' }).finally(() => (updatePrompt = null));
  await updatePrompt;
}

/** The action behind the update prompt's buttons; the prompt stays while the store is open. */
export async function fnUpgradeVersion(upgrade: boolean): Promise<void> {
  if (upgrade) {
    const { marketplaceAndroid = '', marketplaceIOS = '' } = AppRoot.AppConfig ?? {};
    await openSystemBrowser(platform() === 'android' ? `market://details?id=${marketplaceAndroid}` : marketplaceIOS);
    return;
  }
  openDialogs.find(dialog => dialog.content.kind === 'update')?.settle();
  await afterSkip?.();
}

/** What a screen keeps of a reply whose details can be looked up in its header. */
export interface ErrorListEntry<Detail = ErrorDetailGroup | MessageDetail> {
  ErrorListID: string;
  ErrorListMessage: string | null;
  HasMessage: boolean;
  MessageListType: Detail[] | null;
}

async function showDetails(details: OutcomeDetail[]): Promise<void> {
  await open({
    kind: 'message',
    level: details.some(detail => detail.type === 'E') ? 'E' : 'W',
    title: '',
    lines: [],
    details,
  });
}

/** Lists what replies said about single days, errors before warnings. */
export function showErrorDetail(entries: ErrorListEntry<ErrorDetailGroup>[]): Promise<void> {
  return showDetails(entries.flatMap(entry => groupDetails(entry.MessageListType)));
}

/** The same for replies whose details name no day. */
export function showErrorDetailX(entries: ErrorListEntry<MessageDetail>[]): Promise<void> {
  return showDetails(entries.flatMap(entry => flatDetails(entry.MessageListType)));
}
