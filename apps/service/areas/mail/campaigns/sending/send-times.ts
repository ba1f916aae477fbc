import type { SmartSendWindow } from '#contracts/mail/campaigns/campaigns.ts';
import { dayInZone, isoToZonedLocal, zonedLocalToIso } from '#contracts/time-zones.ts';
import { DAY_MS, HOUR_MS } from '#service/frame/clock.ts';

/** When somebody usually reads, from 0 to 23, and how sure that is, from 0 to 1. */
interface ReadingHabit {
  hour: number;
  confidence: number;
}

/** Two more doubts than there are readings: a single one proves little. */
const DOUBTS = 2;

/** From the hours in which mail was opened or clicked, by the reader's own clock. */
export function habitOf(hours: readonly number[]): ReadingHabit {
  const counts = new Map<number, number>();
  for (const hour of hours) counts.set(hour, (counts.get(hour) ?? 0) + 1);
  const [hour, count] = [...counts].sort((one, other) => other[1] - one[1])[0] ?? [0, 0];
  return { hour, confidence: count / (hours.length + DOUBTS) };
}

interface SendTimeFacts {
  now: number;
  zone: string;
  window: SmartSendWindow;
  own: ReadingHabit;
  company: ReadingHabit;
}

interface SendTime {
  at: number;
  reason: 'contact_history' | 'campaign_history' | 'default_window' | 'immediate';
}

/** The best hour that is known, and never later than the window's horizon. */
export function sendTimeOf({ now, zone, window, own, company }: SendTimeFacts): SendTime {
  const latest = now + window.horizonHours * HOUR_MS;
  const choices: SendTime[] = [
    ...habitTime(own, 'contact_history'),
    ...habitTime(company, 'campaign_history'),
    { at: nextInWindow(now, zone, window), reason: 'default_window' },
    // A weekend may be longer than the horizon.
    { at: nextInWindow(now, zone, { ...window, weekdays: [] }), reason: 'default_window' },
  ];
  return choices.find(({ at }) => at <= latest) ?? { at: now, reason: 'immediate' };

  function habitTime({ hour, confidence }: ReadingHabit, reason: SendTime['reason']): SendTime[] {
    if (confidence < window.minConfidence || confidence === 0) return [];
    const hours = { startHour: hour, endHour: hour + 1, weekdays: [] };
    return [{ at: nextInWindow(now, zone, hours), reason }];
  }
}

export function hourIn(zone: string, time: string): number {
  return Number(isoToZonedLocal(time, zone).slice(11, 13));
}

/** Now if it is open, else when it opens next. Without weekdays it opens every day. */
function nextInWindow(
  now: number,
  zone: string,
  { startHour, endHour, weekdays }: Pick<SmartSendWindow, 'startHour' | 'endHour' | 'weekdays'>,
): number {
  for (let days = 0; days <= 7; days++) {
    const time = new Date(now + days * DAY_MS).toISOString();
    const date = dayInZone(time, zone);
    const weekday = new Date(date).getUTCDay() || 7;
    const opensAt = zonedLocalToIso(`${date}T${String(startHour).padStart(2, '0')}:00`, zone);
    if (!opensAt || (weekdays.length > 0 && !weekdays.includes(weekday))) continue;
    const start = Date.parse(opensAt);
    if (start >= now) return start;
    if (now < start + (endHour - startHour) * HOUR_MS) return now;
  }
  return now;
}
