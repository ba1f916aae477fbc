import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { tagsOf } from '#world/scene/office/mesh-tags.ts';

interface Piece {
  meshes: AbstractMesh[];
  min: Vector3;
  max: Vector3;
  isShown: boolean;
  /** The pass that measured it last. */
  pass: number;
}

const ALWAYS_SHOWN_WITHIN_M = 4;
/** Radius over distance. The gap keeps a piece at the limit from flickering. */
const HIDDEN_BELOW = 0.006;
const SHOWN_AGAIN_FROM = 0.0075;

export function keepDetail(radius: number, distance: number, isShown: boolean): boolean {
  if (distance <= ALWAYS_SHOWN_WITHIN_M + radius) return true;
  return radius / distance >= (isShown ? HIDDEN_BELOW : SHOWN_AGAIN_FROM);
}

/** Finds the furniture that is too small for its distance. */
export class SmallPieces {
  /** The meshes of that furniture. */
  readonly skipped = new Set<AbstractMesh>();
  readonly #pieces = new Map<string, Piece>();
  #pass = 0;

  /** Whether anything has changed. */
  update(scene: Scene, head: Vector3): boolean {
    this.#pass++;
    for (const mesh of scene.meshes) this.#measure(mesh);
    let hasChanged = false;
    for (const [id, piece] of this.#pieces) {
      if (piece.pass !== this.#pass) this.#pieces.delete(id);
      else if (this.#decide(piece, head)) hasChanged = true;
    }
    return hasChanged;
  }

  forgetDisposed(): void {
    for (const mesh of this.skipped) if (mesh.isDisposed()) this.skipped.delete(mesh);
  }

  #measure(mesh: AbstractMesh): void {
    const { entityId } = tagsOf(mesh);
    if (entityId === undefined) return;
    // The engine brings only what it draws up to date.
    mesh.computeWorldMatrix();
    const { minimumWorld, maximumWorld } = mesh.getBoundingInfo().boundingBox;
    let piece = this.#pieces.get(entityId);
    if (!piece) {
      piece = { meshes: [], min: new Vector3(), max: new Vector3(), isShown: true, pass: 0 };
      this.#pieces.set(entityId, piece);
    }
    if (piece.pass !== this.#pass) {
      piece.pass = this.#pass;
      piece.meshes.length = 0;
      piece.min.copyFrom(minimumWorld);
      piece.max.copyFrom(maximumWorld);
    }
    piece.meshes.push(mesh);
    piece.min.minimizeInPlace(minimumWorld);
    piece.max.maximizeInPlace(maximumWorld);
  }

  #decide(piece: Piece, head: Vector3): boolean {
    const { min, max, meshes } = piece;
    const radius = Vector3.Distance(min, max) / 2;
    const distance = Math.hypot(
      (min.x + max.x) / 2 - head.x,
      (min.y + max.y) / 2 - head.y,
      (min.z + max.z) / 2 - head.z,
    );
    piece.isShown = keepDetail(radius, distance, piece.isShown);
    let hasChanged = false;
    for (const mesh of meshes) {
      // A piece that is loaded anew brings other meshes.
      if (this.skipped.has(mesh) !== piece.isShown) continue;
      hasChanged = true;
      if (piece.isShown) this.skipped.delete(mesh);
      else this.skipped.add(mesh);
    }
    return hasChanged;
  }
}
