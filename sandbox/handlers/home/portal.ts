/*
 * Answers two public addresses with small, complete HTML pages that need no style sheet or script
 * from elsewhere.
 */
import type { Handlers } from '../../handler';

/**
 * Each text after the title becomes a paragraph of its own. Title and texts go in unescaped, so a
 * "<" in them would be read as markup.
 */
const page = (
  title: string,
  ...texts: string[]
) => `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${title}</title>
<style>body{font:17px/1.6 system-ui;margin:24px;color:#1b1f29}h1{font-size:24px}</style><h1>${title}</h1>${texts.map(text => `<p>${text}</p>`).join('')}`;

/** The maker's public pages. */
export default {
  '/public/portal/': () => page('User guide', 'Everything the app can do, step by step.'),
  '/public/portal/ApplicationPrivacyPolicy.html': () =>
    page(
      'Privacy policy',
      'The app shows what your company keeps about you, and sends your requests there. It keeps only its own settings on this phone.',
      'It uses the camera, your position and your pictures only when you ask for something that needs them.',
    ),
} satisfies Handlers;
