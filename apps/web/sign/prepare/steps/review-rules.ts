import type { Envelope, ReminderPlan } from '#contracts/sign/sign.ts';

export const DAY_MS = 86_400_000;
const USUAL_EXPIRY_DAYS = 30;

export interface ReviewSettings extends Pick<Envelope, 'subject' | 'message' | 'authMethod'> {
  expiresInDays: number;
  reminders: ReminderPlan;
}

export function expiryDaysOf(expiresAt: string | null, nowMs: number): number {
  if (!expiresAt) return USUAL_EXPIRY_DAYS;
  return Math.max(1, Math.round((Date.parse(expiresAt) - nowMs) / DAY_MS));
}

/** Only what differs from the saved settings; the reminder plan counts as a whole. */
export function changedSettings(
  saved: ReviewSettings,
  edits: Partial<ReviewSettings>,
): Partial<ReviewSettings> {
  const differs = ([name, value]: [string, unknown]) =>
    JSON.stringify(value) !== JSON.stringify(saved[name as keyof ReviewSettings]);
  return Object.fromEntries(Object.entries(edits).filter(differs));
}

/** Those who act, grouped by their turn. `recipients` come in routing order. */
export function routeOf(recipients: Envelope['recipients']): [order: number, names: string[]][] {
  const turns = new Map<number, string[]>();
  for (const { role, routingOrder, name } of recipients) {
    if (role !== 'cc') turns.set(routingOrder, [...(turns.get(routingOrder) ?? []), name]);
  }
  return [...turns];
}
