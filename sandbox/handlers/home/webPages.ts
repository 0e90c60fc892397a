import { pdf } from '../../drawings';
import type { Handlers } from '../../handler';
import { webPage } from '../../page/webPage';

export default {
  /** The back-office page of every menu that has no screen in the app. */
  'Web/Page.aspx': webPage,
  'Files/Programme.pdf': () => {
    const programme = pdf('Lantern night', ['17:30  Buses leave the head office', '18:30  Dinner', '20:00  Lanterns']);
    return new Response(new Uint8Array(programme), { headers: { 'Content-Type': 'application/pdf' } });
  },
} satisfies Handlers;
