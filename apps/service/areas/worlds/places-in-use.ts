import type { OfficeConflict } from '#contracts/office/worlds.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { publishedWorld } from './worlds.ts';

/** Something of the company that hangs on a part of an office: a staff desk, an event's hall. */
export interface PlaceInUse extends OfficeConflict {
  worldId: string;
  /** The list of the document that holds the part, and its id there. */
  part: { list: 'rooms' | 'zones' | 'entities' | 'spawnPoints'; id: string };
}

/** An area that puts something into an office saves a record here, and removes it again. */
export const placesInUseOf = companyCollection<PlaceInUse>('places-in-use');

/** Replaces the places that one thing, such as an event, hangs on. */
export function markPlacesInUse(
  company: CompanyContext,
  ownerId: string,
  user: Pick<PlaceInUse, 'kind' | 'label' | 'worldId'>,
  parts: readonly PlaceInUse['part'][],
): void {
  const places = placesInUseOf(company);
  for (const { id } of places.all()) if (id.startsWith(`${ownerId}:`)) places.remove(id);
  for (const part of parts)
    places.save({ ...user, part, id: `${ownerId}:${part.list}:${part.id}` });
}

/** What publishing `draft` would take away. A place that is gone already is not named again. */
export function findConflicts(
  company: CompanyContext,
  worldId: string,
  draft: WorldDocument,
): OfficeConflict[] {
  const { snapshot } = publishedWorld(company, worldId);
  return placesInUseOf(company)
    .where({ worldId })
    .filter((place) => holds(snapshot, place) && !holds(draft, place))
    .map(({ kind, id, label }) => ({ kind, id, label }));
}

function holds(document: WorldDocument, { part }: PlaceInUse): boolean {
  return document[part.list].some(({ id }) => id === part.id);
}
