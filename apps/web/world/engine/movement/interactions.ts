import type { LiveConnection } from '#core/live/live-connection.ts';
import { sharedInteraction } from '#world/engine/people/live-requests.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import { InteractionSystem } from '#world/scene/play/interaction-system.ts';
import type { Movement } from './movement.ts';

interface Parts extends Systems<'world' | 'scene' | 'player' | 'doors'> {
  live: Pick<LiveConnection, 'attached' | 'send'>;
  movement: Pick<Movement, 'teleportToSpawnPoint'>;
}

/** An interaction system knows the objects of one state of the office: this holds the newest. */
export class Interactions {
  readonly #parts: Parts;
  #current: InteractionSystem;

  constructor(parts: Parts) {
    this.#parts = parts;
    this.#current = this.#create();
  }

  get current(): InteractionSystem {
    return this.#current;
  }

  renew(): void {
    this.#current.dispose();
    this.#current = this.#create();
  }

  dispose(): void {
    this.#current.dispose();
  }

  #create(): InteractionSystem {
    const { scene, player, doors, world, movement, live } = this.#parts;
    return new InteractionSystem(
      scene,
      player,
      doors,
      world,
      (spawnPointId) => movement.teleportToSpawnPoint(spawnPointId),
      (entityId, action) => sharedInteraction(live, entityId, action),
    );
  }
}
