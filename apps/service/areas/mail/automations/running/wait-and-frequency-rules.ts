import { addDays } from '#contracts/calendar-days.ts';
import type { FrequencyLimit, WaitStep } from '#contracts/mail/automations/automations.ts';
import { dayInZone, zonedLocalToIso } from '#contracts/time-zones.ts';
import { DAY_MS, MINUTE_MS } from '#service/frame/clock.ts';

/** For an automation without a limit of its own. */
export const USUAL_LIMIT: FrequencyLimit = { maxPerDay: 3, maxPerWeek: 10 };

/** When a wait that begins now is over. A time of day that is just past means tomorrow's. */
export function endOfWait(step: WaitStep, now: number, zone: string): number {
  if (step.until === undefined) return now + step.minutes * MINUTE_MS;
  const today = dayInZone(now, zone);
  const at = (day: string) => Date.parse(zonedLocalToIso(`${day}T${step.until}`, zone) ?? '');
  return at(today) >= now ? at(today) : at(addDays(today, 1));
}

/** When the next e-mail may go: `now`, or as soon as enough earlier ones lie behind the period. */
export function nextSendTime(
  sentAt: readonly number[],
  { maxPerDay, maxPerWeek }: FrequencyLimit,
  now: number,
): number {
  const newestFirst = sentAt.toSorted((one, other) => other - one);
  const freeAfter = (most: number | null, periodMs: number) => {
    const blocking = most === null ? undefined : newestFirst[most - 1];
    return blocking === undefined ? now : blocking + periodMs;
  };
  return Math.max(now, freeAfter(maxPerDay, DAY_MS), freeAfter(maxPerWeek, 7 * DAY_MS));
}
