// Asks strangers for their pictures without cookies, which a page cannot do. src/device/strangersPictures.ts calls it.
const start = new URL('strangersPicture/', location).href;

addEventListener('install', event => {
  // Else every request of the page waits until this script has woken up. Older browsers cannot be told.
  const others = { not: { urlPattern: 'strangersPicture/*' } };
  event.addRoutes?.({ condition: others, source: 'network' }).catch(() => undefined);
});

addEventListener('message', event => event.waitUntil(clients.claim()));

addEventListener('fetch', event => {
  const { url, destination } = event.request;
  if (destination !== 'image' || !url.startsWith(start)) return;
  // A page that came by https may show no others, and browsers then ask by https themselves.
  const address = decodeURIComponent(url.slice(start.length)).replace(/^http:/i, location.protocol);
  // Some servers answer with a page where nobody says that it is to be a picture.
  const headers = { Accept: 'image/*,*/*;q=0.8' };
  event.respondWith(fetch(address, { mode: 'no-cors', credentials: 'omit', headers }));
});
