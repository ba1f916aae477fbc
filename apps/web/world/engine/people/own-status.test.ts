/*
 * Checks which side wins when page and office disagree about a status, and whose status the page
 * keeps. Both stores are the real ones, and the recorded messages show whether the office was
 * told.
 */
import { expect, test, vi } from 'vitest';
import type { PlayerState } from '#contracts/office/live.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { agreeOnStatus, keepStatusFor } from './own-status.ts';

// A row without `sent` expects no message. In the second, an untouched 'available' gives way to
// the office; in the third the same value holds, because the session was resumed.
test.each([
  {
    when: 'a busy person enters',
    page: 'busy',
    office: 'online',
    shown: 'busy',
    sent: 'do_not_disturb',
  },
  { when: 'a second tab takes over', page: 'available', office: 'do_not_disturb', shown: 'busy' },
  {
    when: 'one became available while cut off',
    page: 'available',
    office: 'away',
    isResumed: true,
    shown: 'available',
    sent: 'online',
  },
] as const)('when $when, the page shows $shown', ({ page, office, isResumed, shown, sent }) => {
  const send = vi.fn();
  worldUiStore.setState({ userStatus: page });
  useLiveStore.setState({ session: { status: office } as PlayerState });
  agreeOnStatus({ attached: true, send }, { isResumed: isResumed ?? false });
  expect(worldUiStore.getState().userStatus).toBe(shown);
  expect(send.mock.calls).toEqual(sent ? [['presence.update', { status: sent }]] : []);
});

// The owner is remembered between calls. Naming layla again changes nothing, whereas yusuf is a
// new owner and starts as 'available'.
test('a status goes along to the next office, but not to the next person', () => {
  keepStatusFor('layla');
  worldUiStore.setState({ userStatus: 'busy' });
  keepStatusFor('layla');
  expect(worldUiStore.getState().userStatus).toBe('busy');
  keepStatusFor('yusuf');
  expect(worldUiStore.getState().userStatus).toBe('available');
});
