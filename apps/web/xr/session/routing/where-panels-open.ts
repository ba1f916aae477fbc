import { clamp, toRadians } from '#rules/office/geometry/plane.ts';
import type { PanelPlacement } from '#xr/panels/default-placement.ts';

/** So far ahead, and so many degrees below the eyes, to which the panel leans. */
function lookedDownAt(distance: number, degrees: number): PanelPlacement {
  const tilt = toRadians(degrees);
  return { distance, side: 0, drop: distance * Math.tan(tilt), tilt };
}

const MENU_PLACEMENT = lookedDownAt(1.05, 33);
/** Below the windows: one reads what one answers to. */
export const KEYBOARD_PLACEMENT = lookedDownAt(0.95, 38);
export const TOAST_PLACEMENT: PanelPlacement = { ...lookedDownAt(1.2, -11), tilt: 0 };
const SCREEN_PLACEMENT: PanelPlacement = { distance: 2.2, side: 0, drop: -0.05, tilt: 0 };

/** Before a window at that distance: whoever has come close to one would not find it behind. */
export function launcherPlacement(windowAtM: number): PanelPlacement {
  return lookedDownAt(clamp(windowAtM - 0.15, 0.5, 1.1), 4);
}

/** Panels that are neither windows nor at the usual place. */
export const PLACEMENTS: Readonly<Record<string, Partial<PanelPlacement>>> = {
  menu: MENU_PLACEMENT,
  keyboard: KEYBOARD_PLACEMENT,
  screen: SCREEN_PLACEMENT,
  diagnostics: { distance: 1.1, side: -0.95, drop: 0.05 },
};
