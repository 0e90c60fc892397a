import { isPhone } from '@/device/platform';
import { wording } from '@/texts/wording';
import { showSystemMessage } from '../screens/dialogs';

/**
 * Whether the phone would refuse to reach a back office because everybody on the way could listen. It does so in an
 * installed app, whose own page does not come by plain http, either.
 */
export const isUnsafeAddress = (address: string) =>
  isPhone() && location.protocol !== 'http:' && /^\s*http:/i.test(address);

export const askSafeAddress = () =>
  showSystemMessage(
    'E',
    wording({
      en: 'The address must begin with https://. Please ask your company for the right one.',
      th: 'ที่อยู่ต้องขึ้นต้นด้วย https:// กรุณาสอบถามที่อยู่ที่ถูกต้องจากบริษัทของคุณ',
      ms: 'Alamat mesti bermula dengan https://. Sila tanya syarikat anda alamat yang betul.',
      my: 'လိပ်စာသည် https:// ဖြင့် စရပါမည်။ မှန်ကန်သောလိပ်စာကို သင့်ကုမ္ပဏီတွင် မေးမြန်းပါ။',
    }),
  );
