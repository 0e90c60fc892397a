/*
 * Asks the back office for the setup of a document request and turns the reply into the rules by
 * which the form is built. A new request takes its setup from WorkSpace.DocumentReq if one is kept
 * there for the language in use, while a stored request is posted for at each call. Either reply
 * can then go through rulesFor together with a document type, which picks out the flags, texts and
 * choices for that type. The rules are worked out from the reply alone, so another type needs no
 * second trip to the back office.
 */
import { AppRoot } from '@/AppRoot';
import '@/core/known/user';
import { post, RequestFailure, type Fields } from '@/core/office/backOffice';
import { missingIn } from '@/core/office/missing';
import { copy } from '@/core/values/copy';
import type { GeneralCode } from '@/core/values/lookupValues';
import { flagOf, listOf, textOf, type Present, type Sent } from '@/core/values/replies';
import { isNotNull } from '@/core/values/values';
import type { OpenRecord } from '@/requests/fields/descriptor';
import { localText } from '@/texts';

export const screenCode = 'HRM0000040';
export const documentRequestPath = 'K5/SysHandler/MobileDocumentRequest.ashx';

/** Both by "type|column", where the type may be "*". */
interface DocumentAddition {
  DocumentColMandatory: Record<string, boolean>;
  DocumentColDescription: Record<string, string>;
}

interface MetaData {
  Gender: GeneralCode[];
  TitleName: GeneralCode[];
  DocumentType: GeneralCode[];
  ResourceKey: { Key: { DocReqInfo: string } }[];
  CheckSpecialChar: { CheckSpecialChar: number }[];
  DocumentAddition: DocumentAddition[];
}

/** The request as it travels, with whatever else the back office put into it. */
export interface DocumentModel extends OpenRecord {
  Master: OpenRecord;
  Detail?: OpenRecord | null;
}

interface SetupReply {
  PropertiesInfo?: OpenRecord | null;
  Model?: Partial<DocumentModel> | null;
  MetaData?: Sent<MetaData>;
}

declare module '@/core/known/user' {
  interface WorkSpace {
    DocumentReq: { Metadata: SetupReply; Lang: string };
  }
}

/** The setup of a new request, which is asked for once for each user and language. */
export async function loadNewRequest(fields: Fields): Promise<SetupReply> {
  const { WorkSpace, Lang } = AppRoot;
  // There is one kept setup, and its language alone decides whether it is used; the fields are not
  // compared. The caller gets a copy, so that filling in the Model does not change what the next
  // new request starts from.
  if (WorkSpace.DocumentReq?.Lang === Lang) return copy(WorkSpace.DocumentReq.Metadata);
  const reply = await post<SetupReply | null>(documentRequestPath, { MBACT: 'INI', ...fields });
  // Either part is enough to go on with. The check stands before the store, so a failed reply is
  // not kept and the next call asks again.
  if (!reply?.Model && !reply?.MetaData) throw new RequestFailure('reply');
  WorkSpace.DocumentReq = { Metadata: copy(reply), Lang };
  return reply;
}

export async function loadStoredRequest(fields: Fields, signal: AbortSignal): Promise<SetupReply> {
  const reply = await post<SetupReply | null>(documentRequestPath, { MBACT: 'GET', ...fields }, { signal });
  if (!reply?.Model?.Master) throw missingIn(reply, 'Model');
  return reply;
}

const choicesOf = (codes: Present<GeneralCode>[]) =>
  codes.map(code => ({ value: textOf(code.CM04_GeneralCode), text: localText(code, 'CM04_Description') }));

/** What a setup says about the form for one document type. */
export function rulesFor({ PropertiesInfo, MetaData }: SetupReply, type: string) {
  const [addition] = listOf(MetaData?.DocumentAddition);
  // The key of the type comes before that of "*". A description takes the first text that is not
  // empty, so the type's own wins; a remark is mandatory as soon as one of the two says so, and a
  // false for the type does not lift a true for "*".
  const keys = (column: string) => [`${type}|${column}`, `*|${column}`];
  const description = (column: string) =>
    textOf(
      keys(column)
        .map(key => addition?.DocumentColDescription?.[key])
        .find(Boolean),
    );
  // Where a type is listed twice, the last entry counts. An unknown type gives no item, and so a
  // form without flags.
  const item = listOf(MetaData?.DocumentType).findLast(({ CM04_GeneralCode }) => textOf(CM04_GeneralCode) === type);
  return {
    flags: textOf(item?.CM04_Extra1).toUpperCase(),
    /** Older back offices know neither diseases nor the second list of hospitals. */
    knowsDisease: isNotNull(PropertiesInfo?.HR46_Disease),
    remarkMandatory: keys('RequesterRemark').some(key => flagOf(addition?.DocumentColMandatory?.[key])),
    remarkDetail: description('RequesterRemark'),
    additionDetail: description('AdditionDetail'),
    docReqInfo: textOf(listOf(MetaData?.ResourceKey)[0]?.Key?.DocReqInfo),
    CheckSpecialChar: flagOf(listOf(MetaData?.CheckSpecialChar)[0]?.CheckSpecialChar),
    dataGender: choicesOf(listOf(MetaData?.Gender)),
    dataTitleName: choicesOf(listOf(MetaData?.TitleName)),
  };
}

export type FormRules = ReturnType<typeof rulesFor>;
