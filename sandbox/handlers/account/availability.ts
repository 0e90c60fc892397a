/*
 * Answers the app's questions about maintenance and versions from the call's switches, plus two
 * fixed replies that show a service is there. Nothing is stored, so a flipped switch shows in the
 * next reply.
 */
import { withoutSignIn, type Call, type Handlers } from '../../handler';

/** The newest version that the stores hold: above any installed one while the switch offers an update. */
const storeVersion = (call: Call) => (call.switches.newVersion === 'N' ? '1.0.0' : '99.0.0');

/**
 * The raw `newVersion` switch and `storeVersion` have to agree: "N" gives 1.0.0, and any other
 * value gives 99.0.0. The first two handlers answer without a signed-in user.
 */
export default {
  'K5/SysHandler/MobileMaintenance.ashx': withoutSignIn(call => ({ CheckVersion: call.switches.newVersion })),
  'K5/SysHandler/MobileSslPinning.ashx': withoutSignIn(() => ({ Success: true })),

  '/central/Handler/CheckMaintenance.ashx': call => ({
    Maintenance: String(call.switches.maintenance),
    DescriptionLocal: 'ระบบปิดปรับปรุงชั่วคราว',
    DescriptionGlobal: 'We are making things better.',
    DateLocal: 'คืนนี้',
    DateGlobal: 'Tonight',
    TimeLocal: '22:00 - 23:30',
    TimeGlobal: '22:00 - 23:30',
    GMT: '(GMT+7)',
    RemarkLocal: 'ขออภัยในความไม่สะดวก',
    RemarkGlobal: 'Thank you for your patience.',
  }),
  '/central/Handler/CheckVersion.ashx': call => ({
    Plenara_Android: storeVersion(call),
    Veltro_Android: storeVersion(call),
  }),

  '/public/store/lookup': call => ({ resultCount: 1, results: [{ version: storeVersion(call) }] }),
  '/public/probe': () => 'Here.',
} satisfies Handlers;
