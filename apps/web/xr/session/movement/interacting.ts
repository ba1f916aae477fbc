/*
 * Decides what one press of the use button does: a talk with the nearest AI person in reach, or
 * else the world's ordinary interaction, followed by a pulse in the right hand either way.
 */
import { planarDistance } from '#rules/office/geometry/plane.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import type { XrControllers } from '#xr/session/input/xr-controllers.ts';
import { TALKS_WITHIN_M } from '#xr/surroundings/name-plates/people-in-sight.ts';

interface Parts {
  access: Pick<XrWorldAccess, 'player' | 'aiPeople' | 'interact'>;
  controllers: Pick<XrControllers, 'pulse'>;
  talkTo(agentId: string): void;
}

/** Talks to the AI employee in reach, or uses the thing that the wearer faces. */
export function interact({ access, controllers, talkTo }: Parts): void {
  // An `interactionId` in the store takes precedence: nobody is searched for then, even if a
  // person stands closer.
  const agentId = worldUiStore.getState().interactionId ? undefined : nearestAgent(access);
  if (agentId) talkTo(agentId);
  else access.interact();
  controllers.pulse('right', 0.35, 30);
}

function nearestAgent(access: Parts['access']): string | undefined {
  const player = access.player();
  if (!player) return undefined;
  // People without a `floorId` count as being on the player's floor. An empty list leaves
  // `nearest` undefined, and so no agent.
  const [nearest] = access
    .aiPeople()
    .filter(({ floorId }) => !floorId || floorId === player.floorId)
    .map(({ agentId, position }) => ({
      agentId,
      distance: planarDistance(position, player.position),
    }))
    .filter(({ distance }) => distance <= TALKS_WITHIN_M)
    .sort((a, b) => a.distance - b.distance);
  return nearest?.agentId;
}
