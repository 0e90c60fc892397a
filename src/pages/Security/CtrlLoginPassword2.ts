import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue';
import { AppRoot } from '@/AppRoot';
import { RequestFailure, type Fields } from '@/core/office/backOffice';
import { showConnectionFailure } from '@/core/screens/connection';
import { showSystemMessage } from '@/core/screens/dialogs';
import { plainText } from '@/core/known/markup';
import type { StateName } from '@/core/screens/states';
import { findMenuAccess } from '@/core/known/menuAccess';
import { goto, gotoPreviousScreen } from '@/core/screens/navigation';
import { whileLoading } from '@/core/screens/overlays';
import { sessionEnded } from '@/core/session/secondPassword';
import { askSignOnToken, hasSignOnPage, showSignOnFailure, signOnAddress } from '@/core/session/signOnWindow';
import { flagOf, textOf } from '@/core/values/replies';
import { environmentUrl } from '@/core/known/company';
import { menuName } from '@/shell/menus/menuItem';
import { builtInText, resourceText } from '@/texts';
import { askGate, loadPinPolicy, type PinPolicy } from './recovery/pinOffice';

/** What the menu in front of the gate hands over; the screen behind it gets all of it. */
interface GateParams {
  stateTo?: StateName;
  menuCode?: string;
}

export function CtrlLoginPassword2(params: GateParams = {}) {
  const model = reactive({ mdPassword: '' });
  /** Set while the user recovers his PIN. */
  const recovery = shallowRef<PinPolicy | null>(null);
  const menu = computed(() => findMenuAccess(AppRoot.SecurityDetail?.MenuAccess, params.menuCode ?? ''));
  const MenuDescription = computed(
    () => (menu.value && plainText(menuName(menu.value, AppRoot.IsLocal))) || builtInText('Pin'),
  );
  const isRequirePIN = textOf(menu.value?.Password2Authenticate).toLowerCase() !== 'false';
  const isSSO = !!AppRoot.ClientDetail?.IsPinSSO;

  const leaving = new AbortController();
  onScopeDispose(() => {
    leaving.abort();
    model.mdPassword = '';
  });

  const open = () => (params.stateTo ? goto(params.stateTo, { params: { ...params } }) : gotoPreviousScreen());

  /** Shows the back office the PIN, or a token in its place. */
  function unlock(proof: Fields): Promise<void> {
    return whileLoading(async () => {
      try {
        await sessionEnded();
        const reply = await askGate('submit', proof);
        // The user it was asked for may have gone.
        if (leaving.signal.aborted) return;
        // Nothing has been said against the PIN.
        if (!reply) throw new RequestFailure('reply', 200);
        if (!flagOf(reply.IsSuccess) || !reply.Passkey) {
          void showSystemMessage(
            'E',
            reply.Message || resourceText('Invalidsecondarypassword'),
            resourceText('Result'),
          );
          return;
        }
        AppRoot.Passkey = reply.Passkey;
        model.mdPassword = '';
        if (flagOf(reply.IsForceChange) && !proof.token)
          await goto('goTabMenu.goChangePin', { params: { isForceChange: true } });
        else await open();
      } catch (failure) {
        if (!(failure instanceof RequestFailure)) throw failure;
        void showConnectionFailure(failure);
      }
    });
  }

  const isSigningOn = ref(false);

  /** Lets the company's sign-on page stand in for the PIN. */
  async function signOn(): Promise<void> {
    let token: string | null;
    isSigningOn.value = true;
    try {
      if (!hasSignOnPage()) throw new Error('No sign-on page');
      // A page that remembered its user would open the gate to whoever holds the phone.
      token = await askSignOnToken(signOnAddress(AppRoot.UserID, 'MB=1&pin=1'), leaving.signal, {
        remembersOnly: environmentUrl(),
      });
    } catch {
      // The button stays for another try.
      void showSignOnFailure();
      return;
    } finally {
      isSigningOn.value = false;
    }
    if (token) await unlock({ token });
    else if (!leaving.signal.aborted) await gotoPreviousScreen();
  }

  async function forgotPin(): Promise<void> {
    try {
      recovery.value = await whileLoading(loadPinPolicy());
      // The next PIN would be typed behind the one that he has tried.
      model.mdPassword = '';
    } catch (failure) {
      void showConnectionFailure(failure);
    }
  }

  if (!isRequirePIN) void open();
  else if (isSSO) void signOn();
  // Who forgot his PIN need not wait then.
  else void loadPinPolicy().catch(() => undefined);

  return {
    model,
    recovery,
    MenuDescription,
    isRequirePIN,
    isSSO,
    isSigningOn,
    submit: () => unlock({ PWD2: model.mdPassword }),
    signOn,
    forgotPin,
  };
}
