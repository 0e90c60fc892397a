import { HttpFailure, send } from '@/device/http';
import { isPhone } from '@/device/platform';
import { builtInText, resourceText } from '@/texts';
import { RequestFailure, getXhrErrorCode } from '../office/backOffice';
import { deployment } from '../known/deployment';
import { openDialogs, showSystemMessage, popupFailedToConnect } from './dialogs';

async function askProbe(): Promise<boolean> {
  if (!isPhone()) return navigator.onLine;
  try {
    const { status, url } = await send({ url: deployment.internetProbe, method: 'GET', timeout: 5000 });
    // A hotel's or an airport's sign-in page answers from another address.
    return status === 200 && new URL(url, location.href).origin.includes(deployment.internetProbeWord);
  } catch (failure) {
    if (failure instanceof HttpFailure) return false;
    throw failure;
  }
}

let asking: Promise<boolean> | null = null;

/**
 * Whether the phone reaches the internet at all; in a browser, what the browser says. When many requests fail at once,
 * they share one question.
 */
export function checkInternetAccess(): Promise<boolean> {
  asking ??= askProbe().finally(() => (asking = null));
  return asking;
}

const messagesWith = (line: string) =>
  openDialogs.filter(({ content }) => content.kind === 'message' && content.lines.includes(line));

/** Says that the network is gone, unless a failed command says so already. */
export function showNetworkNotice(): void {
  if (!messagesWith(builtInText('NoAccessInternet')).length)
    void showSystemMessage('E', resourceText('NoNetworkConnection'));
}

/** Closes that notice for a message that says the same, and more. */
export function closeNetworkNotice(): void {
  for (const notice of messagesWith(resourceText('NoNetworkConnection'))) notice.settle();
}

type Explanation = (failure: unknown) => Promise<boolean>;
const explanations: Explanation[] = [];

/** Adds a check that runs before a failure is shown. True: it has found the reason, and told the user itself. */
export function explainFailures(by: Explanation): void {
  explanations.push(by);
}

export async function isExplained(failure: unknown): Promise<boolean> {
  // The app has called this request off itself, so there is nothing to tell the user.
  if (failure instanceof RequestFailure && failure.kind === 'aborted') return true;
  return (await Promise.all(explanations.map(explain => explain(failure)))).includes(true);
}

/**
 * Says that a request brought nothing (by default, a reply without content), and whose fault it seems to be. True when
 * the user taps the notice's button.
 */
export async function showConnectionFailure(
  failure: unknown = new RequestFailure('reply', 200),
  options?: { button?: string; exit?: boolean },
): Promise<boolean> {
  if (await isExplained(failure)) return false;
  if (failure instanceof RequestFailure && failure.kind === 'certificate') {
    await showSystemMessage('W', resourceText('SslPinningWarning'));
    return false;
  }
  const text = builtInText((await checkInternetAccess()) ? 'FailedToConnect' : 'NoAccessInternet');
  return popupFailedToConnect(text + (await getXhrErrorCode(failure)), options);
}
