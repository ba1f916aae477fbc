/*
 * Finds out whether microphone and camera can be used by really opening each of them, which may
 * make the browser ask the user for permission.
 */
import type { DeviceState } from '#contracts/accounts/instant.ts';

export interface DeviceCheck {
  microphone: DeviceState;
  camera: DeviceState;
}

/**
 * A name that is not listed here, such as NotReadableError, ends up as "unsupported".
 */
const STATE_BY_FAILURE = new Map<unknown, DeviceState>([
  ['NotAllowedError', 'denied'],
  ['SecurityError', 'denied'],
  ['NotFoundError', 'missing'],
  ['OverconstrainedError', 'missing'],
]);

/** One after the other: asked together, a missing camera would fail the microphone too. */
export async function checkDevices(): Promise<DeviceCheck> {
  return { microphone: await checkDevice('audio'), camera: await checkDevice('video') };
}

async function checkDevice(kind: 'audio' | 'video'): Promise<DeviceState> {
  // Browsers leave mediaDevices out on pages without a secure context.
  if (!navigator.mediaDevices?.getUserMedia) return 'unsupported';
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ [kind]: true });
    // An unstopped track would keep the device in use after the check.
    for (const track of stream.getTracks()) track.stop();
    return 'ready';
  } catch (failure) {
    // Object() lets the name be read even if null or undefined was thrown.
    return STATE_BY_FAILURE.get(Object(failure).name) ?? 'unsupported';
  }
}
