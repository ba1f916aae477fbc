/*
 * Keeps one record of counts for each widget and local day, adds new events to it, and sums the
 * days of a period.
 */
import type { Period, WidgetCounts } from '#contracts/support/analytics.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { localDay } from './averages.ts';

const NONE: WidgetCounts = {
  loads: 0,
  opens: 0,
  starters: 0,
  helpSearches: 0,
  helpEmpty: 0,
  articleViews: 0,
  quickReplies: 0,
};

const daysOf = companyCollection<{
  id: string;
  widgetId: string;
  day: string;
  counts: WidgetCounts;
}>('support-widget-days');

export function countWidgetEvents(
  company: CompanyContext,
  widgetId: string,
  events: Partial<WidgetCounts>,
): void {
  const day = localDay(timestamp(company.clock));
  // Built from widget and day, so later events of that day find and replace the same record.
  const id = `${widgetId} ${day}`;
  const counts = plus(daysOf(company).find(id)?.counts ?? NONE, events);
  daysOf(company).save({ id, widgetId, day, counts });
}

export function widgetEventsIn(company: CompanyContext, widgetId: string, { from, to }: Period) {
  return daysOf(company)
    .where({ widgetId, day: { from, upTo: to } })
    .reduce((sum, { counts }) => plus(sum, counts), NONE);
}

function plus(counts: WidgetCounts, more: Partial<WidgetCounts>): WidgetCounts {
  // Copied first, because NONE is the starting value of both callers and must stay at zero.
  const sum = { ...counts };
  for (const kind of Object.keys(NONE) as (keyof WidgetCounts)[]) sum[kind] += more[kind] ?? 0;
  return sum;
}
