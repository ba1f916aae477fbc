import type { HeadPose } from '#xr/panels/wearer.ts';
import type { XrControllers } from '#xr/session/input/xr-controllers.ts';
import type { PanelHost } from './hosts.ts';

interface Parts {
  controllers: Pick<XrControllers, 'usingHands' | 'wristButton'>;
  panels: PanelHost;
  head(): HeadPose;
}

const DISTANCE_M = 0.45;

/** Bare hands have no button for the menu: it floats above a palm that the wearer looks at. */
export function updateWristButton({ controllers, panels, head }: Parts): void {
  const { position, forward } = head();
  const place = controllers.usingHands && controllers.wristButton(position, forward);
  if (!place) {
    panels.close('wrist');
    return;
  }
  if (!panels.isOpen('wrist')) panels.open('wrist', head(), { distance: DISTANCE_M });
  panels.moveTo('wrist', place, position);
}
