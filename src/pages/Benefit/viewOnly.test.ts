/*
 * Checks on four screens that an employee whose right to a menu is cut to viewing gets a read-only
 * form and no command except going back. The helpers open each screen and give it a common form
 * with an `isReadonly` value, which the one parametrized test reads.
 */
import { commandsOf, openLoaded, untilLoaded, visit } from '../../../tests/unit/screens';
import { connectOffice, letOnlyView } from '../../../tests/unit/office';
import { expect, test } from 'vitest';
import { CtrlTaxAllowance } from '../Payroll/CtrlTaxAllowance';
import { CtrlFlexiBenefitPointRequest } from './flexi/CtrlFlexiBenefitPointRequest';
import { CtrlFlexiBenefitRequest } from './flexi/CtrlFlexiBenefitRequest';
import { CtrlProvidentFundRequest } from './fund/CtrlProvidentFundRequest';

async function openTax() {
  const { setup, model, ...screen } = visit(() => CtrlTaxAllowance());
  await untilLoaded(setup);
  return { ...screen, isReadonly: { value: model.value!.isLocked } };
}

async function openPoints() {
  const { DisableContent, ...screen } = await openLoaded(() => CtrlFlexiBenefitPointRequest({}));
  return { ...screen, isReadonly: DisableContent };
}

/**
 * The commands are compared on the summary tab, so it is chosen before the screen is handed over.
 */
async function openFund() {
  const screen = await openLoaded(() => CtrlProvidentFundRequest({}));
  screen.selectedTab.value = 'SUM';
  return screen;
}

test.each([
  ['points', 'EHRM000100', openPoints],
  ['the insurance plan', 'EHRM000099', () => openLoaded(() => CtrlFlexiBenefitRequest({}))],
  ['the provident fund', 'EHRM000097', openFund],
  ['the tax declaration', 'TX00000023', openTax],
])('who may only look at %s can fill nothing in that no command would send', async (_, menu, open) => {
  await connectOffice({ signedInAs: 'employee' });
  // The same screen must first be open for input, or the read-only result below would prove
  // nothing about the right.
  expect((await open()).isReadonly.value).toBe(false);
  letOnlyView(menu);
  const screen = await open();
  expect([screen.isReadonly.value, commandsOf(screen).filter(command => command !== 'BACK')]).toEqual([true, []]);
});
