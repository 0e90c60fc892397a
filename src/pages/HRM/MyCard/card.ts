import { AppRoot } from '@/AppRoot';
import { environmentUrl } from '@/core/known/company';
import { formatPhoneNumber, formatTelephoneNumber } from '@/core/values/phoneNumbers';
import { flagOf, listOf, textOf, type Present } from '@/core/values/replies';

export type MyCardReply = Present<{
  TBMyCard: { HR06_CardNumber: string }[];
  EmployeePosition: string;
  EmployeePositionI: string;
  CompanyInformation: Record<
    'CompanyName' | 'CompanyNameI' | 'FullAddressName' | 'FullAddressNameI' | 'Website' | 'OU01_OUCode',
    string
  >;
  PersonalDetail: Record<'Email' | 'MobilePhone' | 'Telephone', string>;
  Configurations: { ParameterCode: string; ParameterValue: string }[];
  QRCodeValue: string;
  TabConfig: Record<'isShowQRCodeTab' | 'isShowBarcodeTab' | 'isShowNameCardTab', boolean>;
}>;

// prettier-ignore
const defaultSourceTabs = [
  { code: 'qrCode', flag: 'isShowQRCodeTab', caption: 'QRCode', resourceKeyButtonDownload: 'DownloadQRCode', filename: 'my-qr-code' },
  { code: 'barcode', flag: 'isShowBarcodeTab', caption: 'Barcode', resourceKeyButtonDownload: 'DownloadBarcode', filename: 'my-barcode' },
  { code: 'nameCard', flag: 'isShowNameCardTab', caption: 'NameCard', resourceKeyButtonDownload: 'DownloadNameCard', filename: 'my-name-card' },
] as const;

function vCardOf(
  { CompanyInformation: company, PersonalDetail: contact, EmployeePositionI }: MyCardReply,
  name: string,
) {
  if (!company || !contact) return '';
  const [number = '', extension = ''] = textOf(contact.Telephone).split('ext.');
  return [
    'BEGIN:VCARD',
    'VERSION:3.0',
    'REV:2017-08-31T17:00:15.850Z',
    `N;CHARSET=utf-8:;${name};;;`,
    `FN;CHARSET=utf-8:${name} `,
    `ORG;CHARSET=utf-8:${textOf(company.CompanyNameI)}`,
    `TITLE;CHARSET=utf-8:${textOf(EmployeePositionI)}`,
    `EMAIL;INTERNET:${textOf(contact.Email)}`,
    `TEL;PREF;MOBILE:${textOf(contact.MobilePhone)}`,
    `TEL;WORK:${number.trim()},${extension.trim()}`,
    `ADR;WORK;POSTAL;CHARSET=utf-8:${textOf(company.FullAddressNameI)}`,
    `URL:${textOf(company.Website)}`,
    'END:VCARD',
  ]
    .map(line => line.replace(/\r\n|[\r\n]/g, ' '))
    .join('\n');
}

/** Without a reply, the card holds what the session knows. */
export function readCard(reply: MyCardReply = {}) {
  const id = textOf(AppRoot.SecurityDetail?.EmployeeID);
  const nameI = textOf(AppRoot.SecurityDetail?.EmployeeNameI);
  const nameL = textOf(AppRoot.SecurityDetail?.EmployeeNameL);
  const { CompanyInformation: company, PersonalDetail: contact, TabConfig } = reply;
  const setting = (code: string) =>
    textOf(listOf(reply.Configurations).find(row => row.ParameterCode === code)?.ParameterValue);
  const showsAll = !Object.keys(TabConfig ?? {}).length;
  const logo = company
    ? `CompInfoImageHandler.ashx?FileName=${encodeURIComponent(textOf(company.OU01_OUCode))}.png&HQD=1&Ori=1&maxlong=300`
    : 'CompImageHandler.ashx?id=COMPLOGO&Page=MyCard';
  return {
    id,
    nameI,
    nameL,
    position: textOf(reply.EmployeePosition),
    email: textOf(contact?.Email),
    mobile: formatPhoneNumber(textOf(contact?.MobilePhone)),
    telephone: formatTelephoneNumber(textOf(contact?.Telephone)),
    company: textOf(company?.CompanyName),
    address: textOf(company?.FullAddressName),
    website: textOf(company?.Website),
    photo: `${environmentUrl()}Handler/EmpImageHandler.ashx?MYPROFILE=true&Ori=1&maxlong=400`,
    CompanyLogo: `${environmentUrl()}Handler/${logo}&IsMobile=true`,
    layoutOptionSelected: setting('MYCARDLAYOUT').toLowerCase() || 'layout1',
    preventManualScreenshot: setting('MYCARDNOSCREENSHOT') === '1',
    vCard: vCardOf(reply, nameI),
    qrCodeValue: textOf(reply.QRCodeValue) || JSON.stringify({ id, nameI, nameL }),
    isQRCodeCardNumber: !!reply.QRCodeValue,
    barcodeValue: textOf(listOf(reply.TBMyCard)[0]?.HR06_CardNumber) || id,
    sourceTabs: defaultSourceTabs.filter(tab => showsAll || flagOf(TabConfig?.[tab.flag])),
  };
}

export type Card = ReturnType<typeof readCard>;
