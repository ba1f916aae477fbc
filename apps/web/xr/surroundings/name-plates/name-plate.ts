/*
 * Holds one floating plate: a plane whose texture is a canvas painted with a person's name.
 * Placing it is cheap and happens on each call, while painting happens only when the content
 * differs from what was painted last. A plate can be handed from one person to another by
 * assigning it a new key and showing new content. Turning and scaling are separate, so they can
 * run more often than the content changes.
 */
import type { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { CreatePlane } from '@babylonjs/core/Meshes/Builders/planeBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { clamp } from '#rules/office/geometry/plane.ts';
import { CanvasTexture } from '#world/scene/painting/canvas-texture.ts';
import { unlitMaterial } from '#world/scene/play/unlit-material.ts';
import { PLATE, type PlateContent, paintPlate } from './plate-painting.ts';

/**
 * Has the same proportions as the canvas of 512 by 112, so the text is not stretched.
 */
const SIZE_M = { width: 0.64, height: 0.14 };
const FULL_SIZE_WITHIN_M = 3;
const LARGEST_SCALE = 2.4;

/** The plate above one person's head. */
export class NamePlate {
  readonly #mesh: Mesh;
  readonly #material: StandardMaterial;
  readonly #texture: CanvasTexture;
  #painted = '';

  constructor(scene: Scene) {
    const format = { ...PLATE, mipmaps: true };
    this.#texture = new CanvasTexture('xr:nameplate-texture', format, scene, () => {});
    this.#texture.hasAlpha = true;
    this.#material = unlitMaterial('xr:nameplate-material', scene);
    this.#material.emissiveTexture = this.#texture;
    // The same canvas supplies the transparency, so the area around the pill stays clear.
    this.#material.opacityTexture = this.#texture;
    this.#mesh = CreatePlane('xr:nameplate', SIZE_M, scene);
    this.#mesh.material = this.#material;
    this.#mesh.isPickable = false;
  }

  /** Names its parts after the person, for whoever looks for them in the scene. */
  assignTo(key: string): this {
    this.#mesh.name = `xr:nameplate:${key}`;
    this.#material.name = `xr:nameplate-material:${key}`;
    this.#texture.name = `xr:nameplate-texture:${key}`;
    return this;
  }

  show(content: PlateContent, x: number, y: number, z: number): void {
    this.#mesh.position.set(x, y, z);
    // Compared as text, because callers build a new content object each time and identity would
    // tell nothing.
    const painted = JSON.stringify(content);
    if (painted === this.#painted) return;
    this.#painted = painted;
    this.#texture.repaint((pen) => paintPlate(pen, content));
  }

  /** Turns to the wearer and grows with the distance, so that it stays readable. */
  face(head: Vector3): void {
    const { position, rotation, scaling } = this.#mesh;
    // Turns about the vertical axis only, so the plate stays upright. A person at x = 10 seen from
    // the origin gives a quarter turn.
    rotation.y = Math.atan2(position.x - head.x, position.z - head.z);
    const distance = Vector3.Distance(position, head);
    // Up to 3 m the scale is 1, at 6 m it is 2, and from 7.2 m on it stays at 2.4.
    scaling.setAll(clamp(distance / FULL_SIZE_WITHIN_M, 1, LARGEST_SCALE));
  }

  dispose(): void {
    this.#mesh.dispose(false, true);
  }
}
