import type { Office } from './call';
import { createCompany } from './company';
import { createSandbox } from './index';
import { defaultSwitches } from './switches';

const memory = globalThis as { servedOffice?: { office: Office; builtBy: unknown } };
const { servedOffice } = memory;

/** The one that the dev server serves. A changed handler finds everybody still signed in; changed company data start afresh. */
export const sandbox = createSandbox(
  undefined,
  servedOffice?.builtBy === createCompany ? servedOffice.office : undefined,
);
// Switches that were declared meanwhile join those that are set.
Object.assign(sandbox.switches, { ...defaultSwitches, ...sandbox.switches });
memory.servedOffice = { office: sandbox, builtBy: createCompany };
