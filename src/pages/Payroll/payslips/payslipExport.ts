import { onScopeDispose, ref, type Ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import {
  downloadAction,
  downloadDocuments,
  isProtected,
  type EncryptionChoice,
  type GuardedDocument,
} from '@/controls/downloadPassword/protection';
import { fileRenderAddress, getStaticReport } from '@/controls/downloadPassword/staticReport';
import { deployment } from '@/core/known/deployment';
import { environmentUrl } from '@/core/known/company';
import { showDownloadError } from '@/core/files/files';
import { RequestFailure } from '@/core/office/backOffice';
import { showSystemMessage } from '@/core/screens/dialogs';
import { whileLoading } from '@/core/screens/overlays';
import { listOf, textOf } from '@/core/values/replies';
import { resourceText } from '@/texts';
import type { Payslip } from './payslipList';

/** What the download sheet asks about a payslip. */
interface DownloadChoices {
  payslip: Payslip;
  languages: { value: string; text: string }[];
  selectedLanguage: string;
  /** Missing where there is no choice. */
  encryption?: EncryptionChoice;
}

const hasSheet = () => !!deployment.payslipPopupClientCode && AppRoot.CompanyCode === deployment.payslipPopupClientCode;

/** A payslip as a PDF. `UsePIN` is the latest word on whether the company's payslips are protected. */
export function usePayslipExport(screenCode: string, owner: Readonly<Ref<string>>, UsePIN: Ref<unknown>) {
  const popupPayslip = ref<DownloadChoices>();
  const isSheetOpen = ref(false);
  const leaving = new AbortController();
  onScopeDispose(() => leaving.abort());

  async function askReport(payslip: Payslip, SelectedLanguage: string) {
    const fields = {
      SubType: 'Payslip',
      MenuCode: screenCode,
      EmployeeID: payslip.HR01_EmployeeID,
      CalendarCode: payslip.PY01_PayrollCalendarCode,
      Period: payslip.PY03_PayrollPeriod,
      PaidDate: payslip.paidDay,
      Query: '',
      SelectedLanguage,
    };
    try {
      const report = await whileLoading(getStaticReport(fields, leaving.signal));
      if (listOf(report.Items).length) return report;
      void showSystemMessage('E', resourceText('MBError'), resourceText('Result'));
    } catch (failure) {
      if (!(failure instanceof RequestFailure)) throw failure;
      if (failure.kind !== 'aborted') await showDownloadError(failure, environmentUrl());
    }
    return null;
  }

  /** The company with the sheet is never asked a second time: without a choice there, the file comes as it is kept. */
  function answerOf(encryption?: EncryptionChoice): Pick<GuardedDocument, 'owner' | 'choice'> {
    const isUnasked = hasSheet() && AppRoot.isNotEncrypt && !encryption;
    return isUnasked ? { owner: AppRoot.EmployeeID, choice: '1' } : { owner: owner.value, choice: encryption };
  }

  async function ExportFile({ payslip, selectedLanguage, encryption }: DownloadChoices): Promise<void> {
    const report = await askReport(payslip, selectedLanguage);
    if (!report) return;
    UsePIN.value = report.UsePIN;
    const files = listOf(report.Items).map(item => ({
      address: fileRenderAddress(report, item, { RFC: report.ReferCode, TKP: report.TokenParam }),
      name: textOf(item.Extra1),
    }));
    await downloadDocuments({ UsePIN: report.UsePIN, PIN: report.PIN, ...answerOf(encryption) }, files);
  }

  async function validateDownloadPopup(payslip: Payslip): Promise<void> {
    if (!hasSheet()) return ExportFile({ payslip, languages: [], selectedLanguage: '' });
    const languages = payslip.ChoiceLanguage;
    const choices: DownloadChoices = {
      payslip,
      languages: languages.map(one => ({ value: one.LanguageCode, text: one.Description })),
      selectedLanguage: languages.findLast(one => one.isDefault)?.LanguageCode ?? '',
      encryption: AppRoot.isNotEncrypt && isProtected(UsePIN.value) ? '1' : undefined,
    };
    if (languages.length < 2 && !choices.encryption) return ExportFile(choices);
    popupPayslip.value = choices;
    isSheetOpen.value = true;
  }

  async function popupSubmit(): Promise<void> {
    if (!isSheetOpen.value) return;
    isSheetOpen.value = false;
    await ExportFile(popupPayslip.value!);
  }

  return { popupPayslip, isSheetOpen, popupSubmit, exportPayslip: downloadAction(validateDownloadPopup) };
}
