/*
 * Ties each request about store integrations, keyed by method and path, to the input it takes and
 * the answer it gives. Only the connect call has an input to check.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { isShopDomain } from './shop-domains.ts';
import type {
  MailConnector,
  StoreIntegration,
  StoreIntegrationDetail,
} from './store-integrations.ts';

/**
 * Takes the bare host in lower case: `my-shop` plus `SHOP_SUFFIX` passes. `SHOP_PATTERN` also lets
 * an input hold a protocol and a final slash, which must be stripped before sending.
 */
const ConnectRequest = z.object({ shop: z.string().refine(isShopDomain, 'Not a store domain') });

export const MAIL_INTEGRATION_CALLS = {
  'GET mail/integrations': gives<{ connectors: MailConnector[]; items: StoreIntegration[] }>(),
  'GET mail/integrations/:id': gives<StoreIntegrationDetail>(),
  'POST mail/integrations/shopify/connect': takes(ConnectRequest).gives<{ url: string }>(),
  /** `plugin`: the store's own plugin does it, at its next check-in. */
  'POST mail/integrations/:id/sync': gives<{ mode: 'pull' | 'plugin' }>(),
  'POST mail/integrations/:id/disconnect': gives<Unread>(),
};
export type MailIntegrationCalls = typeof MAIL_INTEGRATION_CALLS;
