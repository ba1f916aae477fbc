import type { XRDevice } from 'iwer';
import { expect, onTestFinished, vi } from 'vitest';
import { plugInHeadset } from '#tests/support/headset/headset.ts';
import type { EngineOnPage } from '#world/engine/testing/engine-on-page.ts';
import { xrStore } from '#world/state/xr-store.ts';
import { XR_SESSION_INITIAL } from '#xr/rules/session-rules.ts';
import { XR_PREFERENCE_DEFAULTS } from '#xr/rules/xr-preferences.ts';
import { XrExperience, type XrExperienceOptions } from '#xr/session/xr-experience.ts';

/** An emulated headset on the office's page, not entered yet; it goes with the test. */
export async function wearHeadset(
  { engine, frames }: EngineOnPage,
  options: Partial<XrExperienceOptions> = {},
) {
  const preferences = { ...XR_PREFERENCE_DEFAULTS, onboarded: true };
  xrStore.setState({ ...XR_SESSION_INITIAL, preferences });
  const device: XRDevice = await plugInHeadset();
  const onEnded = vi.fn();
  const experience = await XrExperience.create(engine, {
    org: () => null,
    worldId: () => null,
    me: () => null,
    onEnded,
    ...options,
  });
  onTestFinished(() => {
    experience.dispose();
    device.uninstallRuntime();
  });

  return {
    device,
    experience,
    onEnded,
    async enter() {
      expect(await experience.enter()).toBe(true);
    },
    /** The way from the lobby into the office is done. */
    async seesOffice() {
      await expect.poll(() => experience.networkMovement()).not.toBeNull();
    },
    /** Changes something about the device, which the runtime takes up with its next frames. */
    async change(move: (device: XRDevice) => void) {
      move(device);
      await frames(3);
    },
  };
}
