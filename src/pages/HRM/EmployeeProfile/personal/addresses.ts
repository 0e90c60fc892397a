import {
  addressField,
  addressParts,
  places,
  type AddressConfig,
  type AddressKind,
  type AddressLayout,
  type AddressPart,
} from '@/controls/address/address';
import { flagOf } from '@/core/values/replies';
import type { OpenRecord } from '@/requests/fields/descriptor';
import { comparable } from '@/requests/fields/meaning';
import { builtInText } from '@/texts';
import { empty, type EditorField, type FieldKit } from '../editor/fields';
import { isBlank } from '../editor/values';

interface Address {
  kind: AddressKind;
  caption: string;
  mayFollow: AddressKind[];
}

/** In the order in which they follow each other. */
const kinds: Address[] = [
  { kind: 'REA', caption: 'RegisteredAddress', mayFollow: [] },
  { kind: 'PEA', caption: 'LivingAddress', mayFollow: ['REA'] },
  { kind: 'MAA', caption: 'MailingAddress', mayFollow: ['REA', 'PEA'] },
];

const sameFlag = (kind: AddressKind, source: AddressKind) => `HR04_${kind}Same${source}`;
const checkOrder = [...addressParts].sort();

/** The address that another one is the same as. */
const sourceIn = (record: OpenRecord, { kind, mayFollow }: Address) =>
  mayFollow.find(source => flagOf(record[sameFlag(kind, source)]));

/** The countries, each with what an empty one takes where the company has a default. */
export const countries = kinds.map(address => ({
  name: addressField(address.kind, 'Country'),
  otherwise(record: OpenRecord, { defaultCountry }: AddressConfig): unknown {
    const source = defaultCountry && sourceIn(record, address);
    return source ? record[addressField(source, 'Country')] : defaultCountry;
  },
}));

/** The three addresses within the record of personal information. */
export function useAddresses(kit: FieldKit, record: OpenRecord, config: AddressConfig) {
  const layout: AddressLayout = {
    ...config,
    shows: part => config.shows(part) && (part !== 'Country' || config.showCountry),
    labelOf: part => (part !== 'ZipCode' && config.labelOf(part)) || kit.text(part),
  };

  /** `left` is an address that no longer follows, by its kind: it starts as a copy, which may not be stored. */
  function copyToFollowers(left: Partial<Record<AddressKind, AddressKind>> = {}): void {
    for (const address of kinds) {
      const source = sourceIn(record, address) ?? left[address.kind];
      if (!source) continue;
      for (const part of addressParts) record[addressField(address.kind, part)] = record[addressField(source, part)];
    }
  }

  function blockOf(address: Address) {
    const { kind, caption, mayFollow } = address;
    const valueOf = (part: AddressPart) => record[addressField(kind, part)];
    const isFollowing = () => !!sourceIn(record, address);
    const isReadonly = (part: AddressPart) =>
      kind === 'REA' && /^(Country|Address)/.test(part) && kit.isReadonly(addressField(kind, part));
    /** The default country alone does not make an address. */
    const isUsed = () =>
      addressParts.some(
        part =>
          !isBlank(valueOf(part)) &&
          (part !== 'Country' || comparable(valueOf(part)) !== comparable(config.defaultCountry)),
      );
    const canFill = (part: AddressPart) => !isFollowing() && layout.shows(part) && !isReadonly(part);

    const boxes = mayFollow.map(source =>
      kit.field(sameFlag(kind, source), 'check', source === 'REA' ? 'SameAsRegisterAddress' : 'SameAsLivingAddress', {
        key: null,
        onChange() {
          if (!flagOf(record[sameFlag(kind, source)])) return copyToFollowers({ [kind]: source });
          for (const other of mayFollow) if (other !== source) record[sameFlag(kind, other)] = false;
          copyToFollowers();
        },
      }),
    );

    return {
      kind,
      title: kit.text(caption),
      required: kit.isRequired(`${kind}Address`),
      groups: boxes.length ? [{ fields: boxes }] : [],
      isFollowing,
      isReadonly,
      canFill,
      lacks: (part: AddressPart) => layout.requires(part) && canFill(part) && isBlank(valueOf(part)) && isUsed(),

      /** What follows from the user's own change of a part. */
      onChange(part: AddressPart, former: unknown): void {
        if (part === 'Country' && isBlank(valueOf(part))) record[addressField(kind, part)] = config.defaultCountry;
        const level = places.findIndex(place => place === part);
        const within = places.slice(level + 1).map(place => addressField(kind, place));
        if (level >= 0 && comparable(valueOf(part)) !== comparable(former)) empty(record, within);
        copyToFollowers();
      },
    };
  }

  const blocks = kinds.filter(({ kind }) => kit.isVisible(`${kind}Address`)).map(blockOf);

  /** The parts as lines of the record's table, for the check of the columns that the configuration requires. */
  const fields = blocks.flatMap(block => [
    ...block.groups.flatMap(group => group.fields),
    ...addressParts.map((part): EditorField => ({
      name: addressField(block.kind, part),
      kind: 'text',
      label: `${layout.labelOf(part)} ${builtInText('In2')} ${block.title}`,
      visible: () => block.canFill(part),
    })),
  ]);

  function findGap(): string | undefined {
    for (const part of checkOrder) {
      const block = blocks.find(({ lacks }) => lacks(part));
      if (block) return `${kit.text(part, layout.labelOf(part))} ${builtInText('In2')} ${block.title}`;
    }
    return undefined;
  }

  return { record, layout, blocks, fields, findGap };
}

export type Addresses = ReturnType<typeof useAddresses>;
