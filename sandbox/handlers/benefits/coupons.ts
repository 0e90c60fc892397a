/*
 * Serves the coupon page and draws a coupon's QR code as a PNG, except for the spent coupon, which
 * gets a 404.
 */
import { toBuffer } from 'qrcode';
import type { Handlers } from '../../handler';
import { couponPage, spentCoupon } from '../../page/couponPage';

export default {
  'TB/Coupon.aspx': couponPage,
  'TB/CouponImage.ashx': async call => {
    if (call.field('code') === spentCoupon) return new Response('Used up', { status: 404 });
    // Campaign A with code 7 is encoded as "A-7".
    const picture = await toBuffer(`${call.field('campaign')}-${call.field('code')}`, { margin: 2 });
    return new Response(new Uint8Array(picture), { headers: { 'Content-Type': 'image/png' } });
  },
} satisfies Handlers;
