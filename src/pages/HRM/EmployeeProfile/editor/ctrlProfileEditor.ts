import { post, postJson } from '@/core/office/backOffice';
import { missingIn } from '@/core/office/missing';
import { getMessageLevel, outcomeOf, type MessageList } from '@/core/values/outcome';
import { listOf, textOf } from '@/core/values/replies';
import { isUnderWay } from '@/requests/codes';
import type { OpenRecord } from '@/requests/fields/descriptor';
import { fieldKit, type FieldConfig, type FieldKit } from './fields';
import type { EditorType, HandOver } from './handOver';
import { useEditor, type EditorContext, type EditorForm, type RequestState } from './useEditor';

/** What all four handlers answer a load with; each adds members of its own. */
export interface ProfileEditorReply<Data = OpenRecord> {
  data: Data;
  fieldconfig?: FieldConfig;
  resource?: OpenRecord | null;
  /** The first one is the employee's change request. */
  transaction?: OpenRecord[] | null;
}

function requestOf(type: EditorType, transaction: OpenRecord = {}): RequestState {
  const { HR60_TransactionID, HR63_TransactionID, HR60_Status, HR63_Status } = transaction;
  const id = textOf(HR60_TransactionID || HR63_TransactionID);
  const status = textOf(HR63_Status || HR60_Status);
  const isPending = isUnderWay(HR60_Status) || isUnderWay(HR63_Status);
  const byStatus = (own: unknown) => ({ id, status, isPending, canCancel: own === 'WA', canSubmit: !own });
  if (type === 'EmpProfileFamily') return byStatus(HR60_Status);
  if (type === 'EmpProfileProfessional') return { ...byStatus(HR63_Status), id: textOf(HR63_TransactionID) };
  return { id, status, isPending, canCancel: ['WA', 'FA'].includes(status), canSubmit: !id };
}

/** The lists of messages say more than the summary here. */
function read(reply: MessageList) {
  const level = getMessageLevel(reply);
  return outcomeOf(level === 'I' ? reply : { ...reply, Summary: level });
}

export interface Opened extends EditorContext {
  kit: FieldKit;
  request: RequestState;
}

/**
 * An editor whose handler bears its type's name. `beside` loads what the form needs beyond the handler's reply, at the
 * same time.
 */
export function ctrlProfileEditor<Reply extends ProfileEditorReply<object>, Form extends EditorForm, More = undefined>(
  handOver: HandOver,
  type: EditorType,
  open: (reply: Reply, opened: Opened, more: More) => Form,
  beside?: (signal: AbortSignal, EmpID: string) => Promise<More>,
) {
  const path = `Handler/${type}.ashx`;
  return useEditor(handOver, {
    type,
    read,

    async load({ EmpID, screenCode }, signal) {
      const IsApprove = handOver.isEssApproval || '';
      const fields = { TransactionID: '', EmpID, MDE: 'GET', ScreenCode: screenCode, IsApprove };
      const [reply, more] = await Promise.all([post<Reply | null>(path, fields, { signal }), beside?.(signal, EmpID)]);
      if (reply?.data) return { reply, more: more as More };
      if (handOver.isEssApproval) throw missingIn(reply, 'data');
      return null;
    },

    open({ reply, more }, context) {
      const kit = fieldKit(reply.fieldconfig, reply.resource, context.screenCode);
      const request = requestOf(type, listOf(reply.transaction)[0]);
      // Whatever an approver opens waits, also when its status does not come.
      if (handOver.isEssApproval) request.isPending = true;
      return open(reply, { ...context, kit, request }, more);
    },

    send: (MDE, body, { screenCode }) =>
      postJson(`${path}?${new URLSearchParams({ MDE, ScreenCode: screenCode })}`, body),
  });
}
