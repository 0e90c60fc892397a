/*
 * Adds four boolean switches for payslips, documents and the tax form. One of them also reaches
 * the client detail, through the function at the end.
 */
import type { SwitchArea } from '../../switches';

declare module '../../switches' {
  interface Switches {
    mustEncrypt: boolean;
    /**
     * Besides its own meaning, this one sets `ClientCode` in the client detail; turned off, it
     * adds no field there.
     */
    payslipSheet: boolean;
    documentTiles: boolean;
    plainTaxForm: boolean;
  }
}

export default {
  title: 'Payroll and documents',
  switches: {
    mustEncrypt: { says: 'protected documents are handed out encrypted only' },
    payslipSheet: { says: 'language and encryption of a payslip are chosen in one sheet' },
    documentTiles: { says: 'my documents are tiles' },
    plainTaxForm: { says: "the tax allowance has no summary and no children's cards" },
  },
  // The client code that `.env` names.
  clientDetail: switches => (switches.payslipSheet ? { ClientCode: 'LANTERNBAYGROUP' } : {}),
} satisfies SwitchArea;
