import { expect, it } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { htmlUnescape, linkAddress, pictureAddress, plainText, readMarkup, resolveAddress, withAngles } from './markup';

it.each([
  ['&lt;b&gt;A&lt;/b&gt;\n&quot;B&quot; &#39;C&#39;', `<b>A</b><br />"B" 'C'`],
  ['&amp;lt;', '&lt;'],
  [null, ''],
])('unescapes %j', (written, text) => expect(htmlUnescape(written)).toBe(text));

it.each([
  ['~/files/plan.pdf', 'http://phone.test/office/files/plan.pdf'],
  ['../../files/plan.pdf', 'http://phone.test/office/files/plan.pdf'],
  ['<URL>files/plan.pdf', 'http://phone.test/office/files/plan.pdf'],
  ['<URL>/files/plan.pdf', 'http://phone.test/office/files/plan.pdf'],
  [' https://else.where/?back=~/home', 'https://else.where/?back=~/home'],
  ['mailto:hr@phone.test', 'mailto:hr@phone.test'],
  ['javascript:steal()', ''],
  ['data:text/html,steal()', ''],
  ['//else.where/', ''],
  ['https:else.where/', ''],
  ['http://phone.test:80.else.where/', ''],
])('an address written %j leads to %j', (written, address) => {
  AppRoot.EnvironmentURL = 'http://phone.test/office';
  expect(resolveAddress(written)).toBe(address);
});

it.each([
  [
    '[b]Canteen[/b] closed[br][hr/][p style="color: red"]Soon',
    '<b>Canteen</b> closed<br><hr/><p style="color: red">Soon',
  ],
  [
    '[a href="[URL]/news.aspx" filename="plan [v2].pdf"]News[/a]',
    '<a href="<URL>/news.aspx" filename="plan &#91;v2&#93;.pdf">News</a>',
  ],
  ['[table border][tr][td nowrap]Late[td]1[/table]', '<table border><tr><td nowrap>Late<td>1</table>'],
  ['[table][thead][tr][th]Day[tbody][tr][td]1[/table]', '<table><thead><tr><th>Day<tbody><tr><td>1</table>'],
  ['[UL][LI]Ask your manager[/UL]', '<UL><LI>Ask your manager</UL>'],
  [
    '[B]Important[/b] [a download href="~/rules.pdf"]Rules[/a]',
    '<B>Important</b> <a download href="~/rules.pdf">Rules</a>',
  ],
])('reads the tags of %j', (written, markup) => expect(withAngles(written)).toBe(markup));

it.each([
  '[Important] Canteen closed [Friday, 3 pm]',
  '[HR] [B] or [ A ], [Price = 5], []',
  ':] See [below',
  'Choose [A] or [B]',
])('leaves the brackets around the words of %j', written => expect(plainText(withAngles(written))).toBe(written));

it('keeps a word that looks like a tag beside real ones', () =>
  expect(plainText(withAngles('[TH] [B] [b]Canteen[/b][ul][li]closed[/ul]'))).toMatch(/^\[TH\] \[B\] Canteen/));

const approve = 'K5/SysHandler/MobileESSApproval.ashx?mode=SetListPendingMobile';

it.each([
  ['~/Files/แผน 1.PNG?v=2', true],
  ['~/Files/50%25.png', true],
  ['~/Files/%ff.png', false],
  ['../Handler/FileUploadService.ashx?Mode=VIEW&fileCode=A', true],
  ['~/handler/empimagehandler.ashx?FileName=A', true],
  ['http://phone.test/intranet/logo.svg', true],
  ['https://else.where/picture.ashx?id=1', true],
  ['data:image/png;base64,AAAA', true],
  ['data:image/svg+xml,<svg/>', false],
  ['mailto:hr@phone.test', false],
  ['~/', false],
  [`~/${approve}`, false],
  [`~/${approve}&x=.png`, false],
  [`~/${approve.replace('?', '/a.png?')}`, false],
  [`~/${approve.replace('.ashx?', '%2eashx/a.png?')}`, false],
  [`~/${approve.replace('.ashx?', '%252eashx/a.png?')}`, false],
  [`~/${approve.replace('?', '/handler/EmpImageHandler.ashx?')}`, false],
  [`~/Handler/EmpImageHandler.ashx/../../${approve}`, false],
  [`HTTPS://someone@PHONE.test:8443/office/${approve}`, false],
  [`http://phone.test/of\tfice/${approve}`, false],
  [`http://phone.test\\office\\${approve}`, false],
  ['~/Handler/ImageHandler.ashx?Path=http://else.where/a.png', false],
  ['~/Handler/FileUploadService.ashx?Mode=DELETE&fileCode=A', false],
  ['~/Handler/FileUploadService.ashx?Mode=VIEW&mode=DELETE&fileCode=A', false],
])('a picture that somebody names by %j is loaded: %j', (written, isLoaded) => {
  AppRoot.EnvironmentURL = 'http://phone.test/office';
  expect(pictureAddress(written) !== '').toBe(isLoaded);
});

it.each([
  ['~/Web/Page.aspx?menu=RULES', true],
  ['~/Handler/FileUploadService.ashx?Mode=DOWNLOAD&FileCode=A', true],
  ['https://else.where/page.ashx', true],
  ['mailto:hr@phone.test', true],
  [`~/${approve}`, false],
  [`~/${approve.replace('?', '/rules.html?')}`, false],
  [`~/${approve.replace('.ashx', '%2EASHX')}`, false],
  ['~/Handler/FileUploadService.ashx?FileCode=A', false],
  ['~/K5/welcome.aspx?cmd=Login&user=her&pass=hers&mode=MB', false],
  ['~/K5//Welcome.aspx/page?ReSession=hers', false],
  ['~/K5/%2577elcome.aspx?cmd=Login', false],
  ['~/SECUR/Authenticate.aspx?action=x', false],
  ['http://PHONE.test:8443/office/PSECUR/AcceptablePolicy.aspx?setAcceptPolicy=true', false],
  [`~/Integration/Initial.aspx?RURL=${encodeURIComponent('../K5/welcome.aspx?cmd=Login')}`, false],
  [`~/Integration/Initial.aspx?RURL=${encodeURIComponent(`../${approve}`)}`, false],
  [`~/Integration//Initial.aspx/x?RURL=../a.html&rurl=${encodeURIComponent(`../${approve}`)}`, false],
])('a link that somebody writes as %j leads on: %j', (written, isOpen) => {
  AppRoot.EnvironmentURL = 'http://phone.test/office';
  expect(linkAddress(written) !== '').toBe(isOpen);
});

it.each([
  ['~/Web/Page.aspx?FSSID=hers&menu=A%20B&f%73sid=hers#top', 'Web/Page.aspx?menu=A+B#top'],
  ['~/Integration/Initial.aspx?SID=hers&RURL=..%2FWeb%2FPage.aspx%3Ffssid%3Dhers%26menu%3DA', 'Web/Page.aspx?menu=A'],
])('a link written as %j names no session of its writer', (written, address) => {
  AppRoot.EnvironmentURL = 'http://phone.test/office';
  expect(linkAddress(written)).toBe(`http://phone.test/office/${address}`);
});

it('a picture names no session of its writer, whose cookie would come with it', () => {
  AppRoot.EnvironmentURL = 'http://phone.test/office';
  const photo = 'http://phone.test/office/Handler/EmpImageHandler.ashx?FileName=A';
  expect(pictureAddress(`${photo}&fssid=hers`)).toBe(photo);
});

it('a text that comes as a number is read as one', async () => {
  const written = 12 as unknown as string;
  expect([plainText(written), (await readMarkup(written, { brackets: true })).textContent]).toEqual(['12', '12']);
});

it.each([
  ['<div>Annual <b>leave</b><br>10 days</div>', 'Annual leave\n10 days'],
  ['Salt &amp; pepper', 'Salt & pepper'],
  ['plain', 'plain'],
])('%j says %j', (markup, text) => expect(plainText(markup)).toBe(text));
