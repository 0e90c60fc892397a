/*
 * Checks the professional editor against a simulated office: blank rows, the gaps that stop a
 * submit, the single highest education and the range of years. `open` signs a user in, bends the
 * field settings and visits the editor; the tests then fill rows and read the answer of `run` or
 * the rows in `sent`.
 */
import { expect, test } from 'vitest';
import { fieldSettings, type OpenRecord } from '@/requests/fields/descriptor';
import { connectOffice } from '../../../../tests/unit/office';
import { bendReplies, visitEditor } from '../../../../tests/unit/profileEditors';
import { picked } from '../../../../tests/unit/screens';
import { CtrlProfessionalEditor } from './CtrlProfessionalEditor';

const path = 'Handler/EmpProfileProfessional.ashx';

async function open(user = 'employee', config = {}) {
  const office = await connectOffice({ signedInAs: user });
  office.switches.untidy = true;
  // Where a reply has no field settings, the change goes into a throwaway object and has no
  // effect.
  bendReplies<{ fieldconfig?: OpenRecord }>(path, reply => Object.assign(reply.fieldconfig ?? {}, config));
  return { office, ...(await visitEditor(office, CtrlProfessionalEditor)) };
}

test('empty lists get a blank row, which is sent only once it is filled; a rating of 0 is an answer', async () => {
  const { office, form, list, enter, run, sent } = await open('lb0039', { Speaking: { IsRequired: true } });
  expect([form().tabs.length, await run()]).toEqual([4, 'I Cannot save because data is not change']);
  const [language] = list('LanguageSkills').rows();
  // One rating is enough for the blank row to count as begun, so its language is now missed.
  enter(language!, { HR15_Reading: 3 });
  expect(await run()).toBe('E Please insert Language');
  // Speaking is required but never entered here. The submit passes because its 0 counts as an
  // answer.
  enter(language!, { HR15_Language: picked('EN') });
  expect(await run()).toMatch(/^S/);
  expect(sent(path, 'LanguageSkills')).toMatchObject([{ SDataState: 'A', HR15_Language: picked('EN') }]);
  expect([sent(path, 'Education'), sent(path, 'Information')]).toEqual([[], [{ HR01_EmployeeID: '10039' }]]);

  const pending = await visitEditor(office, CtrlProfessionalEditor);
  // Once the request is pending, only the tab with a change in it is left.
  expect([pending.buttons(), pending.form().tabs.map(({ key }) => key)]).toEqual(['RQC', ['LanguageSkills']]);
});

test('a skill that is described in the other language only keeps its name', async () => {
  const { list } = await open();
  expect(list('Skills').titleOf({ HR37_DescriptionI: null, HR37_DescriptionL: 'งานเชื่อม' })).toBe('งานเชื่อม');
});

test('one education is the highest, and only work needs its dates', async () => {
  const { list, enter, run } = await open();
  const [first] = list('Education').rows();
  const second = list('Education').addItem();
  enter(second, { HR10_EducationLevel: picked('MAS'), HR10_IsHighest: true });
  expect(first!.HR10_IsHighest).toBe(false);
  const job = list('WorkExperiences').addItem();
  enter(job, { HR11_Company: 'Mill' });
  // The new education has no dates either, yet only the job is held up for them.
  expect(await run()).toBe('E Please insert Date range');
  list('WorkExperiences').deleteItem(job);
  // The mark moves back to the first row and is then deleted with it, so no education is the
  // highest any more.
  enter(first!, { HR10_IsHighest: true });
  list('Education').deleteItem(first!);
  expect(await run()).toBe('E Please insert Highest education');
  enter(second, { HR10_IsHighest: true });
  expect(await run()).toMatch(/^S/);
});

test.each([
  ['1899', '', true],
  ['2101', '', true],
  ['2016', '2016', false],
])('the year of graduation %s is left as "%s"', async (typed, kept, isRefused) => {
  const { list, enter, fieldOf } = await open();
  const [row] = list('Education').rows();
  const settings = () => fieldSettings(fieldOf(row!, 'HR10_GraduatedYear'), row!) as { onBlur(): void; error?: string };
  // Written straight into the row like a stored value, 2540 is left alone on blur, although a
  // typed 2101 is emptied and refused.
  row!.HR10_GraduatedYear = '2540';
  settings().onBlur();
  expect([row!.HR10_GraduatedYear, settings().error]).toEqual(['2540', undefined]);
  enter(row!, { HR10_GraduatedYear: typed });
  settings().onBlur();
  expect([row!.HR10_GraduatedYear, !!settings().error]).toEqual([kept, isRefused]);
});
