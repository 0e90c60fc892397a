import { openPhone } from '../../browser/phone';
import { openState, topSheet } from '../../browser/steps';

/** A phone at home or on one of the probation lists, with the steps that their journeys share. */
export async function open(signedInAs: string, list?: 'probationView' | 'probationViewAdmin') {
  const phone = await openPhone({ phone: 'android', signedInAs });
  const { page, tap } = phone;
  const sheet = () => topSheet(phone);
  const question = (subject: string) => page.locator('.question').filter({ hasText: subject });
  if (list) await openState(phone, `goTabMenu.${list}`);
  return {
    ...phone,
    sheet,
    question,
    entries: page.locator('.long-row .probation-entry'),
    rate: (subject: string, score: number) =>
      question(subject).locator('.rating-step').getByText(String(score)).click(),
    async pickDay(field: string, day: number) {
      await tap(field);
      await page.locator(`.month-grid:not([inert]) [data-day$="-${day}"]`).click();
      await tap('Done');
    },
    /** The body of the next request to a handler. */
    sent: async (address: RegExp) => JSON.parse((await page.waitForRequest(address)).postData()!),
  };
}
