import { addDays } from '#contracts/calendar-days.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { activeContacts } from '#service/areas/mail/audience/contacts/contacts.ts';
import {
  automationsOf,
  type StoredAutomation,
} from '#service/areas/mail/automations/automation-records.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { enter } from './entering.ts';

/** Every hour, since the day begins at another time in every zone. */
export const watchingDates = defineJob({
  name: 'mail/automation-dates',
  run(company, { id }: { id: string }) {
    const automation = automationsOf(company).get(id);
    if (automation.status !== 'active' || automation.trigger.type !== 'date') return;
    startDueJourneys(company, automation, automation.trigger);
    watchingDates.schedule(company, { id }, { key: id, inMs: HOUR_MS });
  },
});

function startDueJourneys(
  company: CompanyContext,
  automation: StoredAutomation,
  { attributeKey, offsetDays }: { attributeKey: string; offsetDays: number },
): void {
  const companyZone = companiesIn(company).get(company.organizationId).timezone;
  const now = timestamp(company.clock);
  for (const { id, timezone, attributes } of activeContacts(company)) {
    const day = String(attributes[attributeKey] ?? '').slice(0, 10);
    const today = dayInZone(now, timezone ?? companyZone);
    if (day === addDays(today, -offsetDays)) enter(company, automation, id);
  }
}
