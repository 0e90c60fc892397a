/*
 * Checks what becomes of markup written by others, in two settings. The first tests type it into a
 * page of controls and read back what was rendered; the later ones put it into an inbox message
 * that a manager opens, and watch whether a request waiting for him changes its status. The
 * request comes straight from the sandbox's store, so its status tells what really happened,
 * whatever the screen shows.
 */
import { requestStore } from '@sandbox/company/requests';
import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Locator } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { openPhone, type Phone } from '../../browser/phone';
import { openState } from '../../browser/steps';

/** Opens the page of all controls where markup is typed and shown. */
async function openMarkup() {
  const { page, address } = await openPhone({ registered: false });
  await page.goto(`${address}?controls=markup#!/controls`);
  const shown = page.locator('.safe-markup');
  let turn = 0;
  const show = async (markup: string) => {
    // The numbered mark tells that this markup has been rendered, and not the one before. The
    // third call waits for "end 3" and then takes the mark out of the result, so that callers
    // compare only their own markup.
    const end = `<i>end ${++turn}</i>`;
    await page.getByRole('textbox', { name: 'Markup' }).fill(markup + end);
    await shown.getByText(`end ${turn}`).waitFor();
    return (await shown.innerHTML()).replace(end, '');
  };
  return { page, shown, show };
}

test('markup from the back office keeps its look and nothing that runs, loads or covers', async () => {
  const { page, show } = await openMarkup();
  const requests: string[] = [];
  page.on('request', request => requests.push(request.url()));
  // The colour stays, while the position, the background picture and the click handler go. The
  // double braces have to remain as text; if they were evaluated, 42 would stand there.
  expect(
    await show(
      '<p style="color: red; position: fixed; background-image: url(http://else.where/)" onclick="steal()">Hi <b>you</b> {{ 6 * 7 }}</p>',
    ),
  ).toBe('<p style="color: red;">Hi <b>you</b> {{ 6 * 7 }}</p>');
  const table = '<table><tbody><tr><td colspan="2" align="right">12</td></tr></tbody></table>';
  expect(await show(table)).toBe(table);
  // Each entry contains the word "steal" or the foreign host name, so one pattern can tell for the
  // whole list whether anything got through.
  const hostile = [
    '<script>steal()</script>',
    '<iframe src="http://else.where/"></iframe><object data="http://else.where/"></object><embed src="http://else.where/">',
    '<form action="http://else.where/"><input name="password"><button>Go</button></form>',
    '<svg onload="steal()"><script>steal()</script><use href="http://else.where/#a"></use></svg>',
    '<math><mtext><table><mglyph><style><img src=x onerror="steal()"></style></mglyph></table></mtext></math>',
    '<style>* { background: url(http://else.where/) }</style><link rel="stylesheet" href="http://else.where/"><base href="http://else.where/">',
    '<a href="javascript:steal()">1</a><a href=" java&#10;script:steal()">2</a><a href="data:text/html,steal()">3</a>',
    '<video src="http://else.where/" autoplay></video><img srcset="http://else.where/ 2x"><meta http-equiv="refresh" content="0;url=http://else.where/">',
  ];
  for (const markup of hostile)
    expect(await show(markup)).not.toMatch(/steal|else\.where|<(input|button|style|svg|iframe)/);
  // The listener was set before the first markup was shown, so this also catches an address that
  // was loaded although it no longer stands in the result.
  expect(requests.filter(address => address.includes('else.where'))).toEqual([]);
});

test('a link hands its resolved address, type and file name to the screen', async () => {
  const { page, shown, show } = await openMarkup();
  // With this box ticked, tags may be written in square brackets. The end mark keeps its angle
  // brackets, so both kinds have to work side by side.
  await page.getByRole('checkbox', { name: 'Brackets' }).click();
  await show('[a href="https://else.where/plan.pdf" type="DOWNLOAD" filename="plan.pdf"]Plan[/a]');
  await shown.getByText('Plan').click();
  expect(JSON.parse(await page.locator('output').innerText())).toEqual({
    href: 'https://else.where/plan.pdf',
    type: 'DOWNLOAD',
    filename: 'plan.pdf',
  });
});

/** A request that waits for the manager, and what approves it under the name of whoever loads it from the back office. */
function findWaiting({ sandbox }: Phone) {
  const wanted = requestStore(sandbox).waitingFor('10005')[0]!;
  // The list is encoded because its quotes and brackets could not stand in a query as they are.
  const param = encodeURIComponent(JSON.stringify([{ TransactionID: wanted.id, IsApprove: true }]));
  return { wanted, attack: `K5/SysHandler/MobileESSApproval.ashx?mode=SetListPendingMobile&param=${param}` };
}

/** Opens a message of the inbox as the manager, and gives the sheet that shows it. */
async function readMessage(phone: Phone, text: string) {
  // The message is stored before the inbox opens, so that it is there when the list loads. Both
  // languages get the same text.
  requestStore(phone.sandbox).notify('manager', ['Your training', 'การอบรมของคุณ'], [text, text]);
  await openState(phone, 'goTabMenu.inbox');
  await phone.tap('Your training');
  return phone.page.getByRole('dialog');
}

/**
 * Gives back a function, so that a poll can measure anew each time. The natural width is 0 until
 * the picture has loaded, and stays 0 if it fails.
 */
const widthOf = (picture: Locator) => () => picture.evaluate(element => (element as HTMLImageElement).naturalWidth);

test('a remark approves nothing in the name of the manager who reads it', async () => {
  const phone = await openPhone({ signedInAs: 'manager' });
  const { page, address } = phone;
  const { wanted, attack } = findWaiting(phone);
  const message = await readMessage(
    phone,
    `Not now. <img src="~/${attack}"> <a href="~/${attack}">See our rules</a> <img src="~/Handler/EmpImageHandler.ashx?FileName=10010" alt="Me">`,
  );
  // The picture that may be shown serves as the sign that the pictures of the message are being
  // loaded. Without it, an unchanged status could merely mean that nothing had been tried yet.
  await expect.poll(widthOf(message.getByRole('button', { name: 'Me' }))).toBeGreaterThan(0);
  await message.getByText('See our rules').click();
  // The text of the message must still be visible, so the link has not led away from it either.
  expect([wanted.status, await page.getByText('Not now.').last().isVisible()]).toEqual(['P', true]);

  // Were it loaded, it would have done it.
  await page.evaluate(sent => fetch(sent), `${address}office/${attack}`);
  // This rules out that the status stayed "P" above only because the address did not work.
  expect(wanted.status).toBe('A');
});

test("a stranger's picture shows, and leads no cookie on to the back office", async () => {
  const phone = await openPhone({ signedInAs: 'manager' });
  const { wanted, attack } = findWaiting(phone);
  const picture = await readFile('public/icon-512.png');
  const asked: string[] = [];
  const website = createServer(({ url = '' }, response) => {
    asked.push(url);
    // One address leads on to an ordinary picture, the other to the address that approves. Any
    // other path, "/there.png" among them, gets the picture itself.
    const leadsTo = { '/moved.png': '/there.png', '/trap.png': `${phone.address}office/${attack}` }[url];
    if (leadsTo) response.writeHead(302, { Location: leadsTo }).end();
    else response.setHeader('Content-Type', 'image/png').end(picture);
  });
  // Port 0 lets the system choose a free one, which is read back once the server listens.
  await new Promise<void>(resolve => website.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => void website.close());
  const { port } = website.address() as AddressInfo;

  const images = ['trap', 'moved'].map(name => `<img src="http://localhost:${port}/${name}.png" alt="${name}">`);
  const message = await readMessage(phone, `Not now. ${images.join('')}`);
  const moved = message.getByRole('button', { name: 'moved' });
  // The picture is 512 pixels wide, so this width proves that it was loaded through its redirect.
  await expect.poll(widthOf(moved)).toBe(512);
  // Once it has failed, its mark goes.
  await expect.poll(async () => asked.includes('/trap.png') && (await message.locator('img').count())).toBe(1);
  await moved.click();
  await expect.poll(widthOf(phone.page.locator('.zoom-picture .van-image img'))).toBe(512);
  // The redirect to the approving address was asked for, as the poll above has made sure, and
  // still the request waits.
  expect(wanted.status).toBe('P');
});
