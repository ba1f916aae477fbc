import type { Log } from '#desktop/main/log.ts';
import type { OperatingSystem, PageContents } from '#desktop/runtime/runtime.ts';
import { isAppUrl, urlOrigin } from './origins.ts';

/** False when the address is refused. A failure of the system's opener reaches the caller. */
export type OpenExternal = (raw: string) => Promise<boolean>;

const MAX_SCHEME_LENGTH = 16;
const MAX_EXTERNAL_LENGTH = 4096;
// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what is being looked for
const CONTROL_CHARACTER = /[\u0000-\u001f\u007f]/;

/** What may be handed to another program: a mail address, or HTTPS on a public-looking host. */
export function safeExternalUrl(raw: unknown): string | null {
  if (typeof raw !== 'string' || raw.length > MAX_EXTERNAL_LENGTH) return null;
  if (CONTROL_CHARACTER.test(raw) || !URL.canParse(raw)) return null;
  const { protocol, username, password, hostname, href } = new URL(raw);
  if (protocol === 'mailto:') return href;
  return protocol === 'https:' && !username && !password && hostname.includes('.') ? href : null;
}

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

/** A page never leaves our origin: what lies elsewhere goes to the system's browser, or nowhere. */
export function hardenContents(contents: PageContents, openExternal: OpenExternal, log: Log): void {
  const openElsewhere = (url: string) =>
    openExternal(url).catch((failure) => log.warn('security', 'external link not opened', failure));

  contents.events.on('will-navigate', (notice, url) => {
    if (isAppUrl(url)) return;
    notice.preventDefault();
    void openElsewhere(url);
  });
  contents.events.on('will-redirect', (notice, url) => {
    if (!isAppUrl(url)) notice.preventDefault();
  });
  contents.events.on('new-window', (url) => {
    if (isAppUrl(url)) setImmediate(() => contents.load(url));
    else void openElsewhere(url);
  });
  contents.events.on('gone', (reason, code) => {
    log.error('renderer', 'render process gone', { reason, code });
  });
}
