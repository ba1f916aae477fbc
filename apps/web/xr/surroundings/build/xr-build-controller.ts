/*
 * Joins the parts that rearranging needs: `BuildHands` turns rays and triggers into selecting,
 * carrying and placing, the access's `build` changes the office, and the session shows windows and
 * notices. The window's actions work on whatever the hands have selected, so selection is kept in
 * one place. Entering and leaving share one guarded switch, and `update` has to run each frame for
 * the hands to do anything.
 */
import type { Scene } from '@babylonjs/core/scene.js';
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { snapRightAngle } from '#rules/office/geometry/plane.ts';
import type { WorldPiece } from '#world/engine/views/world-piece.ts';
import { errorText } from '#xr/panels/slot/async-slot.ts';
import { BuildHands } from './build-hands.ts';
import type { BuildAccess, BuildControllers, BuildSession } from './build-surroundings.ts';
import { meshesOf } from './piece-outline.ts';

/** Rearranging the office from inside the headset: the mode, and what its window can do. */
export class XrBuildController {
  readonly #scene: Scene;
  readonly #access: BuildAccess;
  /**
   * Asked at each use, since there may be no controllers at the moment. The answer null is passed
   * on to the hands as it is.
   */
  readonly #controllers: () => BuildControllers | null;
  readonly #session: BuildSession;
  readonly #hands: BuildHands;
  #isBusy = false;
  #isPublishing = false;

  constructor(
    scene: Scene,
    access: BuildAccess,
    controllers: () => BuildControllers | null,
    session: BuildSession,
  ) {
    this.#scene = scene;
    this.#access = access;
    this.#controllers = controllers;
    this.#session = session;
    this.#hands = new BuildHands(scene, access, session);
  }

  get active(): boolean {
    return this.#build.active();
  }

  get carrying(): boolean {
    return this.#hands.carrying;
  }

  /** Entering or leaving. */
  busy(): boolean {
    return this.#isBusy;
  }

  publishing(): boolean {
    return this.#isPublishing;
  }

  dirty(): boolean {
    return this.#build.dirty();
  }

  canUndo(): boolean {
    return this.#build.canUndo();
  }

  canRedo(): boolean {
    return this.#build.canRedo();
  }

  /** Null too for a piece that has gone meanwhile. */
  selected(): WorldPiece | null {
    const id = this.#hands.selectedId;
    // The hands keep only an id. One mesh of the piece is enough to find the rest, and without a
    // mesh the result is null although the id stays selected.
    const [mesh] = id === null ? [] : meshesOf(this.#scene, id);
    return mesh ? this.#build.pieceOf(mesh) : null;
  }

  placing(): CatalogAsset | undefined {
    return assetRegistry.get(this.#hands.placingId ?? '');
  }

  /** Without a trigger or a stick. */
  isByHand(): boolean {
    return this.#controllers()?.hands.right.isHand ?? false;
  }

  async enter(): Promise<void> {
    await this.#switch(true, () => this.#session.openWindow());
  }

  async exit(): Promise<void> {
    // `#switch` has the same guard, but without this one the hands would be put to rest in the
    // middle of a switch that is still running.
    if (this.#isBusy) return;
    // Has to come before the mode is switched off: what is still being carried goes back to its
    // place.
    this.#hands.rest();
    await this.#switch(false, () => this.#session.closeWindow());
  }

  startPlacing(assetId: string): void {
    this.#hands.select(null);
    this.#hands.place(assetId);
  }

  cancelPlacing(): void {
    this.#hands.place(null);
  }

  turn(degrees: number): void {
    const piece = this.selected();
    if (!piece) return;
    // A piece at 0 turned by -90 ends at 270.
    const rotation = snapRightAngle(piece.rotationY + degrees);
    // `move` gives null when it accepts, or else the text to show. The position is passed
    // unchanged, so only the rotation differs.
    const refusal = this.#build.move(piece.id, piece.position, rotation);
    if (refusal !== null) this.#session.notify(refusal);
    this.#session.changed();
  }

  duplicate(): void {
    const piece = this.selected();
    const copyId = piece && this.#build.duplicate(piece.id);
    // Without a selected piece or a copy, the selection stays as it was. `selected` gives the copy
    // only once its meshes are in the scene.
    if (copyId) this.#hands.select(copyId);
  }

  remove(): void {
    // Read before the selection is cleared on the next line, which would lose it. The id is enough
    // here, so this also works for a piece without meshes.
    const id = this.#hands.selectedId;
    this.#hands.select(null);
    if (id !== null) this.#build.remove(id);
    this.#session.changed();
  }

  undo(): void {
    this.#build.undo();
    this.#session.changed();
  }

  redo(): void {
    this.#build.redo();
    this.#session.changed();
  }

  async publish(): Promise<void> {
    if (this.#isPublishing) return;
    this.#isPublishing = true;
    this.#session.changed();
    const refusal = await this.#build.publish();
    this.#isPublishing = false;
    // Null means that it was published; any other answer is the reason against it.
    this.#session.notify(refusal ?? this.#session.text('publishedCompany'));
    this.#session.changed();
  }

  /** Each frame, before the sticks move anybody. Tells whether building needs them itself. */
  update(): boolean {
    return this.#hands.update(this.#controllers());
  }

  dispose(): void {
    this.#hands.dispose();
  }

  get #build() {
    return this.#access.build;
  }

  async #switch(on: boolean, done: () => void): Promise<void> {
    if (this.#isBusy) return;
    const session = this.#session;
    this.#isBusy = true;
    session.changed();
    try {
      // False means that the mode could not change now. The window then stays as it is and the
      // wearer is told to try again.
      if (await this.#build.setActive(on)) done();
      else session.notify(session.text('buildBusy'));
    } catch (failure) {
      const reason = [session.text('buildFailed'), errorText(failure)];
      // An empty reason is dropped, so the notice does not end in a stray colon.
      session.notify(reason.filter(Boolean).join(': '));
    } finally {
      // Cleared before the session is told, so whoever reads `busy` in answer to `changed` sees
      // that the switch is over.
      this.#isBusy = false;
      session.changed();
    }
  }
}
