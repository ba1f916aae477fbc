import { usePreferences } from '#core/preferences/preferences.ts';
import type { CameraMode } from '#world/scene/play/camera/workplace-camera.ts';

const NEXT_MODE: Record<CameraMode, CameraMode> = {
  isometric: 'third-person',
  'third-person': 'first-person',
  'first-person': 'isometric',
};

/** The mode is a preference; the camera follows it from there. */
export function changeCamera(mode?: CameraMode): void {
  const { camera, setSetting } = usePreferences.getState();
  setSetting('camera', mode ?? NEXT_MODE[camera]);
}
