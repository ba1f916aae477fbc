import type { AiPresence } from '#contracts/office/live.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import { LiveRefusal } from '#service/live/live-refusal.ts';
import type { LiveRoom } from '#service/live/live-room.ts';
import { planarDistance, toDegrees } from '#world/model/geometry/plane.ts';
import type { Vec3 } from '#world/model/world-document.ts';
import type { Place } from './office-layout.ts';
import { findSpotNear } from './placing.ts';

const AGENT_SPEED_M_PER_S = 1.4;

export type Destination = Place & Pick<AiPresence, 'rotation' | 'seatId'>;

interface Walk {
  plan: Omit<AiPresence, 'elapsedMs'>;
  startedAt: number;
}

/** Where the AI agents of one office are going. Each page finds the route between the ends. */
export class WalkPlans {
  readonly #room: LiveRoom;
  readonly #walks = new Map<string, Walk>();

  constructor(room: LiveRoom) {
    this.#room = room;
  }

  /** An agent who is new here, or comes from another floor, is there at once. */
  sendTo(agentId: string, { position: to, floorId, rotation, seatId }: Destination): void {
    const former = this.#walks.get(agentId);
    const from = former?.plan.floorId === floorId ? this.#positionOn(former) : to;
    const walkMs = Math.round((planarDistance(from, to) / AGENT_SPEED_M_PER_S) * SECOND_MS);
    const plan = { agentId, floorId, from, to, seatId, rotation, walkMs };
    this.#walks.set(agentId, { plan, startedAt: this.#room.clock.now() });
    this.#room.broadcast('ai.presence', { ...plan, elapsedMs: 0 });
  }

  /** The agent comes over and ends facing the caller. */
  summon(agentId: string, caller: Place): void {
    const spot = this.#walks.has(agentId) && findSpotNear(this.#room, caller);
    if (!spot) throw new LiveRefusal('AGENT_UNAVAILABLE');
    const { x, z } = spot.position;
    const rotation = toDegrees(Math.atan2(caller.position.x - x, caller.position.z - z));
    this.sendTo(agentId, { ...spot, rotation });
  }

  /** For somebody who joins: a walk under way is taken up where it has come to. */
  current(): AiPresence[] {
    return [...this.#walks.values()].map((walk) => ({
      ...walk.plan,
      elapsedMs: this.#elapsedMs(walk),
    }));
  }

  holdsSeat(seatId: string): boolean {
    return [...this.#walks.values()].some(({ plan }) => plan.seatId === seatId);
  }

  #elapsedMs({ plan, startedAt }: Walk): number {
    return Math.min(plan.walkMs, this.#room.clock.now() - startedAt);
  }

  /** As the crow flies, which is near enough to start the next walk from. */
  #positionOn(walk: Walk): Vec3 {
    const { from, to, walkMs } = walk.plan;
    const share = walkMs > 0 ? this.#elapsedMs(walk) / walkMs : 1;
    return { x: from.x + (to.x - from.x) * share, y: to.y, z: from.z + (to.z - from.z) * share };
  }
}
