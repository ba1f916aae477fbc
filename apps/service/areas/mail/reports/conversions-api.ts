import type { Hono } from 'hono';
import { SiteConversion, SiteRefund } from '#contracts/mail/campaigns/conversion-calls.ts';
import {
  recordConversion,
  refundConversion,
  type StoredConversion,
} from '#service/areas/mail/conversions.ts';
import { companyOfKey } from '#service/areas/mail/transactional/api-keys.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';

/** For a company's own site, which brings an API key in place of a session. */
export function serveConversionsApi(api: Hono<PublicEnv>): void {
  api.post('/mail/v1/conversions', forAnybody, async (c) => {
    const company = companyOfKey(c.var, c.req.raw, 'mail.integrations.write');
    const { id, occurredAt, ...reported } = SiteConversion.parse(await c.req.json());
    const now = company.clock.now();
    // A site's clock can run ahead of ours.
    const happenedAt = Math.min(occurredAt ? Date.parse(occurredAt) : now, now);
    const conversion = recordConversion(company, {
      ...reported,
      id: storedId(id),
      verifiedSource: 'api_key',
      currency: reported.currency ?? '',
      occurredAt: new Date(happenedAt).toISOString(),
    });
    return c.json(answerOf(id, conversion));
  });

  api.put('/mail/v1/conversions/:id/refund', forAnybody, async (c) => {
    const company = companyOfKey(c.var, c.req.raw, 'mail.integrations.write');
    const { refundedAmount } = SiteRefund.parse(await c.req.json());
    const id = c.req.param('id');
    return c.json(answerOf(id, refundConversion(company, storedId(id), refundedAmount)));
  });
}

/** Keeps a site's numbers apart from those of stores, forms and bookings. */
function storedId(id: string): string {
  return `api ${id}`;
}

/** What counts now, which a repeated report did not change. */
function answerOf(id: string, { revenue, refundedAmount, currency, campaignId }: StoredConversion) {
  return { id, revenue, refundedAmount, currency, campaignId: campaignId ?? null };
}
