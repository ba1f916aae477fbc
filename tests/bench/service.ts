import { Hono } from 'hono';
import { API_ROOT } from '#service/frame/router.ts';
import { createService } from '#service/service.ts';
import { IN_MEMORY } from '#service/store/store.ts';
import { TestClient } from '#service/testing/test-client.ts';
import { type Figure, fastestMs } from '#tests/support/figure.ts';

const RUNS = 5;
const REQUESTS_PER_RUN = 500;
const PATH = 'product/me';
const OWNER = { email: 'owner@sample.example', password: 'a password for measuring' };

/** A signed-in read, beside a bare handler that gives the same answer to the same client. */
export async function measure(): Promise<Figure[]> {
  const origin = 'http://localhost';
  const service = await createService({
    dataFile: IN_MEMORY,
    origin,
    samplePassword: OWNER.password,
  });
  try {
    const owner = new TestClient(service);
    await owner.post('product/auth/login', OWNER);
    const answer = await owner.get<object>(PATH);
    const bare = new Hono().get(`${API_ROOT}/${PATH}`, (c) => c.json(answer));
    const baseline = await msPerRequest(
      new TestClient({ origin, fetch: async (request) => bare.fetch(request) }),
    );
    return [{ name: 'service.request', value: await msPerRequest(owner), unit: 'ms', baseline }];
  } finally {
    await service.dispose();
  }
}

async function msPerRequest(client: TestClient): Promise<number> {
  const runMs = await fastestMs(RUNS, async () => {
    for (let request = 0; request < REQUESTS_PER_RUN; request++) await client.get(PATH);
  });
  return runMs / REQUESTS_PER_RUN;
}
