/*
 * Runs the store and the device checks against a stubbed browser. Each visit loads the modules
 * afresh, as a page load would, while the map behind localStorage lives on until the next test.
 * That separates what is stored on the device from what lasts for one page.
 */
import { beforeEach, expect, test, vi } from 'vitest';

const stored = new Map<string, string>();
const isSessionSupported = vi.fn(async () => true);

/** A new visit on the same device. */
async function visit(search = '') {
  vi.stubGlobal('location', { search });
  // Drops the cached probe and the store's state; without it a second visit would get the same
  // modules back.
  vi.resetModules();
  return { ...(await import('./xr-store.ts')), ...(await import('./xr-device.ts')) };
}

beforeEach(() => {
  stored.clear();
  isSessionSupported.mockClear();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: stored.set.bind(stored),
  });
  // Without a window, xrAvailability would answer no_webxr and never probe.
  vi.stubGlobal('window', { isSecureContext: true });
  vi.stubGlobal('navigator', { xr: { isSessionSupported } });
});

test('preferences are put right, and outlive the page; the session does not', async () => {
  // Broken JSON must not keep the store from starting.
  stored.set('velkari:xr-preferences', '{');
  const first = (await visit()).xrStore;
  first.getState().setComfort({ turnMode: 'snap', moveSpeed: 99 });
  first.getState().setPreferences({ theme: 'day' });
  first.getState().dispatch({ type: 'request' });
  expect(first.getState().phase).toBe('starting');
  expect((await visit()).xrStore.getState()).toMatchObject({
    phase: 'idle',
    preferences: { theme: 'day', comfort: { turnMode: 'snap', moveSpeed: 3 } },
  });
});

test('VR switched off by the address stays off until it is switched on again', async () => {
  const explanations = [];
  // The flag must match exactly, so "?xr=ON" leaves the stored "off" in force.
  for (const search of ['', '?xr=off', '', '?xr=ON', '?xr=on']) {
    const { xrAvailability, xrAvailabilityKey } = await visit(search);
    await xrAvailability();
    explanations.push(xrAvailabilityKey(await xrAvailability()));
  }
  expect(explanations).toEqual([null, 'vrDisabled', 'vrDisabled', 'vrDisabled', null]);
  // Five visits ask twice each, but the browser is reached once in the first and once in the last:
  // the promise is reused within a page, and "off" ends the probe earlier.
  expect(isSessionSupported).toHaveBeenCalledTimes(2);
});

test.each([
  [new DOMException('No', 'NotAllowedError'), 'not_allowed'],
  [new DOMException('Permission Denied', 'NotSupportedError'), 'not_allowed'],
  [new DOMException('No', 'NotSupportedError'), 'not_supported'],
  ['WebXR not supported', 'not_supported'],
  [new Error('webglcontextlost'), 'context_lost'],
  [undefined, 'unknown'],
])('%s counts as %s', async (failure, kind) => {
  expect((await visit()).classifyXrFailure(failure)).toBe(kind);
});
