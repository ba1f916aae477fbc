/*
 * Turns office data into the words shown for it, in the language asked for. Names that are missing
 * fall through to a plainer label instead of failing.
 */
import type { Language } from '#contracts/language.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { knownPresence } from '#rules/office/presence.ts';
import type { WorldDocument, WorldEntity, WorldRoom } from '#rules/office/world-document.ts';
import { localName } from '#rules/texts/local-name.ts';
import type { HudTextKey } from '#world/page/hud/hud-texts.ts';
import { floorName } from '#world/vocabulary/floor-names.ts';

export function presenceKey(status: string): HudTextKey {
  return status === 'offline' ? 'presenceOffline' : `presence_${knownPresence(status)}`;
}

export function roomName(room: WorldRoom, language: Language): string {
  return localName(language, room);
}

export function entityLabel({ name, assetId }: WorldEntity, language: Language): string {
  // An empty Arabic name counts as missing, as does an unknown asset; both give the entity's own
  // name.
  return (language === 'ar' && assetRegistry.get(assetId)?.nameAr) || name;
}

/** Nothing when the office has no such floor. */
export function floorNameIn(
  world: WorldDocument | null,
  floorId: string | undefined,
  language: Language,
): string | undefined {
  const floor = world?.floors.find(({ id }) => id === floorId);
  return floor && floorName(floor, language);
}

/** Lifts stand side by side and differ in their names only, which are not kept in Arabic. */
export function portalLabel(world: WorldDocument | null, entity: WorldEntity, language: Language) {
  const portal = world?.portals.find(({ entityId }) => entityId === entity.id);
  const target = world?.spawnPoints.find(({ id }) => id === portal?.targetSpawnId);
  // In Arabic, a lift on floor A whose target spawn lies on floor B is labelled with B's name.
  // With no portal or target this is also true, but floorNameIn then finds nothing and the
  // entity's label is used.
  const leadsToAnotherFloor = language === 'ar' && target?.floorId !== entity.floorId;
  return (
    (leadsToAnotherFloor && floorNameIn(world, target?.floorId, language)) ||
    entityLabel(entity, language)
  );
}

/** "Lounge · Ground floor", without what is missing. */
export function joinParts(...parts: (string | false | null | undefined)[]): string {
  // Empty strings are dropped along with null and false, so "Lounge", null and "Ground floor" give
  // one separator, and no parts at all give "".
  return parts.filter(Boolean).join(' · ');
}
