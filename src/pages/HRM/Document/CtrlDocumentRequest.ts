/*
 * Runs the screen on which a document is requested, a stored request is shown or withdrawn, and an
 * approver decides. A load fills `model`, whose `Master` is the record that the fields edit; the
 * type chosen there selects the rules, and from these follow the rows, the warrantee's fields and
 * the remarks. A user's change goes through `changed`, which clears what depended on the old
 * value. A command cleans the remarks, checks the required fields and only then posts the model,
 * while `useCommands` reads the reply and holds the locked state.
 */
import { computed, ref, watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { generalMaster } from '@/controls/lookup/helpSearch';
import { post } from '@/core/office/backOffice';
import { millisecondsNow } from '@/core/office/commonFields';
import { useLoad } from '@/core/office/loads';
import { controlGroup, start } from '@/core/screens/controlNavigation';
import { copy } from '@/core/values/copy';
import { acGetCode, acGetExtra1, codeOf } from '@/core/values/lookupValues';
import { getMessageLevel, outcomeOf, type MessageList, type Outcome } from '@/core/values/outcome';
import { withoutNulls } from '@/core/values/records';
import { textOf } from '@/core/values/replies';
import { replaceAscii } from '@/core/values/typedText';
import { isEmpty, isJson } from '@/core/values/values';
import { approvalButtons, isDecision, type RequestButton } from '@/requests/buttons';
import { byStatedLevel, useCommands } from '@/requests/commands';
import type { ESSRequestParams } from '@/requests/handOver';
import { menuRights, menuTitle } from '@/requests/menuRights';
import { useRequiredCheck, type RequiredItem } from '@/requests/requiredItems';
import { builtInText, resourceText } from '@/texts';
import {
  approverRemarkRow,
  flagRows,
  hasWarranteeReason,
  remarkRow,
  showsWarrantee,
  warranteeFields,
  warranteeRows,
  type WarranteeType,
} from './request/rows';
import {
  documentRequestPath,
  loadNewRequest,
  loadStoredRequest,
  rulesFor,
  screenCode,
  type DocumentModel,
} from './request/setup';

export type DocumentRequestParams = Partial<ESSRequestParams & { type: string }>;

const allWarrantees = [...warranteeFields.FAM, ...warranteeFields.OTH];

/** What goes when another type is chosen. */
const fieldsOfType = [
  ...['HR46_DocumentLanguage', 'HR46_Country', 'HR46_EmbassyCountry', 'HR46_StartDate', 'HR46_EndDate', 'HR46_Reason'],
  ...['CM97_HospitalCode', 'HR46_Disease', 'HR46_AsOfDate', 'HR46_Accommodation', 'HR46_isShowSalary'],
  ...['HR46_RequestedRemark', 'HR46_ApprovedRemark', ...allWarrantees],
];

/** This handler's `Summary` only says whether it asks; the lists tell the rest, and one without any is no yes. */
function readReply(reply: MessageList): Outcome {
  if (reply.Summary === 'CFM') return outcomeOf(reply);
  const level = getMessageLevel(reply);
  // The level found in the lists replaces `Summary`. Level "I" counts only with an entry in
  // `InfoList`: a reply of just `Summary: 'S'` therefore becomes "E", whereas `Summary: 'E'` with
  // a warning in its lists becomes "W".
  return outcomeOf({ ...reply, Summary: level === 'I' && !reply.InfoList?.length ? 'E' : level });
}

export function CtrlDocumentRequest(params: DocumentRequestParams = {}) {
  const { transactionID, type, isEssApproval } = params;
  // Both the number and the type are needed to fetch a stored request; with one of them missing
  // the screen opens a new one.
  const isStored = !!transactionID && !!type;
  const isModeGet = isStored && !!params.modeGet;
  const ofVisit = { ScreenCode: screenCode, Date: millisecondsNow() };

  function getData(signal: AbortSignal) {
    // The employee and the creator are taken from the parameters only for an approval. Otherwise
    // the signed-in employee is sent, and the two creator fields are left out altogether.
    const { HR01_EmployeeCode, CreateByUserID, CreateByRoleID } = isEssApproval ? params : ({} as typeof params);
    const fields = {
      ...ofVisit,
      EmployeeCode: isEssApproval ? HR01_EmployeeCode : AppRoot.EmployeeCode,
      DocumentType: type,
      TransactionID: transactionID,
      ...(CreateByUserID != null && { UserID: CreateByUserID }),
      ...(CreateByRoleID != null && { RoleID: CreateByRoleID }),
    };
    return loadStoredRequest(fields, signal);
  }
  // The last callback writes to `model` and `warranteeType`, which are declared further down, so
  // it may only run after this setup has passed those lines.
  const setup = useLoad(
    () => true,
    (_, signal) => (isStored ? getData(signal) : loadNewRequest(ofVisit)),
    reply => {
      // Editing works on a copy, because the loaded setup can serve a later visit, which must not
      // find this one's input in it. A reply without a model still gets an empty `Master`, so
      // `record` can be read at any time.
      const sent = copy(reply?.Model);
      model.value = { ...sent, Master: sent?.Master ?? {} };
      warranteeType.value = isModeGet && isEmpty(record.value.HR09_FamilyCode) ? 'OTH' : 'FAM';
      if (sent && !isStored) void startRequest();
    },
  );

  const model = ref<DocumentModel>({ Master: {} });
  const record = computed(() => model.value.Master);
  const warranteeType = ref<WarranteeType>('FAM');
  const group = controlGroup();
  const startRequest = () => start(group);

  const typeCode = computed(() => codeOf(record.value.HR46_DocumentType));
  // Until the setup has loaded, the rules are worked out from an empty object; afterwards they
  // follow each change of the type.
  const rules = computed(() => rulesFor(setup.data.value ?? {}, typeCode.value));
  const rows = computed(() => flagRows(record.value, rules.value));
  const warrantee = computed(() =>
    showsWarrantee(record.value, rules.value) ? warranteeRows(record.value, rules.value, warranteeType.value) : [],
  );
  const remarks = computed(() => [
    remarkRow(rules.value),
    ...(record.value.HR46_ApprovedRemark ? [approverRemarkRow()] : []),
  ]);

  // Only a stored request has something to fetch anew, so a new one passes no `reload`.
  const commands = useCommands<MessageList>({
    read: readReply,
    confirmTitle: builtInText('Confirm').toUpperCase(),
    confirmText: builtInText('Confirm'),
    reload: isStored ? setup.reload : undefined,
    standing: () => record.value.HR46_Status,
  });
  if (isEssApproval) commands.review(setup);
  // Any status means that the request has been sent. Its fields are then closed, though a
  // withdrawal stays possible; `isReadonly` also covers the lock that a command leaves.
  const DisableControl = computed(() => !!record.value.HR46_Status);
  const isReadonly = computed(() => DisableControl.value || commands.disableContent.value);

  function clear(names: string[]): void {
    for (const name of names) record.value[name] = '';
  }

  // A request keeps the fields of one kind of warrantee only. Choosing "FAM" empties those of
  // "OTH" and the other way round, so no hidden value is sent.
  function chooseWarrantee(kind: WarranteeType): void {
    warranteeType.value = kind;
    clear(warranteeFields[kind === 'FAM' ? 'OTH' : 'FAM']);
  }

  /** What the user's own change of a field takes with it. */
  const consequences: Record<string, () => void> = {
    HR46_DocumentType() {
      clear(fieldsOfType);
      warranteeType.value = 'FAM';
    },
    HR01_EmployeeID: () => clear(allWarrantees),
    // The reason decides whether a warrantee is wanted at all. `chooseWarrantee` empties the "OTH"
    // fields in either case; the family's go as well when the new reason shows no warrantee. The
    // free text is kept only for the reason "OTH".
    HR46_Reason() {
      chooseWarrantee('FAM');
      if (!showsWarrantee(record.value, rules.value)) clear(allWarrantees);
      if (acGetCode(record.value.HR46_Reason) !== 'OTH') clear(['HR46_SpecifyReason']);
    },
    HR09_FamilyCode: () => (record.value.FamilyGender = acGetExtra1(record.value.HR09_FamilyCode)),
  };

  // Codes are compared, not values: when a lookup replaces the bare code "10010" by the full entry
  // for it, nothing has changed and nothing may be cleared. A request opened with `modeGet` is
  // left untouched.
  function changed(name: string, value: unknown, former: unknown): void {
    if (!isModeGet && consequences[name] && codeOf(value) !== codeOf(former)) consequences[name]();
  }

  // A stored code learns its gender only once the lookup has named it.
  watch(
    () => record.value.HR09_FamilyCode,
    member => isJson(member) && acGetExtra1(member) && (record.value.FamilyGender = acGetExtra1(member)),
  );

  function cleanRemarks(): void {
    // `&&=` skips remarks that are empty or null, so they are not turned into texts here.
    for (const { name } of remarks.value) record.value[name] &&= replaceAscii(textOf(record.value[name]));
  }

  const { refuse, errorOf } = useRequiredCheck();
  function requiredItems(): RequiredItem[] {
    // The warrantee's rows can be on show without being required: they join the check only if the
    // record has a reason that calls for them.
    const checked = [...rows.value, ...(hasWarranteeReason(record.value) ? warrantee.value : []), ...remarks.value];
    // Items without `asksFor` drop out, being optional. The rest carry `isReadonly`, so that a
    // sent request is not held back from deletion by a field that can no longer be filled in.
    return [
      { name: 'HR46_DocumentType', asksFor: builtInText('DocumentType') },
      { name: 'HR01_EmployeeID', asksFor: resourceText('Employee') },
      ...checked,
    ].flatMap(({ name, asksFor }) =>
      asksFor ? { name, label: asksFor, value: record.value[name], isReadonly: DisableControl.value } : [],
    );
  }

  const buttons = computed((): RequestButton[] => {
    // Nothing is offered before the setup is there or once a command has locked the screen. This
    // comes before the approver's buttons too.
    if (setup.state.value !== 'ready' || commands.disableContent.value) return [];
    if (isEssApproval) return approvalButtons();
    const { DEL, DELDesc = '', DELRQCDesc = '', SUB, SUBDesc = '' } = menuRights(screenCode);
    const { HR46_Status: status, HR46_DocumentType } = record.value;
    if (DEL && status === 'WA') return [{ command: 'DEL', text: DELDesc, look: 'danger' }];
    // It withdraws the cancellation, so the document is kept.
    if (DEL && status === 'QC') return [{ command: 'DEL', text: DELRQCDesc, look: 'soft' }];
    // Sending is offered only without a status. The button is disabled by an empty text as type,
    // as clearing leaves it, but not by null or undefined.
    return SUB && !status ? [{ command: 'SUB', text: SUBDesc, look: 'main', disabled: HR46_DocumentType === '' }] : [];
  });

  async function btnCommand(command: string): Promise<void> {
    // An approver's decision goes its own way: it neither checks required fields nor posts this
    // model.
    if (isDecision(command)) return commands.decide(command, params.$callback, byStatedLevel);
    // Remarks are cleaned before the check, so the check and the post both see the text that
    // remains. Those of a sent request stay as stored.
    if (!DisableControl.value) cleanRemarks();
    if (refuse(requiredItems)) return;
    const { Master, Detail } = model.value;
    // Nulls are replaced in `Master`, and in `Detail` if there is one, while other parts of the
    // model travel back as they came.
    const Model = { ...model.value, Master: withoutNulls(Master), ...(Detail && { Detail: withoutNulls(Detail) }) };
    const text = JSON.stringify({ Model });
    // A plus sign that is read back as part of an address is a blank.
    const data = rules.value.CheckSpecialChar ? encodeURI(text).replaceAll('+', '%2B') : text;
    await commands.run(() => post(documentRequestPath, { MBACT: command, ...ofVisit, data }), {
      danger: command === 'DEL',
    });
  }

  // `hcDocType` depends on the leading number of the version: "3.1" gives 'DOCTYPE001' and "2.9"
  // the general list. A version that is no number fails the comparison and gives the general list
  // too.
  return {
    MenuDescription: computed(() => menuTitle(screenCode)),
    hcDocType: Number.parseFloat(AppRoot.PublishVersion) >= 3 ? 'DOCTYPE001' : generalMaster,
    isModeGet,
    setup,
    record,
    typeCode,
    rules,
    rows,
    warrantee,
    warranteeType,
    remarks,
    group,
    DisableControl,
    DisableContent: commands.disableContent,
    isReadonly,
    ErrorData: commands.errorData,
    buttons,
    startRequest,
    changed,
    chooseWarrantee,
    cleanRemarks,
    errorOf,
    btnCommand,
  };
}

export type DocumentRequestScreen = ReturnType<typeof CtrlDocumentRequest>;
