import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { tagsOf } from '#world/scene/office/mesh-tags.ts';

type Outline = ReturnType<XrWorldAccess['build']['createOutline']>;

export function meshesOf(scene: Scene, entityId: string): AbstractMesh[] {
  return scene.meshes.filter((mesh) => tagsOf(mesh).entityId === entityId);
}

/** The line around one piece of furniture. */
export class PieceOutline {
  readonly #scene: Scene;
  readonly #outline: Outline;
  #entityId: string | null = null;
  #meshes: AbstractMesh[] = [];

  constructor(scene: Scene, outline: Outline) {
    this.#scene = scene;
    this.#outline = outline;
  }

  get entityId(): string | null {
    return this.#entityId;
  }

  show(entityId: string | null): void {
    this.#outline.clear();
    this.#entityId = entityId;
    this.#meshes = entityId === null ? [] : meshesOf(this.#scene, entityId);
    this.#outline.show(this.#meshes.filter((mesh) => mesh.getTotalVertices() > 0));
  }

  /** A piece that was just made has no meshes yet, and an edited one may get others. */
  refresh(): void {
    if (this.#entityId === null) return;
    const isStale = this.#meshes.length === 0 || this.#meshes.some((mesh) => mesh.isDisposed());
    if (isStale) this.show(this.#entityId);
  }
}
