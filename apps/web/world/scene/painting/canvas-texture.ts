import { DynamicTexture } from '@babylonjs/core/Materials/Textures/dynamicTexture.js';
import { Texture } from '@babylonjs/core/Materials/Textures/texture.js';
import type { Scene } from '@babylonjs/core/scene.js';

export type Pen = CanvasRenderingContext2D;

export interface CanvasFormat {
  width: number;
  height: number;
  mipmaps: boolean;
}

/** A texture over a canvas of its own, painted by `paint` if there is one, and through `repaint`. */
export class CanvasTexture extends DynamicTexture {
  readonly #pen: Pen;

  constructor(name: string, format: CanvasFormat, scene: Scene, paint?: (pen: Pen) => void) {
    const canvas = document.createElement('canvas');
    canvas.width = format.width;
    canvas.height = format.height;
    const pen = canvas.getContext('2d');
    if (!pen) throw new Error(`No 2D canvas for the texture ${name}`);
    super(name, canvas, scene, format.mipmaps);
    this.#pen = pen;
    if (paint) this.repaint(paint);
  }

  /** Painted upside down, as textures are stored: turning the pixels over costs more than painting. */
  repaint(paint: (pen: Pen) => void): void {
    this.#pen.setTransform(1, 0, 0, -1, 0, this.#pen.canvas.height);
    paint(this.#pen);
    this.update();
  }

  override update(): void {
    super.update(false);
  }
}

/** Canvas textures clamp unless told otherwise, which would streak a floor. */
export function repeating<T extends Texture>(texture: T, scale: number, anisotropy: number): T {
  texture.wrapU = Texture.WRAP_ADDRESSMODE;
  texture.wrapV = Texture.WRAP_ADDRESSMODE;
  texture.uScale = scale;
  texture.vScale = scale;
  texture.anisotropicFilteringLevel = anisotropy;
  return texture;
}
