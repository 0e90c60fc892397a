/*
 * Backs the preference screen: language, role and the passcode switch. The two choices open a list
 * and hand the answer to the session code, and a dismissed list changes nothing. The switch weighs
 * two sources, the personal settings held in AppRoot and the owner's name in storage, because
 * either may say that the passcode is another person's.
 */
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
import { wording } from '@/texts/wording';

const ownerHasGone = () =>
  wording({
    en: 'If that person no longer uses this phone, sign out, tap Back, and register the phone again.',
    th: 'หากบุคคลนั้นไม่ได้ใช้โทรศัพท์เครื่องนี้แล้ว ให้ออกจากระบบ แตะ "กลับ" แล้วลงทะเบียนโทรศัพท์ใหม่',
    ms: 'Jika orang itu tidak lagi menggunakan telefon ini, log keluar, ketik Kembali, dan daftarkan telefon sekali lagi.',
    my: 'ထိုသူသည် ဤဖုန်းကို မသုံးတော့ပါက အကောင့်မှထွက်ပြီး နောက်သို့ကို နှိပ်ကာ ဖုန်းကို စာရင်းပြန်သွင်းပါ။',
  });

export function CtrlPreference() {
  const dataLanguage = computed(companyLanguages);
  const dataRole = computed((): Choice[] =>
    AppRoot.Roles.map(role => ({ value: role.RoleID, text: localText(role, 'Description') })),
  );

  /** The passcode on this phone belongs to somebody else. */
  const isNotMainUser = computed(() => !!AppRoot.Personalize.UserID && AppRoot.Personalize.UserID !== AppRoot.UserID);
  // Settings of 'somchai' with usePasscode true still read as off for 'employee'.
  const usePasscode = computed(() => !isNotMainUser.value && !!AppRoot.Personalize.usePasscode);

  async function selectLanguage(): Promise<void> {
    const culture = await choose(dataLanguage.value, { title: resourceText('Language'), chosen: AppRoot.Lang });
    if (culture && !isLanguageSettled(culture)) await whileLoading(changeLanguage(culture));
  }

  async function selectRole(): Promise<void> {
    const role = await choose(dataRole.value, { title: resourceText('Role'), chosen: AppRoot.RoleID });
    // A refused change ends here, so the way back stays as it was under the role still in force.
    if (!role || !(await changeRole(role))) return;
    // Such a screen would bring the former role back.
    backStack.leaveOut(({ screenCode }) => !opensUnderRole(AppRoot.SecurityDetail?.MenuAccess, screenCode, role));
  }

  async function toggleUsePasscode(): Promise<void> {
    // An unreadable store counts as having no owner.
    const mainUser = await fnSQLExecute.get('MainUser').catch(() => null);
    // A stranger's stored name bars turning the passcode on, but not turning one's own off. With
    // 'somchai' stored and the user's own passcode on, the last branch runs and deletes
    // Personalize alone, leaving somchai's name.
    const isOthers = !!mainUser && mainUser !== AppRoot.UserID;
    if (isNotMainUser.value || (isOthers && !usePasscode.value)) {
      await alert(`${resourceText('PasscodeWarningAlreadyUsed')}\n\n${ownerHasGone()}`, {
        title: resourceText('Error'),
        buttons: [builtInText('OK')],
      });
    } else if (!usePasscode.value) {
      await goto('goForgotPasscode', { params: { modeNew: true } });
    } else {
      // The stored choice goes first: left behind, it would turn the passcode on again at the next start.
      const forgotten = isOthers ? fnSQLExecute.del('Personalize') : fnSQLExecute.del('MainUser', 'Personalize');
      // AppRoot is emptied only after the deletion succeeds; if it fails, the switch stays on, in
      // step with what is stored.
      await forgotten.then(
        () => (AppRoot.Personalize = {}),
        () => void showSystemMessage('E', resourceText('PleaseTryAgain')),
      );
    }
  }

  return { dataLanguage, dataRole, usePasscode, selectLanguage, selectRole, toggleUsePasscode };
}
