/*
 * Turns the back office's reply about an employee's card into the values that the screen shows and
 * encodes. `myCard` gives the raw reply a fixed shape, and `readCard` joins it with the session's
 * employee to get texts, picture addresses, code contents and the list of tabs. The vCard is built
 * along the way by `vCardOf`. Most gaps are filled with a fallback, so a card can be read before
 * the reply is in.
 */
import { AppRoot } from '@/AppRoot';
import { environmentUrl } from '@/core/known/company';
import { ownPhotoTime } from '@/core/office/images';
import { formatPhoneNumber, formatTelephoneNumber } from '@/core/values/phoneNumbers';
import { flagOf, list, optional, shape, textOf, type Read } from '@/core/values/replies';

const company = shape({
  CompanyName: textOf,
  CompanyNameI: textOf,
  FullAddressName: textOf,
  FullAddressNameI: textOf,
  Website: textOf,
  OU01_OUCode: textOf,
});
const contact = shape({ Email: textOf, MobilePhone: textOf, Telephone: textOf });

export const myCard = shape({
  TBMyCard: list(shape({ HR06_CardNumber: textOf })),
  EmployeePosition: textOf,
  EmployeePositionI: textOf,
  CompanyInformation: optional(company),
  PersonalDetail: optional(contact),
  Configurations: list(shape({ ParameterCode: textOf, ParameterValue: textOf })),
  QRCodeValue: textOf,
  /** One without any flag hides none. */
  TabConfig: sent => (sent ?? {}) as Record<string, unknown>,
});
type MyCard = Read<typeof myCard>;

// prettier-ignore
const defaultSourceTabs = [
  { code: 'qrCode', flag: 'isShowQRCodeTab', caption: 'QRCode', resourceKeyButtonDownload: 'DownloadQRCode', filename: 'my-qr-code' },
  { code: 'barcode', flag: 'isShowBarcodeTab', caption: 'Barcode', resourceKeyButtonDownload: 'DownloadBarcode', filename: 'my-barcode' },
  { code: 'nameCard', flag: 'isShowNameCardTab', caption: 'NameCard', resourceKeyButtonDownload: 'DownloadNameCard', filename: 'my-name-card' },
] as const;

/** In the international language, where the company has written it. */
function vCardOf(reply: MyCard, name: string) {
  // Values come from the back office and may hold line breaks, which would start a new property in
  // a vCard. Hence the breaks are replaced within each line before the lines are joined, and
  // "\r\n" becomes one space, not two.
  const { CompanyInformation: company, PersonalDetail: contact } = reply;
  if (!company || !contact) return '';
  // "02 123 ext. 45" gives "02 123" and "45", written as "02 123,45". A number without "ext."
  // keeps the comma with nothing behind it.
  const [number = '', extension = ''] = contact.Telephone.split('ext.');
  return [
    'BEGIN:VCARD',
    'VERSION:3.0',
    'REV:2017-08-31T17:00:15.850Z',
    `N;CHARSET=utf-8:;${name};;;`,
    `FN;CHARSET=utf-8:${name} `,
    `ORG;CHARSET=utf-8:${company.CompanyNameI || company.CompanyName}`,
    `TITLE;CHARSET=utf-8:${reply.EmployeePositionI || reply.EmployeePosition}`,
    `EMAIL;INTERNET:${contact.Email}`,
    `TEL;PREF;MOBILE:${contact.MobilePhone}`,
    `TEL;WORK:${number.trim()},${extension.trim()}`,
    `ADR;WORK;POSTAL;CHARSET=utf-8:${company.FullAddressNameI || company.FullAddressName}`,
    `URL:${company.Website}`,
    'END:VCARD',
  ]
    .map(line => line.replace(/\r\n|[\r\n]/g, ' '))
    .join('\n');
}

/** Without a reply, the card holds what the session knows. */
export function readCard(reply = myCard(null)) {
  // The identity comes from the session, not from the reply, so it is the same before and after
  // loading.
  const id = textOf(AppRoot.SecurityDetail?.EmployeeID);
  const nameI = textOf(AppRoot.SecurityDetail?.EmployeeNameI);
  const nameL = textOf(AppRoot.SecurityDetail?.EmployeeNameL);
  const { CompanyInformation: company, PersonalDetail: contact, TabConfig } = reply;
  // The first row with the code counts, and a code that is not configured reads as an empty text.
  const setting = (code: string) => reply.Configurations.find(row => row.ParameterCode === code)?.ParameterValue ?? '';
  // A single key is enough to make each tab depend on its own flag, even if that key is switched
  // off. Only an empty `TabConfig` shows the three tabs regardless.
  const showsAll = !Object.keys(TabConfig).length;
  // The company's code goes into a query, so it is encoded. Without company information the
  // general logo is asked for.
  const logo = company
    ? `CompInfoImageHandler.ashx?FileName=${encodeURIComponent(company.OU01_OUCode)}.png&HQD=1&Ori=1&maxlong=300`
    : 'CompImageHandler.ashx?id=COMPLOGO&Page=MyCard';
  // Fallbacks use `||` where an empty text should give way too: a blank card number makes the
  // barcode hold the employee's ID, and a blank QR value is replaced by JSON of the ID and both
  // names. `isQRCodeCardNumber` tells which of the two the QR code holds. The company and address
  // shown here are the local wording, whereas the vCard prefers the international one.
  return {
    id,
    nameI,
    nameL,
    position: reply.EmployeePosition,
    email: contact?.Email ?? '',
    mobile: formatPhoneNumber(contact?.MobilePhone ?? ''),
    telephone: formatTelephoneNumber(contact?.Telephone ?? ''),
    company: company?.CompanyName ?? '',
    address: company?.FullAddressName ?? '',
    website: company?.Website ?? '',
    photo: `${environmentUrl()}Handler/EmpImageHandler.ashx?MYPROFILE=true&Ori=1&maxlong=400${ownPhotoTime()}`,
    CompanyLogo: `${environmentUrl()}Handler/${logo}&IsMobile=true`,
    layoutOptionSelected: setting('MYCARDLAYOUT').toLowerCase() || 'layout1',
    preventManualScreenshot: setting('MYCARDNOSCREENSHOT') === '1',
    vCard: vCardOf(reply, nameI || nameL),
    qrCodeValue: reply.QRCodeValue || JSON.stringify({ id, nameI, nameL }),
    isQRCodeCardNumber: !!reply.QRCodeValue,
    barcodeValue: reply.TBMyCard[0]?.HR06_CardNumber || id,
    sourceTabs: defaultSourceTabs.filter(tab => showsAll || flagOf(TabConfig[tab.flag])),
  };
}

export type Card = ReturnType<typeof readCard>;
