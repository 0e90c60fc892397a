/*
 * Adds a boolean switch that lets the cookie outweigh any session id sent along.
 */
import type { SwitchArea } from '../../switches';

declare module '../../switches' {
  interface Switches {
    goesByCookie: boolean;
  }
}

export default {
  title: 'The session',
  switches: { goesByCookie: { says: 'the cookie tells the session, whatever id comes with it' } },
} satisfies SwitchArea;
