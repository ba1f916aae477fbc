const OPENABLE_SCHEMES = ['https:', 'http:', 'mailto:', 'tel:'];

/** An address from data, if it may be opened as a link: web, mail, telephone or one of our paths. */
export function safeHref(address: string | null | undefined): string | undefined {
  if (!address) return undefined;
  if (address.startsWith('/')) return isOwnPath(address) ? address : undefined;
  const url = parseUrl(address);
  if (!url || url.username || url.password) return undefined;
  return OPENABLE_SCHEMES.includes(url.protocol) ? url.href : undefined;
}

/** Browsers read "/\host" as "//host", also with a tab in between: so the parser is asked. */
export function isOwnPath(path: string): boolean {
  const base = 'https://own.invalid';
  return path.startsWith('/') && parseUrl(path, base)?.origin === base;
}

export function parseUrl(address: string, base?: string): URL | null {
  return URL.canParse(address, base) ? new URL(address, base) : null;
}
