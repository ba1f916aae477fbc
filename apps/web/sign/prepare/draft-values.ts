import { DAY_MS } from '#contracts/durations.ts';
import { type Envelope, fieldToSave, type SignField } from '#contracts/sign/sign.ts';
import { USUAL_EXPIRY_DAYS } from '#contracts/sign/sign-limits.ts';
import { differences } from '#core/kit/forms/edits.ts';

export interface DraftSettings
  extends Pick<Envelope, 'title' | 'subject' | 'message' | 'authMethod' | 'reminders'> {
  expiresInDays: number;
}

export function settingsOf(envelope: Envelope): DraftSettings {
  const { title, subject, message, authMethod, reminders, expiresAt } = envelope;
  const expiresInDays = expiresAt ? daysUntil(expiresAt) : USUAL_EXPIRY_DAYS;
  return { title, subject, message, authMethod, reminders, expiresInDays };
}

/** Whether the signers would get the same, but for the files that they are asked for. */
export function isSameToSigners(one: Envelope, other: Envelope): boolean {
  return Object.keys(differences(sentOf(one), sentOf(other))).length === 0;
}

function sentOf(envelope: Envelope) {
  const { documents, recipients, fields, allowDelegation } = envelope;
  return { ...settingsOf(envelope), documents, recipients, fields, allowDelegation };
}

/** By moment, as they were counted first: that time passes is no change that a colleague made. */
const daysLeft = new Map<string, number>();

function daysUntil(moment: string): number {
  const days = Math.round((Date.parse(moment) - Date.now()) / DAY_MS);
  const counted = daysLeft.get(moment) ?? Math.max(1, days);
  daysLeft.set(moment, counted);
  return counted;
}

/** An emptied title leaves the old one. */
export function settingsToSave({ title, ...settings }: Partial<DraftSettings>) {
  const trimmed = title?.trim();
  return { ...settings, ...(trimmed && { title: trimmed }) };
}

/** Nothing while nobody has chosen it. */
export function expiryOf({ expiresAt }: Envelope, { expiresInDays }: DraftSettings): string | null {
  if (!expiresAt && expiresInDays === USUAL_EXPIRY_DAYS) return null;
  return new Date(Date.now() + expiresInDays * DAY_MS).toISOString();
}

/** By id. What was removed is `undefined`. */
export type DraftFields = Record<string, SignField | undefined>;

export function fieldsById(fields: readonly SignField[]): DraftFields {
  return Object.fromEntries(fields.map((field) => [field.id, fieldToSave(field)]));
}

export function fieldChanges(from: readonly SignField[], to: readonly SignField[]): DraftFields {
  const removed = Object.fromEntries(from.map(({ id }) => [id, undefined]));
  return differences<DraftFields>({ ...removed, ...fieldsById(to) }, fieldsById(from));
}

export function fieldList(fields: DraftFields): SignField[] {
  return Object.values(fields).filter((field) => field !== undefined);
}

/** Without those whose document or recipient a colleague has removed. */
export function placedFields(fields: DraftFields, { documents, recipients }: Envelope) {
  return fieldList(fields).filter(
    ({ documentId, recipientId }) =>
      documents.some(({ id }) => id === documentId) &&
      recipients.some(({ id }) => id === recipientId),
  );
}
