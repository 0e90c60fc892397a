/*
 * Plays the evaluation of people on probation from all sides: the manager, a colleague who gives
 * feedback, and the person concerned. They share the phone of probationPhone, whose steps rate a
 * question and pick a day. Scores are given first, then a result and a signature where the round
 * asks for them, and only then does Submit go through. Submitted evaluations are withdrawn again,
 * to show that the form opens once more. Where the content of a request matters, it is caught on
 * its way out.
 */
import { expect, test } from 'vitest';
import { open } from './probationPhone';
import { acknowledge, shows } from '../../browser/steps';

test('from home the manager reads feedback, keeps a draft, submits and cancels', async () => {
  const phone = await open('manager');
  const { page, tap, sees, sheet, question, rate, picture } = phone;
  await tap('My team');
  await tap('Tanawat');
  await shows(page.locator('.probation-bar'), '58 days left');
  await shows(page.locator('.period-scores'), /4\.00\s+30\s+4\.25\s+60/);
  await picture('probation-summary');

  await tap('Read all feedback');
  await sees('Customers ask for him by name.');
  await picture('probation-feedback');
  await tap('Remove');
  await acknowledge(phone, 'The feedback request has been updated.');
  await sheet().getByText('Ratchanee').waitFor({ state: 'detached' });
  await tap('Close');
  await tap('Request feedback');
  await tap('Naree', sheet());
  await tap('Submit');
  await acknowledge(phone, 'The feedback request has been updated.');

  await tap('Evaluate');
  await sees('Please give your scores');
  await tap('More', question('Quality of work'));
  await sees('Less');
  await tap('Information');
  await sees('An example to others');
  await picture('probation-legend');
  await page.keyboard.press('Escape');
  await rate('Quality of work', 4);
  await rate('Learning', 3);
  // The plain mean of 4 and 3 would be 3.50. The total fits Quality of work counting twice, (4 + 4
  // + 3) / 3 = 3.67, with Teamwork left out as long as it has no score.
  await shows(page.locator('.score-total'), /3\.67\s+Good/);
  await picture('probation-form');
  await tap('Day 30');
  await sees('Are you sure you want to cancel this changes?');
  // Cancel stays on the form with its unsaved scores, so they can be kept as a draft. After that
  // the same tap on Day 30 leaves without a question.
  await tap('Cancel', page.getByRole('alertdialog'));
  await tap('Save draft');
  await acknowledge(phone, 'Your draft has been saved.');
  await tap('Day 30');
  await sees('Has settled in well.');
  await picture('probation-past');
  await tap('Day 90');
  // The draft comes back with its scores after another period has been looked at.
  await shows(page.locator('.score-total'), '3.67');

  await tap('Pass');
  await tap('Sign');
  await tap('Submit');
  // A draft may have gaps, but Submit asks for Teamwork too.
  await acknowledge(phone, 'Please score every question.');
  await rate('Teamwork', 5);
  await tap('Submit');
  await acknowledge(phone, 'Your evaluation has been submitted.');
  await tap('Withdraw evaluation');
  await acknowledge(phone, 'Withdraw this evaluation?');
  await acknowledge(phone, 'Your evaluation is open again.');
  await rate('Teamwork', 1);
  await tap('Back');
  // This time the question about leaving is answered with OK, which goes back although the last
  // score was not saved.
  await tap('OK');
  await sees('Score of each period');
});

test('in the final round each result asks for its own, and the document can be had', async () => {
  const phone = await open('manager');
  const { page, tap, type, sees, question, rate, pickDay, picture } = phone;
  // By way of home, which learns whether the company leaves the encryption to the user.
  await tap('Personnel');
  await tap('Probation');
  await tap('Warehouse and Delivery');
  await tap('Anucha');
  await sees('Score of each period');
  await picture('probation-five');
  await tap('Evaluate');
  // Zero is a score and not a missing one: it pulls the total down, and is sent as 0 further
  // below.
  await rate('Quality of work', 0);
  await rate('Teamwork', 4);
  await tap('Shown', question('cold chain'));
  // The choice Shown counts as 4. With the first question counting twice this gives (0 + 0 + 4 +
  // 4) / 4 = 2.00, where a plain mean would be 2.67.
  await shows(page.locator('.score-total'), '2.00');
  await picture('probation-choice');

  await sees('choose a result at the end of this page');
  await tap('Extend');
  await sees('Please sign first');
  // A zero and a letter do not make a number of days, so Submit still reports the field as empty.
  await page.getByLabel('Number of days').pressSequentially('0x');
  await tap('Sign');
  await tap('Submit');
  await acknowledge(phone, 'Please insert Number of days');
  await type('Number of days', '30');
  await tap('Submit');
  await acknowledge(phone, 'Your evaluation has been submitted.');
  await shows(page.locator('.result-facts'), /Number of days\s+30/);
  await tap('Withdraw evaluation');
  await acknowledge(phone, 'Withdraw this evaluation?');
  await acknowledge(phone, 'Your evaluation is open again.');
  // Takes the extension back, so that another result with fields of its own can be chosen.
  await tap('Undo', page.locator('.own-result'));
  await tap('Not pass');
  await tap('Reason');
  await tap('Conduct');
  await tap('Detail of the reason');
  await tap('Often late');
  await pickDay('Terminate date', 21);
  // The 21st was picked as the terminate date, and the day before it, the 20th, is what appears.
  await sees(/^20\.\d\d\.\d{4}$/);
  await tap('Sign');
  await picture('probation-not-pass');

  // Fails just the first attempt. The second Submit goes out without filling in anything again, so
  // the form must have kept its content.
  await page.route(/SubmitProbationEvaluateHandler/, route => route.abort(), { times: 1 });
  await tap('Submit');
  await acknowledge(phone, 'No answer came');
  // Starts listening before the tap, so the request cannot slip by, and after the failed attempt,
  // so that one is not taken for it.
  const submitted = phone.sent(/SubmitProbationEvaluateHandler/);
  await tap('Submit');
  expect(await submitted).toMatchObject({
    EvaluateScore: [0, 4, 4].map(PM32_ScoreValue => ({ PM32_ScoreValue })),
    EvaluateResult: { HR53_MovementReason: 'PRB-CONDUCT', HR54_MovementSubReason: 'PRB-LATE' },
  });
  await acknowledge(phone, 'Your evaluation has been submitted.');
  await sees('Often late');

  await tap('Back');
  await tap('Download');
  await tap('Download the result');
  await tap('Download with encryption');
  await type('Password', 'Lantern#2027');
  const file = page.waitForResponse(/FileRender/);
  await page.keyboard.press('Enter');
  // The # of the password must arrive as %23; left as it is, it would begin the fragment of the
  // address and cut the password off.
  expect((await file).url()).toMatch(/CDE=20001.*UP=True&PASSWORD=Lantern%232027/);
  expect((await file).headers()['content-type']).toBe('application/pdf');
});

test('a colleague gives feedback, takes it back, and says that he has none', async () => {
  const phone = await open('manager', 'probationView');
  const { tap, type, sees, rate, picture } = phone;
  await tap('Asked of you');
  await tap('May Thazin');
  await tap('Evaluate');
  await type('Comment...', 'I have met her twice.');
  await rate('Teamwork', 4);
  await picture('probation-giver');
  await tap('Submit');
  await acknowledge(phone, 'Your evaluation has been submitted.');
  await sees('I have met her twice.');
  await tap('Withdraw evaluation');
  await acknowledge(phone, 'Withdraw this evaluation?');
  await acknowledge(phone, 'Your evaluation is open again.');
  await tap('Back');
  // Once withdrawn, the request for feedback is open again and can still be answered with none.
  await tap('No feedback');
  await acknowledge(phone, 'You will not be asked again.');
});

test('who is on probation opens his own card and signs', async () => {
  const phone = await open('lb0039', 'probationView');
  const { tap, sees, rate, picture } = phone;
  await sees('58 days left');
  await picture('probation-self');
  await tap('Tanawat');
  await tap('Evaluate');
  // All three questions get a score, because an evaluation with a gap is refused at Submit.
  for (const subject of ['Quality of work', 'Learning', 'Teamwork']) await rate(subject, 4);
  await tap('Sign');
  await tap('Submit');
  await acknowledge(phone, 'Your evaluation has been submitted.');
  await sees('Acknowledged');
});
