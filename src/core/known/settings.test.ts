import { expect, test, vi } from 'vitest';
import * as device from '@/device/database';
import { fnSQLExecute, type SettingRows } from './settings';

const openDatabase = vi.spyOn(device, 'openDatabase');

test('a first visit reads and clears settings without the database engine', async () => {
  expect(await fnSQLExecute.get('MainUser')).toBeNull();
  expect(await fnSQLExecute.all()).toEqual({});
  await fnSQLExecute.del('MainUser');
  expect(openDatabase).not.toHaveBeenCalled();
});

test.each<[keyof SettingRows, unknown, unknown]>([
  ['Personalize', { UserID: 'somchai', usePasscode: true }, { UserID: 'somchai', usePasscode: true }],
  ['HierarchyMenu', [], []],
  ['MainUser', '12345', '12345'],
  ['MainUser', 'null', 'null'],
  ['MainUser', '', null],
  ['PasscodeDisabled', 1, '1'],
  ['PasscodeDisabled', 0, '0'],
])('%s %j comes back as %j', async (key, value, expected) => {
  await fnSQLExecute.set(key, value as never);
  expect(await fnSQLExecute.get(key)).toEqual(expected);
  await fnSQLExecute.del(key);
  expect(await fnSQLExecute.get(key)).toBeNull();
});

test('several rows change together, in the order asked, and not at all when one cannot be written', async () => {
  void fnSQLExecute.set('MainUser', 'old');
  const unwritable = {
    toJSON: () => {
      throw new Error('no text');
    },
  };
  await expect(fnSQLExecute.change({ MainUser: 'new', HierarchyMenu: unwritable })).rejects.toThrow();
  expect(await fnSQLExecute.all()).toEqual({ MainUser: 'old' });
  const rows = { LanguageSelected: 'th-TH', AutoLogin: { UserID: 'a', autoLogin: false } };
  await fnSQLExecute.change({ MainUser: null, ...rows });
  expect(await fnSQLExecute.all()).toEqual(rows);
});

test('of several rows of one key, left by an older app, the first counts until the next change', async () => {
  await fnSQLExecute.set('MainUser', 'first');
  const database: device.Database = await openDatabase.mock.results[0]!.value;
  await database.execute([{ sql: "INSERT INTO k5param (key, param) VALUES ('MainUser', 'second')" }]);
  expect(await fnSQLExecute.get('MainUser')).toBe('first');
  expect((await fnSQLExecute.all()).MainUser).toBe('first');
  await fnSQLExecute.set('MainUser', 'third');
  expect(await database.read("SELECT param FROM k5param WHERE key = 'MainUser'")).toEqual([{ param: 'third' }]);
});
