/*
 * Reads a company's offices for the administration, once as a list with counts and once as the
 * outline of a single office. Both ways start from the snapshot that publishedWorld returns and
 * keep only selected fields, so what else an entity or zone holds does not travel along.
 */
import type { WorldStructure, WorldSummary } from '#contracts/company/admin.ts';
import { publishedWorld, worldsOf } from '#service/areas/worlds/worlds.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** Drafts stay on their builder's device, so every office here is a published one. */
export function worldSummariesOf(company: CompanyContext): WorldSummary[] {
  return worldsOf(company)
    .all()
    .map(({ id, name }) => {
      const { floors, rooms } = publishedWorld(company, id).snapshot;
      return { id, name, status: 'published', floors: floors.length, rooms: rooms.length };
    });
}

export function structureOf(company: CompanyContext, worldId: string): WorldStructure {
  // Rooms are counted per floor by their floorId, so a floor without rooms reports 0, while the
  // counts at the end cover the whole office.
  const { buildings, floors, rooms, zones, entities } = publishedWorld(company, worldId).snapshot;
  return {
    buildings: buildings.map(({ id, name }) => ({ id, name })),
    floors: floors.map(({ id, name, level, buildingId }) => ({
      id,
      name,
      level,
      buildingId,
      rooms: rooms.filter(({ floorId }) => floorId === id).length,
    })),
    rooms: rooms.map(({ id, name, nameAr, type, floorId }) => ({
      id,
      name,
      nameAr,
      type,
      floorId,
    })),
    counts: {
      floors: floors.length,
      rooms: rooms.length,
      zones: zones.length,
      entities: entities.length,
    },
  };
}
