/*
 * Checks how a connector's state is derived, which shop addresses the connect field takes, and how
 * a sync run is summed up.
 */
import { expect, test } from 'vitest';
import { normalizeDomain } from '#contracts/domain-names.ts';
import { isShopDomain, SHOP_PATTERN } from '#contracts/mail/integrations/shop-domains.ts';
import type {
  MailConnector,
  StoreIntegration,
} from '#contracts/mail/integrations/store-integrations.ts';
import { connectorState, runResults } from './connector-rules.ts';

/**
 * The cast allows a record with nothing but a status, the one field of it that connectorState
 * reads.
 */
const store = (status: StoreIntegration['status']) => ({ status }) as StoreIntegration;

// The first row shows that blocking outranks a live connection; the fourth, that a disconnected
// record counts like no record.
test.each<[Pick<MailConnector, 'availability' | 'integration'>, string]>([
  [{ availability: 'blocked_external', integration: store('connected') }, 'blocked_external'],
  [{ availability: 'ready', integration: store('connected') }, 'connected'],
  [{ availability: 'ready', integration: store('error') }, 'error'],
  [{ availability: 'ready', integration: store('disconnected') }, 'available'],
  [{ availability: 'ready', integration: null }, 'available'],
])('a connector %o is %s', (connector, state) =>
  expect(connectorState(connector).state).toBe(state),
);

test.each([
  { typed: 'https://cedar-1.myshopify.com/', accepted: true },
  { typed: 'cedar.myshopify.com', accepted: true },
  { typed: 'Cedar.myshopify.com', accepted: false },
  { typed: 'cedar.myshopify.com/admin', accepted: false },
  { typed: 'cedarXmyshopify.com', accepted: false },
  { typed: '-cedar.myshopify.com', accepted: false },
])('the field takes $typed: $accepted', ({ typed, accepted }) => {
  // Browsers match a pattern attribute against the whole value with the `v` flag, so the test
  // wraps the pattern in the same way.
  expect(new RegExp(`^(?:${SHOP_PATTERN})$`, 'v').test(typed)).toBe(accepted);
  // An accepted entry may still carry a scheme and a closing slash. It has to be a shop domain
  // after normalizeDomain, which the connect dialog applies before sending.
  if (accepted) expect(isShopDomain(normalizeDomain(typed))).toBe(true);
});

// Zero counters drop out, nothing left gives a dash, and an error replaces the counters.
test.each([
  { run: { error: null, stats: { contacts: 0, orders: 0 } }, shows: '—' },
  {
    run: { error: null, stats: { contacts: 2, products: 0, orders: 5 } },
    shows: 'contacts=2 orders=5',
  },
  { run: { error: 'Timed out', stats: { contacts: 2 } }, shows: 'Timed out' },
])('a run shows $shows', ({ run, shows }) => expect(runResults(run)).toBe(shows));
