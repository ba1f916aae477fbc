/*
 * Runs the product client against a fake fetcher and checks what it would send. `clientAnswering`
 * keeps each request as a short line together with its headers, so a test can compare the address,
 * body, session token and idempotency key. The tests cover refused paths, tokens across sign-in
 * and sign-out, repeated changes, error answers, and the exact requests and links behind the typed
 * calls.
 */
import { describe, expect, test, vi } from 'vitest';
import { ApiError } from './api-error.ts';
import { ProductApiClient } from './product-api.ts';

function clientAnswering(answer: (url: string) => Response = () => Response.json({})) {
  const sent: { line: string; headers: Headers; init: RequestInit }[] = [];
  const api = new ProductApiClient('/api/v1', async (url, init) => {
    // Reads as "POST product/x {}": the base is cut off, and a missing body leaves no gap.
    const line = [init.method, url.replace('/api/v1/', ''), init.body].filter(Boolean).join(' ');
    // Recorded before the answer is made, so a request whose answer throws is still in the list.
    sent.push({ line, headers: new Headers(init.headers), init });
    return answer(url);
  });
  return { api, sent };
}

describe('paths', () => {
  // Some of these fail for their form and some, like `admin/users`, only because the client does
  // not accept that plane. In the last one the decoded route ends at the "?" as `product/a`, which
  // looks harmless; the second reading, which cuts at a literal "?" before decoding, still finds
  // the `..`.
  test.each([
    '/product/me',
    'admin/users',
    'organizations/acme',
    'organizations//people',
    'auth/company-login/more',
    'product/../admin',
    'product/%2e%2E%2Fadmin',
    'product/me/.',
    'product/a\\b',
    'product/a%23b',
    // Browsers drop tabs and line breaks from an address, and a second "?" hides nothing from them.
    'product/.\t./admin',
    'product/a%3F/../../admin',
  ])('%j is refused before anything is sent', async (path) => {
    const { api, sent } = clientAnswering();
    await expect(api.request(path)).rejects.toMatchObject({
      code: 'API_PLANE_DENIED',
      status: 403,
    });
    // The path is checked while the arguments of the fetcher are worked out, so the fetcher never
    // runs.
    expect(sent).toEqual([]);
  });

  test('a broken escape is invalid, and the query is not examined', () => {
    const { http } = clientAnswering().api;
    // `%2` is half an escape, on which `decodeURIComponent` throws.
    expect(() => http.url('product/a%2')).toThrow(
      expect.objectContaining({ code: 'INVALID_PATH' }),
    );
    // Two dots inside a name are no climb, because a dot segment must fill the whole space between
    // slashes.
    expect(http.url('product/a..b?next=/../%23')).toBe('/api/v1/product/a..b?next=/../%23');
  });
});

test('changes carry a fresh key and the token of the latest session; reads carry neither', async () => {
  const { api, sent } = clientAnswering(() => Response.json({ csrf: 'token' }));
  await api.auth.signIn('a@b.example', 'secret');
  await api.me.remember('acme');
  await api.auth.logout();
  // The sign-out before this emptied the token, so this change carries an empty one.
  await api.request('product/x', {}, 'DELETE');
  // Without a body the method is ignored and a GET goes out, as the last expected row shows.
  await api.request('product/x', undefined, 'DELETE');

  expect(sent.map(({ init, headers }) => [init.method, headers.get('X-CSRF-Token')])).toEqual([
    ['POST', ''],
    ['GET', null],
    ['PUT', 'token'],
    ['POST', 'token'],
    ['DELETE', ''],
    ['GET', null],
  ]);
  // Reads have no key and drop out through the empty array, which leaves the four changes: POST,
  // PUT, POST and DELETE.
  const keys = sent.flatMap(({ headers }) => headers.get('Idempotency-Key') ?? []);
  expect(new Set(keys).size).toBe(4);
  expect(sent.every(({ init }) => init.credentials === 'include')).toBe(true);
});

test('a change whose version stands beside its body is repeated under its key after a lost answer', async () => {
  const answer = vi.fn(() => Response.json({}));
  // Fails the first request only, after it was recorded.
  answer.mockImplementationOnce(() => {
    throw new TypeError('The answer was lost');
  });
  const { api, sent } = clientAnswering(answer);
  // The body is the same for both versions, so only `seen` can tell the second save from the
  // third.
  const save = (version: number) =>
    api.admin('o').updateRole('r', { name: 'Auditor' }, { seen: { version } });
  await expect(save(1)).rejects.toThrow();
  await save(1);
  await save(2);
  const [lost, repeated, next] = sent.map(({ headers }) => headers.get('Idempotency-Key'));
  expect([repeated === lost, next === lost]).toEqual([true, false]);
});

// A failed sign-out may leave the session alive, and further changes then still need its token.
test('a failed sign-out keeps the token', async () => {
  const { api, sent } = clientAnswering((url) =>
    Response.json({ csrf: 'token' }, { status: url.endsWith('logout') ? 503 : 200 }),
  );
  await api.auth.session();
  await expect(api.auth.logout()).rejects.toThrow(ApiError);
  await api.me.onboarded('acme');
  expect(sent.at(-1)?.headers.get('X-CSRF-Token')).toBe('token');
});

test('only text bodies are declared as JSON', async () => {
  const { api, sent } = clientAnswering(() => new Response(null, { status: 204 }));
  // The fake fetcher sees the headers before the platform adds its own, so form data and blobs
  // show none here. The method in small letters still counts as a change.
  for (const body of ['{}', new FormData(), new Blob(['x']), undefined]) {
    expect(await api.http.request('product/x', { method: 'post', body })).toBeUndefined();
  }
  const types = sent.map(({ headers }) => headers.get('Content-Type'));
  expect(types).toEqual(['application/json', null, null, null]);
});

const GENERIC = { code: 'REQUEST_FAILED', message: 'Request failed.', requestId: undefined };
const WHOLE = { code: 'FORBIDDEN', message: 'No.', requestId: 'r1' };

// Parts that are missing are filled in one by one: the second case keeps its code `GONE` and gets
// the general message. An answer that is no JSON, or is JSON null, gets the general values
// throughout.
test.each([
  { body: JSON.stringify({ error: WHOLE }), expected: WHOLE },
  { body: '{"error":{"code":"GONE"}}', expected: { ...GENERIC, code: 'GONE' } },
  { body: '<html>Bad gateway</html>', expected: GENERIC },
  { body: 'null', expected: GENERIC },
])('the error answer $body becomes an ApiError', async ({ body, expected }) => {
  const { api } = clientAnswering(() => new Response(body, { status: 502 }));
  await expect(api.me.get()).rejects.toMatchObject({ ...expected, name: 'ApiError', status: 502 });
});

// Empty parameters are not treated alike: `visits` drops undefined but writes null as text,
// `bookings` drops null and the empty text but keeps 0, and `audit` drops a limit of 0. Changing
// one shared rule for all of them would break some of these rows.
test.each<[string, (api: ProductApiClient) => Promise<unknown>]>([
  ['GET live/organizations/a%2Fb/worlds', (api) => api.worlds('a/b').list()],
  [
    'GET organizations/o/visitors/visits?status=open&host=null',
    (api) => api.visitors('o').visits({ status: 'open', cursor: undefined, host: null }),
  ],
  [
    'GET organizations/o/bookings?limit=0',
    (api) => api.bookings('o').list({ q: '', hostUserId: null, limit: 0 }),
  ],
  ['GET organizations/o/admin/audit', (api) => api.admin('o').audit({ limit: 0 })],
  [
    'GET organizations/o/admin/audit?cursor=a%26b&limit=50',
    (api) => api.admin('o').audit({ limit: 50, cursor: 'a&b' }),
  ],
  [
    'DELETE organizations/o/communications/conversations/c%201/participants {}',
    (api) => api.conversations('o').leave('c 1'),
  ],
  [
    'POST organizations/o/support/widgets/w/publish {}',
    (api) => api.support('o').widgets.publish('w'),
  ],
  [
    'GET organizations/o/mailboxes/b/messages/m/body?images=0',
    (api) => api.mailboxes('o').body('b', 'm'),
  ],
  ['GET organizations/o/ailune/threads?agentId=a', (api) => api.ailune('o').threads('a')],
  ['GET organizations/o/ailune/approvals?status=pending', (api) => api.ailune('o').approvals()],
  [
    'POST product/account/privacy/closure {"confirm":true}',
    (api) => api.auth.requestClosure({ confirm: false }),
  ],
])('%s', async (line, call) => {
  const { api, sent } = clientAnswering();
  await call(api);
  // Arrays must match in length here, so this also proves that the call sent exactly one request.
  expect(sent).toMatchObject([{ line }]);
});

test('links are built without a request', () => {
  const { api } = clientAnswering();
  expect(
    api.auth.googleStartUrl('invitation', { token: 't', next: null, organizationId: 'o' }),
  ).toBe('/api/v1/product/auth/google/start?intent=invitation&organizationId=o&token=t');
  // The "#" has to be encoded, or the browser would cut the address there and lose the query.
  expect(api.support('o').attachmentUrl('a#1', true)).toBe(
    '/api/v1/organizations/o/support/attachments/a%231?inline=1',
  );
});

test("a mail and a question go out under their caller's key", async () => {
  // Only the question is answered by an event stream; the mail gets plain JSON.
  const { api, sent } = clientAnswering((url) =>
    url.endsWith('ask') ? new Response('data: {"text":"Hello"}\n\n') : Response.json({}),
  );
  const events: unknown[] = [];
  await api.mailboxes('o').sendDraft('b', 'd', 'mail-key');
  await api
    .ailune('o')
    .ask({ text: 'Hi', requestId: 'question-key' }, (event) => events.push(event));
  const keys = sent.map(({ headers }) => headers.get('Idempotency-Key'));
  // The question's `requestId` serves as its idempotency key, just as the third argument does for
  // the mail.
  expect(keys).toEqual(['mail-key', 'question-key']);
  expect(events).toEqual([{ text: 'Hello' }]);
});
