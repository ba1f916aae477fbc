/*
 * Checks what the wearer is told when the stores or the list of meetings change, with a fake clock
 * and a stubbed meetings service. Before each test, watchStores subscribes to the real stores and
 * starts its polls under a new Lifetime, which is ended afterwards. The tests write to the stores,
 * or push meetings and move the clock, then read the calls that reached openPanel and notify.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Meeting } from '#contracts/communications/meetings.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { productApi } from '#core/service/product-api.ts';
import { Lifetime } from '#world/engine/lifetime.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { type XrTextKey, xrText } from '#xr/rules/xr-texts.ts';
import { watchStores } from './store-reactions.ts';

const meetings: Partial<Meeting>[] = [];
const openPanel = vi.fn();
const notify = vi.fn();
let lifetime: Lifetime;
let isRevealed: boolean;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(productApi, 'meetings').mockReturnValue({
    // A copy of the list as it stands when asked, so pushing to it changes the next answer.
    list: async () => [...meetings],
  } as unknown as ReturnType<typeof productApi.meetings>);
  isRevealed = false;
  lifetime = new Lifetime();
  const context = {
    org: 'acme',
    me: { userId: 'lena', name: 'Lena' },
    actions: { openPanel },
    t: (key: XrTextKey) => xrText('en', key),
    invalidate() {},
  };
  watchStores({
    lifetime,
    context,
    notify,
    pulse() {},
    isRevealed: () => isRevealed,
    languageChanged() {},
    changed: { quality() {}, refreshRate() {}, audio() {} },
    viewChanged() {},
  });
});

afterEach(() => {
  lifetime.end();
  meetings.length = 0;
  vi.clearAllMocks();
});

test('dialogs of the flat office open their counterpart, or say that there is none', () => {
  const { setModal } = worldUiStore.getState();
  setModal('profile');
  expect(openPanel.mock.calls).toEqual([['people']]);
  setModal('character');
  expect(notify).toHaveBeenLastCalledWith('Available on the flat screen');
  // No peer shares a screen here, so the wearer gets a message instead of a panel.
  setModal('screen');
  expect(notify).toHaveBeenLastCalledWith('Screen sharing ended');
  expect(worldUiStore.getState().modal).toBeNull();
});

test('whoever comes to a door is announced once, a guest before a knock', () => {
  useLiveStore.setState({
    guestRequests: [{ visitId: 'v', name: 'Anna' }],
    knocks: [{ knockId: 'k', name: 'Omar', roomId: 'r' }],
  });
  // The guest and the knock are still in this second state, so both count as known and nothing
  // more is told.
  useLiveStore.setState({ rtt: 7 });
  expect(notify.mock.calls).toEqual([['Anna · Visitor at the door — People']]);
});

test('calls and meetings that begin are news once; those that went on before are not', async () => {
  const live = { type: 'team', status: 'active' } as const;
  const call = { type: 'direct_call', callStatus: 'ringing' } as const;
  meetings.push({ ...live, id: 'old', title: 'Stand-up' });
  // The office is not revealed yet, so these looks return early and the watch's first look is
  // still to come.
  await vi.advanceTimersByTimeAsync(20_000);
  isRevealed = true;
  await vi.advanceTimersByTimeAsync(20_000);
  expect(notify).not.toHaveBeenCalled();
  meetings.push(
    { ...call, id: 'mine', title: 'Omar', recipientId: 'lena' },
    { ...live, id: 'new', title: 'Review' },
    { ...call, id: 'others', title: 'Sara', recipientId: 'omar' },
  );
  // Long enough for a second look, which finds the same keys announced. The call to Lena comes
  // last although it was pushed first, and Omar's call is not hers to hear of.
  await vi.advanceTimersByTimeAsync(40_000);
  expect(notify.mock.calls).toEqual([
    ['Meeting started: Review'],
    ['Omar is calling you — open Meetings'],
  ]);
});
