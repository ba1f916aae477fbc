/** Without it, spreadsheets read Arabic as Latin-1. */
export const BYTE_ORDER_MARK = '\uFEFF';

const FORMULA = /^\s*[=+\-@]/;
const AMOUNT_OR_PHONE = /^[+-][\d .]+$/;

/** A text that a spreadsheet would run as a formula gets an apostrophe in front. */
export function withoutFormula(text: string): string {
  return FORMULA.test(text) && !AMOUNT_OR_PHONE.test(text) ? `'${text}` : text;
}

/** The text that such an apostrophe was put in front of. */
export function withoutApostrophe(text: string): string {
  return text.startsWith("'") && FORMULA.test(text.slice(1)) ? text.slice(1) : text;
}
