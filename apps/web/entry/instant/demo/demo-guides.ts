/*
 * Adds up to two hosts to an office that a visitor tries out. The spawn point and its floor are
 * looked up first, then the hosts are placed relative to that point, and those that do not fit on
 * the floor are dropped. The result is a new document, except that an office without a spawn point
 * or floor comes back as the very same object.
 */
import type { Language } from '#contracts/language.ts';
import { WorldSerializer } from '#rules/office/format/world-codec.ts';
import { pointOnFloor } from '#rules/office/geometry/floor-geometry.ts';
import type { SpawnPoint, WorldDocument, WorldEntity } from '#rules/office/world-document.ts';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';

const EDGE_MARGIN_M = 1;

/** Metres from the spawn point, and degrees. */
const HOSTS = [
  { x: 1.6, z: 1.2, rotation: 200, preset: 'reception' },
  { x: -1.8, z: 2.4, rotation: 160, preset: 'business' },
] as const;

const TITLES = {
  en: { name: 'Tour host', role: 'Host' },
  ar: { name: 'مضيف الجولة', role: 'مضيف' },
};

/** Two hosts wait near the entrance, as far as the floor has room for them. */
export function withDemoGuides(world: WorldDocument, language: Language): WorldDocument {
  const { spawnPoints, settings, floors } = world;
  // A default that names no existing spawn point falls back to the first one, and the floor is
  // found in the same way.
  const spawn = spawnPoints.find(({ id }) => id === settings.defaultSpawnPoint) ?? spawnPoints[0];
  const floor = floors.find(({ id }) => id === spawn?.floorId) ?? floors[0];
  if (!spawn || !floor) return world;
  const hosts = hostsAround(spawn, language).filter(({ transform }) =>
    pointOnFloor(floor, transform.position, EDGE_MARGIN_M),
  );
  const entities = [...world.entities, ...hosts];
  // Going through text and the serializer, the result shares no objects with the document passed
  // in.
  return WorldSerializer.deserialize(JSON.stringify({ ...world, entities }));
}

function hostsAround({ position, floorId, roomId }: SpawnPoint, language: Language): WorldEntity[] {
  const { name, role } = TITLES[language];
  // Ids are given out before hosts are dropped, so the second stays "demo-guide-1" even when it is
  // alone. An entrance at x 10, z 5 puts the hosts at 11.6, 6.2 and at 8.2, 7.4.
  return HOSTS.map(({ x, z, rotation, preset }, index) => ({
    id: `demo-guide-${index}`,
    floorId,
    roomId,
    entityType: 'employee',
    name,
    assetId: 'employee',
    transform: {
      position: { x: position.x + x, y: 0, z: position.z + z },
      rotation: { x: 0, y: rotation, z: 0 },
      scale: { x: 1, y: 1, z: 1 },
    },
    // By their preset alone they would be simple figures, unlike the visitor beside them.
    properties: {
      role,
      appearancePreset: preset,
      appearance: toCharacterRecipe({ presetId: preset }),
    },
    actor: { kind: 'npc', role: 'guide' },
    interactions: [],
    collision: false,
    visible: true,
    permissions: { roles: [], public: true },
    tags: ['demo'],
  }));
}
