/*
 * Merges the staff and the AI members of an office into one list of people, each with a spot where
 * a visitor can stand at their desk. A desk is found by its entity, and the spot is worked out
 * from where its seat is and which way it faces.
 */
import type { OfficeInsideView } from '#contracts/visitors/office-inside.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { toRadians } from '#rules/office/geometry/plane.ts';
import { seatAnchor } from '#rules/office/space/seat-anchors.ts';
import type { Vec3, WorldEntity } from '#rules/office/world-document.ts';

const BEHIND_SEAT_M = 0.9;

export interface OfficePerson {
  id: string;
  name: string;
  title?: string | undefined;
  /** Undefined for who keeps it from visitors. */
  here: boolean | undefined;
  /** Where a visitor stands to be served there. */
  desk: { position: Vec3; floorId: string } | null;
}

export function officePeople(
  { staff, ai }: OfficeInsideView,
  entities: readonly WorldEntity[],
): OfficePerson[] {
  // Also null when the entity is not among those given, as happens with an empty list before the
  // world has loaded.
  const deskAt = (entityId: string | null) => {
    const entity = entities.find(({ id }) => id === entityId);
    return entity ? { position: behind(entity), floorId: entity.floorId } : null;
  };
  // The prefixes `m:` and `a:` keep the ids apart, should both lists hold the same one. An AI
  // member without a desk entity falls back to its own position, if its floor is known too.
  return [
    ...staff.map(({ userId, name, title, inWorld, deskEntityId }) => ({
      id: `m:${userId}`,
      name,
      title,
      here: inWorld ?? undefined,
      desk: deskAt(deskEntityId),
    })),
    ...ai.map(({ id, name, status, floorId, position, deskEntityId }) => ({
      id: `a:${id}`,
      name,
      here: status === 'online',
      desk: deskAt(deskEntityId) ?? (floorId && position ? { position, floorId } : null),
    })),
  ];
}

/** Beside a seat, in a row of desks, is as near to the neighbour's. */
function behind(seat: WorldEntity): Vec3 {
  const { position, yaw } = seatAnchor(seat, assetRegistry.get(seat.assetId));
  // Steps back against the direction of the yaw: at 0 degrees z falls by 0.9 and x stays, at 90
  // degrees x falls by 0.9 and z stays. The height is that of the entity itself, not of its seat
  // anchor.
  return {
    x: position.x - Math.sin(toRadians(yaw)) * BEHIND_SEAT_M,
    y: seat.transform.position.y,
    z: position.z - Math.cos(toRadians(yaw)) * BEHIND_SEAT_M,
  };
}
