import type { WorldDocument } from '#rules/office/world-document.ts';
import { invalid } from '#service/frame/refusals.ts';

/** What was chosen `before` may have left the office since: that must not block other changes. */
export function demandPlaces(
  office: WorldDocument,
  list: 'floors' | 'rooms' | 'zones' | 'entities',
  ids: readonly (string | null)[],
  before: readonly (string | null)[] = [],
): void {
  const known = new Set([null, ...before, ...office[list].map(({ id }) => id)]);
  const unknown = ids.filter((id) => !known.has(id));
  if (unknown.length > 0) throw invalid(`The published office has no ${unknown.join(', ')}.`);
}
