import { expect, onTestFinished, test, vi } from 'vitest';
import { modalInPlace, worldUiStore } from './world-ui-store.ts';

test('a second notice is shown for its full time', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  worldUiStore.getState().notify('first');
  vi.advanceTimersByTime(4000);
  worldUiStore.getState().notify('second');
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

test('the search lies over the modal that is open, and gives way to any other', () => {
  const { setModal, endSearch } = worldUiStore.getState();
  setModal('profile', 'person-1');
  setModal('search');
  setModal('search');
  expect(modalInPlace(worldUiStore.getState())).toBe('profile');
  endSearch();
  expect(worldUiStore.getState()).toMatchObject({ modal: 'profile', detailId: 'person-1' });

  setModal('search');
  setModal('settings');
  expect(modalInPlace(worldUiStore.getState())).toBe('settings');
});
