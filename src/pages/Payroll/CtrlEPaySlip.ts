import { computed, shallowReactive } from 'vue';
import { AppRoot } from '@/AppRoot';
import { titleAsName } from '@/controls/downloadPassword/listedDocument';
import { downloadAction, downloadDocuments } from '@/controls/downloadPassword/protection';
import { environmentUrl } from '@/core/known/company';
import { post, RequestFailure } from '@/core/office/backOffice';
import { millisecondsNow } from '@/core/office/commonFields';
import { useLoad } from '@/core/office/loads';
import { choose, showSystemMessage } from '@/core/screens/dialogs';
import { listOf, textOf, type Present, type Sent } from '@/core/values/replies';
import { hasProp } from '@/core/values/values';
import { isWebAddress, readAddress } from '@/device/addresses';
import { builtInText, resourceText } from '@/texts';
import { payslipPath, usePayslipScreen, type Payment } from './payslips/screen';

const screenCode = 'EPY0000032';

interface EPayslipMonth {
  PayrollPeriodMonth: string;
  MonthName: string;
  EmployeeID: string;
  CompanyName: string;
  FullName: string;
}

interface LinkedFile {
  /** May begin with "~/"; its query says whether the file is protected. */
  DownloadURL: string;
  FileName: string;
}

interface EPayslipPaidDate extends LinkedFile {
  PaidDateFormat: string;
  TotalIncome: string;
  TotalDeduct: string;
  ListsCompensation: { CompensationClass: string; CompensationDesc: string; Amount: string }[];
}

interface EPayslipCompensationReply extends LinkedFile {
  NetAmount: string;
  ListsPaidDate: EPayslipPaidDate[];
}

interface Month extends Present<EPayslipMonth> {
  /** There once the month has been shown. */
  Data?: Present<EPayslipCompensationReply> & { payments: Payment[] };
}

function paymentOf(paid: Present<EPayslipPaidDate>): Payment {
  const ofClass = (kind: string) =>
    listOf(paid.ListsCompensation)
      .filter(line => line.CompensationClass === kind)
      .map(line => ({ text: textOf(line.CompensationDesc), amount: textOf(line.Amount) }));
  return {
    title: textOf(paid.PaidDateFormat),
    Income: ofClass('ER'),
    totalIncome: textOf(paid.TotalIncome),
    Deduct: ofClass('OD'),
    totalDeduct: textOf(paid.TotalDeduct),
  };
}

async function fetchPaySlipCompensation(month: Month, signal: AbortSignal): Promise<void> {
  if (month.Data) return;
  const fields = {
    Date: millisecondsNow(),
    Mode: 'GetCompensation',
    Period: month.PayrollPeriodMonth,
    EmployeeID: month.EmployeeID,
    menucode: screenCode,
    Passkey: AppRoot.Passkey,
  };
  const reply = await post<Sent<EPayslipCompensationReply>>(payslipPath, fields, { signal });
  if (!reply || !hasProp(reply)) throw new RequestFailure('reply');
  month.Data = { ...reply, payments: listOf(reply.ListsPaidDate).map(paymentOf) };
}

/** The file of one of the month's paid dates, where those have their own; else the month's. */
async function choosePayDocument(month: NonNullable<Month['Data']>): Promise<Present<LinkedFile> | undefined> {
  const paidDates = listOf(month.ListsPaidDate);
  if (!paidDates.some(paid => paid.DownloadURL)) return month;
  const choices = paidDates.map((paid, index) => ({
    value: String(index),
    text: textOf(paid.PaidDateFormat),
    disabled: !paid.DownloadURL,
  }));
  return paidDates[Number(await choose(choices, { title: builtInText('Download') }))];
}

export function CtrlEPaySlip() {
  const screen = usePayslipScreen<{ ListsPayslip: EPayslipMonth[] }, Month>(
    screenCode,
    { menucode: screenCode },
    reply => listOf(reply.ListsPayslip).map(month => shallowReactive({ ...month, Data: undefined })),
  );
  const { slides, active, empCode, accEmpID, CurrentEPayslipInfo: month } = screen;

  const content = useLoad(
    () => (month.value ? [empCode.value, active.value] : null),
    (_, signal) => fetchPaySlipCompensation(month.value!, signal),
  );

  async function downloadDocument(): Promise<void> {
    const file = month.value?.Data && (await choosePayDocument(month.value.Data));
    if (!file?.DownloadURL) return;
    const link = readAddress(file.DownloadURL.replace('~/', environmentUrl), environmentUrl());
    if (!link || !isWebAddress(link.href))
      return void showSystemMessage('E', resourceText('Downloaderror'), builtInText('Result'));
    const UsePIN = [...link.searchParams].find(([name]) => name.toUpperCase() === 'UP')?.[1];
    await downloadDocuments({ UsePIN, owner: accEmpID.value }, [
      { address: link.href, name: titleAsName(file.FileName) },
    ]);
  }

  return {
    ...screen,
    content,
    /** The latest month first, which is the last slide. */
    ddlSourceGroup: computed(() =>
      slides.value.map(({ MonthName }, index) => ({ value: String(index), text: textOf(MonthName) })).reverse(),
    ),
    hasDownloadURL: computed(() => {
      const data = month.value?.Data;
      return [data, ...listOf(data?.ListsPaidDate)].some(file => file?.DownloadURL);
    }),
    download: downloadAction(downloadDocument),
  };
}
