const PUBLIC_PREFIXES = [
  '/join',
  '/forgot-password',
  '/reset-password',
  '/start',
  '/claim',
  '/visit',
  '/meeting',
  '/sign',
  '/invoice',
];

export function isCurrentAddress(path: string): boolean {
  return path === location.pathname + location.search;
}

/** For the frame, which lies outside the router and can reach it only through the history. */
export function navigateInApp(path: string): void {
  if (isCurrentAddress(path)) return;
  history.pushState(null, '', path);
  dispatchEvent(new PopStateEvent('popstate'));
}

/** A page that only somebody signed in can use: under "/app/", or a company's own address. */
export function isProductPath(pathname: string): boolean {
  const isPublic = PUBLIC_PREFIXES.some((prefix) => pathname.startsWith(prefix));
  return !isPublic && /^\/[a-z0-9-]+(\/|$)/.test(pathname);
}
