/*
 * Runs a payslip screen that lists the months first and fetches a month's amounts only once its
 * slide is current. usePayslipScreen turns the reply into slides by way of epayslipList; the load
 * behind content, keyed by employee and active slide, lets fetchPaySlipCompensation fill in that
 * month's Data. The payments, hasDownloadURL and the download read from Data, so a month without
 * it offers no file.
 */
import { computed, shallowReactive } from 'vue';
import { AppRoot } from '@/AppRoot';
import { titleAsName } from '@/controls/downloadPassword/listedDocument';
import { downloadAction, downloadDocuments } from '@/controls/downloadPassword/protection';
import { environmentUrl } from '@/core/known/company';
import { post, RequestFailure } from '@/core/office/backOffice';
import { millisecondsNow } from '@/core/office/commonFields';
import { useLoad } from '@/core/office/loads';
import { choose, showSystemMessage } from '@/core/screens/dialogs';
import { list, shape, textOf, type Read } from '@/core/values/replies';
import { hasProp } from '@/core/values/values';
import { isWebAddress, readAddress } from '@/device/addresses';
import { builtInText, resourceText } from '@/texts';
import { payslipPath, usePayslipScreen, type Payment } from './payslips/screen';

const screenCode = 'EPY0000032';

const epayslipMonth = shape({
  PayrollPeriodMonth: textOf,
  MonthName: textOf,
  EmployeeID: textOf,
  CompanyName: textOf,
  FullName: textOf,
});
const epayslipList = shape({ ListsPayslip: list(epayslipMonth) });

const linkedFile = {
  /** May begin with "~/"; its query says whether the file is protected. */
  DownloadURL: textOf,
  FileName: textOf,
};
type LinkedFile = Record<keyof typeof linkedFile, string>;

const paidDate = shape({
  ...linkedFile,
  PaidDateFormat: textOf,
  TotalIncome: textOf,
  TotalDeduct: textOf,
  ListsCompensation: list(shape({ CompensationClass: textOf, CompensationDesc: textOf, Amount: textOf })),
});

const epayslipCompensation = shape({ ...linkedFile, NetAmount: textOf, ListsPaidDate: list(paidDate) });

interface Month extends Read<typeof epayslipMonth> {
  /** There once the month has been shown. */
  Data?: Read<typeof epayslipCompensation> & { payments: Payment[] };
}

function paymentOf(paid: Read<typeof paidDate>): Payment {
  // Only lines of class ER and OD reach the payment; a line of another class is dropped here,
  // while both totals come ready-made from the reply.
  const ofClass = (kind: string) =>
    paid.ListsCompensation.filter(line => line.CompensationClass === kind).map(line => ({
      text: line.CompensationDesc,
      amount: line.Amount,
    }));
  return {
    title: paid.PaidDateFormat,
    Income: ofClass('ER'),
    totalIncome: paid.TotalIncome,
    Deduct: ofClass('OD'),
    totalDeduct: paid.TotalDeduct,
  };
}

async function fetchPaySlipCompensation(month: Month, signal: AbortSignal): Promise<void> {
  // Data is set only after a usable reply, so a month that failed can be asked for again, and one
  // that has Data costs no further call.
  if (month.Data) return;
  const fields = {
    Date: millisecondsNow(),
    Mode: 'GetCompensation',
    Period: month.PayrollPeriodMonth,
    EmployeeID: month.EmployeeID,
    menucode: screenCode,
    Passkey: AppRoot.Passkey,
  };
  const reply = await post<object | null>(payslipPath, fields, { signal });
  if (!reply || !hasProp(reply)) throw new RequestFailure('reply');
  const data = epayslipCompensation(reply);
  month.Data = { ...data, payments: data.ListsPaidDate.map(paymentOf) };
}

/** The file of one of the month's paid dates, where those have their own; else the month's. */
async function choosePayDocument(month: NonNullable<Month['Data']>): Promise<LinkedFile | undefined> {
  const paidDates = month.ListsPaidDate;
  if (!paidDates.some(paid => paid.DownloadURL)) return month;
  // The index travels as text and comes back through Number, so '1' picks paidDates[1]. Dates
  // without a file stay in the list, disabled, which keeps the indexes in step with paidDates.
  const choices = paidDates.map((paid, index) => ({
    value: String(index),
    text: paid.PaidDateFormat,
    disabled: !paid.DownloadURL,
  }));
  return paidDates[Number(await choose(choices, { title: builtInText('Download') }))];
}

export function CtrlEPaySlip() {
  // shallowReactive makes the later assignment of Data reach the computed values; a change deeper
  // inside Data would go unnoticed.
  const screen = usePayslipScreen(screenCode, { menucode: screenCode }, reply =>
    epayslipList(reply).ListsPayslip.map(month => shallowReactive<Month>({ ...month, Data: undefined })),
  );
  const { slides, active, empCode, accEmpID, CurrentEPayslipInfo: month } = screen;

  // Without a month the key is null; the month.value! below relies on the loader not being run
  // then.
  const content = useLoad(
    () => (month.value ? [empCode.value, active.value] : null),
    (_, signal) => fetchPaySlipCompensation(month.value!, signal),
  );

  async function downloadDocument(): Promise<void> {
    const file = month.value?.Data && (await choosePayDocument(month.value.Data));
    if (!file?.DownloadURL) return;
    // replace calls environmentUrl with the matched "~/" and puts its result in that place, for
    // the first match only.
    const link = readAddress(file.DownloadURL.replace('~/', environmentUrl), environmentUrl());
    if (!link || !isWebAddress(link.href))
      return void showSystemMessage('E', resourceText('Downloaderror'), builtInText('Result'));
    // searchParams.get minds upper and lower case, so the names are compared in capitals: up=1 and
    // UP=1 both give '1', and without such a name UsePIN is undefined.
    const UsePIN = [...link.searchParams].find(([name]) => name.toUpperCase() === 'UP')?.[1];
    await downloadDocuments({ UsePIN, owner: accEmpID.value }, [
      { address: link.href, name: titleAsName(file.FileName) },
    ]);
  }

  // The index is taken before reverse: slides January, February become February with '1' and
  // January with '0', and each value still points at its own slide.
  return {
    ...screen,
    content,
    /** The latest month first, which is the last slide. */
    ddlSourceGroup: computed(() =>
      slides.value.map(({ MonthName }, index) => ({ value: String(index), text: MonthName })).reverse(),
    ),
    hasDownloadURL: computed(() => {
      const data = month.value?.Data;
      return [data, ...(data?.ListsPaidDate ?? [])].some(file => file?.DownloadURL);
    }),
    download: downloadAction(downloadDocument),
  };
}
