/** The states a company can be in, set on the sandbox page or by a test. */
export const defaultSwitches = {
  maintenance: false,
  /** A newer app is in the store: N none, Y offered, F forced. */
  newVersion: 'N' as 'N' | 'Y' | 'F',
  /** Refuses commands: handlers that write answer with a refusal of their kind. */
  refusal: false,
  /** Milliseconds that each reply takes. */
  delay: 0,
  /** Breaks every connection. */
  noNetwork: false,
};

export type Switches = typeof defaultSwitches;
