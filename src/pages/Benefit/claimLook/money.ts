import { shownNumber } from '@/controls/typing/numberEntry';
import { numberOf } from '@/core/values/replies';

/** An amount with two decimals and commas; "0.00" for none. */
export const moneyText = (amount: unknown) => shownNumber(numberOf(amount), true);
