/*
 * Holds the rules for filling in the fields of a document to sign: which are required, which are
 * done and whether a value is acceptable. Progress and the search for a missing field both rest on
 * `isFieldDone`, which judges radio buttons by their whole group. A typed value goes through
 * `tidyValue` before `findValueFault`, since the latter takes a number only in plain form such as
 * 4500.5.
 */
import { EMAIL_FORM } from '#contracts/email-address.ts';
import { isPhone } from '#contracts/phone-number.ts';
import type { AttachmentKind } from '#contracts/sign/identity.ts';
import type { FilledField, SignField } from '#contracts/sign/sign.ts';
import { readDecimal, unclearMarkUpTo } from '#rules/reading/numbers.ts';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';

const DEFAULT_MAX_LENGTH = 500;
const PLAIN_NUMBER = /^-?\d+(\.\d+)?$/;

export const ACCEPTED_TYPES: Record<AttachmentKind, readonly string[]> = {
  any: ['application/pdf', 'image/png', 'image/jpeg'],
  image: ['image/png', 'image/jpeg'],
  pdf: ['application/pdf'],
};

/** The radio buttons that exclude each other. Any other field stands alone. */
export function groupOf(field: FilledField, fields: readonly FilledField[]): FilledField[] {
  // A radio button without a group key is a group of its own.
  if (field.type !== 'radio' || !field.groupKey) return [field];
  return fields.filter(({ type, groupKey }) => type === 'radio' && groupKey === field.groupKey);
}

export function isFieldDone(field: FilledField, fields: readonly FilledField[]): boolean {
  // What the sender locked is settled, a "no" in a tick box as well.
  if (field.locked) return true;
  if (field.type === 'signature' || field.type === 'initials') return field.signed;
  if (field.type === 'checkbox' || field.type === 'radio')
    return groupOf(field, fields).some(({ value }) => value === 'true');
  // A signing date stays undone unless locked, yet holds nothing up, because `isRequired` leaves
  // it out.
  return field.type !== 'date_signed' && Boolean(field.value?.trim());
}

export function findMissingField(fields: readonly FilledField[]): FilledField | undefined {
  return fields.find((field) => isRequired(field) && !isFieldDone(field, fields));
}

/** A group of radio buttons counts once. */
export function progressOf(fields: readonly FilledField[]) {
  // Only the first required button of a group equals what `find` returns: of three buttons with
  // the last two required, the second alone is counted.
  const required = fields.filter((field) => groupOf(field, fields).find(isRequired) === field);
  const done = required.filter((field) => isFieldDone(field, fields));
  return { requiredDone: done.length, requiredTotal: required.length };
}

export function maxLengthOf({ validation }: SignField): number {
  return validation?.maxLength ?? DEFAULT_MAX_LENGTH;
}

/** What the document shows: a number as plain text, and Latin digits where the field wants any. */
export function tidyValue({ type, validation }: SignField, typed: string): string {
  const text = typed.trim();
  if (type === 'number') {
    const number = readDecimal(text, unclearMarkUpTo(validation?.max));
    // Unreadable text stays as typed, so that "ten" is still there for `findValueFault` to answer
    // with NUMBER.
    return number === 'unreadable' ? text : (number ?? '');
  }
  const format = validation?.format;
  return format === 'digits' || format === 'phone' ? toLatinDigits(text) : text;
}

export function findValueFault(field: SignField, value: string) {
  const { type, validation, options } = field;
  const { format, min, max } = validation ?? {};
  if (type === 'signature' || type === 'initials' || type === 'date_signed') return 'INVALID';
  if (type === 'checkbox' || type === 'radio')
    return value === 'true' || value === 'false' ? null : 'INVALID';
  // An empty value is no fault here; `findMissingField` is what notices a required field left
  // empty.
  if (value === '') return null;
  if (type === 'dropdown') return options.includes(value) ? null : 'INVALID';
  if (value.length > maxLengthOf(field)) return 'INVALID';
  if ((type === 'email' || format === 'email') && !EMAIL_FORM.test(value)) return 'EMAIL';
  if (format === 'digits' && !/^\d+$/.test(value)) return 'DIGITS';
  if (format === 'phone' && !isPhone(value)) return 'PHONE';
  if (type !== 'number') return null;
  if (!PLAIN_NUMBER.test(value)) return 'NUMBER';
  // Both limits are themselves allowed: with a maximum of 24, 24 passes and 25 gives RANGE.
  const isAmiss = Number(value) < (min ?? -Infinity) || Number(value) > (max ?? Infinity);
  return isAmiss ? 'RANGE' : null;
}

/** The date is the service's to fill in. */
function isRequired({ required, type }: SignField): boolean {
  return required && type !== 'date_signed';
}
