/** The kinds of requests, as the back office calls them in its lists. `requests/lists/kinds.ts` says what each is. */
export const requestKinds = [
  'LV',
  'OFFS',
  'TE',
  'EDT',
  'OT',
  'CSH',
  'EXCHG',
  'CHDO',
  'TS',
  'TC',
  'FLEXI',
  'PF',
  'DOC',
  'TAX',
  'INF',
  'MP',
  'MM',
] as const;

export type RequestKind = (typeof requestKinds)[number];
