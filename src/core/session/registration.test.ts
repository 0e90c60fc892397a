import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { startSimulatedPhone } from '@/device/simulatedPhone';
import { resourceText, setServerTexts } from '@/texts';
import type { Handler } from '@sandbox/handler';
import { connectOffice } from '../../../tests/unit/office';
import { said } from '../../../tests/unit/screens';
import { chooseLanguage } from './language';
import { current, goto } from '../screens/navigation';
import { closePopups } from '../screens/popups';
import { GetClientDetailPath, isUrlValid } from './registration';
import { fnSQLExecute } from '../known/settings';

const company = 'K5/syshandler/MMhandler.ashx';

beforeEach(async () => {
  closePopups();
  await goto('goRegister');
});

function asPhone() {
  vi.stubGlobal('androidBridge', {});
  onTestFinished(() => void vi.unstubAllGlobals());
}

test.each([
  ['https://hr.example.com', true],
  ['HTTP://10.0.0.25:8080/plenara/', true],
  ['https://user:p%40ss@hr.example.com/a/b?x=1#top', true],
  ['https://บริษัท.example.com/', true],
  ['sftp://files.example.com/', true],
  ['', false],
  ['hr.example.com', false],
  ['https://office/', false],
  ['https://300.1.1.1/', false],
  ['https://hr.example.com//x', false],
  ['https://hr.example.com/a b', false],
  ['javascript:alert(1)//hr.example.com', false],
])('on a phone, %s is an address: %s', (address, isValid) => {
  expect(isUrlValid(address)).toBe(true);
  asPhone();
  expect(isUrlValid(address)).toBe(isValid);
});

test('an installed app takes no address by which others could listen', async () => {
  const office = await connectOffice({ registered: false });
  asPhone();
  vi.stubGlobal('location', new URL('https://localhost/'));
  expect(await GetClientDetailPath({ EnvironmentURL: 'http://hr.example.com/', UserID: '' })).toBe(false);
  expect(said()).toEqual([expect.stringContaining('must begin with https://')]);
  expect(office.sent(company)).toEqual([]);
});

test('an impossible address is refused in no time', () => {
  asPhone();
  expect(isUrlValid(`https://${'a-'.repeat(2000)}`)).toBe(false);
});

test('a first registration stores the company in one step and ends on the sign-in screen', async () => {
  const office = await connectOffice({ registered: false });
  await chooseLanguage('th-TH');
  await fnSQLExecute.change({ MainUser: 'old', PasscodeDisabled: '1', Personalize: { UserID: 'old' } });
  const registration = {
    EnvironmentURL: 'http://office.test/office',
    UserID: 'somchai',
    firstRegister: true,
    scanQR: true,
  };
  const both = [GetClientDetailPath(registration), GetClientDetailPath(registration)];
  expect(await Promise.all(both)).toEqual([true, true]);
  expect(office.sent(company).filter(call => call.field('cmd') === 'GetClientDetail')).toHaveLength(1);
  expect(current.value?.state.name).toBe('goLogin');
  expect(AppRoot).toMatchObject({
    IsRegist: true,
    CompanyCode: 'LANTERNBAY',
    Lang: 'th-TH',
    IsLocal: true,
    IsAlternateCalendar: true,
    Personalize: {},
  });
  const rows = await fnSQLExecute.all();
  expect(rows).toMatchObject({
    EnvironmentURL: registration,
    ClientDetail: { ClientCode: 'LANTERNBAY' },
    LanguageSelected: 'th-TH',
  });
  expect(rows).not.toHaveProperty('MainUser');
  expect(rows).not.toHaveProperty('PasscodeDisabled');
  expect(rows).not.toHaveProperty('Personalize');
});

test.each([
  { offered: ['en', 'th'], chosen: 'th-TH', shown: 'th-TH' },
  { offered: ['en-US', 'th-TH'], chosen: 'my-MM', InitLanguage: 'ms-MY', LocalLanguage: 'th', shown: 'th-TH' },
  { offered: ['th-TH', 'ms-MY'], chosen: 'en-US', InitLanguage: 'ms-MY', LocalLanguage: 'th-TH', shown: 'ms-MY' },
  { offered: ['th-TH'], chosen: 'ms-MY', shown: 'en-US' },
])('a company with $offered shows itself in $shown', async ({ offered, chosen, shown, ...first }) => {
  const office = await connectOffice({ registered: false });
  await chooseLanguage(chosen);
  const Languages = offered.map(Language => ({ Language, DescriptionL: Language, DescriptionI: Language }));
  Object.assign(office.company.clientDetail, { InitLanguage: '', LocalLanguage: '', ...first, Languages });
  await GetClientDetailPath({ EnvironmentURL: office.address, UserID: '' });
  expect(AppRoot.Lang).toBe(shown);
});

test('a phone that changes to another company hears nothing more from the old one', async () => {
  const phone = startSimulatedPhone('android')!;
  onTestFinished(() => {
    for (const name of ['androidBridge', 'simulatedPhone']) Reflect.deleteProperty(window, name);
  });
  const office = await connectOffice();
  Object.assign(AppRoot, { EnvironmentURL: 'http://old.test/', ClientDetail: { ClientCode: 'OLD' } });
  await GetClientDetailPath({ EnvironmentURL: office.address, UserID: '' });
  await vi.waitFor(() => expect(JSON.stringify(phone.log)).toMatch(/unsubscribe[^}]*"OLD"/i));
});

const failures: { failure: string; answer?: Handler; noNetwork?: boolean; maintenance?: boolean; says: RegExp[] }[] = [
  {
    failure: 'refuses with a reason',
    answer: () => ({ data: { error: true, msg: 'Too old.' } }),
    says: [/^Too old\.$/],
  },
  { failure: 'refuses without one', answer: () => ({ data: { cmd: 'err' } }), says: [/URL is invalid/] },
  { failure: 'reports an error', answer: () => ({ data: { HasError: null } }), says: [/went wrong.*\(4:200/] },
  { failure: 'is no back office', answer: () => '<html>', says: [/URL is invalid/] },
  { failure: 'cannot be reached', noNetwork: true, says: [/URL is invalid/] },
  { failure: 'is down for maintenance', maintenance: true, says: [] },
];
test.each(failures)(
  'a new address that $failure leaves the old registration in force',
  async ({ answer, noNetwork, maintenance, says }) => {
    const office = await connectOffice({ signedInAs: 'employee' });
    const old = { EnvironmentURL: 'http://old.test/office/', UserID: '' };
    Object.assign(AppRoot, {
      EnvironmentURL: old.EnvironmentURL,
      fssid: 'secret',
      Cookie: 'ASP.NET_SessionId=secret',
      CookieBIGipServerpool: 'secret',
    });
    await fnSQLExecute.set('EnvironmentURL', old);
    if (answer) office.answer(company, answer);
    Object.assign(office.switches, { noNetwork: !!noNetwork, maintenance: !!maintenance });

    expect(await GetClientDetailPath({ EnvironmentURL: office.address, UserID: '', firstRegister: true })).toBe(false);
    await vi.waitFor(() => expect(said()).toEqual(says.map(text => expect.stringMatching(text))));
    expect(AppRoot).toMatchObject({ IsRegist: true, EnvironmentURL: old.EnvironmentURL, CompanyCode: 'LANTERNBAY' });
    expect(await fnSQLExecute.get('EnvironmentURL')).toEqual(old);
    expect(current.value?.state.name).toBe(maintenance ? 'goMaintenance' : 'goRegister');
    for (const call of office.sent(company))
      expect(call.request.url + JSON.stringify(call.body)).not.toContain('secret');
  },
);

test('a device without room for the registration says so and stays as it was', async () => {
  const office = await connectOffice({ registered: false });
  vi.spyOn(fnSQLExecute, 'change').mockRejectedValueOnce(new Error('Full'));
  expect(await GetClientDetailPath({ EnvironmentURL: office.address, UserID: '' })).toBe(false);
  expect(said()).toEqual([expect.stringMatching(/free some storage/)]);
  expect(AppRoot.IsRegist).toBe(false);
});

test('a registration names no session, stores none, and keeps no wording of the last company', async () => {
  const office = await connectOffice({ registered: false });
  setServerTexts(new Map([['Close', new Map([['en-US', 'Old']])]]));
  office.answer('Handler/GetResourceKey.ashx', () => new Response('', { status: 500 }));
  office.answer(company, () => ({ data: { ClientCode: 'NEW', fssid: 'secret' } }));
  await GetClientDetailPath({ EnvironmentURL: office.address, UserID: '' });
  expect(office.sent(company)[0]!.body).toMatchObject({ fssid: '', BIGipServerpool_cookie: '' });
  expect(await fnSQLExecute.get('ClientDetail')).toEqual({ ClientCode: 'NEW' });
  expect(resourceText('Close')).toBe('Close');
});
