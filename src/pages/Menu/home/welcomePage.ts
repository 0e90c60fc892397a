/** The two operations of the app that a welcome page may ask for, and nothing else that its scripts could say. */
const call =
  /^\s*(?:return\s+)?(redirectMenuCode|redirectLink)\(\s*(['"])([^'"\\]*)\2\s*(?:,\s*(true|false)\s*)?\)\s*;?\s*(?:return\s+(?:true|false)\s*;?\s*)?$/;

interface WelcomeAction {
  operation: 'redirectMenuCode' | 'redirectLink';
  argument: string;
  closesFirst: boolean;
}

function readCall(element: Element): WelcomeAction | null {
  const written = ['onclick', 'href'].map(name => element.getAttribute(name)?.replace(/^\s*javascript:/i, ''));
  for (const text of written) {
    const [, operation, , argument, closes] = call.exec(text ?? '') ?? [];
    if (operation)
      return {
        operation: operation as WelcomeAction['operation'],
        argument: argument!,
        closesFirst: closes === 'true',
      };
  }
  return null;
}

/** Cleaning takes the controls of forms away: a plain part with their picture or caption stands in for them. */
function survivorOf(element: HTMLElement): HTMLElement {
  if (!element.matches('button, input')) return element;
  const isPicture = element.matches('input[src]');
  const part = element.ownerDocument.createElement(isPicture ? 'img' : 'span');
  if (isPicture) for (const name of ['src', 'alt']) part.setAttribute(name, element.getAttribute(name) ?? '');
  else if (element.matches('input')) part.append(element.getAttribute('value') ?? '');
  else part.append(...element.childNodes);
  element.replaceWith(part);
  return part;
}

/** Cleaning takes all scripts away. What calls one of the two operations gets the call as data first, for `actionAt`. */
export function keepActions(markup: string): string {
  const { body } = new DOMParser().parseFromString(markup, 'text/html');
  for (const part of body.querySelectorAll('[data-action]')) part.removeAttribute('data-action');
  for (const element of body.querySelectorAll<HTMLElement>('[onclick], a[href]')) {
    const action = readCall(element);
    if (!action) continue;
    const part = survivorOf(element);
    part.removeAttribute('href');
    part.dataset.action = JSON.stringify(action);
    part.setAttribute('role', 'button');
    part.tabIndex = 0;
  }
  return body.innerHTML;
}

export function actionAt(target: EventTarget | null): WelcomeAction | null {
  const part = target instanceof Element ? target.closest<HTMLElement>('[data-action]') : null;
  return part ? (JSON.parse(part.dataset.action!) as WelcomeAction) : null;
}
