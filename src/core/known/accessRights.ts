import { builtInText, localText } from '@/texts';
import { findMenuAccess } from './menuAccess';

/** In the order of the access text: one character for each command, "1" grants it. */
const commands = [
  ['NEW', 'BtnNew'],
  ['EDT', 'BtnEdit'],
  ['DEL', 'BtnDelete'],
  ['VIEW', 'BtnView'],
  ['PRN', 'BtnPrint'],
  ['SUB', 'BtnSubmit'],
  ['APR', 'BtnApproved'],
  ['RST', 'BtnReset'],
  ['RQC', 'BtnReqCancel'],
  ['SVD', 'BtnSaveDraft'],
  ['REJ', 'BtnRejected'],
  ['SAPR', 'BtnSubmitApp'],
  ['CNL', 'BtnCancel'],
  ['RVK', 'BtnRevoke'],
] as const;

type Command = (typeof commands)[number][0];

/** What the user may do on a screen, with the captions of its buttons; a missing flag refuses. */
export type ModeAccessFlags = Partial<Record<Command, boolean> & Record<`${Command}Desc` | 'DELRQCDesc', string>>;

export function getAccessRight(modeAccess: string | null | undefined): ModeAccessFlags {
  const rights: ModeAccessFlags = {};
  commands.slice(0, modeAccess?.length ?? 0).forEach(([command, captionKey], position) => {
    rights[command] = modeAccess?.[position] === '1';
    rights[`${command}Desc`] = builtInText(captionKey);
    if (command === 'DEL') rights.DELRQCDesc = builtInText('BtnDeleteCancel');
  });
  return rights;
}

/** The short name of a menu in the user's language; empty when the user lacks the menu. */
export function getMenuDescription(...menu: Parameters<typeof findMenuAccess>): string {
  return localText(findMenuAccess(...menu), 'Abbreviate');
}
