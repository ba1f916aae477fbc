/*
 * Keeps a body for each roster agent that belongs to the office now entered. The roster, entering
 * and leaving may come in any order: the roster is stored even with no office, and bodies are made
 * when both are there. Each showing of the roster places or creates avatars, removes those no
 * longer present and then starts waiting walk plans. Plans come from the live store, and
 * followPlans can be called again whenever that changes.
 */
import { useLiveStore } from '#core/live/live-store.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { findById } from '#rules/office/editing/entities.ts';
import { seatAnchor, seatHeight } from '#rules/office/space/seat-anchors.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import type { Movement } from '#world/engine/movement/movement.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import { planJourney, type Wayfinding } from './agent-journey.ts';
import type { AgentSeat, AiState, WorldAgent } from './agent-records.ts';
import { AiAgentAvatar } from './ai-agent-avatar.ts';

export interface AgentGround extends Systems<'world' | 'scene' | 'navigation'> {
  movement: Pick<Movement, 'freeSpotNear'>;
}

/** The company's AI agents. They have bodies only in a live office; the roster outlasts that. */
export class AiAgents {
  readonly #avatars = new Map<string, AiAgentAvatar>();
  #roster: readonly WorldAgent[] = [];
  #office: { worldId: string; ground: AgentGround } | undefined;

  get byId(): ReadonlyMap<string, AiAgentAvatar> {
    return this.#avatars;
  }

  setRoster(roster: readonly WorldAgent[]): void {
    this.#roster = roster;
    this.#showRoster();
  }

  setState(agentId: string, state: AiState): void {
    const avatar = this.#avatars.get(agentId);
    // A state for an agent without a body is dropped; a body made later begins as idle.
    if (avatar) avatar.state = state;
  }

  enter(worldId: string, ground: AgentGround): void {
    this.#office = { worldId, ground };
    this.#showRoster();
  }

  leave(): void {
    this.#office = undefined;
    // An empty list disposes every body, while the roster stays for the next enter.
    this.#keepOnly([]);
  }

  /** Starts every plan of the live store that is not followed yet. */
  followPlans(): void {
    if (!this.#office) return;
    const { world, navigation, movement } = this.#office.ground;
    const wayfinding: Wayfinding = {
      freeSpotNear: (point, floorId) => movement.freeSpotNear(point, floorId),
      path: (from, to, floorId) => navigation.pathThroughGaps(from, to, floorId),
    };
    for (const [agentId, avatar] of this.#avatars) {
      const plan = useLiveStore.getState().ai[agentId];
      // Plans are compared by identity: the same object is not started twice, and a new object
      // replaces the journey under way.
      if (!plan || plan === avatar.plan) continue;
      // A plan whose seat is missing or cannot be sat on leads to the plan's own goal instead.
      avatar.follow(planJourney(plan, findSeat(world, plan.seatId), wayfinding));
    }
  }

  update(dt: number, viewerFloorId: string): void {
    for (const avatar of this.#avatars.values()) avatar.update(dt, viewerFloorId);
  }

  #showRoster(): void {
    if (!this.#office) return;
    const { worldId, ground } = this.#office;
    const present = this.#roster.filter((agent) => agent.worldId === worldId);
    for (const agent of present) {
      // The desk counts as a seat only for a seated agent; otherwise the roster's own position is
      // used.
      const deskId = agent.posture === 'seated' ? agent.deskEntityId : undefined;
      const seat = findSeat(ground.world, deskId);
      const avatar = this.#avatars.get(agent.id);
      if (avatar) avatar.place(agent, seat);
      else this.#avatars.set(agent.id, new AiAgentAvatar(ground.scene, agent, seat));
    }
    this.#keepOnly(present);
    // Comes last, so that bodies made just now also join plans that were already in the store.
    this.followPlans();
  }

  #keepOnly(agents: readonly WorldAgent[]): void {
    // A Map may lose the entry being visited without the loop skipping others.
    for (const [agentId, avatar] of this.#avatars) {
      if (findById(agents, agentId)) continue;
      avatar.dispose();
      this.#avatars.delete(agentId);
    }
  }
}

function findSeat(world: WorldDocument, entityId?: string | null): AgentSeat | undefined {
  const entity = entityId ? findById(world.entities, entityId) : undefined;
  // Covers a missing id, an unknown entity and one that offers no sitting, so callers need not
  // tell them apart.
  if (!entity?.interactions.includes('sit')) return undefined;
  const asset = assetRegistry.get(entity.assetId);
  const { position, yaw } = seatAnchor(entity, asset);
  return { position, rotation: yaw, seatHeight: seatHeight(entity, asset) };
}
