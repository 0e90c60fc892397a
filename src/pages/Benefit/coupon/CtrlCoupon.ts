import { AppRoot } from '@/AppRoot';
import { savedFiles, saveFile } from '@/core/files/files';
import { environmentUrl, officePath } from '@/core/known/company';
import { linkAddress } from '@/core/known/markup';
import { sessionId, withoutSessionIds } from '@/core/office/sessionId';
import { checkPermission, permissionText } from '@/core/screens/permissions';
import type { StateParams } from '@/core/screens/states';
import '@/core/session/sessionSettings';
import { textOf } from '@/core/values/replies';
import { fromBase64 } from '@/device/base64';
import { isPhone, platform } from '@/device/platform';
import { menuTitle } from '@/requests/menuRights';

/** A coupon comes as a picture's data with a name, or as its address. */
type Coupon = Partial<Record<'Data' | 'FileName' | 'URL' | 'CampaignCode' | 'Barcode', unknown>>;

interface CouponAnswer {
  type: 'couponPermission' | 'couponDownload' | 'couponError';
  data: unknown;
}

const quietTime = 1000;

/** Where the frame goes. With a `SID` it is posted there, so that no address holds the session. */
function openingOf(path: string): { address: string; SID?: string } {
  const random = Date.now() + Math.floor(Math.random() * 1_000_000);
  const entrance = `${environmentUrl()}Integration/Initial.aspx`;
  const page = (rest: string) => encodeURIComponent(`../${path}&sub=1${rest}`);
  const version = `&AppVersion=${AppRoot.VersionPublish}`;
  const SID = sessionId();
  return AppRoot.isIframeWithForm
    ? { address: `${entrance}?RURL=${page(`${version}&random=${random}`)}&sub=1&random=${random}`, SID }
    : {
        address: `${entrance}?SID=${encodeURIComponent(SID)}&RURL=${page((SID && `&fssid=${SID}`) + version)}&random=${random}`,
      };
}

function pictureOf(data: unknown): Blob {
  if (!data || typeof data !== 'string') throw new Error('The coupon has no picture');
  return new Blob([fromBase64(data.replace(/^data:[^,]*,/, ''))]);
}

async function save(coupon: Coupon, isData: boolean) {
  const { Data, FileName, URL, CampaignCode, Barcode } = coupon;
  try {
    if (isData) await saveFile(pictureOf(Data), textOf(FileName));
    else await saveFile(textOf(URL), `${textOf(CampaignCode)}${textOf(Barcode)}.jpg`);
    return { ...coupon, isSuccess: true };
  } catch {
    return { ...coupon, isSuccess: false };
  }
}

/** The back office's coupon page, for which the app saves pictures to the gallery. */
export function CtrlCoupon({ params }: StateParams) {
  // An announcement may have named it, whose writer has no commands to give in the user's name.
  const path = officePath(linkAddress(withoutSessionIds(textOf(params?.url))));
  const permission = platform() === 'ios' ? 'photos' : 'storage';
  let quietUntil = 0;

  /** What to say to a message of the page; nothing to one that is not meant for the app, or comes too soon. */
  async function answer(message: unknown): Promise<CouponAnswer | undefined> {
    const isQuestion = (message as { type?: unknown } | null)?.type === 'couponPermission';
    const coupons: Coupon[] = Array.isArray(message) ? message.map(item => Object(item)) : [];
    if (!isPhone() || !(isQuestion || coupons.length) || Date.now() < quietUntil) return undefined;
    quietUntil = Date.now() + quietTime;
    const isGranted = await checkPermission(permission);
    if (isQuestion) {
      quietUntil = 0;
      return { type: 'couponPermission', data: isGranted };
    }
    if (!isGranted) return { type: 'couponError', data: permissionText(permission) };
    try {
      await savedFiles();
    } catch (failure) {
      // Older iPhones cannot post an error as it is.
      const { code, message } = Object(failure);
      return { type: 'couponError', data: { code, message } };
    }
    const saved = [];
    for (const coupon of coupons) saved.push(await save(coupon, !!coupons[0]!.Data));
    return { type: 'couponDownload', data: saved };
  }

  return { title: menuTitle('TBSPCP0001'), opening: path ? openingOf(path) : null, answer };
}
