// The application, whose headset mode tells tests where its panels stand.
import '#core/entry/main.tsx';
import { WorldEngine } from '#world/engine/world-engine.ts';
import type { XrExperience } from '#xr/session/xr-experience.ts';

declare global {
  /** The headset mode of the page's office. */
  var headsetMode: XrExperience | undefined;
}

const { attachXr } = WorldEngine.prototype;
WorldEngine.prototype.attachXr = function (experience) {
  globalThis.headsetMode = experience as XrExperience;
  return attachXr.call(this, experience);
};
