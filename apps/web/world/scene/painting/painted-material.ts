import { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { type CanvasFormat, CanvasTexture, type Pen } from './canvas-texture.ts';

/** A picture that is painted when it is first drawn: most displays of an office are out of sight. */
export class PaintedMaterial extends StandardMaterial {
  readonly #picture: CanvasTexture;
  readonly #paint: (pen: Pen) => void;
  #isPainted = false;

  constructor(name: string, format: CanvasFormat, scene: Scene, paint: (pen: Pen) => void) {
    super(name, scene);
    this.#paint = paint;
    this.#picture = new CanvasTexture(name, format, scene);
    // The material would otherwise wait for its picture, and is never drawn before it is ready.
    this.#picture.isBlocking = false;
    this.diffuseTexture = this.#picture;
    this.specularColor = Color3.Black();
  }

  override bindForSubMesh(...drawn: Parameters<StandardMaterial['bindForSubMesh']>): void {
    if (!this.#isPainted) this.#picture.repaint(this.#paint);
    this.#isPainted = true;
    super.bindForSubMesh(...drawn);
  }

  /** Paints it anew, unless nobody has seen it yet. */
  repaint(): void {
    if (this.#isPainted) this.#picture.repaint(this.#paint);
  }
}
