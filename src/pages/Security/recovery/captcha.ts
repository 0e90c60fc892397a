import { reactive } from 'vue';
import { post } from '@/core/office/backOffice';
import { environmentUrl } from '@/core/known/company';
import { hasFSSID } from '@/core/office/sessionId';
import { flagOf, type Sent } from '@/core/values/replies';

/** A picture of characters that a person reads and types. The back office keeps one code per session: the newest. */
export function useCaptcha() {
  let latest = 0;
  let settled: Promise<void> | undefined;

  /** A failure leaves picture and text as they are. `session`: once it is settled, this and all later codes are kept in it. */
  async function refresh(session = settled): Promise<void> {
    const asked = ++latest;
    settled = session;
    captcha.isLoading = true;
    await session;
    const fields = { mode: 'MB', refreshCaptcha: true, random: Math.random() };
    const reply = await post<Sent<{ IsSuccess: boolean }>>('SECUR/Authenticate.aspx', fields).catch(() => null);
    if (asked !== latest) return;
    captcha.isLoading = false;
    if (!flagOf(reply?.IsSuccess)) return;
    captcha.picture = hasFSSID(`${environmentUrl()}Handler/Captcha.ashx?query=${Math.random()}`);
    captcha.text = '';
  }

  const captcha = reactive({ text: '', picture: '', isLoading: true, refresh });
  return captcha;
}

export type Captcha = ReturnType<typeof useCaptcha>;
