/*
 * Keeps a company's stores and plays their syncs. connectStore saves a store, new or found again,
 * and calls beginSync, which writes a running run into the record and schedules the job for five
 * seconds later. The job closes that run and, if the store is still connected, adds customers,
 * counts and orders. It is handed ids alone and reads the store afresh, so it notices a
 * disconnection that came meanwhile.
 */
import { randomUUID } from 'node:crypto';
import type {
  IntegrationSyncRun,
  StoreIntegration,
  StoreIntegrationDetail,
  StoreProvider,
} from '#contracts/mail/integrations/store-integrations.ts';
import { activeContacts } from '#service/areas/mail/audience/contacts/contacts.ts';
import { recordConversion } from '#service/areas/mail/conversions.ts';
import { SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { logAudit } from '#service/records/audit.ts';
import { companyCollection } from '#service/store/collection.ts';
import { addCustomers } from './store-customers.ts';

type StoredRun = IntegrationSyncRun & { id: string };

export interface StoredStore extends StoreIntegration, StoreIntegrationDetail {
  runs: StoredRun[];
  provider: StoreProvider;
  /**
   * Set anew at each connection, so sorting by it puts the store connected last on top.
   */
  createdAt: string;
}

/** A store's answer to a sync: what is new since the last one. */
const FIRST_COUNTS = { contacts: 12, products: 18, orders: 65 };
const LATER_COUNTS = { contacts: 1, products: 0, orders: 3 };
const SYNC_MS = 5 * SECOND_MS;
const MAX_RUNS = 20;

export const storesOf = companyCollection<StoredStore>('mail-stores');

export function newStore(
  company: CompanyContext,
  provider: StoreProvider,
  storeUrl: string,
): StoredStore {
  const now = timestamp(company.clock);
  return {
    id: randomUUID(),
    provider,
    storeUrl,
    status: 'connected',
    dataDirection: 'inbound',
    lastVerifiedAt: now,
    lastSyncAt: null,
    lastError: null,
    counts: { contacts: 0, products: 0, orders: 0 },
    runs: [],
    events: [],
    createdAt: now,
  };
}

/**
 * The fields are named one by one, so that runs, events and whatever is added to the record later
 * do not go out with them.
 */
export function storeView(store: StoredStore): StoreIntegration {
  const { id, status, storeUrl, dataDirection, lastSyncAt, lastError, counts } = store;
  return { id, status, storeUrl, dataDirection, lastSyncAt, lastError, counts };
}

/** The same store goes on where it was left. */
export function connectStore(
  actor: ActorContext,
  provider: StoreProvider,
  storeUrl: string,
): StoredStore {
  const [earlier] = storesOf(actor).where({ provider, storeUrl });
  const now = timestamp(actor.clock);
  // An earlier record keeps its id, counts, runs and lastSyncAt, because only the status and two
  // times are written over it.
  const store = storesOf(actor).save({
    ...(earlier ?? newStore(actor, provider, storeUrl)),
    status: 'connected',
    lastVerifiedAt: now,
    createdAt: now,
  });
  logAudit(actor, 'mail.store_connected', `mail_store:${store.id}`, storeUrl);
  beginSync(actor, store, earlier ? 'incremental' : 'initial');
  return store;
}

/** Ends by itself a few seconds later. Asked for again meanwhile, it goes on as it is. */
export function beginSync(
  company: CompanyContext,
  store: StoredStore,
  kind: IntegrationSyncRun['kind'],
): void {
  // Looks at the record passed in, so callers must hand over one just read or saved, or a second
  // run could start beside the first.
  if (store.runs.some(({ status }) => status === 'running')) return;
  const run: StoredRun = {
    id: randomUUID(),
    kind,
    status: 'running',
    startedAt: timestamp(company.clock),
    finishedAt: null,
    stats: {},
    error: null,
  };
  // Newest first; beyond 20 the oldest fall off.
  storesOf(company).update(store.id, { runs: [run, ...store.runs].slice(0, MAX_RUNS) });
  syncing.schedule(company, { storeId: store.id, runId: run.id }, { inMs: SYNC_MS });
}

export const syncing = defineJob<{ storeId: string; runId: string }>({
  name: 'mail/sync-store',
  run(company, { storeId, runId }) {
    const store = storesOf(company).get(storeId);
    const isConnected = store.status === 'connected';
    // lastSyncAt decides, not the run's kind: if the first sync failed because of a disconnection,
    // the next one still brings the first counts. After two completed syncs a store has 12 + 1
    // contacts and 65 + 3 orders.
    const found = store.lastSyncAt ? LATER_COUNTS : FIRST_COUNTS;
    const finishedAt = timestamp(company.clock);
    const end = isConnected
      ? ({ status: 'completed', stats: found, finishedAt } as const)
      : ({ status: 'failed', error: 'The store was disconnected.', finishedAt } as const);
    const runs = store.runs.map((run) => (run.id === runId ? { ...run, ...end } : run));
    // Both calls use the record as read above, before the update. Customers are numbered on from
    // the old contact count, and on a first sync lastSyncAt is still null, so no orders are
    // reported.
    if (isConnected) addCustomers(company, store, found.contacts);
    if (isConnected && store.lastSyncAt) reportOrders(company, store, runId, found.orders);
    storesOf(company).update(storeId, {
      runs,
      ...(isConnected && { lastSyncAt: finishedAt, counts: added(store.counts, found) }),
    });
  },
});

/** Plays the store's customers: those who lately read our mail buy something small. */
function reportOrders(
  company: CompanyContext,
  { provider, id }: StoredStore,
  runId: string,
  count: number,
): void {
  if (provider === 'wordpress') return;
  const readers = activeContacts(company)
    .filter(({ lastActivityAt }) => lastActivityAt)
    .sort((one, other) => other.lastActivityAt.localeCompare(one.lastActivityAt));
  // One order for each of the latest readers, fewer if there are not enough: the first pays 45,
  // the second 75, the third 105. Run and place in the id keep the orders apart.
  for (const [place, { email }] of readers.slice(0, count).entries()) {
    recordConversion(company, {
      id: `order ${id} ${runId} ${place}`,
      eventType: 'purchase',
      verifiedSource: provider,
      email,
      revenue: 45 + 30 * place,
      currency: 'USD',
    });
  }
}

type Counts = StoreIntegration['counts'];

function added(counts: Counts, more: Counts): Counts {
  return {
    contacts: counts.contacts + more.contacts,
    products: counts.products + more.products,
    orders: counts.orders + more.orders,
  };
}
