import type { RemovedItem } from '#contracts/mail/design/design-preview.ts';

/** As "script × 2"; what never had to be removed is left out. */
export function removedItemTexts(removed: readonly RemovedItem[]): string[] {
  return removed.filter(({ count }) => count > 0).map(({ what, count }) => `${what} × ${count}`);
}
