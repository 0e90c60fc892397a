import { expect, test } from 'vitest';
import { fieldSettings } from '@/requests/fields/descriptor';
import { connectOffice } from '../../../../tests/unit/office';
import { visitEditor } from '../../../../tests/unit/profileEditors';
import { CtrlAdditionaldetailsEditor } from './CtrlAdditionaldetailsEditor';

test('a number alone is a change, and none once it is typed back', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const { form, enter, run, sent } = await visitEditor(office, CtrlAdditionaldetailsEditor);
  const { record } = form().tabs[0]!.part!;
  office.switches.refusal = true;
  enter(record, { HR08_Numeric01: '14.00' });
  expect(await run()).toMatch(/^E/);
  expect(sent('Handler/EmpProfileAdditionalDetails.ashx', 'HR08_EmployeeAdditiondetails')).toMatchObject([
    { SDataState: 'E', HR08_Numeric01: '14.00', HR08_General01: 'M' },
  ]);
  enter(record, { HR08_Numeric01: '12.50', HR08_Date01: '2024-02-19' });
  expect(await run()).toBe('I Cannot save because data is not change');
});

test('a date may be that of an expiry, years ahead', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const { form, fieldOf } = await visitEditor(office, CtrlAdditionaldetailsEditor);
  const { record } = form().tabs[0]!.part!;
  expect(fieldSettings(fieldOf(record, 'HR08_Date01'), record)).toMatchObject({ max: '2100-12-31' });
});

test('0 in an empty field is a change', async () => {
  const office = await connectOffice({ signedInAs: 'lb0039' });
  const { form, enter, run } = await visitEditor(office, CtrlAdditionaldetailsEditor);
  enter(form().tabs[0]!.part!.record, { HR08_Numeric01: '0.00' });
  expect(await run()).toMatch(/^S/);
});
