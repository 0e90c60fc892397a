/*
 * Adds a boolean switch for framed pages that want the session in a posted form.
 */
import type { SwitchArea } from '../../switches';

declare module '../../switches' {
  interface Switches {
    postsIntoFrames: boolean;
  }
}

export default {
  title: 'Connected pages',
  switches: { postsIntoFrames: { says: 'pages in a frame want the session in a posted form' } },
} satisfies SwitchArea;
