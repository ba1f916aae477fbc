import type { EntityManager } from './entity-manager.ts';
import { groupAlikeParts, MergedBatch, type Parts } from './furniture/merged-batch.ts';

type Objects = Pick<EntityManager, 'entities' | 'revision' | 'viewedFloorId'>;

/** One state of the viewed floor's furniture; any change begins a new one. */
interface Arrangement {
  revision: number;
  floorId: string | undefined;
  isSmallEnough: boolean;
  quietSeconds: number;
  /** Undefined until it has been quiet for long enough. */
  unmerged?: Parts[];
}

/** Longer than the pauses of the streamer and of the dressing, so that both have finished. */
const QUIET_S = 0.6;
/** A batch copies every vertex and is drawn whole: a larger floor does better with instances. */
const MOST_OBJECTS = 800;

/**
 * A varied office costs two or three draw calls for each kind of furniture. While nothing changes,
 * all that shares a finish is merged, and a floor costs a few dozen whatever stands on it.
 */
export class FurnitureBatches {
  readonly #objects: Objects;
  readonly #onChange: () => void;
  readonly #batches: MergedBatch[] = [];
  #arrangement: Arrangement | undefined;

  /** `onChange`: other meshes are drawn from now on. */
  constructor(objects: Objects, onChange: () => void) {
    this.#objects = objects;
    this.#onChange = onChange;
  }

  /** Then models must not be swapped with the distance: every swap would undo the merging. */
  get isInUse(): boolean {
    return this.#arrangement?.isSmallEnough ?? false;
  }

  /** Before each draw. Not allowed while objects are dragged or switched on and off by distance. */
  update(dt: number, isAllowed: boolean): void {
    const { revision, viewedFloorId } = this.#objects;
    const known = this.#arrangement;
    if (!isAllowed || known?.revision !== revision || known.floorId !== viewedFloorId) {
      this.#arrangement = isAllowed ? this.#survey() : undefined;
      this.#dissolve();
      return;
    }
    known.quietSeconds += dt;
    if (known.isSmallEnough && known.quietSeconds >= QUIET_S) this.#mergeNext(known);
  }

  dispose(): void {
    for (const batch of this.#batches.splice(0)) batch.dispose();
  }

  #survey(): Arrangement {
    const { entities, revision, viewedFloorId: floorId } = this.#objects;
    const onFloor = [...entities.values()].filter(
      ({ definition }) => definition.floorId === floorId,
    );
    return { revision, floorId, isSmallEnough: onFloor.length <= MOST_OBJECTS, quietSeconds: 0 };
  }

  /** One a frame, or the merging itself would be a stall. */
  #mergeNext(arrangement: Arrangement): void {
    arrangement.unmerged ??= groupAlikeParts(this.#objects.entities.values());
    const parts = arrangement.unmerged.pop();
    if (!parts) return;
    this.#batches.push(new MergedBatch(parts));
    this.#onChange();
  }

  #dissolve(): void {
    if (this.#batches.length === 0) return;
    this.dispose();
    this.#onChange();
  }
}
