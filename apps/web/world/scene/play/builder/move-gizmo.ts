import { PositionGizmo } from '@babylonjs/core/Gizmos/positionGizmo.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { UtilityLayerRenderer } from '@babylonjs/core/Rendering/utilityLayerRenderer.js';
import type { Scene } from '@babylonjs/core/scene.js';

const SQUARE_OPACITY = 0.25;

/** The arrows and the square by which an object is pushed over the floor. */
export class MoveGizmo {
  readonly #scene: Scene;
  readonly #onDragEnd: (moved: TransformNode) => void;
  readonly #dragStart = new Vector3();
  #gizmo: PositionGizmo | undefined;
  #node: TransformNode | undefined;
  #snapDistance = 0;

  constructor(scene: Scene, onDragEnd: (moved: TransformNode) => void) {
    this.#scene = scene;
    this.#onDragEnd = onDragEnd;
  }

  get isDragging(): boolean {
    return this.#node !== undefined && this.#gizmo?.isDragging === true;
  }

  get isHovered(): boolean {
    return this.#node !== undefined && this.#gizmo?.isHovered === true;
  }

  /** A drag under way is abandoned, and its object goes back. */
  attach(node: TransformNode | undefined): void {
    if (node === this.#node) return;
    if (this.isDragging) this.#abandonDrag();
    this.#node = node;
    // Made at first use: it draws a second scene every frame, and most people never build.
    if (node) this.#gizmo ??= this.#create();
    if (this.#gizmo) this.#gizmo.attachedNode = node ?? null;
  }

  /** 0 moves freely. */
  setSnapDistance(metres: number): void {
    this.#snapDistance = metres;
    if (this.#gizmo) this.#gizmo.snapDistance = metres;
  }

  dispose(): void {
    const layer = this.#gizmo?.gizmoLayer;
    this.#node = undefined;
    this.#gizmo?.dispose();
    this.#gizmo = undefined;
    layer?.dispose();
  }

  #abandonDrag(): void {
    this.#node?.position.copyFrom(this.#dragStart);
    this.#node = undefined;
    this.#gizmo?.releaseDrag();
  }

  #create(): PositionGizmo {
    const gizmo = new PositionGizmo(new UtilityLayerRenderer(this.#scene));
    gizmo.planarGizmoEnabled = true;
    for (const lifting of [gizmo.yGizmo, gizmo.xPlaneGizmo, gizmo.zPlaneGizmo]) {
      lifting.isEnabled = false;
    }
    // The square lies over the very piece that it moves.
    const { coloredMaterial, hoverMaterial } = gizmo.yPlaneGizmo;
    for (const material of [coloredMaterial, hoverMaterial]) material.alpha = SQUARE_OPACITY;
    gizmo.updateGizmoRotationToMatchAttachedMesh = false;
    gizmo.snapDistance = this.#snapDistance;
    gizmo.onDragStartObservable.add(() => {
      if (this.#node) this.#dragStart.copyFrom(this.#node.position);
    });
    gizmo.onDragEndObservable.add(() => {
      if (this.#node) this.#onDragEnd(this.#node);
    });
    return gizmo;
  }
}
