import { isDeepStrictEqual } from 'node:util';
import type { AiPresence } from '#contracts/office/live.ts';
import { planarDistance, toDegrees } from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import { LiveRefusal } from '#service/live/live-refusal.ts';
import type { LiveRoom } from '#service/live/live-room.ts';
import { findSpotNear } from './free-spots.ts';
import type { Place } from './office-layout.ts';

const AGENT_SPEED_M_PER_S = 1.4;
const STAYS_WHEN_CALLED_MS = 120 * SECOND_MS;

export type Destination = Place & Pick<AiPresence, 'rotation' | 'seatId'>;

interface Walk {
  plan: Omit<AiPresence, 'elapsedMs'>;
  startedAt: number;
}

/** Where the AI agents of one office are going. Each page finds the route between the ends. */
export class WalkPlans {
  readonly #room: LiveRoom;
  readonly #walks = new Map<string, Walk>();
  readonly #cancelReturn = new Map<string, () => void>();
  #homes: ReadonlyMap<string, Destination> = new Map();

  constructor(room: LiveRoom) {
    this.#room = room;
  }

  /** Where each agent belongs from now on. Those whose place has changed go there, or leave. */
  settle(homes: ReadonlyMap<string, Destination>): void {
    const former = this.#homes;
    this.#homes = homes;
    for (const agentId of new Set([...former.keys(), ...homes.keys()])) {
      if (!isDeepStrictEqual(former.get(agentId), homes.get(agentId))) this.sendHome(agentId);
    }
  }

  /** An agent without a place here leaves the office. */
  sendHome(agentId: string): void {
    this.#cancelReturn.get(agentId)?.();
    this.#cancelReturn.delete(agentId);
    const home = this.#homes.get(agentId);
    if (home) this.sendTo(agentId, home);
    else this.#walks.delete(agentId);
  }

  /** An agent who is new here, or comes from another floor, is there at once. */
  sendTo(agentId: string, { position: to, floorId, rotation, seatId }: Destination): number {
    const former = this.#walks.get(agentId);
    const from = former?.plan.floorId === floorId ? this.#positionOn(former) : to;
    const walkMs = Math.round((planarDistance(from, to) / AGENT_SPEED_M_PER_S) * SECOND_MS);
    const plan = { agentId, floorId, from, to, seatId, rotation, walkMs };
    this.#walks.set(agentId, { plan, startedAt: this.#room.clock.now() });
    this.#room.tellOfWalk({ ...plan, elapsedMs: 0 });
    return walkMs;
  }

  summon(agentId: string, caller: Place): void {
    if (!this.has(agentId) || this.visit(agentId, caller, STAYS_WHEN_CALLED_MS) === undefined) {
      throw new LiveRefusal('AGENT_UNAVAILABLE');
    }
  }

  /** The agent comes over, faces the person, and goes back. Gives the walk's time, if there is room. */
  visit(agentId: string, caller: Place, stayMs: number): number | undefined {
    const spot = findSpotNear(this.#room, caller);
    if (!spot) return undefined;
    const { x, z } = spot.position;
    const rotation = toDegrees(Math.atan2(caller.position.x - x, caller.position.z - z));
    const walkMs = this.sendTo(agentId, { ...spot, rotation });
    this.#cancelReturn.get(agentId)?.();
    const cancel = this.#room.clock.after(walkMs + stayMs, () => this.sendHome(agentId));
    this.#cancelReturn.set(agentId, cancel);
    return walkMs;
  }

  has(agentId: string): boolean {
    return this.#walks.has(agentId);
  }

  isOut(agentId: string): boolean {
    return this.#cancelReturn.has(agentId);
  }

  /** For somebody who joins: a walk under way is taken up where it has come to. */
  current(): AiPresence[] {
    return [...this.#walks.values()].map((walk) => ({
      ...walk.plan,
      elapsedMs: this.#elapsedMs(walk),
    }));
  }

  /** Also while its agent is away. */
  holdsSeat(seatId: string): boolean {
    const plans = [...this.#walks.values()].map(({ plan }) => plan);
    return [...plans, ...this.#homes.values()].some((place) => place.seatId === seatId);
  }

  dispose(): void {
    for (const cancel of this.#cancelReturn.values()) cancel();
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
