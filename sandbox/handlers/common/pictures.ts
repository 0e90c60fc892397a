/*
 * Serves the logos, portraits, sign-in background and captcha as SVG or as data within a reply.
 * Portraits are drawn from the employee found by image code, with a silhouette for an unknown one,
 * unless a new photo takes their place. The data route reads an address as its instruction and
 * draws the picture itself instead of fetching it.
 */
import { byMode, withoutSignIn, type Call, type Handlers } from '../../handler';
import { avatar, silhouette } from '../../pictures/avatar';
import { signInBackground } from '../../pictures/background';
import { captcha } from '../../pictures/captcha';
import { emblem, logo } from '../../pictures/logo';
import { newPhoto } from '../../pictures/newPhotos';

const drawing = (svg: string) =>
  new Response(svg, { headers: { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'private, max-age=3600' } });

function portrait(call: Call, imageCode: string): string {
  // Image codes may arrive as file names, so a final extension is cut off: E12.jpg looks for E12.
  const employee = call.company.employees.find(employee => employee.imageCode === imageCode.replace(/\.\w+$/, ''));
  return employee ? avatar(employee) : silhouette;
}

function employeePicture(call: Call): string {
  return portrait(
    call,
    call.field('MYPROFILE').toLowerCase() === 'true' ? call.employee.imageCode : call.field('FileName'),
  );
}

/** Any of the back office's pictures by its address. */
function pictureAt(call: Call, address: string): string {
  // The request's own URL is the base that lets a relative address parse. Just the path and the
  // query are read from the result.
  const { pathname, searchParams } = new URL(address, call.request.url);
  if (!/EmpImageHandler/i.test(pathname)) return logo;
  return searchParams.has('MYPROFILE')
    ? portrait(call, call.employee.imageCode)
    : portrait(call, searchParams.get('FileName') ?? '');
}

const dataUrl = (svg: string) => `data:image/svg+xml;base64,${Buffer.from(svg).toString('base64')}`;

/** The address is fetched as by a stranger, who has no cookie: only a session that it names counts. */
function pictureAsData(call: Call) {
  const { pathname, searchParams } = new URL(call.field('Path'), call.request.url);
  if (/Captcha\.ashx$/i.test(pathname)) {
    // The captcha belongs to the session named by fssid, not to that of this call. An unknown
    // session or one without a captcha gives a drawing of empty text, not an error.
    const session = call.office.sessions.find(searchParams.get('fssid') ?? '');
    return dataUrl(captcha(String(session?.notes.captcha ?? '')));
  }
  // The mode is open to callers who are not signed in, so the user has to be checked here, before
  // pictureAt reaches for the employee.
  return call.session.user ? dataUrl(pictureAt(call, call.field('Path'))) : new Response('', { status: 401 });
}

export default {
  'Handler/GetCompanyLogo.ashx': withoutSignIn(() => drawing(logo)),
  'Handler/CompImageHandler.ashx': withoutSignIn(() => drawing(logo)),
  'Handler/EmpImageHandler.ashx': call => newPhoto(call) ?? drawing(employeePicture(call)),

  /** Other families add their own modes, such as "timeclock". */
  'Handler/ImageHandler.ashx': byMode({ '': withoutSignIn(pictureAsData) }),

  'K5/SysHandler/MobileUtility.ashx': byMode({
    GetBackgroundLogin: withoutSignIn(call => ({
      base64: call.keep('signInBackground', signInBackground).toString('base64'),
      lastModify: call.company.clientDetail.MobileBackgroundLogin.BackgroundLastModify,
    })),
  }),

  '/sandbox/emblem.svg': () => drawing(emblem),
} satisfies Handlers;
