/*
 * Holds the tables that link device kinds and capture problems to preference fields and text keys,
 * and the functions that turn browser data into them. A failure becomes a key of the problem
 * table, so its text can be looked up directly.
 */
import { DEFAULT_DEVICE } from '#communications/media/devices/capture.ts';
import {
  classifyCaptureFailure,
  failureField,
} from '#communications/media/devices/capture-failure.ts';
import type { WorldTextKey } from '#world/vocabulary/world-texts.ts';

export const DEVICE_KINDS = {
  audioinput: { field: 'microphone', label: 'microphone' },
  audiooutput: { field: 'speaker', label: 'speaker' },
  videoinput: { field: 'camera', label: 'videoCamera' },
} as const;

export const PROBLEM_TEXTS = {
  denied: 'deviceDenied',
  missing: 'deviceMissing',
  busy: 'deviceBusy',
  unsupported: 'deviceUnsupported',
  tone: 'testSoundFailed',
} as const satisfies Record<string, WorldTextKey>;

export type DeviceProblem = keyof typeof PROBLEM_TEXTS;

export function problemOf(failure: unknown): DeviceProblem {
  // A failure that can't be classified counts as busy, but a TypeError overrides any
  // classification: calling a capture function that the browser doesn't offer throws one.
  const kind = classifyCaptureFailure(failure) ?? 'busy';
  const isUnsupported = failureField(failure, 'name') === 'TypeError';
  return isUnsupported || kind === 'insecure' ? 'unsupported' : kind;
}

/** "System default", which has the empty id, and then every device that can be asked for by name. */
export function deviceOptions(
  devices: readonly MediaDeviceInfo[],
  kind: MediaDeviceKind,
  t: (key: WorldTextKey) => string,
) {
  // The browser's own default entry is dropped because the first option already stands for it.
  // Numbers count the remaining devices, so a nameless one after a named one gets 2.
  const listed = devices
    .filter((device) => device.kind === kind && !['', DEFAULT_DEVICE].includes(device.deviceId))
    .map(({ deviceId, label }, index) => ({
      value: deviceId,
      label: label || `${t('deviceUnnamed')} ${index + 1}`,
    }));
  return [{ value: '', label: t('systemDefault') }, ...listed];
}
