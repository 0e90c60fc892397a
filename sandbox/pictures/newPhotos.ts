import type { Call } from '../call';

/** Photos that employees have given themselves, by image code; all others are drawn. */
export const newPhotos = (call: Call) => call.keep('newPhotos', () => new Map<string, Buffer>());

export function newPhoto(call: Call): Response | undefined {
  const isOwn = call.field('MYPROFILE').toLowerCase() === 'true';
  const photo = newPhotos(call).get(isOwn ? call.employee.imageCode : call.field('FileName').replace(/\.\w+$/, ''));
  return (
    photo &&
    new Response(new Uint8Array(photo), { headers: { 'Content-Type': 'image/jpeg', 'Cache-Control': 'no-store' } })
  );
}
