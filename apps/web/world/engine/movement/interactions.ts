/*
 * Keeps one interaction system for the present state of the office and replaces it when that state
 * changes. The system gets the scene objects directly, but teleporting, shared actions and the
 * question whether a seat is taken reach it as callbacks. The last of these looks at the people in
 * the live store and at the AI agents at the moment of asking, so it needs no renewal when
 * somebody sits down.
 */
import type { LiveConnection } from '#core/live/live-connection.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import { seatAnchor } from '#rules/office/space/seat-anchors.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import type { AiAgents } from '#world/engine/people/ai-agents.ts';
import { sharedInteraction } from '#world/engine/people/live-requests.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import { InteractionSystem } from '#world/scene/play/interaction-system.ts';
import type { Movement } from './movement.ts';

/** Nobody sits nearer to another seat than this, nor on another floor. */
const ON_SEAT_M = { across: 0.2, up: 1 };

interface Parts extends Systems<'world' | 'scene' | 'player' | 'doors'> {
  live: Pick<LiveConnection, 'attached' | 'send'>;
  movement: Pick<Movement, 'teleportToSpawnPoint'>;
  agents: Pick<AiAgents, 'byId'>;
}

/** An interaction system knows the objects of one state of the office: this holds the newest. */
export class Interactions {
  readonly #parts: Parts;
  #current: InteractionSystem;

  constructor(parts: Parts) {
    this.#parts = parts;
    this.#current = this.#create();
  }

  /**
   * Read this afresh for each use: after a renewal an earlier answer is a disposed system.
   */
  get current(): InteractionSystem {
    return this.#current;
  }

  /**
   * The old system is disposed before its successor is made, so the two do not exist side by side.
   */
  renew(): void {
    this.#current.dispose();
    this.#current = this.#create();
  }

  dispose(): void {
    this.#current.dispose();
  }

  #create(): InteractionSystem {
    // The parts are read again at each creation, which lets a renewal pick up a world that has
    // been replaced on them.
    const { scene, player, doors, world, movement, live, agents } = this.#parts;
    return new InteractionSystem(
      scene,
      player,
      doors,
      world,
      (spawnPointId) => movement.teleportToSpawnPoint(spawnPointId),
      (entityId, action) => sharedInteraction(live, entityId, action),
      (seat) => hasSitter(seat, agents),
    );
  }
}

/** As far as this page has heard: the live office has the last word. */
function hasSitter(seat: WorldEntity, agents: Pick<AiAgents, 'byId'>): boolean {
  const people = Object.values(useLiveStore.getState().players);
  const sitters = [
    ...people.filter(({ animation }) => animation === 'sit'),
    ...[...agents.byId.values()].filter(({ seated }) => seated),
  ];
  const { position } = seatAnchor(seat, assetRegistry.get(seat.assetId));
  // Both limits are strict. A sitter 0.15 m from the anchor and 0.4 m above it takes the seat; one
  // exactly 0.2 m away does not, nor does one directly above on a floor 3 m higher.
  return sitters.some(
    ({ position: { x, y, z } }) =>
      planarDistance(position, { x, z }) < ON_SEAT_M.across &&
      Math.abs(position.y - y) < ON_SEAT_M.up,
  );
}
