/*
 * Serves conversions in two ways: to members who may read marketing, as a paged list and the
 * attribution model, and to a company's own site through the API that `serveConversionsApi` adds.
 */
import { MAIL_CONVERSION_CALLS } from '#contracts/mail/campaigns/conversion-calls.ts';
import { ATTRIBUTION, conversionsOf } from '#service/areas/mail/conversions.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { serveConversionsApi } from './conversions-api.ts';

export function serveReports({ company, api }: AreaHost): void {
  const serve = serving(company, MAIL_CONVERSION_CALLS);
  const reads = requires('marketing.read');
  serve('GET mail/conversions', reads, (c, { input }) => {
    const newest = { orderBy: 'occurredAt', descending: true } as const;
    const { items, nextCursor } = conversionsOf(c.var).page({}, newest, input);
    // `assistedBy` is taken out of each item, so the other campaigns that were clicked stay in the
    // store.
    return { items: items.map(({ assistedBy, ...shown }) => shown), nextCursor };
  });
  serve('GET mail/conversions/model', reads, () => ATTRIBUTION);
  serveConversionsApi(api);
}
