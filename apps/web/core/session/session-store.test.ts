/*
 * Checks how the session store moves between its states when the service fails, refuses or answers
 * late, and how failed refreshes are repeated. Service calls are replaced by spies, while the
 * store and the retry logic are the real ones. The store is shared by the whole module, so it is
 * reset to a signed-in person before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiError } from '#core/service/api-error.ts';
import { productApi } from '#core/service/product-api.ts';
import { useSessionStore } from './session-store.ts';
import { memberOf, personWith } from './testing/people.ts';
import { retryFailedRefreshes } from './use-session.ts';

const me = personWith([memberOf()]);
const refusal = (status: number) => new ApiError('ANY', 'Refused.', status);
/**
 * Call it anew for each look: a result kept from earlier would show the old state.
 */
const session = useSessionStore.getState;

beforeEach(() => {
  vi.spyOn(console, 'warn').mockReturnValue();
  // `load` makes this request before it asks for the person, so it has to succeed here.
  vi.spyOn(productApi.auth, 'session').mockResolvedValue({ csrf: 'token' });
  useSessionStore.setState({ status: 'ready', me, signOutFailed: false });
});

test('a service in trouble keeps the person, a refusal ends their session', async () => {
  vi.spyOn(productApi.me, 'get')
    .mockRejectedValueOnce(refusal(503))
    .mockRejectedValue(refusal(403));
  await expect(session().load()).rejects.toMatchObject({ status: 503 });
  expect(session()).toMatchObject({ status: 'unknown', me });
  expect(await session().load()).toBeNull();
  expect(session()).toMatchObject({ status: 'anonymous', me: null });
});

test.each([
  { failure: new TypeError('offline'), signOutFailed: true },
  { failure: refusal(401), signOutFailed: false },
])(
  'a sign-out that meets $failure forgets the person all the same',
  async ({ failure, signOutFailed }) => {
    // Rejects on each call, so a second attempt inside the sign-out fails the same way.
    vi.spyOn(productApi.auth, 'logout').mockRejectedValue(failure);
    await expect(session().signOut()).rejects.toBe(failure);
    expect(session()).toMatchObject({ status: 'anonymous', me: null, signOutFailed });
  },
);

test('remembering a company keeps what a load brought meanwhile', async () => {
  vi.spyOn(productApi.me, 'remember').mockRejectedValue(refusal(500));
  // Deliberately not awaited: the person is replaced while the request is pending, and the empty
  // memberships must survive.
  const remembering = session().remember('b', 'w');
  useSessionStore.setState({ me: personWith([]) });
  await remembering;
  expect(session().me).toMatchObject({
    memberships: [],
    lastOrganizationId: 'b',
    lastWorldId: 'w',
  });
});

test('a failed refresh is repeated at growing pauses, until one succeeds', async () => {
  vi.useFakeTimers({ now: 0 });
  const askedAtSeconds: number[] = [];
  vi.spyOn(productApi.me, 'get').mockImplementation(async () => {
    // `push` returns the new length, so six calls fail and the seventh succeeds.
    if (askedAtSeconds.push(Date.now() / 1000) < 7) throw refusal(503);
    return me;
  });
  const stop = retryFailedRefreshes();
  await expect(session().load()).rejects.toThrow();
  await vi.advanceTimersByTimeAsync(600_000);
  stop();
  // The pauses are 5, 10, 20 and 40 seconds, then 60 twice, because doubling stops at a minute.
  expect(askedAtSeconds).toEqual([0, 5, 15, 35, 75, 135, 195]);
  expect(session().status).toBe('ready');
});
