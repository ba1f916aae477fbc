/*
 * Opens the guide to the controls before the wearer, unless the preferences say it was read.
 * Finishing the guide stores that and closes it.
 */
import { xrStore } from '#world/state/xr-store.ts';
import type { HeadPose } from '#xr/panels/wearer.ts';
import type { XrControllers } from '#xr/session/input/xr-controllers.ts';
import type { PanelHost } from '#xr/session/routing/hosts.ts';
import { ControlsGuidePanel } from './controls-guide-panel.ts';

interface Parts {
  controllers: Pick<XrControllers, 'usingHands'>;
  panels: Pick<PanelHost, 'open' | 'close'>;
  head(): HeadPose;
}

/** Shows how to get about, until somebody has read it on this device. */
export class Welcome {
  readonly guide = new ControlsGuidePanel();
  readonly #parts: Parts;

  constructor(parts: Parts) {
    this.#parts = parts;
    this.guide.onDone = () => {
      xrStore.getState().setPreferences({ onboarded: true });
      parts.panels.close(this.guide.id);
    };
  }

  show(): void {
    const { preferences } = xrStore.getState();
    if (preferences.onboarded) return;
    const { controllers, panels, head } = this.#parts;
    // The same guide object serves every showing, so it must return to its first page, and take up
    // whether hands are in use now, before it opens.
    Object.assign(this.guide, { hands: controllers.usingHands, page: 0, dirty: true });
    panels.open(this.guide.id, head());
  }
}
