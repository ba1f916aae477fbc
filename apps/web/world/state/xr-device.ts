// What this browser and device can do about immersive VR.
import { deviceStorage } from '#core/browser/web-storage.ts';
import { probeWebXr, type XrAvailability } from '#xr/rules/availability.ts';
import type { XrFailure } from '#xr/rules/session-rules.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';

const DEVICE_FLAG_KEY = 'velkari:xr';

const EXPLANATIONS: Record<XrAvailability['status'], XrTextKey | null> = {
  supported: null,
  disabled: 'vrDisabled',
  insecure: 'vrInsecure',
  no_webxr: 'vrNoWebxr',
  no_immersive_vr: 'vrNoImmersive',
  error: 'vrUnavailable',
};

let probe: Promise<XrAvailability> | undefined;

/** Asks the browser once per page. */
export function xrAvailability(): Promise<XrAvailability> {
  if (typeof window === 'undefined') return Promise.resolve({ status: 'no_webxr' });
  probe ??= probeWebXr({
    deviceFlag: deviceXrFlag(),
    secure: window.isSecureContext,
    xr: navigator.xr,
  });
  return probe;
}

/** The text that explains why VR is not offered. */
export function xrAvailabilityKey(
  availability: XrAvailability | null | undefined,
): XrTextKey | null {
  return availability ? EXPLANATIONS[availability.status] : null;
}

/** A visit with "?xr=off" switches VR off on this device, until one with "?xr=on". */
export function deviceXrFlag(): string | null {
  const asked = queryParameter('xr');
  if (asked === 'on' || asked === 'off') deviceStorage.setItem(DEVICE_FLAG_KEY, asked);
  return deviceStorage.getItem(DEVICE_FLAG_KEY);
}

export function isQuestBrowser(userAgent = navigator.userAgent): boolean {
  return /OculusBrowser|Quest/i.test(userAgent);
}

export function launchedAsXrApp(): boolean {
  if (typeof window === 'undefined') return false;
  const isInstalled = matchMedia('(display-mode: standalone), (display-mode: fullscreen)').matches;
  return isInstalled || queryParameter('source') === 'app';
}

/** By wording too: the 3D engine passes some of the browser's refusals on as plain text. */
export function classifyXrFailure(failure: unknown): XrFailure {
  const { name, message } = failure instanceof Error ? failure : new Error(String(failure));
  if (name === 'NotAllowedError' || /user activation|not allowed|denied/i.test(message))
    return 'not_allowed';
  if (name === 'NotSupportedError' || /not supported/i.test(message)) return 'not_supported';
  return /context ?lost/i.test(message) ? 'context_lost' : 'unknown';
}

function queryParameter(name: string): string | null {
  return new URLSearchParams(globalThis.location?.search).get(name);
}
