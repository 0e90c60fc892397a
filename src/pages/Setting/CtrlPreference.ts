import { computed } from 'vue';
import { AppRoot } from '@/AppRoot';
import { alert, choose, showSystemMessage, type Choice } from '@/core/screens/dialogs';
import { changeLanguage, companyLanguages, isLanguageSettled } from '@/core/session/language';
import { backStack, goto } from '@/core/screens/navigation';
import { whileLoading } from '@/core/screens/overlays';
import { changeRole } from '@/core/session/session';
import { opensUnderRole } from '@/core/known/menuAccess';
import { fnSQLExecute } from '@/core/known/settings';
import { builtInText, localText, resourceText } from '@/texts';

export function CtrlPreference() {
  const dataLanguage = computed(companyLanguages);
  const dataRole = computed((): Choice[] =>
    AppRoot.Roles.map(role => ({ value: role.RoleID, text: localText(role, 'Description') })),
  );

  /** The passcode on this phone belongs to somebody else. */
  const isNotMainUser = computed(() => !!AppRoot.Personalize.UserID && AppRoot.Personalize.UserID !== AppRoot.UserID);
  const usePasscode = computed(() => !isNotMainUser.value && !!AppRoot.Personalize.usePasscode);

  async function selectLanguage(): Promise<void> {
    const culture = await choose(dataLanguage.value, { title: resourceText('Language'), chosen: AppRoot.Lang });
    if (culture && !isLanguageSettled(culture)) await whileLoading(changeLanguage(culture));
  }

  async function selectRole(): Promise<void> {
    const role = await choose(dataRole.value, { title: resourceText('Role'), chosen: AppRoot.RoleID });
    if (!role || !(await changeRole(role))) return;
    // Such a screen would bring the former role back.
    backStack.leaveOut(({ screenCode }) => !opensUnderRole(AppRoot.SecurityDetail?.MenuAccess, screenCode, role));
  }

  async function toggleUsePasscode(): Promise<void> {
    const mainUser = await fnSQLExecute.get('MainUser').catch(() => null);
    const isOthers = !!mainUser && mainUser !== AppRoot.UserID;
    if (isNotMainUser.value || (isOthers && !usePasscode.value)) {
      await alert(resourceText('PasscodeWarningAlreadyUsed'), {
        title: resourceText('Error'),
        buttons: [builtInText('OK')],
      });
    } else if (!usePasscode.value) {
      await goto('goForgotPasscode', { params: { modeNew: true } });
    } else {
      // The stored choice goes first: left behind, it would turn the passcode on again at the next start.
      const forgotten = isOthers ? fnSQLExecute.del('Personalize') : fnSQLExecute.del('MainUser', 'Personalize');
      await forgotten.then(
        () => (AppRoot.Personalize = {}),
        () => void showSystemMessage('E', resourceText('PleaseTryAgain')),
      );
    }
  }

  return { dataLanguage, dataRole, usePasscode, selectLanguage, selectRole, toggleUsePasscode };
}
