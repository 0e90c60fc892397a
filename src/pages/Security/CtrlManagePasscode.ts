import { AppRoot } from '@/AppRoot';
import { askPasscode, PasscodeRefusal } from '@/controls/passcode/askPasscode';
import { post, type Fields } from '@/core/office/backOffice';
import { showConnectionFailure } from '@/core/screens/connection';
import { deviceId } from '@/core/known/deviceIdentity';
import { current, gotoPreviousScreen } from '@/core/screens/navigation';
import { outcomeOf, type ResultEnvelope } from '@/core/values/outcome';
import { whileLoading } from '@/core/screens/overlays';
import { fnSQLExecute } from '@/core/known/settings';
import { showOutcome } from '@/core/screens/dialogs';
import { flagOf } from '@/core/values/replies';
import { lostChangeText, showCommandFailure } from '@/core/screens/commandFailure';
import { builtInText, resourceText, type TextKey } from '@/texts';

export interface ManagePasscodeParams {
  /** Create, change with the passcode in use, or replace a forgotten one. */
  flag?: 'CR' | 'CH' | 'FG';
  /** Whose passcode; by default the signed-in user's. */
  userID?: string;
  /** Leaves the screen at the end; by default it goes back. */
  pageGoto?(): unknown;
}

type Pad = 'current' | 'create' | 'confirm';

/** Shows one pad after the other. The passcodes typed live no longer than that. */
export async function CtrlManagePasscode({
  flag = 'CR',
  userID = AppRoot.UserID,
  pageGoto = gotoPreviousScreen,
}: ManagePasscodeParams = {}): Promise<void> {
  const visit = current.value;
  const isChange = flag === 'CH';
  let CurrentPasscode = '';
  let chosen = '';

  async function ask(mode: 'VLD' | 'Udp', fields: Fields): Promise<ResultEnvelope> {
    const record = { Flag: flag, UserID: userID, ...fields, UUID: await deviceId() };
    try {
      return (
        (await post<ResultEnvelope | null>(`PSECUR/Handler/PasscodeHandler.ashx?mode=${mode}`, record, {
          as: 'json',
        })) ?? {}
      );
    } catch (failure) {
      void (mode === 'Udp'
        ? showCommandFailure(failure, { ifLost: lostChangeText() })
        : showConnectionFailure(failure));
      // The pad stays: the same digits may do once the line is back.
      throw new PasscodeRefusal();
    }
  }

  /** From now on the sign-in screen offers the passcode to this user. */
  async function remember(): Promise<void> {
    const Personalize = { ...AppRoot.Personalize, UserID: userID, usePasscode: true };
    await fnSQLExecute.change({ Personalize, MainUser: userID, PasscodeDisabled: '0' }).catch(() => {
      throw new PasscodeRefusal(builtInText('PleaseTryAgain'));
    });
    AppRoot.Personalize = Personalize;
  }

  function openPad<T>(title: TextKey, prompt: string, check: (passcode: string) => Promise<T>): Promise<T | undefined> {
    const checked = (passcode: string) => whileLoading(check(passcode));
    return askPasscode({ title: builtInText(title), prompt, picture: 'none', leave: 'back', check: checked });
  }

  /** Each resolves with the pad that follows, or with null at the end. */
  const pads: Record<Pad, () => Promise<Pad | null>> = {
    async current() {
      const isRight = await openPad('CurrentPasscode', builtInText('PleaseEnterPasscode'), async Passcode => {
        const { Success, Messages } = await ask('VLD', { Passcode });
        if (!flagOf(Success))
          throw new PasscodeRefusal(Messages?.Description || resourceText('IncorrectPasscodePleaseTryAgain'));
        CurrentPasscode = Passcode;
        return true;
      });
      return isRight ? 'create' : null;
    },

    async create() {
      chosen = (await openPad('CreatePasscode', builtInText('PleaseEnterPasscode'), async passcode => passcode)) ?? '';
      if (chosen) return 'confirm';
      return isChange ? 'current' : null;
    },

    async confirm() {
      const reply = await openPad('ConfirmPasscode', builtInText('PleaseConfirmPasscode'), async Passcode => {
        if (Passcode !== chosen) throw new PasscodeRefusal(builtInText('PasscodeNotMatch'));
        const reply = await ask('Udp', { Passcode, ...(isChange && { CurrentPasscode }) });
        if (flagOf(reply.Success)) await remember();
        return reply;
      });
      if (flagOf(reply?.Success)) return null;
      if (reply) void showOutcome(outcomeOf({ ...reply, Success: false }));
      return 'create';
    },
  };

  // A pad also closes when another screen takes over.
  const isHere = () => current.value === visit;
  for (let pad: Pad | null = isChange ? 'current' : 'create'; pad && isHere();) pad = await pads[pad]();
  if (isHere()) await pageGoto();
}
