/*
 * Checks the saved device choice in the store and in `localStorage`: how ids are cleaned, how a
 * saved microphone is matched with the listed devices, and what a watcher hears. The tests share
 * one store, so the hook after each test clears the choices for the next.
 */
import { afterEach, expect, test, vi } from 'vitest';
import {
  resolvePreferredDevice,
  savedDevices,
  devicePreferencesStore as store,
  watchDevicePreference,
} from './device-preferences.ts';

const KEY = 'velkari:devices';
const NONE = { microphone: '', speaker: '', camera: '' };
const { setDevice, clearDevices } = store.getState();

afterEach(() => {
  vi.restoreAllMocks();
  clearDevices();
});

test.each([
  ['x'.repeat(512), true],
  ['x'.repeat(513), false],
  ['a\nb', false],
  ['a\tb', false],
  [7, false],
])('id number %# is kept or dropped alike when written and when loaded', async (id, isKept) => {
  const expected = { ...NONE, camera: isKept ? id : '' };
  // A valid id goes first, so that a rejected one is seen to clear the choice and not merely to
  // leave it alone.
  setDevice('videoinput', 'before');
  setDevice('videoinput', id);
  expect(JSON.parse(localStorage.getItem(KEY) ?? '')).toEqual({ state: expected, version: 1 });
  // Written past the store, so that loading has to do its own cleaning. The two fields left out
  // must come back as empty text.
  localStorage.setItem(KEY, JSON.stringify({ state: { camera: id }, version: 1 }));
  await store.persist.rehydrate();
  expect(savedDevices()).toEqual(expected);
});

test.each([
  { when: 'labels are hidden', listed: { deviceId: '', label: '' }, resolved: 'mine' },
  { when: 'it is plugged in', listed: { deviceId: 'mine', label: 'Headset' }, resolved: 'mine' },
  { when: 'it is unplugged', listed: { deviceId: 'other', label: 'Built in' } },
  { when: 'listing fails' },
])('when $when, the saved microphone is $resolved', async ({ listed, resolved }) => {
  setDevice('audioinput', 'mine');
  vi.spyOn(navigator.mediaDevices, 'enumerateDevices').mockImplementation(async () => {
    if (!listed) throw new Error('No list');
    return [{ ...listed, kind: 'audioinput', groupId: '', toJSON: () => listed }];
  });
  expect(await resolvePreferredDevice('audioinput')).toBe(resolved);
  expect(savedDevices().microphone).toBe('mine');
});

test('a watcher hears only of its own kind', () => {
  const changed = vi.fn();
  const stop = watchDevicePreference('audioinput', changed);
  setDevice('audiooutput', 'speaker');
  setDevice('audioinput', 'microphone');
  stop();
  // This change comes after `stop`, so the single call proves the unsubscribing as well as the
  // filter.
  setDevice('audioinput', 'another');
  expect(changed).toHaveBeenCalledOnce();
});
