import type { Refusable } from '#desktop/runtime/runtime.ts';

/** Raises a notice and tells whether nobody objected. */
export function goesAhead(raise: (notice: Refusable) => void): boolean {
  const notice = new Event('notice', { cancelable: true });
  raise(notice);
  return !notice.defaultPrevented;
}
