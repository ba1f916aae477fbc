/*
 * Keeps an outline around the meshes of one piece, found by the entity id in their tags. `show`
 * replaces the piece and collects its meshes, and `refresh` repeats that when they are missing or
 * disposed. The owner has to call `refresh` regularly, since nothing here watches the scene.
 */
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { tagsOf } from '#world/scene/office/mesh-tags.ts';

type Access = { build: Pick<XrWorldAccess['build'], 'createOutline'> };

const LOOKS = {
  selected: { colour: '#ffffff', widthM: 0.015 },
  hovered: { colour: '#bfbfbf', widthM: 0.008 },
};

/**
 * One piece can consist of several meshes. The whole scene is searched for them, so this is better
 * not called in each frame.
 */
export function meshesOf(scene: Scene, entityId: string): AbstractMesh[] {
  return scene.meshes.filter((mesh) => tagsOf(mesh).entityId === entityId);
}

/** The line around one piece of furniture. */
export class PieceOutline {
  readonly #scene: Scene;
  readonly #outline;
  #entityId: string | null = null;
  #meshes: AbstractMesh[] = [];

  constructor(scene: Scene, { build }: Access, look: keyof typeof LOOKS) {
    const { colour, widthM } = LOOKS[look];
    this.#scene = scene;
    this.#outline = build.createOutline(colour, widthM);
  }

  get entityId(): string | null {
    return this.#entityId;
  }

  show(entityId: string | null): void {
    this.#outline.clear();
    this.#entityId = entityId;
    this.#meshes = entityId === null ? [] : meshesOf(this.#scene, entityId);
    // Meshes without vertices have nothing to outline. They stay in `#meshes`, though, so that
    // `refresh` notices when one of them is disposed.
    this.#outline.show(this.#meshes.filter((mesh) => mesh.getTotalVertices() > 0));
  }

  /** A piece that was just made has no meshes yet, and an edited one may get others. */
  refresh(): void {
    if (this.#entityId === null) return;
    const isStale = this.#meshes.length === 0 || this.#meshes.some((mesh) => mesh.isDisposed());
    if (isStale) this.show(this.#entityId);
  }
}
