import { isDay } from '#contracts/calendar-days.ts';
import type { AttributeValue, ContactAttributeType } from '#contracts/mail/audience/contacts.ts';
import { toLatinDigits } from '#rules/texts/digits.ts';
import { DAY_MS } from '#service/frame/clock.ts';

const YES = new Set(['true', '1', 'yes', 'y', 'نعم']);
const NO = new Set(['false', '0', 'no', 'n', 'لا']);
/** Spreadsheets count days from here. Four digits are rather a year. */
const SPREADSHEET_START_MS = Date.UTC(1899, 11, 30);
const SPREADSHEET_DAY = /^\d{5}(\.\d+)?$/;

/** The value that somebody wrote, as its attribute keeps it. Nothing when it cannot be one. */
export function attributeValue(
  type: ContactAttributeType,
  written: AttributeValue,
): AttributeValue | undefined {
  if (written === null || written === '') return null;
  return READERS[type](String(written).trim());
}

const READERS: Record<ContactAttributeType, (text: string) => AttributeValue | undefined> = {
  text: (text) => text,
  number(text) {
    const number = Number(withoutGroups(toLatinDigits(text)));
    return Number.isFinite(number) ? number : undefined;
  },
  boolean(text) {
    if (YES.has(text.toLowerCase())) return true;
    return NO.has(text.toLowerCase()) ? false : undefined;
  },
  date: readDay,
};

/** "1,234.5" as spreadsheets show it, and "12,5" as half of the world writes it. */
function withoutGroups(number: string): string {
  const isGrouped = /^[+-]?\d{1,3}(,\d{3})+(\.\d+)?$/.test(number);
  return isGrouped ? number.replaceAll(',', '') : number.replace(/^([+-]?\d+),(\d+)$/, '$1.$2');
}

function readDay(text: string): string | undefined {
  if (SPREADSHEET_DAY.test(text)) {
    const day = new Date(SPREADSHEET_START_MS + Math.floor(Number(text)) * DAY_MS);
    return day.toISOString().slice(0, 10);
  }
  const day = toLatinDigits(text).slice(0, 10).replaceAll('/', '-');
  return isDay(day) ? day : undefined;
}
