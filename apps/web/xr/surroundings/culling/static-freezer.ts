/*
 * Freezes the world matrices of meshes that belong to world entities once they have stood still
 * for a few checks, so that the engine stops working them out. Each check compares the document
 * with copies of its last placements, thaws whatever moved there or under a moved parent, and then
 * watches the remaining meshes. A mesh goes from watched to frozen and back to unwatched when it
 * thaws. Build mode or a missing world thaws everything at once.
 */
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import { InstancedMesh } from '@babylonjs/core/Meshes/instancedMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { Vec3, WorldEntity } from '#rules/office/world-document.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { tagsOf } from '#world/scene/office/mesh-tags.ts';

interface Access {
  world: XrWorldAccess['world'];
  build: Pick<XrWorldAccess['build'], 'active'>;
}

type Placement = Pick<WorldEntity, 'transform' | 'floorId'>;

const CHECK_EVERY_MS = 400;
const CHECKS_UNTIL_FROZEN = 2;

/** Spares the engine the places of furniture that stands still. */
export class StaticFreezer {
  readonly #scene: Scene;
  readonly #access: Access;
  /** With the state of its parent's place then. */
  readonly #frozen = new Map<AbstractMesh, number>();
  /**
   * Weak, so that a mesh disposed while still being watched is not kept in memory by its count.
   */
  readonly #watched = new WeakMap<AbstractMesh, { place: number; checks: number }>();
  #placements = new Map<string, Placement>();
  /**
   * Lets the first update check whatever the clock says.
   */
  #checkedAt = -Infinity;

  constructor(scene: Scene, access: Access) {
    this.#scene = scene;
    this.#access = access;
  }

  get frozenCount(): number {
    return this.#frozen.size;
  }

  update(nowMs: number): void {
    const world = this.#access.world();
    if (!world || this.#access.build.active()) {
      // At once: in build mode pieces follow the hand from the next frame on.
      this.#thawAll();
      return;
    }
    // Stands after the build mode test, so that thawing is not held back by up to 400 ms.
    if (nowMs - this.#checkedAt < CHECK_EVERY_MS) return;
    this.#checkedAt = nowMs;

    // Must run once per check and before both loops: it replaces the stored placements, so a
    // second call would find nothing moved.
    const moved = this.#findMoved(world.entities);
    const hasMoved = (mesh: AbstractMesh) => moved.has(tagsOf(mesh).entityId ?? '');
    for (const [mesh, parentPlace] of this.#frozen) {
      // A frozen mesh no longer follows its parent, so a change of the parent's matrix has to
      // release it even when the document says nothing.
      if (mesh.isDisposed() || hasMoved(mesh) || placeOf(mesh.parent) !== parentPlace) {
        this.#thaw(mesh);
      }
    }
    for (const mesh of this.#scene.meshes) {
      // Whatever moved in this check is left out, or it could be frozen again in the same pass
      // that thawed it.
      if (canFreeze(mesh) && !hasMoved(mesh)) this.#watch(mesh);
    }
  }

  dispose(): void {
    this.#thawAll();
    this.#placements.clear();
  }

  #watch(mesh: AbstractMesh): void {
    const place = placeOf(mesh);
    const watched = this.#watched.get(mesh);
    // A new place starts the count at zero. Seen unchanged at 400 ms intervals, a mesh is noted at
    // 0, counted to 1 at 400 and frozen at 800.
    if (watched?.place !== place) {
      this.#watched.set(mesh, { place, checks: 0 });
    } else if (++watched.checks >= CHECKS_UNTIL_FROZEN) {
      this.#watched.delete(mesh);
      // Given its own matrix, since working it out anew would touch the parent's, and so thaw all
      // that hangs on the same one.
      mesh.freezeWorldMatrix(mesh.getWorldMatrix());
      // Remembers the parent's state at the moment of freezing, which later checks compare
      // against.
      this.#frozen.set(mesh, placeOf(mesh.parent));
    }
  }

  #thaw(mesh: AbstractMesh): void {
    this.#frozen.delete(mesh);
    if (!mesh.isDisposed()) mesh.unfreezeWorldMatrix();
  }

  #thawAll(): void {
    // Deleting the current key while iterating over a Map is well defined, so no copy of the keys
    // is needed.
    for (const mesh of this.#frozen.keys()) this.#thaw(mesh);
  }

  /** An object seen for the first time has not moved. */
  #findMoved(entities: readonly WorldEntity[]): ReadonlySet<string> {
    const moved = new Set<string>();
    const placements = new Map<string, Placement>();
    for (const entity of entities) {
      const known = this.#placements.get(entity.id);
      const isSame = known !== undefined && isSamePlacement(known, entity);
      if (known && !isSame) moved.add(entity.id);
      // Clones only what is new or changed. Since the map is built afresh, entities gone from the
      // document drop out, and one that returns counts as seen for the first time.
      placements.set(entity.id, isSame ? known : copyOf(entity));
    }
    this.#placements = placements;
    return moved;
  }
}

function canFreeze(mesh: AbstractMesh): boolean {
  if (tagsOf(mesh).entityId === undefined || mesh.name.startsWith('xr:')) return false;
  // An instance takes its shape from its source mesh, so skeleton and morph targets are looked up
  // there too.
  const source = mesh instanceof InstancedMesh ? mesh.sourceMesh : mesh;
  const changesShape = mesh.skeleton ?? source.skeleton ?? source.morphTargetManager;
  // Meshes already frozen are passed over, which covers those held here and leaves alone those
  // frozen elsewhere.
  return !changesShape && !mesh.isWorldMatrixFrozen && mesh.isEnabled();
}

/** A number that changes whenever the place does. */
function placeOf(node: AbstractMesh['parent']): number {
  // Babylon renews this flag when a matrix is written, so comparing one number replaces comparing
  // sixteen. No parent counts as 0, a place that stays the same.
  return node?.getWorldMatrix().updateFlag ?? 0;
}

function isSamePlacement(a: Placement, b: Placement): boolean {
  return (
    a.floorId === b.floorId &&
    isSame(a.transform.position, b.transform.position) &&
    isSame(a.transform.rotation, b.transform.rotation) &&
    isSame(a.transform.scale, b.transform.scale)
  );
}

function isSame(a: Vec3, b: Vec3): boolean {
  return a.x === b.x && a.y === b.y && a.z === b.z;
}

/** The document is changed in place. */
function copyOf({ transform, floorId }: WorldEntity): Placement {
  return { transform: structuredClone(transform), floorId };
}
