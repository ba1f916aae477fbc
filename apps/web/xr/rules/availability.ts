/**
 * Finds the first obstacle to immersive VR and reports it as a status. The order matters: a
 * switched-off device answers 'disabled' even when the connection is insecure too, and the browser
 * is asked last, once the flags, the secure context and the WebXR object are there. A rejected
 * query becomes an 'error' status instead of a rejection.
 */
export type XrAvailability =
  | { status: 'disabled' | 'insecure' | 'no_webxr' | 'no_immersive_vr' | 'supported' }
  | { status: 'error'; message: string };

interface Surroundings {
  buildFlag?: string | null;
  deviceFlag?: string | null;
  secure: boolean;
  xr?: { isSessionSupported(mode: 'immersive-vr'): Promise<boolean> };
}

/** A missing flag allows. */
function xrFlagsAllow(buildFlag?: string | null, deviceFlag?: string | null): boolean {
  // Only 'off', in any letter case, refuses; null, undefined or 'on' allow.
  return [buildFlag, deviceFlag].every((flag) => flag?.toLowerCase() !== 'off');
}

/** Whether this device may and can enter immersive VR. */
export async function probeWebXr(surroundings: Surroundings): Promise<XrAvailability> {
  const { buildFlag, deviceFlag, secure, xr } = surroundings;
  if (!xrFlagsAllow(buildFlag, deviceFlag)) return { status: 'disabled' };
  if (!secure) return { status: 'insecure' };
  if (!xr) return { status: 'no_webxr' };
  try {
    const isSupported = await xr.isSessionSupported('immersive-vr');
    return { status: isSupported ? 'supported' : 'no_immersive_vr' };
  } catch (failure) {
    const message = failure instanceof Error ? failure.message : String(failure);
    return { status: 'error', message };
  }
}
