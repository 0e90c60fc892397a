/*
 * Checks how company records from a simulated back office reach `AppRoot` and the stored settings,
 * once through a direct refresh and once through the session check.
 */
import { expect, test } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { connectOffice } from '../../../tests/unit/office';
import { fnSQLExecute } from '../known/settings';
import { companyHandler, refreshClientDetail } from './clientDetail';
import { checkAuthen } from './sessionChecks';

test('an untidy company record is read as it arrives, and kept without its session', async () => {
  const office = await connectOffice();
  const data = {
    ClientCode: 77,
    Languages: [null, { Language: null }, { Language: 'th-TH', DescriptionL: null }],
    IsSSO: 'N',
    PasscodePolicy: { Allow_Passcode: '1', PasscodeLength: '4' },
    MobileBackgroundLogin: null,
    HasError: 'false',
  };
  // The session id is added only to the reply, so the comparison of the stored copy with `data`
  // shows that it was removed.
  office.answer(companyHandler, () => ({ data: { ...data, fssid: 'secret' } }));
  expect(await refreshClientDetail()).toBe(true);
  expect(AppRoot).toMatchObject({
    CompanyCode: '77',
    Languages: [{ Language: 'th-TH', DescriptionL: '', DescriptionI: '' }],
    ClientDetail: { IsSSO: false, PasscodePolicy: { Allow_Passcode: true, PasscodeLength: 4 } },
  });
  // The stored copy keeps the raw values, such as 'N' and '1'; they are converted only when the
  // record is applied.
  expect(await fnSQLExecute.get('ClientDetail')).toEqual(data);
});

test('a failed company record does not take the place of the good one', async () => {
  const office = await connectOffice();
  office.answer(companyHandler, () => ({ data: { IsAuthen: true, ClientDetail: { HasError: true } } }));
  expect(await checkAuthen()).toBe(true);
  expect(AppRoot.CompanyCode).toBe('LANTERNBAY');
});
