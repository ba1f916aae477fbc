/*
 * Drives the one shared store through its own actions and checks the notice timer and which
 * overlays stay open. State carries over from test to test, so a case that needs a clean start has
 * to make one.
 */
import { expect, test, vi } from 'vitest';
import { worldUiStore } from './world-ui-store.ts';

test('a second notice is shown for its full time', () => {
  vi.useFakeTimers();
  worldUiStore.getState().notify('first');
  vi.advanceTimersByTime(4000);
  worldUiStore.getState().notify('second');
  // The first notice's timer would have fired 500 ms into the second; it must have been cancelled
  // for "second" to last 4500 ms.
  vi.advanceTimersByTime(4499);
  expect(worldUiStore.getState().toast).toBe('second');
  vi.advanceTimersByTime(1);
  expect(worldUiStore.getState().toast).toBeNull();
});

test('an area does not inherit the subject of the overlay it replaces', () => {
  worldUiStore.getState().setModal('profile', 'person-1');
  worldUiStore.getState().openArea('work');
  expect(worldUiStore.getState()).toMatchObject({ modal: 'os', area: 'work', detailId: null });
});

test.each([
  { opened: ['os'], shows: ['os'] },
  { opened: ['os', 'notifications'], shows: ['os', 'notifications'] },
  { opened: ['os', 'notifications', 'search'], shows: ['os', 'search'] },
  { opened: ['character', 'search', 'search'], shows: ['character', 'search'] },
  { opened: ['character', 'settings'], shows: ['settings'] },
  { opened: ['character', 'search', 'character'], shows: ['character'] },
] as const)('$opened, opened in turn, show $shows', ({ opened, shows }) => {
  const { setModal, closeTopModal } = worldUiStore.getState();
  const shown = () => {
    const { modal, beneath } = worldUiStore.getState();
    return [beneath?.modal, modal].filter(Boolean);
  };
  // Clears both the modal and what lies beneath it, left over from the case before.
  setModal(null);
  for (const modal of opened) setModal(modal, `of ${modal}`);
  expect(shown()).toEqual(shows);
  closeTopModal();
  expect(shown()).toEqual(shows.slice(0, -1));
  // Closing the top must bring back the lower overlay's subject along with its name.
  const [left] = shown();
  expect(worldUiStore.getState().detailId).toBe(left ? `of ${left}` : null);
});
