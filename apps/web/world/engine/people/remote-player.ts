/*
 * Draws one other person from the states that arrive for their session. `push` only feeds the
 * motion trail; `update` reads the trail back, places the root node and plays the avatar that
 * hangs from it. Position and heading follow in every update on the viewer's floor, while the
 * costlier avatar animation may run in coarser steps. Without an avatar the rest goes on working.
 */
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { PlayerState } from '#contracts/office/live.ts';
import { logger } from '#core/kit/logger.ts';
import { type PlanPoint, planarDistance } from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { CharacterAssembler } from '#world/avatar/assembler.ts';
import { type CharacterVisual, isMovingAction } from '#world/avatar/character-visual.ts';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';
import { GAITS } from '#world/avatar/walking-pace.ts';
import type { MaterialLibrary } from '#world/scene/materials.ts';
import { MotionTrail } from './motion-trail.ts';
import { showWhenReady } from './show-when-ready.ts';

const FULL_RATE_WITHIN_M = 12;
const COARSE_STEP_S = 0.1;

/** Another person in the live office. */
export class RemotePlayer {
  readonly sessionId: string;
  readonly #root: TransformNode;
  readonly #trail: MotionTrail<PlayerState>;
  readonly #visual: CharacterVisual | undefined;
  /**
   * Time passed since the avatar last played, handed over in one piece when it next does.
   */
  #unplayedSeconds = 0;

  constructor(scene: Scene, materials: MaterialLibrary, first: PlayerState) {
    this.sessionId = first.sessionId;
    this.#root = new TransformNode(`network-player:${first.sessionId}`, scene);
    this.#trail = new MotionTrail(first, performance.now());
    this.#visual = assemble(new CharacterAssembler(scene, materials), first);
    if (this.#visual) void showWhenReady(this.#visual, this.#root);
  }

  /** As drawn, a little behind the newest state. */
  get position(): Readonly<Vec3> {
    return this.#trail.position;
  }

  get floorId(): string {
    return this.#trail.newest.floorId;
  }

  get actorType(): PlayerState['actorType'] {
    return this.#trail.newest.actorType;
  }

  /**
   * Measured from the newest state, not from the drawn position, so it is also current for people
   * on other floors, whose trail is not advanced.
   */
  distanceTo(point: PlanPoint): number {
    return planarDistance(this.#trail.newest.position, point);
  }

  push(state: PlayerState, nowMs = performance.now()): void {
    this.#trail.push(state, nowMs);
  }

  update(dt: number, viewer: PlanPoint, viewerFloorId: string, isFullRate = true): void {
    const root = this.#root;
    const isShown = this.floorId === viewerFloorId;
    // `false` asks for the node's own flag without its ancestors, the same flag that `setEnabled`
    // writes.
    if (root.isEnabled(false) !== isShown) root.setEnabled(isShown);
    // On another floor neither the trail nor the unplayed time moves on, so no backlog of
    // animation builds up there.
    if (!isShown) return;

    const { position, animation, seatHeight } = this.#trail.advance(performance.now());
    root.position.set(this.position.x, this.position.y, this.position.z);
    root.rotation.y = this.#trail.heading;

    this.#unplayedSeconds += dt;
    const isWatched = isFullRate && planarDistance(position, viewer) <= FULL_RATE_WITHIN_M;
    // Far away at 0.04 s a frame, two frames only add up (0.04, 0.08); the third reaches 0.12 and
    // plays all of it, so the animation keeps its speed and merely looks coarser.
    if (!isWatched && this.#unplayedSeconds < COARSE_STEP_S) return;
    const pace = isMovingAction(animation) ? GAITS[animation].pace : 1;
    this.#visual?.update(this.#unplayedSeconds * pace, animation, false, seatHeight ?? undefined);
    this.#unplayedSeconds = 0;
  }

  dispose(): void {
    // The visual goes while its parent still exists. Disposing the root then tells a pending
    // `showWhenReady` not to enable anything.
    this.#visual?.dispose();
    this.#root.dispose();
  }
}

/** Somebody whose look cannot be built still has a place and a name tag. */
function assemble(assembler: CharacterAssembler, state: PlayerState): CharacterVisual | undefined {
  const { presetId, appearance } = state.appearance;
  try {
    // A state without an `appearance` of its own is built from its preset alone.
    return assembler.assemble(
      `remote:${state.sessionId}`,
      toCharacterRecipe(appearance ?? { presetId }),
    );
  } catch (failure) {
    logger.warn(`The look of session ${state.sessionId} is unusable`, failure);
    return undefined;
  }
}
