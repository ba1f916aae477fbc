/*
 * Decides which permissions the page gets, answering both the engine's requests and its repeated
 * checks. Both go by a fixed list and by the asking origin; a request also needs the page itself
 * to be ours and, for media on macOS, the system's consent.
 */
import type { Log } from '#desktop/main/log.ts';
import type { MediaDevice, PermissionRequest, Runtime } from '#desktop/runtime/runtime.ts';
import { isAppUrl, urlOrigin } from './origins.ts';

const ALLOWED_PERMISSIONS = new Set([
  'media',
  'display-capture',
  'notifications',
  'clipboard-sanitized-write',
  'fullscreen',
  'speaker-selection',
  'idle-detection',
]);

const DEVICE_OF = new Map<string, MediaDevice>([
  ['audio', 'microphone'],
  ['video', 'camera'],
]);

function permissionAllowed(permission: string, origin: string | null): boolean {
  return ALLOWED_PERMISSIONS.has(permission) && isAppUrl(origin);
}

export function hardenSession(runtime: Runtime, log: Log): void {
  // The engine checks some permissions again and again; one line for each is enough.
  const loggedChecks = new Set<string>();
  runtime.pages.guard({
    async request({ permission, requestingUrl, pageUrl, mediaTypes }: PermissionRequest) {
      const origin = urlOrigin(requestingUrl);
      if (!permissionAllowed(permission, origin) || !isAppUrl(pageUrl)) {
        log.warn('security', 'permission refused', { permission, origin });
        return false;
      }
      // A failure while asking the system counts as a refusal.
      return permission !== 'media' || systemMediaAccess(runtime, mediaTypes).catch(() => false);
    },
    check(permission, origin) {
      const isAllowed = permissionAllowed(permission, origin);
      if (!isAllowed && !loggedChecks.has(permission)) {
        loggedChecks.add(permission);
        log.info('security', 'permission check refused', { permission, origin });
      }
      return isAllowed;
    },
    downloadEnded: (state, name) => log.info('download', state, { name }),
  });
}

/** Goes on after a refusal, so that the person meets each of macOS's prompts only once. */
async function systemMediaAccess({ app, system }: Runtime, types: readonly string[]) {
  if (app.info.platform !== 'darwin') return true;
  let isGranted = true;
  // Types without a device are dropped, so an empty or unknown list is granted without a prompt.
  for (const device of types.flatMap((type) => DEVICE_OF.get(type) ?? [])) {
    const consent = system.mediaConsent(device);
    // Kept apart from the line below: inside `&&=` the question would be skipped once an earlier
    // device had been refused.
    const agrees =
      consent === 'undecided' ? await system.askMediaConsent(device) : consent === 'granted';
    isGranted &&= agrees;
  }
  return isGranted;
}
