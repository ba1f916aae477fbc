/*
 * Picks the session ids whose name tags are drawn: it filters people by floor, kind and distance,
 * sorts them and cuts the list to the limit.
 */
import { type PlanPoint, planarDistance } from '#rules/office/geometry/plane.ts';
import { isPersonActor } from '#world/state/name-tags.ts';

export interface SeenPerson {
  readonly sessionId: string;
  readonly actorType: string;
  readonly floorId: string;
  readonly position: PlanPoint | null;
}

/** Whose name tags show, nearest first. The person whose card is open always keeps theirs. */
export function selectNearbyPlayers(
  people: Iterable<SeenPerson>,
  viewer: PlanPoint,
  viewerFloorId: string,
  openSessionId: string | null,
  limit = 12,
  radius = 18,
): string[] {
  const near: { sessionId: string; distance: number }[] = [];
  for (const { sessionId, actorType, floorId, position } of people) {
    // These conditions hold for the person with the open card, too; only the radius is waived for
    // them.
    if (!position || floorId !== viewerFloorId || !isPersonActor(actorType)) continue;
    const distance = planarDistance(position, viewer);
    if (distance <= radius || sessionId === openSessionId) near.push({ sessionId, distance });
  }
  // Equal distances fall back to the id, so the order does not depend on the input's.
  near.sort((a, b) => a.distance - b.distance || a.sessionId.localeCompare(b.sessionId));

  const chosen = near.slice(0, Math.max(0, limit)).map(({ sessionId }) => sessionId);
  const open = near.slice(chosen.length).find(({ sessionId }) => sessionId === openSessionId);
  // With a limit of 12 and the open person in 15th place, they replace the 12th. With a limit of 0
  // the list stays empty.
  return open && chosen.length > 0 ? chosen.with(-1, open.sessionId) : chosen;
}
