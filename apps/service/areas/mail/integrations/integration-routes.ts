/*
 * Answers the calls about a company's stores: listing them, showing one, starting a Shopify
 * consent, asking for a sync and disconnecting. Members' calls take the company from their
 * context, whereas the plug-in's route is open to anybody and takes it from the API key. Shopify's
 * return and the plug-in's call both end in connectStore, which also begins a sync.
 */
import { z } from 'zod';
import { MAIL_INTEGRATION_CALLS } from '#contracts/mail/integrations/integration-calls.ts';
import {
  type MailConnector,
  STORE_PROVIDERS,
} from '#contracts/mail/integrations/store-integrations.ts';
import { companyOfKey } from '#service/areas/mail/transactional/api-keys.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { forAnybody, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logAudit } from '#service/records/audit.ts';
import { beginShopify, serveShopifyReturn } from './shopify.ts';
import { beginSync, connectStore, storesOf, storeView } from './stores.ts';

/**
 * Trailing slashes are cut because connectStore finds an earlier store by its exact URL: with or
 * without the slash, it must be one store.
 */
const StoreRequest = z.object({
  storeUrl: z
    .url({ protocol: /^https$/ })
    .max(500)
    .transform((url) => url.replace(/\/+$/, '')),
});
const NEWEST = { orderBy: 'createdAt', descending: true } as const;

export function serveMailIntegrations({ company, api, local }: AreaHost): void {
  const serve = serving(company, MAIL_INTEGRATION_CALLS);
  const reader = requires('marketing.read', 'marketing.admin');
  const admin = requires('marketing.admin');

  serve('GET mail/integrations', reader, (c) => ({
    connectors: connectorsOf(c.var),
    items: storesOf(c.var).where({}, NEWEST).map(storeView),
  }));

  serve('GET mail/integrations/:id', reader, (c, { id }) => {
    const { provider: _provider, createdAt: _createdAt, ...shown } = storesOf(c.var).get(id);
    return shown;
  });

  serve('POST mail/integrations/shopify/connect', admin, (c, { input }) => ({
    url: beginShopify(c.var, input.shop),
  }));

  serve('POST mail/integrations/:id/sync', admin, (c, { id }) => {
    const store = storesOf(c.var).get(id);
    // Without this check the run would be started and then end as failed, since the job looks at
    // the same status.
    if (store.status !== 'connected')
      throw conflict('NOT_CONNECTED', 'The store is not connected.');
    // A run may be going already. Then beginSync starts none, and the answer is still the same.
    const isPulled = store.provider === 'shopify';
    beginSync(c.var, store, isPulled ? 'incremental' : 'export');
    return { mode: isPulled ? 'pull' : 'plugin' };
  });

  serve('POST mail/integrations/:id/disconnect', admin, (c, { id }) => {
    const { status, storeUrl } = storesOf(c.var).get(id);
    // Disconnecting twice gives the same answer but one audit entry. The record stays, so that
    // connecting again can go on from its counts and runs.
    if (status !== 'disconnected') {
      storesOf(c.var).update(id, { status: 'disconnected' });
      logAudit(c.var, 'mail.store_disconnected', `mail_store:${id}`, storeUrl);
    }
    return { disconnected: true };
  });

  serveShopifyReturn(local);

  // What the plug-in for WordPress sends once a key was pasted into it.
  api.put('/mail/v1/stores/:provider', forAnybody, async (c) => {
    const owner = companyOfKey(c.var, c.req.raw, 'mail.integrations.write');
    // Shopify is not accepted here, as it connects by consent.
    const provider = z.enum(['woocommerce', 'wordpress']).parse(c.req.param('provider'));
    const { storeUrl } = StoreRequest.parse(await c.req.json());
    return c.json(storeView(connectStore(owner, provider, storeUrl)));
  });
}

/** Each with the store that was connected last. */
function connectorsOf(company: CompanyContext): MailConnector[] {
  return STORE_PROVIDERS.map((provider) => {
    const stores = storesOf(company).where({ provider }, NEWEST);
    // A store still in use goes before a newer one that was disconnected. If all are disconnected
    // the newest is shown, and without stores the connector has null.
    const store = stores.find(({ status }) => status !== 'disconnected') ?? stores[0];
    return {
      provider,
      availability: 'ready',
      blockedReason: null,
      integration: store ? storeView(store) : null,
    };
  });
}
