/*
 * Hangs two dark meshes on the camera: a plane just ahead whose picture is clear in the middle and
 * black at the rim, and a sphere around the head. Callers set targets through `setFade`, `inside`
 * and the argument of `update`; the meshes change only when `update` runs, which therefore belongs
 * in each frame. The vignette eases towards its target, while the fade moves at a steady pace so
 * that its end can be waited for with `faded`.
 */
import type { Camera } from '@babylonjs/core/Cameras/camera.js';
import type { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { CreatePlane } from '@babylonjs/core/Meshes/Builders/planeBuilder.js';
import { CreateSphere } from '@babylonjs/core/Meshes/Builders/sphereBuilder.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { clamp } from '#rules/office/geometry/plane.ts';
import { easedShare } from '#world/scene/easing.ts';
import { CanvasTexture, type Pen } from '#world/scene/painting/canvas-texture.ts';
import { unlitMaterial } from '#world/scene/play/unlit-material.ts';

/** The last group: it clears the depth first, and so covers the office and every panel. */
const RENDERING_GROUP = 3;
/**
 * A plane 0.62 wide at a distance of 0.2 reaches 0.31 / 0.2 = 1.55 to each side, about 57 degrees.
 */
const VIGNETTE = { size: 0.62, ahead: 0.2, texturePx: 256, timeConstantS: 0.15, hiddenBelow: 0.02 };
/**
 * At 9 per second a full fade takes about 0.11 seconds.
 */
const FADE = { diameter: 0.5, perSecond: 9, hiddenBelow: 0.01, closedAbove: 0.97 };
const FADE_COLOUR = new Color3(0.01, 0.012, 0.02);

/** Darkens the view while the wearer moves, and hides it where it would jump. */
export class ComfortOverlay {
  /** Darkness of the whole view beside the fade, from 0 to 1: the head is in a wall. */
  inside = 0;
  readonly #vignette: Mesh;
  readonly #vignetteMaterial: StandardMaterial;
  readonly #fade: Mesh;
  readonly #fadeMaterial: StandardMaterial;
  #vignetteLevel = 0;
  #fadeLevel = 0;
  #fadeTarget = 0;

  constructor(scene: Scene, camera: Camera) {
    scene.setRenderingAutoClearDepthStencil(RENDERING_GROUP, true);

    this.#vignetteMaterial = unlitMaterial('xr:vignette', scene);
    this.#vignetteMaterial.opacityTexture = vignetteTexture(scene);
    this.#vignette = CreatePlane('xr:vignette', { size: VIGNETTE.size }, scene);
    this.#vignette.position.z = VIGNETTE.ahead;
    hang(this.#vignette, this.#vignetteMaterial, camera);

    // A copy, so that a change to this material's colour cannot reach the shared constant.
    this.#fadeMaterial = unlitMaterial('xr:fade', scene, FADE_COLOUR.clone());
    this.#fadeMaterial.backFaceCulling = false;
    const sphere = { diameter: FADE.diameter, segments: 8, sideOrientation: Mesh.BACKSIDE };
    this.#fade = CreateSphere('xr:fade', sphere, scene);
    hang(this.#fade, this.#fadeMaterial, camera);
  }

  /** Whether nothing can be seen any more. */
  get faded(): boolean {
    // Looks at the fade alone: with `inside` at 1 and no fade, `darkness` is 1 but this stays
    // false.
    return this.#fadeLevel > FADE.closedAbove;
  }

  /** Of the whole view, from 0 to 1. */
  get darkness(): number {
    return Math.max(this.#fadeLevel, this.inside);
  }

  setFade(level: number, { atOnce = false } = {}): void {
    this.#fadeTarget = level;
    // Skips the steps between, but the sphere itself shows it only from the next `update`.
    if (atOnce) this.#fadeLevel = level;
  }

  update(seconds: number, vignetteTarget: number): void {
    const share = easedShare(1 / VIGNETTE.timeConstantS, seconds);
    // Closes a share of the remaining gap, so it starts fast and slows down near the target.
    this.#vignetteLevel += (vignetteTarget - this.#vignetteLevel) * share;
    show(this.#vignette, this.#vignetteLevel, VIGNETTE.hiddenBelow);

    const step = FADE.perSecond * seconds;
    // A frame of 0.02 seconds moves the level by at most 0.18. A smaller gap is closed exactly, so
    // the level never swings past its target.
    this.#fadeLevel += clamp(this.#fadeTarget - this.#fadeLevel, -step, step);
    // The larger of fade and `inside` counts, so `inside` takes effect at once, without steps.
    show(this.#fade, this.darkness, FADE.hiddenBelow);
  }

  dispose(): void {
    // The second argument takes the material and its textures along.
    this.#vignette.dispose(false, true);
    this.#fade.dispose(false, true);
  }
}

function hang(mesh: Mesh, material: StandardMaterial, camera: Camera): void {
  // The plane and the sphere cross each other: the plane is nearer in the middle, the sphere
  // towards the corners. If they wrote depth, one could cut a hole in the other.
  material.disableDepthWrite = true;
  mesh.material = material;
  mesh.parent = camera;
  mesh.isPickable = false;
  mesh.renderingGroupId = RENDERING_GROUP;
  mesh.isVisible = false;
}

function show(mesh: Mesh, level: number, hiddenBelow: number): void {
  // At or below the limit the mesh is not drawn at all, which spares blending a layer over the
  // whole view that nobody would notice.
  mesh.isVisible = level > hiddenBelow;
  if (mesh.material) mesh.material.alpha = level;
}

function vignetteTexture(scene: Scene): CanvasTexture {
  const side = VIGNETTE.texturePx;
  const format = { width: side, height: side, mipmaps: false };
  const texture = new CanvasTexture('xr:vignette-texture', format, scene, paintVignette);
  texture.hasAlpha = true;
  return texture;
}

function paintVignette(pen: Pen): void {
  const { width, height } = pen.canvas;
  const middle = width / 2;
  // With 256 pixels the middle is 128. It is fully clear up to 40 pixels, reaches 0.15 at 40 +
  // 0.55 * 88 = 88.4, and is black from 128 on, corners included.
  const gradient = pen.createRadialGradient(middle, middle, 40, middle, middle, middle);
  gradient.addColorStop(0, 'rgba(0, 0, 0, 0)');
  gradient.addColorStop(0.55, 'rgba(0, 0, 0, 0.15)');
  gradient.addColorStop(1, 'rgb(0, 0, 0)');
  pen.fillStyle = gradient;
  pen.fillRect(0, 0, width, height);
}
