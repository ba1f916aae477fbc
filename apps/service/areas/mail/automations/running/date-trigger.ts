import { addDays, isDay } from '#contracts/calendar-days.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { activeContacts } from '#service/areas/mail/audience/contacts/contacts.ts';
import {
  automationsOf,
  type StoredAutomation,
} from '#service/areas/mail/automations/automation-records.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { timeZoneOf } from './contact-time-zone.ts';
import { enter } from './who-enters.ts';

/** Every hour, since the day begins at another time in every zone. */
export const watchingDates = defineJob({
  name: 'mail/automation-dates',
  /** `since` is when it last looked: days that passed while the service was off count too. */
  run(company, { id, since }: { id: string; since?: string }) {
    const automation = automationsOf(company).find(id);
    if (automation?.status !== 'active' || automation.trigger.type !== 'date') return;
    const now = timestamp(company.clock);
    startDueJourneys(company, automation, automation.trigger, since ?? now);
    watchingDates.schedule(company, { id, since: now }, { key: id, inMs: HOUR_MS });
  },
  /** Not by `planNext`: nothing may be left out that a failed look would have found. */
  giveUp(company, input): void {
    watchingDates.schedule(company, input, { key: input.id, inMs: HOUR_MS });
  },
});

function startDueJourneys(
  company: CompanyContext,
  automation: StoredAutomation,
  { attributeKey, offsetDays }: { attributeKey: string; offsetDays: number },
  since: string,
): void {
  const now = timestamp(company.clock);
  for (const contact of activeContacts(company)) {
    const day = String(contact.attributes[attributeKey] ?? '').slice(0, 10);
    if (!isDay(day)) continue;
    const zone = timeZoneOf(company, contact);
    const due = addDays(day, offsetDays);
    const today = dayInZone(now, zone);
    if (due === today || (due < today && due > dayInZone(since, zone)))
      enter(company, automation, contact.id);
  }
}
