import { howToGetChromium, needChromium } from './chromium.mjs';
import { giveUp, readArguments, setUp } from './setUp.mjs';

/*
 *   npm run bench               the start, every screen, and what is left behind
 *   npm run bench -- start      one half of it; `screens` is the other
 *   npm run bench -- --budget   only the weight of the start, and no time
 */
setUp();
if (!needChromium()) giveUp(howToGetChromium);
const { plain, options } = readArguments();
const [part] = options.budget ? ['start'] : plain;
if (part && part !== 'start' && part !== 'screens') giveUp(`The bench has "start" and "screens", but no "${part}".`);

if (part !== 'screens') await import('./bench/start.mjs');
if (part !== 'start') await import('./bench/screens.mjs');
console.log();
