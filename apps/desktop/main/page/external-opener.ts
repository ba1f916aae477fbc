import { safeExternalUrl } from '#contracts/desktop/deep-link.ts';
import type { Log } from '#desktop/main/log.ts';
import type { OperatingSystem } from '#desktop/runtime/runtime.ts';
import { urlOrigin } from './origins.ts';

/** False when the address is refused. A failure of the system's opener reaches the caller. */
export type OpenExternal = (raw: string) => Promise<boolean>;

const MAX_SCHEME_LENGTH = 16;

/** Besides the safe addresses it opens those of `trustedOrigin`. */
export function externalOpener(
  system: OperatingSystem,
  log: Log,
  trustedOrigin?: string,
): OpenExternal {
  return async (raw) => {
    const url = urlOrigin(raw) === trustedOrigin ? new URL(raw).href : safeExternalUrl(raw);
    if (url) {
      await system.openExternal(url);
      return true;
    }
    const scheme = raw.split(':')[0]?.slice(0, MAX_SCHEME_LENGTH);
    log.warn('security', 'external link refused', { scheme });
    return false;
  };
}
