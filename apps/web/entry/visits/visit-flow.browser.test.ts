/*
 * Drives VisitFlow against a spied guestLiveApi, with fake timers and real browser storage, and
 * tests the saved visits behind it directly. The open() helper starts a flow from a link and
 * returns stateAfter, which moves the clock and reads the state that results. Spies are shared by
 * the module and reset after each test, so each test has to set the answers it needs.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type { GuestVisitView } from '#contracts/visitors/visits.ts';
import { ApiError } from '#core/service/api-error.ts';
import { guestLiveApi } from '#core/service/guest-requests.ts';
import { VISIT_INSIDE_POLL_MS, VISIT_WAITING_POLL_MS, VisitFlow } from './visit-flow.ts';
import {
  findSavedVisit,
  forgetSavedVisit,
  resolveVisitToken,
  savedVisitKey,
  saveVisit,
} from './visit-tokens.ts';

/**
 * 43 characters satisfy the token pattern; the saved-visit test below adds one more and gets no
 * token.
 */
const [LINK, VISIT, OTHER] = ['L', 'V', 'O'].map((one) => one.repeat(43)) as [
  string,
  string,
  string,
];
/**
 * Worked out from the real clock, before beforeEach installs the fake one.
 */
const LATER = new Date(Date.now() + 3_600_000).toISOString();
const VIEW = { expiresAt: LATER, displayName: null } as GuestVisitView;
const INSIDE = { ...VIEW, status: 'active', visit: { id: 'visit' } } satisfies GuestVisitView;

/**
 * Built on the prototype so that instanceof ApiError holds without calling the constructor.
 */
const refusal = (status: number, code = 'ANY') =>
  Object.assign(Object.create(ApiError.prototype), { status, code });

const world = vi.spyOn(guestLiveApi, 'world');
const status = vi.spyOn(guestLiveApi, 'visitStatus');
const enter = vi.spyOn(guestLiveApi, 'enter');

beforeEach(() => {
  for (const storage of [localStorage, sessionStorage]) storage.clear();
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
  for (const call of [world, status, enter]) call.mockReset();
});

/**
 * Advancing by 0 ms lets the promises of the first load settle, so the flow has left "loading"
 * before the test goes on.
 */
async function open(onRefused?: () => void) {
  const flow = new VisitFlow(resolveVisitToken(`#guest=${LINK}`, sessionStorage), onRefused);
  // Ends the polls even when an expectation throws first.
  onTestFinished(() => flow.dispose());
  flow.start();
  const stateAfter = async (ms = 0) => {
    await vi.advanceTimersByTimeAsync(ms);
    return flow.store.getState().state;
  };
  await stateAfter();
  return { flow, stateAfter };
}

// The first three failures pass and change nothing. A 401 while waiting drops the visit's token
// and loads the link again, which leads to the form; inside, the same 401 ends the visit.
test.each([
  { answer: new TypeError('lost'), waiting: 'waiting', inside: 'inside' },
  { answer: refusal(429), waiting: 'waiting', inside: 'inside' },
  { answer: refusal(503), waiting: 'waiting', inside: 'inside' },
  { answer: refusal(403, 'GUEST_VISIT_DENIED'), waiting: 'denied', inside: 'left' },
  { answer: refusal(401), waiting: 'name', inside: 'left' },
])('a check that fails with $answer.status: $waiting, $inside', async (expected) => {
  status.mockRejectedValue(expected.answer);
  for (const [view, state] of [
    [{ ...VIEW, status: 'requested' }, expected.waiting],
    [INSIDE, expected.inside],
  ] as const) {
    // With this entry the link resolves to VISIT, so the flow starts in the middle of a visit
    // instead of at the form.
    saveVisit(localStorage, LINK, VISIT, LATER);
    world.mockImplementation(async (token) => (token === VISIT ? view : VIEW));
    const { flow, stateAfter } = await open();
    // 15 seconds cover the waiting checks at 0, 4, 8 and 12 seconds, and the first check from
    // inside.
    expect(await stateAfter(VISIT_INSIDE_POLL_MS)).toBe(state);
    expect(findSavedVisit(localStorage, LINK) !== null).toBe(/waiting|inside/.test(state));
    flow.dispose();
  }
});

test('who waits enters on "active" only, however slowly the office comes', async () => {
  world.mockResolvedValueOnce(VIEW);
  // The view takes 10 seconds, longer than two polls, so later checks meet a request that is still
  // running.
  world.mockImplementation(() => new Promise((give) => setTimeout(give, 10_000, INSIDE)));
  enter.mockResolvedValue({ ...VIEW, status: 'requested', visit: { id: 'visit', token: VISIT } });
  status.mockResolvedValue({ status: 'approved' });
  const { flow, stateAfter } = await open();
  await flow.enter({ name: 'Nora' });
  expect(await stateAfter(VISIT_WAITING_POLL_MS)).toBe('waiting');
  status.mockResolvedValue({ status: 'active' });
  // The check at 4 seconds sees "active" and asks for the office, which comes at 14. The checks at
  // 8 and 12 seconds join that request, hence the single world call for VISIT below.
  expect(await stateAfter(VISIT_WAITING_POLL_MS + 10_000)).toBe('inside');
  expect(flow.store.getState()).toMatchObject({ view: { displayName: 'Nora' } });
  expect(world.mock.calls).toEqual([[LINK], [VISIT]]);
  // The tab now holds the visit's token in place of the link's, so an empty fragment still finds
  // the visit.
  expect(resolveVisitToken('', sessionStorage)).toEqual({ entrance: VISIT, token: VISIT });
});

test.each([
  ['EVENT_FULL', 'name'],
  ['GUEST_LINK_EXHAUSTED', 'blocked'],
  ['GUEST_VISIT_DENIED', 'denied'],
])('entering refused with %s leads to %s', async (code, state) => {
  world.mockResolvedValue(VIEW);
  enter.mockRejectedValue(refusal(409, code));
  const { flow, stateAfter } = await open();
  const [outcome] = await Promise.allSettled([flow.enter({ name: 'Nora' })]);
  // Only a refusal that keeps the form standing rejects; the other two become states and the
  // promise resolves.
  expect([await stateAfter(), outcome.status === 'rejected']).toEqual([state, state === 'name']);
});

test('a refused token goes back to the door that gave it', async () => {
  world.mockRejectedValue(refusal(404));
  const restart = vi.fn();
  await open(restart);
  expect(restart).toHaveBeenCalledOnce();
});

test('saved visits are found by entrance, by token or as the newest, and dead ones go', () => {
  expect(savedVisitKey('abc')).toBe('velkari:visit:1a47e90b5f54e497');
  saveVisit(localStorage, LINK, VISIT, 100, 1);
  saveVisit(localStorage, 'office:acme', OTHER, 50, 2);
  // Expires at 3 with the clock at 3, so it is never written: the end itself no longer counts as
  // running.
  saveVisit(localStorage, 'over already', OTHER, 3, 3);
  localStorage.setItem(savedVisitKey('broken'), '{');
  localStorage.setItem(savedVisitKey('foreign'), 'null');
  // At time 10 LINK matches by key and VISIT by value; null takes OTHER, saved at 2 and so newer
  // than VISIT, saved at 1.
  const found = [LINK, VISIT, 'unknown', null].map((one) => findSavedVisit(localStorage, one, 10));
  expect(found).toEqual([VISIT, VISIT, null, OTHER]);
  // At 50 OTHER has just expired and is removed, which leaves VISIT as the newest.
  expect(findSavedVisit(localStorage, null, 50)).toBe(VISIT);
  forgetSavedVisit(localStorage, VISIT);
  // The unreadable entry was cleared by the look-ups as expired. The "null" entry is not
  // recognised as a visit and stays.
  expect(Object.keys(localStorage)).toEqual([savedVisitKey('foreign')]);
  expect(resolveVisitToken(`#guest=${LINK}x`, sessionStorage, null).token).toBeNull();
});

test('whoever is inside learns of the new end of a moved event', async () => {
  const expiresAt = new Date(Date.parse(LATER) + 3_600_000).toISOString();
  world.mockResolvedValue(INSIDE);
  status.mockResolvedValue({ status: 'active', expiresAt });
  const { flow, stateAfter } = await open();
  expect(await stateAfter(VISIT_INSIDE_POLL_MS)).toBe('inside');
  expect(flow.store.getState()).toMatchObject({ view: { expiresAt } });
});
