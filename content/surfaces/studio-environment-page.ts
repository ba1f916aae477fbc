/*
 * Computes the studio's light with Babylon.js inside a page and hands it out as plain bytes. The
 * diffuse terms come first, then the packed texels, level by level and face by face within a
 * level. Nothing in the bytes marks where a part begins, so a reader depends on this very order.
 */
import { Engine } from '@babylonjs/core/Engines/engine.js';
import type { BaseTexture } from '@babylonjs/core/Materials/Textures/baseTexture.js';
import { Scene } from '@babylonjs/core/scene.js';
import { DIFFUSE_TERMS, FACES } from '#world/scene/office/light/light-file.ts';
import { computeStudioEnvironment } from '#world/scene/office/light/studio-environment.ts';
import { packTexels } from './packed-texels.ts';

declare global {
  interface Window {
    /** The bytes of the light file. */
    packStudioEnvironment(): Promise<number[]>;
  }
}

window.packStudioEnvironment = async () => {
  const scene = new Scene(new Engine(document.createElement('canvas')));
  const environment = await computeStudioEnvironment(scene, new AbortController().signal);
  const parts = [diffuseTerms(environment)];
  // Runs down to the level of a single pixel: a width of 128 gives the levels 0 to 7.
  for (let level = 0; 2 ** level <= environment.getSize().width; level++) {
    for (let face = 0; face < FACES; face++) {
      parts.push(packTexels(await texels(environment, face, level)));
    }
  }
  // Takes the whole buffer behind each part, so a part must not be a view into a larger one.
  return parts.flatMap((part) => [...new Uint8Array(part.buffer)]);
};

function diffuseTerms({ sphericalPolynomial }: BaseTexture): Float32Array | Uint32Array {
  if (!sphericalPolynomial) throw new Error('The diffuse light is missing');
  return Float32Array.from(DIFFUSE_TERMS.flatMap((term) => sphericalPolynomial[term].asArray()));
}

async function texels(texture: BaseTexture, face: number, level: number): Promise<Float32Array> {
  const pixels = await texture.readPixels(face, level);
  // Packing expects brightness as floating-point numbers; bytes from 0 to 255 would pass through
  // it as enormous light.
  if (!(pixels instanceof Float32Array)) throw new Error('The light was not read as numbers');
  return pixels;
}
