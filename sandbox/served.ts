import { createSandbox } from './index';

/** The one that the dev server serves. */
export const sandbox = createSandbox();
