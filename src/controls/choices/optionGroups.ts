export interface OptionChip {
  Code: string;
  Name: string;
  IsActive?: boolean;
  /** False while the first group has the same choice. */
  IsEnable?: boolean;
  /** A screen may keep more with a chip. */
  [member: string]: unknown;
}

export interface OptionGroup {
  Code: string;
  Name: string;
  /** One chip at a time, or each on or off. */
  ControlType?: 'Select' | 'Checkbox';
  Selected?: string;
  Model: OptionChip[];
}

/** What the first group has chosen cannot be chosen in a later one; a group that loses its choice takes another. */
export function exclude(groups: readonly OptionGroup[]): void {
  const [{ Selected: taken } = {}, ...others] = groups;
  for (const group of others) {
    if (taken && group.Selected === taken) group.Selected = '';
    for (const chip of group.Model) chip.IsEnable = !taken || chip.Code !== taken;
    const lost = group.Model.find(chip => !chip.IsEnable && chip.IsActive);
    if (!lost) continue;
    lost.IsActive = false;
    const [first, second] = group.Model;
    const substitute = first!.IsEnable ? first : second;
    if (substitute) substitute.IsActive = true;
  }
}

export function select(group: OptionGroup, chosen: OptionChip): void {
  for (const chip of group.Model) chip.IsActive = chip === chosen;
  group.Selected = chosen.Code;
}
