/*
 * Gives a sample company one connected WooCommerce store with a month of runs and events behind
 * it. Two tables state the history in hours before the company's clock, so it looks equally recent
 * whenever the sample is made. The store starts as newStore makes it, gets its customers, and is
 * saved with the history laid over it.
 */
import type {
  IntegrationEvent,
  IntegrationSyncRun,
} from '#contracts/mail/integrations/store-integrations.ts';
import { HOUR_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { addCustomers } from './store-customers.ts';
import { newStore, storesOf } from './stores.ts';

type Run = [hoursAgo: number, kind: IntegrationSyncRun['kind'], stats: Record<string, number>];
type Event = [hoursAgo: number, topic: string, outcome: IntegrationEvent['outcome']];

/**
 * Newest first, as beginSync keeps them. The stats add up to the counts saved below: 2 + 0 + 12
 * contacts are 14, and 5 + 0 + 312 orders are 317.
 */
const RUNS: Run[] = [
  [2, 'export', { contacts: 2, products: 0, orders: 5 }],
  [26, 'export', { contacts: 0, products: 0, orders: 0 }],
  [720, 'initial', { contacts: 12, products: 46, orders: 312 }],
  [721, 'verification', {}],
];
const EVENTS: Event[] = [
  [1, 'order.created', 'applied'],
  [3, 'customer.updated', 'applied'],
  [9, 'product.deleted', 'ignored'],
  [30, 'order.updated', 'failed'],
];

export function addSampleMailIntegrations(company: CompanyContext): void {
  const ago = (hours: number) => timestamp(company.clock, -hours * HOUR_MS);
  const id = sampleId('mail store woocommerce');
  const store = newStore(company, 'woocommerce', 'https://shop.cedarpalm.example');
  // A new store counts no contacts, so these are customers 0 to 13. The 14 saved below is where
  // the next sync goes on.
  addCustomers(company, store, 14);
  storesOf(company).save({
    ...store,
    id,
    createdAt: ago(721),
    lastVerifiedAt: ago(721),
    lastSyncAt: ago(2),
    counts: { contacts: 14, products: 46, orders: 317 },
    webhookUrl: `${company.origin}/hooks/woocommerce/${id}`,
    runs: RUNS.map(([hours, kind, stats], index) => ({
      ...{ id: `${id} ${index}`, kind, stats },
      status: 'completed',
      startedAt: ago(hours),
      finishedAt: timestamp(company.clock, MINUTE_MS - hours * HOUR_MS),
      error: null,
    })),
    events: EVENTS.map(([hours, topic, outcome], index) => ({
      ...{ id: `${id} event ${index}`, topic, outcome },
      verified: true,
      receivedAt: ago(hours),
    })),
  });
}
