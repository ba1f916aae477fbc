/*
 * Tests the sandbox store against a stubbed fetch: when a token outlives a failed restore, which
 * stored values are never sent, and at which step a trial resumes. The store and the token are
 * shared by the whole module, so each test leaves them behind for the reset that runs after it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { sandboxStore } from './sandbox-store.ts';
import { sandboxToken } from './sandbox-token.ts';

const TOKEN = 'a'.repeat(43);
const SANDBOX = { name: 'Rana', language: 'en', claimed: false };
/**
 * The actions close over the store's own set and get and do not use "this", so they can be taken
 * out once.
 */
const { restore, start, save, reset } = sandboxStore.getState();

afterEach(() => {
  reset();
});

function serviceAnswers(answer: (url: string, init: RequestInit) => Promise<Response>) {
  const fetch = vi.fn(answer);
  vi.stubGlobal('fetch', fetch);
  return fetch;
}

// No status stands for a fetch that rejects: that is no ApiError, so the token stays, as it does
// for 429 and 502.
test.each([
  { status: 401, isKept: false },
  { status: 410, isKept: false },
  { status: 429, isKept: true },
  { status: 502, isKept: true },
  { status: undefined, isKept: true },
])(
  'after a restore that ends in $status, the token is kept: $isKept',
  async ({ status, isKept }) => {
    sandboxToken.set(TOKEN);
    serviceAnswers(async () =>
      status ? new Response('', { status }) : Promise.reject(new TypeError()),
    );
    expect(await restore()).toBeUndefined();
    expect(sandboxStore.getState()).toMatchObject({ status: 'expired', token: null, step: 'name' });
    expect(sandboxToken.get()).toBe(isKept ? TOKEN : undefined);
  },
);

test.each(['a'.repeat(42), `${'a'.repeat(42)}+`])(
  'the stored value %s is not sent',
  async (value) => {
    vi.stubGlobal('localStorage', { getItem: () => value });
    const fetch = serviceAnswers(async () => Response.json(SANDBOX));
    await restore();
    // Without a valid token save returns before it sends, so neither call may reach fetch.
    await save({ templateKey: 'cafe' });
    expect(fetch).not.toHaveBeenCalled();
  },
);

test.each([
  [{}, 'devices'],
  [{ devices: {} }, 'questions'],
  [{ templateKey: 'cafe' }, 'template'],
])('without any storage, a trial with %o still resumes at %s', async (chosen, step) => {
  const fetch = serviceAnswers(async (url) =>
    Response.json(
      url.endsWith('start') ? { token: TOKEN, sandbox: SANDBOX } : { ...SANDBOX, ...chosen },
    ),
  );
  await start('Rana', 'en');
  await restore();
  expect(sandboxStore.getState().step).toBe(step);
  // Call 0 is the start and call 1 the restore, which must carry the token in the header and no
  // cookies.
  expect(fetch.mock.calls[1]?.[1]).toMatchObject({
    credentials: 'omit',
    headers: { Authorization: `Bearer ${TOKEN}` },
  });
});
