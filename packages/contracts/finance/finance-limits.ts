export const MAX_INVOICE_LINES = 200;
export const MAX_LINE_DESCRIPTION = 300;
export const MAX_QUANTITY = 1_000_000;
export const MAX_INVOICE_NUMBER = 60;
export const MAX_INVOICE_NOTES = 2000;
export const MAX_PAYMENT_REFERENCE = 180;

/** The fields of the company's bank details, each with its greatest length. */
export const INSTRUCTION_LENGTHS = {
  accountName: 140,
  bankName: 140,
  iban: 42,
  accountNumber: 60,
  swift: 11,
  note: 500,
} as const;
