/*
 * Finds a bundled SVG drawing for a wish template from the words of its style class.
 */
import balloon from '@tabler/icons/outline/balloon.svg?raw';
import cake from '@tabler/icons/outline/cake.svg?raw';
import confetti from '@tabler/icons/outline/confetti.svg?raw';
import flower from '@tabler/icons/outline/flower.svg?raw';
import gift from '@tabler/icons/outline/gift.svg?raw';
import heart from '@tabler/icons/outline/heart.svg?raw';
import smile from '@tabler/icons/outline/mood-smile.svg?raw';
import star from '@tabler/icons/outline/star.svg?raw';
import type { BlessingTemplate } from './birthdays';

/**
 * The key is the word looked for, so "party" is a second name for the confetti drawing.
 */
const icons = new Map(Object.entries({ balloon, cake, confetti, party: confetti, flower, gift, heart, smile, star }));

/** `IconName` is a style class such as "icon-cake": the first word of it that is known counts. */
export function iconOf({ IsIcon, IconName }: BlessingTemplate): string | undefined {
  // Anything but letters separates words: "fa fa-Heart2" gives "fa", "fa", "heart" and an empty
  // word, and the heart is found. A template that is no icon has no words and gets undefined.
  const words = IsIcon ? IconName.toLowerCase().split(/[^a-z]+/) : [];
  return words.map(word => icons.get(word)).find(Boolean);
}
