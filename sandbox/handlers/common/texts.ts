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
  'Handler/GetResourceKey.ashx': withoutSignIn(call => {
    const asked = new Set<string>(JSON.parse(call.field('ResourceKeyParam') || '[]'));
    return [...wordings].filter(([key]) => asked.has(key)).map(textItem);
  }),
} satisfies Handlers;
