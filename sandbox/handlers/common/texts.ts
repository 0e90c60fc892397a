import { cultures, wordings, type Wording } from '../../company/wording';
import { withoutSignIn, type Handlers } from '../../handler';

const textItem = ([key, wording]: [string, Wording]) => ({
  SC31_ResourceKey: key,
  Languages: Object.entries(wording).map(([language, text]) => ({
    SC31_CultureName: cultures[language as keyof Wording],
    SC31_Description: text,
  })),
});

export default {
  // Also those that nobody asks for: the app takes whatever the reply holds.
  'Handler/GetResourceKey.ashx': withoutSignIn(() => [...wordings].map(textItem)),
} satisfies Handlers;
