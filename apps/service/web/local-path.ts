import { z } from 'zod';

/** A path on this origin to send a browser to. Browsers would read "//" and "/\" as a host. */
export const LocalPath = z
  .string()
  .max(512)
  .regex(/^\/(?!\/)[^\\\s]*$/, 'Expected a path of this application');

/** The path with one more query parameter. */
export function pathWith(path: string, name: string, value: string): string {
  const url = new URL(path, 'http://localhost');
  url.searchParams.set(name, value);
  // Dot segments can leave a path that begins with two slashes, and so names a host.
  return url.pathname.startsWith('//') ? '/' : url.pathname + url.search;
}
