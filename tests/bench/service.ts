/*
 * Measures the service without a browser: a lookup in the message store, and a whole signed-in
 * request. Both rest on `fastestMs`, which is given a batch to run, and the batch's time is
 * divided by its size, because a single call is too short to time well. Stores are in memory, so
 * no disk is involved. The lookup is compared with a smaller store, the request with a handler
 * that does nothing but answer.
 */
import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { API_ROOT } from '#service/frame/pipeline/router.ts';
import { createService } from '#service/service.ts';
import { companyCollection } from '#service/store/collection.ts';
import { IN_MEMORY, Store } from '#service/store/store.ts';
import { TestClient } from '#service/testing/test-client.ts';
import { type Figure, fastestMs } from '#tests/support/figures/figure.ts';

const RUNS = 5;
const REQUESTS_PER_RUN = 500;
const PATH = 'product/me';
const OWNER = { email: 'owner@sample.example', password: 'a password for measuring' };
const MESSAGES_PER_THREAD = 100;
const LOOKUPS_PER_RUN = 100;

/**
 * The index covers the thread and then the time, which is just what the lookup filters and sorts
 * by.
 */
const messagesOf = companyCollection<{
  id: string;
  threadId: string;
  sentAt: number;
  text: string;
}>('messages', { indexes: [['threadId', 'sentAt']] });

export async function measure(): Promise<Figure[]> {
  await msPerLookup(500); // Warms up, or the baseline would pay for it.
  const baseline = await msPerLookup(500);
  const lookup = { name: 'service.lookup', value: await msPerLookup(50_000), unit: 'ms', baseline };
  return [await measureRequest(), lookup];
}

/** The newest page of one thread and its count, among this many messages of many threads. */
async function msPerLookup(total: number): Promise<number> {
  const store = new Store(IN_MEMORY);
  const messages = messagesOf({ store, organizationId: 'company' });
  // Threads keep their length of 100 whatever the total: 500 messages make 5 threads, 50,000 make
  // 500. Only the size of the surroundings differs, then. The total must be a multiple of 100, or
  // the number of threads is a fraction.
  const threads = total / MESSAGES_PER_THREAD;
  await store.transaction(() => {
    for (let sentAt = 0; sentAt < total; sentAt++) {
      // Deals the messages out in turn, so that a thread's messages lie scattered: with 5 threads,
      // thread 0 gets 0, 5, 10 and so on.
      const threadId = `thread ${sentAt % threads}`;
      messages.save({ id: randomUUID(), threadId, sentAt, text: 'Some words. '.repeat(20) });
    }
  });
  const runMs = await fastestMs(RUNS, () => {
    for (let lookup = 0; lookup < LOOKUPS_PER_RUN; lookup++) {
      // With 5 threads each is asked for 20 times in a run; with 500 only the first 100 are asked
      // for, once each.
      const thread = { threadId: `thread ${lookup % threads}` };
      messages.page(thread, { orderBy: 'sentAt', descending: true }, { limit: '50' });
      messages.count(thread);
    }
  });
  await store.close();
  return runMs / LOOKUPS_PER_RUN;
}

/** A signed-in read, beside a bare handler that gives the same answer to the same client. */
async function measureRequest(): Promise<Figure> {
  const origin = 'http://localhost';
  const service = await createService({
    dataFile: IN_MEMORY,
    origin,
    samplePassword: OWNER.password,
  });
  try {
    const owner = new TestClient(service);
    // Must come before the read, which is made by the same client and needs its session.
    await owner.post('product/auth/login', OWNER);
    const answer = await owner.get<object>(PATH);
    // The real answer, fetched once, is what the bare handler sends. Both sides thus turn the same
    // object into JSON, and the difference is the service's own work.
    const bare = new Hono().get(`${API_ROOT}/${PATH}`, (c) => c.json(answer));
    const baseline = await msPerRequest(
      new TestClient({ origin, fetch: async (request) => bare.fetch(request) }),
    );
    return { name: 'service.request', value: await msPerRequest(owner), unit: 'ms', baseline };
  } finally {
    await service.dispose();
  }
}

async function msPerRequest(client: TestClient): Promise<number> {
  const runMs = await fastestMs(RUNS, async () => {
    // One request at a time, so the result is the time of a request and not a throughput.
    for (let request = 0; request < REQUESTS_PER_RUN; request++) await client.get(PATH);
  });
  return runMs / REQUESTS_PER_RUN;
}
