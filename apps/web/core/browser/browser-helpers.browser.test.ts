/*
 * Tries the storage, file, sound and clipboard helpers on the browser's own APIs, where only the
 * full storage is simulated. Entries in `localStorage` and the copy listener on the document
 * outlast the test that made them.
 */
import { expect, test, vi } from 'vitest';
import { copyWithoutMarks } from './clipboard.ts';
import { readAsBase64 } from './files.ts';
import { openKeyValueStore } from './key-value-store.ts';
import { playTones } from './tones.ts';
import { deviceStorage } from './web-storage.ts';

// The second type holds a comma itself: cutting the data URL at its first one would leave
// `opus;base64,` before `AP8s`.
test.each([
  { bytes: [], type: '', base64: '' },
  { bytes: [0, 255, 44], type: 'video/webm;codecs=vp8,opus', base64: 'AP8s' },
])('a file of type "$type" becomes "$base64"', async ({ bytes, type, base64 }) => {
  expect(await readAsBase64(new Blob([new Uint8Array(bytes)], { type }))).toBe(base64);
});

test('a batch is stored whole or not at all', async () => {
  const store = openKeyValueStore(crypto.randomUUID());
  await store.write({ 'office:b': 1, 'office:a': 2, other: 3 });
  // The function makes this batch fail; the reads below show that neither the 9 nor `office:c`
  // stayed.
  await expect(store.write({ 'office:a': 9, 'office:c': () => {} })).rejects.toThrow();
  // Writing `undefined` removes the key.
  await store.write({ 'office:b': undefined });
  expect(await store.keys('office:')).toEqual(['office:a']);
  expect(await store.get('office:a')).toBe(2);
});

test('full or broken storage is no failure', () => {
  localStorage.setItem('broken', '{');
  expect(deviceStorage.getJson('broken')).toBeNull();
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  expect(deviceStorage.setItem('key', 'value')).toBe(false);
  // Restored first, so that the same call now succeeds.
  full.mockRestore();
  expect(deviceStorage.setItem('key', 'value')).toBe(true);
});

test('a tone sounds only in its time and never above its peak', async () => {
  const rate = 8000;
  const context = new OfflineAudioContext(1, rate, rate);
  playTones(context, [{ hertz: 440, peakGain: 0.1, startsAt: 0.25, silentAfter: 0.25 }]);
  const samples = (await context.startRendering()).getChannelData(0);
  // Seconds become sample positions: 0.25 to 0.5 is 2000 to 4000.
  const loudest = (from: number, to: number) => Math.max(...samples.slice(from * rate, to * rate));
  expect(loudest(0, 0.24)).toBe(0);
  // One digit accepts a difference below 0.05.
  expect(loudest(0.25, 0.5)).toBeCloseTo(0.1, 1);
  expect(loudest(0.51, 1)).toBe(0);
});

test('a name is copied as it is written, without the marks that keep it apart', () => {
  copyWithoutMarks(document);
  const sentence = document.body.appendChild(document.createElement('p'));
  sentence.innerHTML = 'Delete <b>\u2068مكتب Riad\u2069</b>';
  getSelection()?.selectAllChildren(sentence);
  const clipboardData = new DataTransfer();
  // It must bubble, as the listener sits on the document.
  sentence.dispatchEvent(new ClipboardEvent('copy', { clipboardData, bubbles: true }));
  expect(clipboardData.getData('text/plain')).toBe('Delete مكتب Riad');
  expect(clipboardData.getData('text/html')).toBe('Delete <b>مكتب Riad</b>');
  sentence.remove();
});
