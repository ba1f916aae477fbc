import '@babylonjs/core/Meshes/thinInstanceMesh.js';
import { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { RawTexture } from '@babylonjs/core/Materials/Textures/rawTexture.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { CreateGround } from '@babylonjs/core/Meshes/Builders/groundBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';

const FALLOFF_PX = 128;
const MATRIX_NUMBERS = 16;

/** One plane that is drawn once for each transform. */
export class SoftPatches {
  readonly mesh: Mesh;
  #shown: readonly number[] = [];

  constructor(name: string, material: StandardMaterial) {
    this.mesh = CreateGround(name, { width: 1, height: 1 }, material.getScene());
    this.mesh.material = material;
    this.mesh.isPickable = false;
    this.mesh.isVisible = false;
    this.mesh.alwaysSelectAsActiveMesh = true;
    // Blended meshes are sorted by their middle, which says nothing here: always under the glass.
    this.mesh.alphaIndex = 0;
  }

  show(transforms: readonly number[]): void {
    const isSame =
      transforms.length === this.#shown.length &&
      transforms.every((value, index) => value === this.#shown[index]);
    if (isSame) return;
    this.#shown = transforms;
    // Without any copy the engine would draw the plane itself, at the origin.
    this.mesh.isVisible = transforms.length > 0;
    if (transforms.length === 0) this.mesh.thinInstanceCount = 0;
    else this.mesh.thinInstanceSetBuffer('matrix', new Float32Array(transforms), MATRIX_NUMBERS);
  }
}

/** Unlit; shade and lamplight differ only in values, and so share one shader. */
export function patchMaterial(name: string, falloff: RawTexture, scene: Scene): StandardMaterial {
  const material = new StandardMaterial(name, scene);
  material.disableLighting = true;
  material.diffuseColor = Color3.Black();
  material.specularColor = Color3.Black();
  material.opacityTexture = falloff;
  material.zOffset = -2;
  material.disableDepthWrite = true;
  return material;
}

/** White, and as opaque as `opacityAt` says for x and y from −1 to 1. */
export function falloffTexture(
  scene: Scene,
  opacityAt: (x: number, y: number) => number,
): RawTexture {
  const pixels = new Uint8Array(FALLOFF_PX * FALLOFF_PX * 4).fill(255);
  const fromMiddle = (pixel: number) => ((pixel + 0.5) / FALLOFF_PX) * 2 - 1;
  for (let pixel = 0; pixel < FALLOFF_PX * FALLOFF_PX; pixel++) {
    const x = fromMiddle(pixel % FALLOFF_PX);
    const y = fromMiddle(Math.floor(pixel / FALLOFF_PX));
    pixels[4 * pixel + 3] = Math.round(opacityAt(x, y) * 255);
  }
  const texture = RawTexture.CreateRGBATexture(pixels, FALLOFF_PX, FALLOFF_PX, scene, false);
  texture.hasAlpha = true;
  return texture;
}
