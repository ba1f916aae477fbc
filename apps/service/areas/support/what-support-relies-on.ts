/*
 * Finds the support setup that refers to one set of business hours and answers a name and a
 * settings link for each record found. Each of the four collections is searched where it keeps the
 * reference: in a field of the record, in a widget's settings or in a rule's conditions.
 */
import type { RelyingRecord } from '#contracts/error-envelope.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { RecordToGo } from '#service/records/relying-records.ts';
import { IN_USE, queuesOf, routingRulesOf, slasOf, widgetsOf } from './setup-records.ts';

export function supportRelyingOn(
  company: CompanyContext,
  { kind, id: hoursId }: RecordToGo,
): RelyingRecord[] {
  if (kind !== 'business-hours') return [];
  const queues = queuesOf(company).where({ ...IN_USE, businessHoursId: hoursId });
  // An SLA that still holds the id but has useBusinessHours off does not count.
  const slas = slasOf(company).where({
    ...IN_USE,
    useBusinessHours: true,
    businessHoursId: hoursId,
  });
  const widgets = widgetsOf(company)
    .where(IN_USE)
    .map(({ settings }) => settings)
    .filter(({ businessHoursId }) => businessHoursId === hoursId);
  const rules = routingRulesOf(company)
    .where(IN_USE)
    .filter(({ conditions }) =>
      conditions.some(({ field, value }) => field === 'business_hours' && value === hoursId),
    );
  // The keys end up in the links, so a rule leads to support/settings/routing.
  const pages = { queues, slas, widgets, routing: rules };
  return Object.entries(pages).flatMap(([page, records]) =>
    records.map(({ name }) => ({ name, link: `support/settings/${page}` })),
  );
}
