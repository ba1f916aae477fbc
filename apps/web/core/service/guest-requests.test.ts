/*
 * Checks what leaves the browser for visitors, office guests and meeting guests, and what comes
 * back to them. `answerWith` replaces the global `fetch`, so the real request builders run up to
 * that point. The cases show where the planes differ: in the kind of error, and in what they make
 * of an answer that is not JSON.
 */
import { expect, test, vi } from 'vitest';
import { ApiError } from './api-error.ts';
import {
  communicationsRequest,
  downloadGuestFile,
  setGuestToken,
} from './communications-requests.ts';
import { guestLiveApi, publicOfficeApi, visitRequest } from './guest-requests.ts';

function answerWith(body: string | null, status = 200) {
  // A new `Response` for each call, since a body can be read only once and some tests call several
  // times.
  const fetch = vi.fn<typeof globalThis.fetch>(async () => new Response(body, { status }));
  vi.stubGlobal('fetch', fetch);
  return fetch;
}

const JSON_BODY = { 'Content-Type': 'application/json' };
const BEARER = { Authorization: 'Bearer token' };

test.each([
  { call: () => guestLiveApi.directory('token'), path: 'live/guest/directory', method: 'GET' },
  {
    // The empty default of `website` becomes undefined and so is missing from the JSON.
    call: () => publicOfficeApi.enter('a b', 'Sam', { id: 'one', nonce: 'e7' }),
    path: 'live/office/a%20b/enter',
    body: '{"name":"Sam","acceptTerms":true,"challenge":{"id":"one","nonce":"e7"}}',
    headers: JSON_BODY,
  },
  {
    call: () => visitRequest('token', 'chat', {}, 'DELETE'),
    path: 'communications/visit/chat',
    method: 'DELETE',
    body: '{}',
    headers: { ...BEARER, ...JSON_BODY },
  },
  {
    // Without an organization the DELETE is not passed on, so the default POST is expected.
    call: () => communicationsRequest(null, 'hand', {}, 'DELETE'),
    path: 'communications/guest/hand',
    body: '{}',
    headers: { ...BEARER, ...JSON_BODY, 'Idempotency-Key': expect.any(String) },
  },
])(
  '$path goes without cookies',
  async ({ call, path, method = 'POST', body, headers = BEARER }) => {
    const fetch = answerWith('{}');
    // Only the meeting guest's case reads this; the others hand their token over themselves.
    setGuestToken('token');
    await call();
    // The matcher treats undefined properties as absent, so `signal` and `keepalive` need no
    // mention.
    expect(fetch).toHaveBeenCalledWith(`/api/v1/${path}`, {
      method,
      body,
      headers,
      credentials: 'omit',
    });
  },
);

test('visitors get typed errors, meeting guests plain ones', async () => {
  answerWith('{"error":{"code":"GONE","message":"It is over."}}', 404);
  const typed = { code: 'GONE', status: 404 };
  await expect(guestLiveApi.leave('token')).rejects.toMatchObject(typed);
  await expect(visitRequest('token', 'chat')).rejects.toMatchObject(typed);
  await expect(downloadGuestFile('f', 'a.txt')).rejects.toThrow(
    'File access was revoked or expired.',
  );

  const failure = await communicationsRequest(null, 'meeting').catch((error) => error);
  expect(failure).not.toBeInstanceOf(ApiError);
  expect(failure).toMatchObject({ message: 'It is over.' });
});

test('only the visit plane takes an answer that is not JSON', async () => {
  answerWith('');
  expect(await visitRequest('token', 'chat')).toBeNull();
  await expect(guestLiveApi.leave('token')).rejects.toThrow(SyntaxError);
});

test.each([
  { who: 'an office guest', call: () => guestLiveApi.leave('token') },
  { who: 'a visitor in chat', call: () => visitRequest('token', 'conversations/c/read', {}) },
  { who: 'a meeting guest', call: () => communicationsRequest(null, 'meeting/action', {}) },
])('$who takes an empty answer as a success', async ({ call }) => {
  // A 204 must be built with null, because `Response` throws for any body with that status.
  answerWith(null, 204);
  await expect(call()).resolves.toBeUndefined();
});
