/*
 * Exercises the home widgets against the office of the unit-test helpers. A test signs a user in,
 * replaces replies by their path where it needs to, runs a composable through `visit` or an effect
 * scope and waits until its load has settled. Many tests then look at the requests sent as well as
 * at the data, because the widgets share a cache that outlives a single visit.
 */
import { effectScope } from 'vue';
import { describe, expect, test, vi } from 'vitest';
import { AppRoot, resetUser } from '@/AppRoot';
import { openDialogs } from '@/core/screens/dialogs';
import type { Load } from '@/core/office/loads';
import { closePopups } from '@/core/screens/popups';
import { storeMenuHierarchy } from '@/shell/menus';
import { linkPicture } from '@/shell/linkPicture';
import { loseLine } from '../../../../tests/unit/line';
import { connectOffice } from '../../../../tests/unit/office';
import { visit } from '../../../../tests/unit/screens';
import {
  askAllAnnouncements,
  isShowJoinHere,
  toggleMark,
  useAnnouncements,
  type AnnouncementItem,
} from './announcements';
import { useCelebrations } from './celebrations';
import { useManpower } from './manpower';
import { useOpenSpace } from './openSpace';
import { useMyTeam } from './team';

/**
 * A failed load ends the wait too, so a test sees its missing data instead of running into the
 * time limit.
 */
async function settled<T>(load: Load<T>): Promise<T | undefined> {
  await vi.waitFor(() => expect(['ready', 'failed']).toContain(load.state.value));
  return load.data.value;
}

const always = () => true;

describe('announcements', () => {
  test('are asked for once, and anew in another language or role', async () => {
    const office = await connectOffice({ signedInAs: 'manager' });
    // Each call stands for a visit of its own: the scope is stopped, so the next call starts a new
    // load and only the cache can spare it a request.
    const title = async () => {
      const scope = effectScope();
      const [first] = (await settled(scope.run(() => useAnnouncements(always))!))!;
      scope.stop();
      return first!.Title;
    };
    expect(await title()).toContain('Lantern night');
    await title();
    expect(office.sent('AnnounceHandler.ashx')).toHaveLength(1);
    AppRoot.Lang = 'th-TH';
    expect(await title()).toContain('คืนโคมไฟ');
    // The cache is kept for one pair of language and role. The first visit, the Thai one and this
    // one make three requests; the repeated visit adds none.
    AppRoot.SecurityDetail!.RoleID = 'EMP';
    await title();
    expect(office.sent('AnnounceHandler.ashx')).toHaveLength(3);
    visit(() => useAnnouncements(always));
    // A widget that is still mounted must not ask on behalf of a user who is gone.
    resetUser();
    expect(office.sent('AnnounceHandler.ashx')).toHaveLength(3);
  });

  test('keep a mark that the back office took, everywhere; another one goes back, and the user is told', async () => {
    const office = await connectOffice({ signedInAs: 'employee' });
    const known = (await settled(visit(() => useAnnouncements(always))))!;
    // The full list hands back the known item itself where the ID is the same, so `listed` and
    // `known[0]` are one announcement.
    const all = () => askAllAnnouncements(known, new AbortController().signal);
    const [listed] = await all();
    await toggleMark(listed!, 'Fav');
    // The second list overwrites the mark with the office's own, which shows that the office has
    // stored it.
    expect([known[0]!.Fav, (await all())[0]!.Fav]).toEqual([true, true]);

    // The mark is on, so this tap sends the "off" command and its answer gets lost. The mark first
    // goes back to true, as nobody knows yet whether the command arrived.
    const mend = loseLine('DelFavAnnounce');
    await toggleMark(listed!, 'Fav');
    expect(known[0]!.Fav).toBe(true);
    mend();
    // Only the list that is fetched after the loss can turn the mark off, so false here means that
    // the office had taken the command. Catching up may take a while, hence the longer limit.
    await vi.waitFor(() => expect(known[0]!.Fav).toBe(false), { timeout: 5000 });
    closePopups();
    // Puts the mark on again, which the last step of this test starts from.
    await toggleMark(listed!, 'Fav');

    office.switches.refusal = true;
    // Not awaited yet: the mark has to change before the office answers.
    const taken = toggleMark(listed!, 'UserUnpin');
    expect(known[0]!.UserUnpin).toBe(true);
    await taken;
    expect(known[0]!.UserUnpin).toBe(false);
    expect(openDialogs.at(-1)?.content).toMatchObject({ kind: 'message', level: 'E' });

    // A network's sign-in page arrives in place of the answer. That counts as a failure, so the
    // mark returns to true and a second message joins the one from the refusal.
    office.answer('K5/SysView/AnnounceHandler.ashx', () => '<!DOCTYPE html><title>Guest network</title>');
    await toggleMark(listed!, 'Fav');
    expect([listed!.Fav, openDialogs.length]).toEqual([true, 2]);
    closePopups();
  });
});

describe('the team', () => {
  const handler = 'K5/SysView/MyTeamHandler.ashx';
  const person = (EmployeeDisplayName: string, more: object) => ({ EmployeeDisplayName, ...more });
  const reply = (data: object) => ({
    Success: true,
    ResourceKey: { BirthDay: 'Birthdays', WorkAnniversary: 'Anniversaries' },
    Data: { IsShowMyTeam: true, ...data },
  });

  // Toggles rather than opens: on a card that is already open this would close it.
  async function opened(team: ReturnType<typeof useMyTeam>) {
    team.toggle();
    await vi.waitFor(() => expect(team.isLoading.value).toBe(false));
    return team.sections.value;
  }

  test('loads when it is opened, with its birthdays, anniversaries and probations', async () => {
    const office = await connectOffice({ signedInAs: 'manager' });
    const team = visit(useMyTeam);
    expect(office.sent(handler)).toHaveLength(0);
    expect((await opened(team)).map(section => section.title)).toEqual([
      'Birthdays',
      'Work anniversaries',
      'On probation',
    ]);
    // A new visit has a closed card of its own, yet opening it finds the team in the cache.
    await opened(visit(useMyTeam));
    expect(office.sent(handler)).toHaveLength(1);
  });

  // A null answer stands for status 500. Both kinds of failure stay out of the cache and are asked
  // again, while a successful "no team" is an answer and is not.
  test.each<{ title: string; answer: object | null; asked: number }>([
    { title: 'asks again after a failure', answer: null, asked: 2 },
    { title: 'asks again after a reply without success', answer: { Success: false }, asked: 2 },
    {
      title: 'leaves it at that when there is no team to show',
      answer: { Success: true, Data: { IsShowMyTeam: false } },
      asked: 1,
    },
  ])('$title, and never waits on', async ({ answer, asked }) => {
    const office = await connectOffice({ signedInAs: 'manager' });
    office.answer(handler, () => answer ?? new Response('', { status: 500 }));
    const team = visit(useMyTeam);
    expect(await opened(team)).toEqual([]);
    // Closes the card, so that the next call opens it a second time; a retry happens at an opening
    // only.
    team.toggle();
    await opened(team);
    expect(office.sent(handler)).toHaveLength(asked);
  });

  // The dates come in three notations and years, but only day and month count: B on 2 March gives
  // 64, C on 6 March (UTC) 68 and A on 21 March 83. D has no birthday flag and is left out of the
  // count.
  test('shows its own birthdays by their day when the list of birthdays fails', async () => {
    const office = await connectOffice({ signedInAs: 'manager' });
    office.answer('K5/SysView/MyTeamBirthdayHandler.ashx', () => ({ Success: false }));
    const born = (name: string, BirthDate: string) => person(name, { BirthDate, IsBirthMonth: true });
    office.answer(handler, () =>
      reply({
        MyTeamList: [
          born('A', '1990-03-21'),
          born('B', '1995-03-02T00:00:00'),
          born('C', '/Date(952300800000)/'),
          person('D', {}),
        ],
      }),
    );
    const [birthdays] = await opened(visit(useMyTeam));
    expect(birthdays).toMatchObject({ count: 3, rows: [{ name: 'B' }, { name: 'C' }, { name: 'A' }] });
  });

  // Z in December stands before A in January; sorted by day they would change places.
  test('takes the anniversaries around today as they are sent', async () => {
    const office = await connectOffice({ signedInAs: 'manager' });
    const ServiceYearList = [person('Z', { JoinDate: '2010-12-01' }), person('A', { JoinDate: '2010-01-01' })];
    office.answer(handler, () => reply({ IsPlusMinus15Range: true, ServiceYearList }));
    const sections = await opened(visit(useMyTeam));
    expect(sections.find(section => section.title === 'Anniversaries')?.rows.map(row => row.name)).toEqual(['Z', 'A']);
  });
});

describe('manpower', () => {
  // The genders add up to 42, and each slide must carry the config that it was asked with.
  test('has a slide for each part of the company that was chosen', async () => {
    await connectOffice({ signedInAs: 'manager' });
    const data = await settled(visit(() => useManpower(always)));
    expect(data?.slides.map(slide => slide.config.LayerCode)).toEqual(['DEPT', 'SITE']);
    expect(data?.slides[0]?.genders).toEqual([
      { isMale: true, count: 20, percentage: '47.62%' },
      { isMale: false, count: 22, percentage: '52.38%' },
    ]);
    expect([data?.isBudgetFirstCard, data?.isBudgetFirstSlide]).toEqual([true, false]);
  });

  // The first three fail as outer JSON, the fourth holds broken JSON inside a valid text, and the
  // last is valid throughout but lists no widgets. Each leaves no configs, so the answer is null.
  test.each([undefined, '', '{', '"{"', '"{}"'])('shows nothing for the setting %s', async ManpowerWidget => {
    await connectOffice({ signedInAs: 'manager' });
    AppRoot.ClientDetail!.ManpowerWidget = ManpowerWidget;
    expect(await settled(visit(() => useManpower(always)))).toBe(null);
  });
});

// A bare list becomes one category without a name, and a card without the picture flag passes
// unchanged.
test('an older back office sends the open space as one list', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer('K5/SysView/PortalHandler.ashx', () => [{ Title: 'Tea' }]);
  expect(await settled(visit(() => useOpenSpace(always)))).toEqual([{ CategoryName: '', Items: [{ Title: 'Tea' }] }]);
});

// The flag comes as the word "True". It empties `PictureContent`, so the address in `Img` is what
// remains to show. Nulls among categories and cards are skipped, and the category without items is
// gone.
test('an open-space card whose picture is an address has no other, and a category without cards is left out', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const card = { Img: 'https://pictures.example/a.png', isImgURL: 'True', PictureContent: 'LARGE' };
  office.answer('K5/SysView/PortalHandler.ashx', () => ({
    OSP: true,
    Category: [{ CategoryName: 'Empty', Items: null }, null, { CategoryName: null, Items: [null, card] }],
  }));
  const categories = (await settled(visit(() => useOpenSpace(always))))!;
  expect(categories.map(({ Items }) => Items.map(item => linkPicture(item, true)))).toEqual([[card.Img]]);
});

// Taken as plain text, 'False' and 'N' would count as true. The code is filled in before the type
// is put in capitals, so it stays 'bday' while the type becomes 'BDAY'.
test('a celebration is read from flags in words, and its type stands for a missing code', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer('Handler/WidgetCelebrate.ashx', () => [
    { WidgetCode: 'OFF', WidgetDisplay: 'False' },
    { WidgetCode: null, WidgetType: 'bday', WidgetDisplay: 1, ConfirmDisplay: 'N', WidgetMessage: null },
  ]);
  const { shown } = visit(() => useCelebrations(always));
  await vi.waitFor(() =>
    expect(shown.value).toMatchObject({ WidgetCode: 'bday', WidgetType: 'BDAY', ConfirmDisplay: false }),
  );
});

test('celebrations come one after the other; a closed one stays closed, a declined one is not sent again', async () => {
  const office = await connectOffice({ signedInAs: 'lb0042' });
  const celebrate = async () => {
    const celebrations = visit(() => useCelebrations(always));
    // While the load runs nothing is shown and nothing is over; either of the two becoming true
    // ends the wait.
    await vi.waitFor(() => expect(celebrations.shown.value ?? celebrations.isOver.value).toBeTruthy());
    return celebrations;
  };
  const first = await celebrate();
  expect([first.shown.value?.WidgetType, first.isOver.value]).toEqual(['BDAY', false]);
  first.close(first.shown.value!);
  expect(first.shown.value?.WidgetType).toBe('ANNIV');
  first.close(first.shown.value!, true);

  // A new visit loads the list again, and the two closed popups stay away although nothing but the
  // user's own record hides them.
  const again = await celebrate();
  expect(again.shown.value?.WidgetType).toBe('WELCOME');
  const user = AppRoot.SecurityDetail!;
  resetUser();
  // The record of closed popups is kept by user ID: another user starts with the first popup, and
  // the former one goes on where he stopped.
  AppRoot.SecurityDetail = { ...user, UserID: 'another' };
  expect((await celebrate()).shown.value?.WidgetType).toBe('BDAY');
  AppRoot.SecurityDetail = user;
  expect((await celebrate()).shown.value?.WidgetType).toBe('WELCOME');
  // Closing and declining both send 'SET' and differ in `FNS`.
  const told = office.sent('WidgetCelebrate.ashx').filter(call => call.field('MDE') === 'SET');
  expect(told.map(call => [call.field('WC'), call.field('FNS')])).toEqual([
    ['BDAY01', 'false'],
    ['ANNIV', 'true'],
  ]);
});

// The type is compared in capitals, so 'Menu' counts as a menu. For a menu the right to open it
// decides, and the link of the second item does not help.
test('an announcement offers the way to a menu only to those who have it', async () => {
  await connectOffice({ signedInAs: 'employee' });
  storeMenuHierarchy(null);
  const offers = (item: object) => isShowJoinHere({ Type: 'Menu', ...item } as AnnouncementItem);
  expect([offers({ Value: 'EME0000001' }), offers({ Value: 'RM00000008', Link: 'x' })]).toEqual([true, false]);
});
