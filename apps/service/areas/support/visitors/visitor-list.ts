/*
 * Turns stored visits into what the desk shows of a visitor, joining each with its identity, its
 * widget and the latest conversation on that widget's channel. It writes nothing.
 */
import type { VisitorList, WebsiteVisitor } from '#contracts/support/website-visitors.ts';
import { latestConversation } from '#service/areas/support/conversations.ts';
import { isTracking } from '#service/areas/support/customer/customer-visits.ts';
import { identitiesOf, type StoredVisit, visitsOf } from '#service/areas/support/desk-records.ts';
import { widgetsOf } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** Who is on the website now, the latest arrival first. */
export function listVisitors(company: CompanyContext, limit: number): VisitorList {
  // An open visit is left out when its widget does not track; with no tracking widget the list is
  // empty and `tracking` is false.
  const tracked = widgetsOf(company).all().filter(isTracking);
  const visits = visitsOf(company)
    .where({ endedAt: null }, { orderBy: 'startedAt', descending: true })
    .filter(({ widgetId }) => tracked.some(({ id }) => id === widgetId));
  // The limit cuts the items but not the total: 35 visits with a limit of 20 give 20 items and a
  // total of 35.
  const items = visits.slice(0, limit).map((visit) => visitorOf(company, visit));
  return { items, total: visits.length, tracking: tracked.length > 0 };
}

export function visitorOf(company: CompanyContext, visit: StoredVisit): WebsiteVisitor {
  // What is not taken out here goes into the answer as it is, so a field added to the stored visit
  // would show up there.
  const { identityId, widgetId, pages, ...shown } = visit;
  const { displayName, blocked } = identitiesOf(company).get(identityId);
  const { settings, channelId } = widgetsOf(company).get(widgetId);
  return {
    ...shown,
    name: displayName,
    blocked,
    online: !visit.endedAt,
    pageUrl: pages.at(-1)?.url ?? null,
    pageTitle: pages.at(-1)?.title ?? null,
    pageCount: pages.length,
    widget: { id: widgetId, name: settings.name },
    conversationId: latestConversation(company, identityId, channelId)?.id ?? null,
  };
}
