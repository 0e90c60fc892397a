/*
 * Builds the page of a campaign's coupons as one HTML string, with a script that talks to the
 * surrounding app by messages. The server side picks campaign and language from the call and draws
 * each coupon as a QR code. In the browser, a coupon's own button sends its picture at once, while
 * the last button first asks for permission and sends the addresses only when that is granted. The
 * app's answer ends up in the output line.
 */
import { toDataURL } from 'qrcode';
import type { Call } from '../call';
import { scenes } from '../pictures/scenes';

// prettier-ignore
const campaigns = {
  COFFEE: { picture: scenes.coffee, title: ['Coffee at half price', 'กาแฟครึ่งราคา'] },
  BOAT: { picture: scenes.party, title: ['Two boat tickets for the price of one', 'ตั๋วเรือซื้อหนึ่งแถมหนึ่ง'] },
} satisfies Record<string, { picture: string; title: [string, string] }>;

/** Everybody has three coupons of a campaign. This one is spent, and its picture no longer handed out. */
export const spentCoupon = '4172';
/**
 * The spent one stays in the list, so saving all asks for it too and can report it as not saved
 * beside two that are.
 */
const barcodes = ['4171', spentCoupon, '4173'];

const style = `
body { display: grid; gap: 12px; margin: 16px; color: #1d2433; font: 16px/1.5 system-ui, 'Noto Sans Thai', sans-serif; }
svg { width: 100%; height: 130px; border-radius: 16px; }
h1, p { margin: 0; }
h1 { font-size: 22px; line-height: 1.3; }
p, small { color: #5d6679; }
section { display: flex; align-items: center; gap: 12px; padding: 6px 12px 6px 6px; border: 1px dashed #c9a892; border-radius: 14px; }
section div { display: grid; flex: 1; }
.spent img { opacity: .2; }
button { min-height: 44px; padding: 0 16px; border: 0; border-radius: 12px; background: #fdf1ea; color: #b4471b; font: inherit; font-weight: 600; }
output { position: sticky; bottom: 12px; padding: 12px 16px; border-radius: 12px; background: #1d2433; color: #fff; }
output:empty { visibility: hidden; }`;

/** One coupon goes to the app as a picture's data; all of them go as addresses, once the app may save pictures. */
export async function couponPage(call: Call): Promise<string> {
  const say = (international: string, local: string) => (call.session.isLocal ? local : international);
  // Anything but BOAT counts as COFFEE, so the lookup below cannot miss and the text of the
  // request itself never enters the markup.
  const CampaignCode = call.field('campaign') === 'BOAT' ? 'BOAT' : 'COFFEE';
  const { picture, title } = campaigns[CampaignCode];
  const addresses = barcodes.map(Barcode => ({
    CampaignCode,
    Barcode,
    URL: call.url(`TB/CouponImage.ashx?campaign=${CampaignCode}&code=${Barcode}`),
  }));
  // Drawing is asynchronous, so this is a list of promises. Promise.all below keeps the order of
  // the barcodes, whichever is ready first.
  const coupons = barcodes.map(async barcode => {
    const name = `${CampaignCode}-${barcode}`;
    const isSpent = barcode === spentCoupon;
    // The button must remain a direct child of the section, as the script finds the picture
    // through its parent.
    return `<section class="${isSpent ? 'spent' : ''}">
  <img src="${await toDataURL(name, { margin: 2 })}" width="68" height="68" alt="">
  <div><b>${name}</b><small>${isSpent ? say('Used', 'ใช้แล้ว') : say('Good this month', 'ใช้ได้ภายในเดือนนี้')}</small></div>
  ${isSpent ? '' : `<button data-name="${name}.png">${say('Save', 'บันทึก')}</button>`}
</section>`;
  });
  const words = {
    unanswered: say('Only a phone can save coupons.', 'บันทึกคูปองได้บนโทรศัพท์เท่านั้น'),
    refused: say('The app may not save to your photos.', 'แอปไม่ได้รับอนุญาตให้บันทึกรูปภาพ'),
    saved: say('Saved: ', 'บันทึกแล้ว: '),
    failed: say('Not saved: ', 'ไม่ได้บันทึก: '),
  };
  // The script tells the buttons apart by data-name, so the last one must have none. A message
  // starts a timer of 1.5 seconds and an answer stops it; outside the app the page therefore says
  // that only a phone can save.
  return `<!doctype html>
<html lang="${say('en', 'th')}">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${say(...title)}</title>
<style>${style}</style>
${picture.replace('<svg ', '<svg preserveAspectRatio="xMidYMid slice" ')}
<h1>${say(...title)}</h1>
<p>${say('Show a coupon at the till, from here or from your photos.', 'แสดงคูปองที่จุดชำระเงิน จากหน้านี้หรือจากคลังรูปภาพ')}</p>
${(await Promise.all(coupons)).join('\n')}
<button>${say('Keep all in my photos', 'เก็บทั้งหมดในคลังรูปภาพ')}</button>
<output></output>
<script>
  const words = ${JSON.stringify(words)};
  const tell = text => (document.querySelector('output').textContent = text);
  let waiting;
  function send(message) {
    clearTimeout(waiting);
    waiting = setTimeout(() => tell(words.unanswered), 1500);
    parent.postMessage(message, '*');
  }
  for (const button of document.querySelectorAll('button')) {
    const { name } = button.dataset;
    button.onclick = () =>
      send(name ? [{ FileName: name, Data: button.parentElement.querySelector('img').src }] : { type: 'couponPermission' });
  }
  onmessage = ({ data: { type, data } }) => {
    clearTimeout(waiting);
    if (type === 'couponPermission') return data ? send(${JSON.stringify(addresses)}) : tell(words.refused);
    if (type === 'couponError') return tell(data.message ?? data);
    tell(data.map(coupon => words[coupon.isSuccess ? 'saved' : 'failed'] + (coupon.FileName ?? coupon.Barcode)).join(' · '));
  };
</script>
</html>`;
}
