/*
 * Turns two tables of wording into the lists that a client gets: captions by key, and the possible
 * results of a probation by code. Neither table holds a finished text. Each list is built for one
 * call, since `call.say` settles which wording that call gets.
 */
import type { Call } from '../call';
import type { Words } from '../company/requests';

/**
 * A key goes out unchanged as `ResourceKey`, so renaming one changes the reply. Wordings are told
 * apart by position alone: English, Thai, then for a few Burmese and Malay, so none before the
 * last can be skipped.
 */
const captions: Record<string, Words> = {
  Acknowledged: ['Acknowledged', 'รับทราบแล้ว'],
  Actions: ['Actions', 'ดำเนินการ'],
  CancelButton: ['Withdraw evaluation', 'ถอนผลประเมิน'],
  Choices: ['Choices', 'ตัวเลือก'],
  ConfirmDate: ['Confirm date', 'วันที่บรรจุ'],
  ConfirmSalaryAdjustment: ['With a salary adjustment', 'มีการปรับเงินเดือน'],
  CurrentEvaluator: ['Current evaluator', 'ผู้ประเมินปัจจุบัน'],
  Day: ['Day', 'วันที่'],
  DownloadProbationResult: ['Download the result', 'ดาวน์โหลดผลการทดลองงาน'],
  EvaluateButton: ['Evaluate', 'ประเมิน', 'အကဲဖြတ်ရန်', 'Nilai'],
  Feedback: ['Feedback', 'ความคิดเห็น'],
  FeedbackerList: ['Who gives feedback', 'ผู้ให้ความคิดเห็น'],
  Grouping: ['Group by', 'จัดกลุ่มตาม'],
  LastAvailableDate: ['Last working day', 'วันทำงานวันสุดท้าย'],
  NewEvaluator: ['New evaluator', 'ผู้ประเมินคนใหม่'],
  NoFeedbackButton: ['No feedback', 'ไม่มีความคิดเห็น'],
  NoOf: ['Number of ', 'จำนวน'],
  NoticeDate: ['Notice date', 'วันที่แจ้ง'],
  OrderBy: ['Order', 'ลำดับ'],
  Overall: ['Overall', 'ภาพรวม'],
  PleaseInsertScore: ['Please give your scores', 'กรุณาให้คะแนน'],
  ProbationPeriod: ['Probation', 'ช่วงทดลองงาน'],
  ProbationScoreOf: ['Score of each period', 'คะแนนแต่ละช่วง', 'ကာလအလိုက် ရမှတ်', 'Markah setiap tempoh'],
  ProbationValidateEvaluate: ['Please score every question.', 'กรุณาให้คะแนนให้ครบทุกข้อ'],
  Rating: ['Rating', 'ระดับคะแนน'],
  ReadAllFeedback: ['Read all feedback', 'อ่านความคิดเห็นทั้งหมด', 'အကြံပြုချက်အားလုံး ဖတ်ရန်', 'Baca semua maklum balas'],
  Reason: ['Reason', 'เหตุผล'],
  RequestFeedback: ['Request feedback', 'ขอความคิดเห็น', 'အကြံပြုချက် တောင်းခံရန်', 'Minta maklum balas'],
  SalaryAdjustment: ['Adjust salary', 'ปรับเงินเดือน'],
  SaveDraftButton: ['Save draft', 'บันทึกร่าง'],
  SearchPlaceHolder: ['Name or number', 'ชื่อหรือรหัสพนักงาน'],
  Selected: ['Selected', 'เลือกแล้ว'],
  Sign: ['Sign', 'ลงชื่อ'],
  Signed: ['Signed', 'ลงชื่อแล้ว'],
  Sorting: ['Sort by', 'เรียงตาม'],
  SubmitButton: ['Submit', 'ส่ง'],
  SubReason: ['Detail of the reason', 'เหตุผลย่อย'],
  TerminateDate: ['Terminate date', 'วันที่พ้นสภาพ'],
  Undo: ['Undo', 'เลิกทำ'],
  Weight: ['Weight of the question', 'น้ำหนักของคำถาม'],
};

/**
 * Spreading the words hands `say` two arguments for `Undo` and four for `EvaluateButton`.
 */
export const resources = (call: Call) =>
  Object.entries(captions).map(([ResourceKey, pair]) => ({ ResourceKey, Description: call.say(...pair) }));

/**
 * The keys are the values that entries carry as `PM31_ProbationResult`. Code elsewhere compares
 * them literally: `stageOf` completes `PROBE` without a signature, and `givenFeedback` drops
 * `NFB`. A key renamed here alone would no longer match.
 */
export const results: Record<string, { name: Words; color: string }> = {
  PROBP: { name: ['Pass', 'ผ่าน'], color: '#1a7a4c' },
  PROBE: { name: ['Extend', 'ขยายเวลา'], color: '#94560a' },
  PROBNP: { name: ['Not pass', 'ไม่ผ่าน'], color: '#c62f3b' },
  NFB: { name: ['No feedback', 'ไม่มีความคิดเห็น'], color: '#565e6f' },
};

/**
 * Leaves the colours out and keeps the order of the table, from `PROBP` to `NFB`.
 */
export const metaData = (call: Call) => ({
  ProbationResults: Object.entries(results).map(([Type, { name }]) => ({ Type, Description: call.say(...name) })),
});
