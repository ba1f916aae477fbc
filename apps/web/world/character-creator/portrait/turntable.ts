/*
 * Sets the scene around a standing or sitting character: a disc, a glow behind it and a stool. One
 * number between 0 and 1 holds how far the stool has risen; `advance` eases it each frame and
 * derives the stool's visibility, height and place from it. The stool is a child of the disc, so
 * hiding the disc for a capture hides both.
 */
import { Layer } from '@babylonjs/core/Layers/layer.js';
import { CreateCylinder } from '@babylonjs/core/Meshes/Builders/cylinderBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { type AvatarAction, DEFAULT_SEAT_HEIGHT_M } from '#world/avatar/character-visual.ts';
import { AVATAR_PREVIEW_BACKGROUND } from '#world/character-creator/stage.ts';
import { easedShare } from '#world/scene/easing.ts';
import type { MaterialLibrary } from '#world/scene/materials.ts';
import { CanvasTexture, type Pen } from '#world/scene/painting/canvas-texture.ts';

const RISE_RATE = 7;
const SUNK_BELOW = 0.02;
const GLOW_PX = 256;
const GLOW_FORMAT = { width: GLOW_PX, height: GLOW_PX, mipmaps: false };

/** The disc that the character stands on, in a glow of light. A stool rises for sitting. */
export class Turntable {
  readonly #glow: Layer;
  readonly #base: Mesh;
  readonly #stool: Mesh;
  /** From 0, sunk, to 1. */
  #rise = 0;

  constructor(scene: Scene, materials: MaterialLibrary) {
    this.#glow = new Layer('portrait-glow', null, scene, true);
    this.#glow.texture = new CanvasTexture('portrait-glow', GLOW_FORMAT, scene, paintGlow);
    const disc = { height: 0.08, diameter: 1.3, tessellation: 48 };
    this.#base = CreateCylinder('portrait-base', disc, scene);
    // With a height of 0.08 around this centre, the top lies at -0.01, just under the ground at 0.
    this.#base.position.y = -0.05;
    const seat = { height: DEFAULT_SEAT_HEIGHT_M, diameter: 0.34, tessellation: 32 };
    this.#stool = CreateCylinder('portrait-stool', seat, scene);
    this.#stool.setParent(this.#base);
    this.#base.material = materials.get('#2a2f3c');
    this.#stool.material = materials.get('#3b4358');
  }

  setShown(isShown: boolean): void {
    this.#base.setEnabled(isShown);
    this.#glow.isEnabled = isShown;
  }

  advance(dt: number, action: AvatarAction): void {
    // Starts from the present value, so an action that changes halfway reverses the movement
    // without a jump.
    this.#rise += ((action === 'sit' ? 1 : 0) - this.#rise) * easedShare(RISE_RATE, dt);
    this.#stool.isVisible = this.#rise > SUNK_BELOW;
    this.#stool.scaling.y = this.#rise;
    // A cylinder is centred on its origin, so half its present height keeps its foot at 0.
    // Subtracting the disc's position undoes the parent's offset: fully risen, the local value is
    // half the seat height plus 0.05.
    this.#stool.position.y = (this.#rise * DEFAULT_SEAT_HEIGHT_M) / 2 - this.#base.position.y;
  }
}

/** Dark hair and dark clothes would be lost on the stage's own colour, which stays at the rim. */
function paintGlow(pen: Pen): void {
  const [x, y] = [GLOW_PX / 2, GLOW_PX * 0.52];
  // The radius is about 189 pixels and the farthest corner about 185 away, so the last colour is
  // almost reached there.
  const glow = pen.createRadialGradient(x, y, 0, x, y, GLOW_PX * 0.74);
  glow.addColorStop(0, '#a3afc8');
  glow.addColorStop(0.3, '#8a97b3');
  glow.addColorStop(0.65, '#4a546b');
  glow.addColorStop(1, AVATAR_PREVIEW_BACKGROUND);
  pen.fillStyle = glow;
  pen.fillRect(0, 0, GLOW_PX, GLOW_PX);
}
