/*
 * Keeps the parts of an office that are set up for visitors and checks them against the published
 * plan. Saving validates places, seats and the linked event, stores the area, marks its place as
 * in use and announces the change. Areas whose place has since gone are kept and reported as
 * missing.
 */
import { randomUUID } from 'node:crypto';
import type { VisitorArea } from '#contracts/visitors/public-office.ts';
import type { VisitorAreaRecord } from '#contracts/visitors/visitor-records.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { markPlacesInUse } from '#service/areas/worlds/places-in-use.ts';
import { publishedWorld, worldsOf } from '#service/areas/worlds/worlds.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { invalid } from '#service/frame/refusals.ts';
import { withVersion } from '#service/frame/versions.ts';
import { companyCollection } from '#service/store/collection.ts';
import { officeEventsOf } from './office-events.ts';
import { announceOfficeChange } from './office-settings.ts';
import { demandPlaces } from './places.ts';

/**
 * Maps an area's type to the list of the office plan that holds its id.
 */
const LISTS = { floor: 'floors', room: 'rooms', zone: 'zones' } as const;

/**
 * The two omitted fields are worked out on reading, so they are not stored with the area.
 */
type StoredArea = Omit<VisitorAreaRecord, 'missingSince' | 'version'>;

export const visitorAreasOf = companyCollection<StoredArea>('visitor-areas');

export function listVisitorAreas(company: CompanyContext): VisitorAreaRecord[] {
  return worldsOf(company)
    .all()
    .flatMap(({ id: worldId, publishedAt }) => {
      const areas = visitorAreasOf(company).where({ worldId });
      // Leaves early so that the published plan is fetched only for worlds that have areas.
      if (areas.length === 0) return [];
      const { snapshot } = publishedWorld(company, worldId);
      return areas.map((area) => checked(area, snapshot, publishedAt));
    });
}

/** World, type and id name an area: saving them again changes it. */
function findArea(company: CompanyContext, { worldId, areaType, areaId }: VisitorArea) {
  return visitorAreasOf(company).where({ worldId, areaType, areaId })[0];
}

/** Zero while there is none. */
export function areaVersion(company: CompanyContext, area: VisitorArea): number {
  const present = findArea(company, area);
  return present ? withVersion(present).version : 0;
}

export function saveVisitorArea(company: CompanyContext, area: VisitorArea): VisitorAreaRecord {
  const { worldId, areaType, areaId, voice } = area;
  const { snapshot } = publishedWorld(company, worldId);
  const before = findArea(company, area);
  const list = LISTS[areaType];
  // Only a new area needs its place in the plan. An existing one can still be changed, for
  // instance switched off, after its room is gone.
  if (!before) demandPlaces(snapshot, list, [areaId]);
  // Seats the area already had are accepted even if they have left the office.
  demandPlaces(snapshot, 'entities', area.seatIds, before?.seatIds);
  const eventId = voice?.eventId;
  // An unchanged link is not checked again. A new one is refused if its event doesn't exist or
  // belongs to another world.
  if (eventId && eventId !== before?.voice?.eventId) {
    if (officeEventsOf(company).find(eventId)?.worldId !== worldId) {
      throw invalid('The linked event is not held in this office.');
    }
  }

  // Reusing the id replaces the present area instead of adding a second one for the same place.
  const saved = visitorAreasOf(company).save({ ...area, id: before?.id ?? randomUUID() });
  // A disabled area and a whole floor mark no place.
  const parts = area.enabled && list !== 'floors' ? [{ list, id: areaId }] : [];
  markPlacesInUse(company, saved.id, { kind: 'area', worldId, label: area.label || areaId }, parts);
  announceOfficeChange(company);
  return checked(saved, snapshot, worldsOf(company).get(worldId).publishedAt);
}

function checked(area: StoredArea, office: WorldDocument, publishedAt: string): VisitorAreaRecord {
  const isThere = office[LISTS[area.areaType]].some(({ id }) => id === area.areaId);
  // The date is that of the current publication, so it moves on when the office is published again
  // without the place.
  return { ...withVersion(area), missingSince: isThere ? null : publishedAt };
}
