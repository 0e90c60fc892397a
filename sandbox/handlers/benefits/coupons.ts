import type { Handlers } from '../../handler';
import { scenes } from '../../pictures/scenes';

/** The smallest picture there is: what it shows is the back office's affair. */
const picture = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==';

const page = (pictureAddress: string) => `<!doctype html>
<meta charset="utf-8" />
<meta name="viewport" content="width=device-width" />
<title>Coupons</title>
<style>
  body { display: grid; gap: 12px; margin: 16px; font: 16px system-ui, sans-serif; }
  svg { width: 100%; height: auto; border-radius: 16px; }
  h1, p { margin: 0; }
  h1 { font-size: 22px; }
  p, output { color: #556; }
  button { min-height: 48px; border: 0; border-radius: 12px; background: #e8f0fe; color: #1a5fd0; font: inherit; }
</style>
${scenes.coffee}
<h1>Coffee at half price</h1>
<p>Keep a coupon among your photos, and show it at the till.</p>
<button id="ask">Ask for the permission</button>
<button id="data">Save a coupon</button>
<button id="addresses">Download three coupons</button>
<output></output>
<script>
  const messages = {
    ask: { type: 'couponPermission' },
    data: [{ FileName: 'coffee.png', Data: '${picture}' }],
    addresses: ['1', 'used', '3'].map(Barcode => ({ CampaignCode: 'COFFEE', Barcode, URL: '${pictureAddress}?code=' + Barcode })),
  };
  for (const [id, message] of Object.entries(messages))
    document.getElementById(id).onclick = () => parent.postMessage(message, '*');
  onmessage = ({ data: { type, data } }) => {
    const said = Array.isArray(data) ? data.map(coupon => coupon.isSuccess).join(', ') : (data.message ?? data);
    document.querySelector('output').textContent = type + ': ' + said;
  };
</script>`;

export default {
  'TB/Coupon.aspx': call =>
    new Response(page(call.url('TB/CouponImage.ashx')), { headers: { 'Content-Type': 'text/html; charset=utf-8' } }),
  'TB/CouponImage.ashx': call =>
    call.field('code') === 'used'
      ? new Response('Used up', { status: 404 })
      : new Response(Buffer.from(picture, 'base64'), { headers: { 'Content-Type': 'image/png' } }),
} satisfies Handlers;
