/*
 * Gives an AI agent a body: a root node that carries the rigged figure and the status ring. Before
 * any walk plan, place sets the root from the roster entry or its seat. From the first call of
 * follow, the journey decides position and seat, and update reads the stance from the clock. Both
 * ways end in #take, which alone moves the root, while the action shown is derived from walking,
 * sitting and waving, in that order.
 */
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { AiWalkPlan } from '#core/live/live-store.ts';
import { toRadians } from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { AvatarAction, CharacterVisual } from '#world/avatar/character-visual.ts';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';
import { assembleRiggedAvatar } from '#world/avatar/rigged-avatar.ts';
import { shortestTurn } from '#world/scene/easing.ts';
import { aiCharacter } from '#world/state/ai-characters.ts';
import { type Journey, type Stance, stanceAt } from './agent-journey.ts';
import type { AgentSeat, AiState, WorldAgent } from './agent-records.ts';
import { showWhenReady } from './show-when-ready.ts';
import { StatusRing } from './status-ring.ts';

const WAVE_S = 2.4;
/**
 * The share of the remaining turn made at each step of a walk: from 0 towards 90 degrees the
 * heading goes to 22.5, then 39.4, then 52.
 */
const TURN_SHARE = 0.25;

/** An AI agent's body: where the roster puts it, until a walk plan takes over. */
export class AiAgentAvatar {
  readonly root: TransformNode;
  state: AiState = 'idle';
  readonly #visual: CharacterVisual;
  readonly #ring: StatusRing;
  #agent: WorldAgent;
  #seat: AgentSeat | undefined;
  #journey: Journey | undefined;
  #isWalking = false;
  #waveSeconds = 0;

  constructor(scene: Scene, agent: WorldAgent, seat: AgentSeat | undefined) {
    const { model: url, ...sitting } = aiCharacter(agent.avatar);
    const look = toCharacterRecipe({ presetId: 'business' });
    this.#agent = agent;
    this.root = new TransformNode(`ai-agent:${agent.id}`, scene);
    this.#ring = new StatusRing(agent.id, this.root);
    this.#visual = assembleRiggedAvatar(scene, `ai:${agent.id}`, look, {
      character: { url, ...sitting },
    });
    void showWhenReady(this.#visual, this.root);
    this.place(agent, seat);
  }

  get agent(): WorldAgent {
    return this.#agent;
  }

  get position(): Readonly<Vec3> {
    return this.root.position;
  }

  get plan(): AiWalkPlan | undefined {
    return this.#journey?.plan;
  }

  get moving(): boolean {
    return this.#isWalking;
  }

  get seated(): boolean {
    const hasSeat = this.#seat !== undefined;
    // On a journey the roster's posture no longer counts: the agent sits once it has stopped at a
    // seat.
    if (this.#journey) return hasSeat && !this.#isWalking;
    // An agent with a desk but no seat found there stays standing; one without any desk may sit
    // where the roster puts it.
    return this.#agent.posture === 'seated' && (hasSeat || !this.#agent.deskEntityId);
  }

  place(agent: WorldAgent, seat: AgentSeat | undefined): void {
    this.#agent = agent;
    // The new entry is still kept, because its status drives the ring, but it no longer moves a
    // body that has followed a plan.
    if (this.#journey) return;
    this.#seat = seat;
    const { position, rotation } = seat ?? agent;
    this.#take({ position, heading: rotation, isWalking: false });
  }

  follow(journey: Journey): void {
    this.#journey = journey;
    this.#seat = journey.seat;
    this.#take(stanceAt(journey, performance.now()));
  }

  greet(): void {
    if (!this.seated) this.#waveSeconds = WAVE_S;
  }

  update(dt: number, viewerFloorId: string): void {
    const floorId = this.plan?.floorId ?? this.#agent.floorId;
    // Without a floor the agent is shown on whichever floor the viewer is.
    const isShown = !floorId || floorId === viewerFloorId;
    if (this.root.isEnabled(false) !== isShown) this.root.setEnabled(isShown);
    // A hidden agent's wave and position stand still. The journey goes by the clock, so the first
    // update after it is shown again puts it at the right point.
    if (!isShown) return;

    if (this.#journey) this.#take(stanceAt(this.#journey, performance.now()));
    this.#waveSeconds = Math.max(0, this.#waveSeconds - dt);
    this.#visual.update(dt, this.#action, false, this.#seat?.seatHeight);
    this.#ring.update(dt, this.state, this.#agent.status === 'online');
  }

  dispose(): void {
    this.#visual.dispose();
    this.#ring.dispose();
    this.root.dispose();
  }

  get #action(): AvatarAction {
    // Walking hides a wave, whose time runs on: 2.4 s after the greeting nothing of it is left to
    // show.
    if (this.#isWalking) return 'walk';
    if (this.seated) return 'sit';
    return this.#waveSeconds > 0 ? 'wave' : 'idle';
  }

  #take({ position, heading, isWalking }: Stance): void {
    const { rotation } = this.root;
    const yaw = toRadians(heading);
    this.#isWalking = isWalking;
    this.root.position.set(position.x, position.y, position.z);
    // Standing and sitting take the heading at once; only walking eases into it, the shorter way
    // round.
    rotation.y = isWalking ? rotation.y + shortestTurn(rotation.y, yaw) * TURN_SHARE : yaw;
  }
}
