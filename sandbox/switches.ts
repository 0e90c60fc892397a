/** The states a company can be in, set on the sandbox page or by a test. Each area declares its own part. */
export interface Switches {
  /** Refuses commands: handlers that write answer with a refusal of their kind. */
  refusal: boolean;
  /** In a JSON reply every empty text and empty list goes out as null, and a code of digits as a number. */
  untidy: boolean;
  /** Milliseconds that each reply takes. */
  delay: number;
  /** Breaks every connection. */
  noNetwork: boolean;
}

/** `says` goes on from "What if …". A switch starts off, or at the first of its choices. */
type Switch<Value> = [Value] extends [boolean]
  ? { says: string; choices?: undefined }
  : { says: string; choices: [value: Value, label: string][] };

/** Each file in `company/switches/` brings one as its default export, and adds its names to `Switches`. */
export interface SwitchArea {
  title: string;
  switches: { [Name in keyof Switches]?: Switch<Switches[Name]> };
  /** What these switches change in the company record that the app reads. */
  clientDetail?: (switches: Switches) => object;
}

const common: SwitchArea = {
  title: 'Everywhere',
  switches: {
    refusal: { says: 'requests are refused' },
    untidy: { says: 'replies say null for what is empty, and numbers for codes' },
    delay: {
      says: 'the line is slow',
      choices: [
        [0, 'no'],
        [1000, '1 second'],
        [4000, '4 seconds'],
        [40_000, '40 seconds'],
      ],
    },
    noNetwork: { says: 'the network is gone' },
  },
};

const files = import.meta.glob<SwitchArea>('./company/switches/*.ts', { import: 'default', eager: true });

export const switchAreas = [common, ...Object.values(files)];

export const defaultSwitches = Object.fromEntries(
  switchAreas
    .flatMap(area => Object.entries(area.switches))
    .map(([name, { choices }]) => [name, choices ? choices[0]![0] : false]),
) as unknown as Switches;

export const switchedDetail = (switches: Switches): object =>
  Object.assign({}, ...switchAreas.map(area => area.clientDetail?.(switches)));
