/*
 * Turns the state of both controllers into building actions, once per call of `update`. A carried
 * piece takes the whole frame. Otherwise the hover is refreshed, then each hand may pick up a
 * piece, or the right one may place a new one. Moving a piece changes just its mesh until the
 * trigger is released, when the move goes to the build access and a refusal sends the piece back.
 * The session is told of changes so that the build window can follow. `rest` and `dispose` both
 * return a carried piece first.
 */
import { Ray } from '@babylonjs/core/Culling/ray.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { floorElevationIn } from '#rules/office/space/floor-elevation.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { WorldPiece } from '#world/engine/views/world-piece.ts';
import { tagsOf } from '#world/scene/office/mesh-tags.ts';
import type { Hand } from '#xr/session/input/hand-state.ts';
import type { BuildAccess, BuildControllers, BuildSession } from './build-surroundings.ts';
import { CarriedPiece } from './carried-piece.ts';
import { facing, type PointerRay, rayFloorHit, snapToStep } from './floor-aim.ts';
import { PieceOutline } from './piece-outline.ts';
import { PlacementMarker } from './placement-marker.ts';

/** Where somebody builds, in one frame. */
interface Ground {
  floorY: number;
  step: number;
  player: Vec3;
}

const HANDS = ['right', 'left'] as const;
const PICK_REACH_M = 30;
const HOVER_EVERY_MS = 100;

/** What hands do to the furniture: point at it, pick it up, carry it, and place new pieces. */
export class BuildHands {
  readonly #scene: Scene;
  readonly #access: BuildAccess;
  readonly #session: BuildSession;
  readonly #marker: PlacementMarker;
  readonly #selection: PieceOutline;
  readonly #hover: PieceOutline;
  #hoveredAt = 0;
  #placingId: string | null = null;
  /**
   * Set from picking up until the piece is dropped, or until `rest` or `dispose`. While it is set,
   * `update` skips hovering, placing and the other hand.
   */
  #carried: CarriedPiece | null = null;

  constructor(scene: Scene, access: BuildAccess, session: BuildSession) {
    this.#scene = scene;
    this.#access = access;
    this.#session = session;
    this.#marker = new PlacementMarker(scene);
    this.#selection = new PieceOutline(scene, access, 'selected');
    this.#hover = new PieceOutline(scene, access, 'hovered');
  }

  get carrying(): boolean {
    return this.#carried !== null;
  }

  get selectedId(): string | null {
    // The outline holds the selected id itself, so what is outlined and what counts as selected
    // cannot drift apart.
    return this.#selection.entityId;
  }

  get placingId(): string | null {
    return this.#placingId;
  }

  select(entityId: string | null): void {
    // The hover's outline would take the selection's away with it.
    this.#hover.show(null);
    this.#selection.show(entityId);
    this.#session.changed();
  }

  /** Null stops placing. */
  place(assetId: string | null): void {
    // The selection stays as it is. The marker is hidden until the next update finds a spot on the
    // floor for the new piece.
    this.#placingId = assetId;
    this.#marker.show(undefined);
    this.#session.changed();
  }

  /** Lets go of everything; a carried piece returns to its place. */
  rest(): void {
    // The move was not yet sent to the build access, so putting the mesh back is enough and there
    // is nothing to undo.
    this.#carried?.putBack();
    this.#carried = null;
    this.select(null);
    this.place(null);
  }

  /** Tells whether building needs the sticks in this frame. */
  update(controllers: BuildControllers | null): boolean {
    const world = this.#access.world();
    const player = this.#access.player();
    if (!controllers || !world || !player || !this.#access.build.active()) {
      // A carried piece stays in hand here, for instance when the controllers vanish for a moment.
      // If the trigger is no longer down when they return, that frame drops it.
      this.#marker.show(undefined);
      return false;
    }
    const floorY = floorElevationIn(world)(player.floorId);
    // Pieces snap to half a grid cell: a grid size of 0.5 gives a step of 0.25. A size of 0 turns
    // snapping off.
    const step = this.#access.build.gridSize() / 2;
    const ground = { floorY, step, player: player.position };
    if (this.#carried) {
      this.#carry(this.#carried, controllers, ground);
      return true;
    }
    this.#updateHover(controllers);
    // `some` stops at the first hand that picks something up. If both press in the same frame the
    // right one wins, and the left is not asked, so two pieces are never carried at once.
    return HANDS.some((hand) => this.#act(hand, controllers, ground));
  }

  dispose(): void {
    this.#carried?.putBack();
    this.#carried = null;
    this.#hover.show(null);
    this.#selection.show(null);
    this.#marker.dispose();
  }

  #carry(piece: CarriedPiece, controllers: BuildControllers, { floorY, step }: Ground): void {
    const { hand } = piece;
    const { stick, down } = controllers.hands[hand];
    const ray = controllers.rayOf(hand);
    const grip = ray && rayFloorHit(ray, floorY);
    // Where the ray misses the floor, the piece waits at its last position but can still be turned
    // or dropped.
    if (grip) piece.moveTo(grip, step);
    if (piece.turn(stick.x)) controllers.pulse(hand, 0.25, 20);
    // Checked last, so the movement and turn of the frame in which the trigger is released still
    // count.
    if (!down.select) this.#drop(piece);
  }

  #drop(piece: CarriedPiece): void {
    // Cleared before the session is called, so that anything reading `carrying` from there already
    // sees the hand empty.
    this.#carried = null;
    const { id, position, rotationY } = piece;
    // A piece that was pressed but hardly moved is not sent, so a plain click selects without
    // making an edit. Otherwise the result is null for success or a text that tells why not.
    const refusal = piece.hasMoved ? this.#access.build.move(id, position, rotationY) : null;
    if (refusal !== null) {
      piece.putBack();
      this.#session.notify(refusal);
    }
    this.#session.changed();
  }

  /** Tells whether the hand has begun to carry something. */
  #act(hand: Hand, controllers: BuildControllers, ground: Ground): boolean {
    const { connected, pressed } = controllers.hands[hand];
    const ray = controllers.rayOf(hand);
    if (!connected || !ray) return false;
    const isFree = !this.#session.overPanel(hand);
    // While placing, the right hand picks nothing up. Over a panel or off the floor `snapped` is
    // undefined, which hides the marker and makes a press do nothing. The left hand can still pick
    // up pieces.
    if (this.#placingId !== null && hand === 'right') {
      const place = isFree ? rayFloorHit(ray, ground.floorY) : undefined;
      const snapped = place && snapToStep(place, ground.step);
      this.#marker.show(snapped);
      if (snapped && pressed.select) {
        // Not awaited, because the frame must go on. The answer arrives later as a notification
        // and a pulse.
        void this.#placeNew(this.#placingId, snapped, ground, controllers);
      }
      return false;
    }
    return isFree && pressed.select && this.#pickUp(hand, ray, controllers, ground);
  }

  /** Placing goes on, for the next piece of the same kind. */
  async #placeNew(
    assetId: string,
    place: Vec3,
    { player }: Ground,
    controllers: BuildControllers,
  ): Promise<void> {
    // The new piece is turned towards the player. With the place at x 0, z 0 and the player at x
    // 2, z 0, the angle is 90 degrees.
    const refusal = await this.#access.build.place(assetId, place, facing(place, player));
    this.#session.notify(refusal ?? this.#session.text('placed'));
    if (refusal === null) controllers.pulse('right', 0.5, 60);
    else controllers.pulse('right', 0.1, 20);
    this.#session.changed();
  }

  #pickUp(hand: Hand, ray: PointerRay, controllers: BuildControllers, { floorY }: Ground): boolean {
    const piece = this.#pieceAlong(ray);
    // Pressing where there is no piece selects null, which clears the selection.
    this.select(piece?.id ?? null);
    if (!piece) return false;
    // The floor point is missing when the ray is too level or lands too far away. The piece then
    // takes its own position as the grip.
    this.#carried = new CarriedPiece(piece, hand, rayFloorHit(ray, floorY));
    controllers.pulse(hand, 0.4, 30);
    return true;
  }

  #updateHover(controllers: BuildControllers): void {
    const now = performance.now();
    // Picking tests the scene's meshes against a ray, so it is done at most ten times a second
    // rather than in each frame. The selection's outline is brought up to date at the same pace.
    if (now - this.#hoveredAt < HOVER_EVERY_MS) return;
    this.#hoveredAt = now;
    this.#selection.refresh();
    const canPick = this.#placingId === null && !this.#session.overPanel('right');
    const ray = canPick ? controllers.rayOf('right') : undefined;
    const id = (ray && this.#pieceAlong(ray)?.id) ?? null;
    // The selected piece is left out, since it already has an outline that the hover's would
    // disturb.
    const hovered = id === this.selectedId ? null : id;
    // Only on a change, because `show` searches all meshes of the scene.
    if (hovered !== this.#hover.entityId) this.#hover.show(hovered);
  }

  #pieceAlong({ origin, direction }: PointerRay): WorldPiece | null {
    const ray = new Ray(toVector(origin), toVector(direction), PICK_REACH_M);
    const mesh = this.#scene.pickWithRay(ray, isPiece)?.pickedMesh;
    return mesh ? this.#access.build.pieceOf(mesh) : null;
  }
}

/**
 * A predicate given to `pickWithRay` replaces Babylon's own test for visible and enabled meshes,
 * so both are repeated here. Without them a hidden piece could catch the ray.
 */
function isPiece(mesh: AbstractMesh): boolean {
  return tagsOf(mesh).entityId !== undefined && mesh.isVisible && mesh.isEnabled();
}

function toVector({ x, y, z }: Vec3): Vector3 {
  return new Vector3(x, y, z);
}
