/*
 * Handles requests for documents such as guarantee letters and letters for a visa. INI and GET
 * both answer through setup, with a blank form or one filled from a stored request. SUB and DEL
 * unpack the form with masterSent and work on the office's request store. A paid letter needs the
 * same SUB twice, and the session's notes carry the memory of the first one.
 */
import { maySee } from '../../access';
import { jsonDate, today } from '../../company/days';
import { plainCodes, rowName, type HelpRow } from '../../company/helpList';
import {
  documentLanguages,
  documentReasons,
  documentTypes,
  hospitals,
  parentsOf,
} from '../../company/helpLists/documents';
import { isWaiting, requestStore, statusCode } from '../../company/requests';
import { byMode, type Call, type Handlers } from '../../handler';
import { messageList, refusalText } from '../../replies';

type Master = Record<string, unknown>;

/**
 * Fields filled from a lookup. On submitting, plainCodes is run over these names, so a new lookup
 * field has to be listed here and not among the others.
 */
const lookups = [
  ...['HR46_DocumentType', 'HR01_EmployeeID', 'HR46_DocumentLanguage', 'HR46_Country', 'HR46_EmbassyCountry'],
  ...['HR46_Reason', 'HR09_FamilyCode', 'CM97_HospitalCode', 'HR46_Disease'],
];
const dates = ['HR46_StartDate', 'HR46_EndDate', 'HR46_AsOfDate'];
const others = ['HR46_TransactionID', 'HR46_Status', 'HR46_SpecifyReason', 'HR46_RequestedRemark', 'HR46_isShowSalary'];

const generalCode = (CM04_GeneralCode: string, CM04_DescriptionI: string, CM04_DescriptionL: string) => ({
  CM04_GeneralCode,
  CM04_DescriptionI,
  CM04_DescriptionL,
});

function setup(call: Call, master: Master) {
  const DocReqInfo = call.say('Documents are ready within three working days.', 'รับเอกสารได้ภายใน 3 วันทำการ');
  // All known fields start as null, so the form finds each of them even when the caller supplies a
  // single value. The values in master come last and win.
  const blank = Object.fromEntries([...lookups, ...dates, ...others].map(name => [name, null]));
  // The keys under DocumentAddition join a document type and a field with a bar, as in
  // 'VISA|AdditionDetail'.
  return {
    PropertiesInfo: { HR46_Disease: { MaxLength: 20 } },
    Model: { Master: { ...blank, HR46_DocumentType: '', ...master }, Detail: { HR46D_LineNo: null } },
    MetaData: {
      Gender: [generalCode('M', 'Male', 'ชาย'), generalCode('F', 'Female', 'หญิง')],
      TitleName: [
        generalCode('MR', 'Mr.', 'นาย'),
        generalCode('MRS', 'Mrs.', 'นาง'),
        generalCode('MISS', 'Miss', 'นางสาว'),
      ],
      DocumentType: documentTypes.map(({ code, nameI, nameL, flags }) => ({
        ...generalCode(code, nameI, nameL),
        CM04_Extra1: flags,
      })),
      ResourceKey: [{ Key: { DocReqInfo } }],
      CheckSpecialChar: [{ CheckSpecialChar: 1 }],
      DocumentAddition: [
        {
          DocumentColMandatory: { 'GUARANTEE|RequesterRemark': true },
          DocumentColDescription: {
            'GUARANTEE|RequesterRemark': call.say('(to whom it goes)', '(ระบุผู้รับหนังสือ)'),
            'VISA|AdditionDetail': call.say('Please bring your passport.', 'โปรดนำหนังสือเดินทางมาด้วย'),
          },
        },
      ],
    },
  };
}

function stored(call: Call) {
  const request = requestStore(call.office).find(call.field('TransactionID'));
  // Open to those who may see the employee, and to the approver. Anyone else gets the text 'null',
  // the same answer as for an unknown id.
  if (request?.kind !== 'DOC' || !(maySee(call, request.employeeId) || request.approverId === call.employee.id))
    return 'null';
  const { record } = request;
  const employee = call.company.employee(request.employeeId)!;
  // Finds the name for a code of the record in the caller's language, so the stored record needs
  // only the codes.
  const nameIn = (list: HelpRow[], field: string) => rowName(call, list, record[field]);
  // Countries and the disease come as codes, for their lookups to name.
  return setup(call, {
    ...record,
    ...Object.fromEntries(dates.map(name => [name, jsonDate(String(record[name] ?? ''))])),
    HR46_TransactionID: request.id,
    HR46_Status: statusCode(request),
    HR01_EmployeeID: employee.id,
    HR01_EmployeeName: call.say(employee.nameI, employee.nameL),
    HR46_DocumentTypeDesc: nameIn(documentTypes, 'HR46_DocumentType'),
    HR46_DocumentLanguageDesc: nameIn(documentLanguages, 'HR46_DocumentLanguage'),
    HR46_ReasonDesc: nameIn(documentReasons, 'HR46_Reason'),
    HR09_FamilyDesc: nameIn(parentsOf(call, employee.id), 'HR09_FamilyCode'),
    CM97_HospitalDesc: nameIn(hospitals, 'CM97_HospitalCode'),
    HR46_DiseaseDesc: '',
    HR46_ApprovedRemark: request.steps.findLast(step => step.remark)?.remark ?? '',
    HR46_ModifiedBy: request.createdBy,
  });
}

/** Read as part of an address, where a plus sign is a blank. */
const masterSent = (call: Call): Master =>
  JSON.parse(decodeURIComponent(call.field('data').replaceAll('+', ' '))).Model.Master;

/** A letter for a visa costs something. The same request a second time is the answer. */
function isUnconfirmed(call: Call, type: string): boolean {
  // Traced for a visa: the first sending differs from the note, is noted and gets the question;
  // the second is equal, clears the note and goes through. A third equal one is asked about again,
  // and so is a form changed in between.
  const isRepeated = call.session.notes.documentAskedAbout === call.field('data');
  // The note is written for other document types too, so a different letter sent in between makes
  // the visa ask anew.
  call.session.notes.documentAskedAbout = isRepeated ? '' : call.field('data');
  return type === 'VISA' && !isRepeated;
}

function submit(call: Call) {
  // In masterSent the plus signs are replaced before the decoding, so a real plus, sent as %2B,
  // survives.
  const sent = masterSent(call);
  const record: Master = { ...sent, ...Object.fromEntries(lookups.map(name => [name, plainCodes(sent[name])])) };
  const type = documentTypes.find(({ code }) => code === record.HR46_DocumentType);
  const employeeId = String(record.HR01_EmployeeID);
  if (call.switches.refusal || !type || !maySee(call, employeeId)) return messageList('E', refusalText(call));
  // Compared as text, so the order is right only for days written year first. If both are missing
  // in the same way the texts are equal and the request passes.
  if (String(record.HR46_StartDate) > String(record.HR46_EndDate))
    return messageList('E', call.say('The journey ends before it begins.', 'วันสิ้นสุดอยู่ก่อนวันเริ่มต้น'));
  // Comes after the other checks because it changes the note: a form turned down above has not yet
  // used up its question.
  if (isUnconfirmed(call, type.code))
    return messageList(
      'CFM',
      call.say('This letter costs 100 baht. Go on?', 'หนังสือนี้มีค่าธรรมเนียม 100 บาท ดำเนินการต่อหรือไม่'),
    );
  const title = [type.nameI, type.nameL] as const;
  // The filer is recorded apart from the employee, since one may file for anybody that maySee
  // allows. The filer is later the one who can withdraw the request.
  requestStore(call.office).submit({
    kind: 'DOC',
    employeeId,
    filerId: call.employee.id,
    dates: [today()],
    title,
    record,
  });
  return messageList('S', call.say('Your request has been sent.', 'ส่งคำขอของคุณแล้ว'));
}

function remove(call: Call) {
  const requests = requestStore(call.office);
  const request = requests.find(String(masterSent(call).HR46_TransactionID));
  // An unknown id leaves request undefined and fails the comparison with the filer, so it is
  // refused like another person's request.
  if (call.switches.refusal || request?.filerId !== call.employee.id || !isWaiting(request))
    return messageList('E', refusalText(call));
  // Read before the cancelling, which may change the status. It decides only the wording of the
  // answer.
  const isKept = request.status === 'QC';
  requests.cancel(request);
  return messageList(
    'S',
    isKept
      ? call.say('The document is kept.', 'เอกสารยังคงอยู่ตามเดิม')
      : call.say('Your request has been withdrawn.', 'ถอนคำขอของคุณแล้ว'),
  );
}

export default {
  'K5/SysHandler/MobileDocumentRequest.ashx': byMode({
    // A new form starts with the caller as the employee; the other fields stay blank.
    INI: call => setup(call, { HR01_EmployeeID: call.employee.id }),
    GET: stored,
    SUB: submit,
    DEL: remove,
  }),
} satisfies Handlers;
