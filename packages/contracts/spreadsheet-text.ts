/** Without it, spreadsheets read Arabic as Latin-1. */
export const BYTE_ORDER_MARK = '\uFEFF';

const FORMULA = /^\s*[=+\-@]/;
const AMOUNT_OR_PHONE = /^[+-][\d .]+$/;

/** A text that a spreadsheet would run as a formula gets an apostrophe in front. */
export function withoutFormula(text: string): string {
  return FORMULA.test(text) && !AMOUNT_OR_PHONE.test(text) ? `'${text}` : text;
}

/** The text that such an apostrophe was put in front of, or that stands in a formula: `="0050"`. */
export function withoutDisguise(text: string): string {
  if (text.startsWith("'") && FORMULA.test(text.slice(1))) return text.slice(1);
  const [, quoted] = text.match(/^="((?:[^"]|"")*)"$/) ?? [];
  return quoted?.replaceAll('""', '"') ?? text;
}

/** Of a number without any blank, a spreadsheet drops the zero or plus in front, and rounds a long one. */
export function phoneAsText(phone: string | undefined): string | undefined {
  return phone?.replace(/^(\+?\d{3,})(\d{4})$/, '$1 $2');
}
