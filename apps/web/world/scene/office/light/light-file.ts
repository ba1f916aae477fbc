// Lets materials ask a texture for its diffuse light.
import '@babylonjs/core/Materials/Textures/baseTexture.polynomial.js';
import { Constants } from '@babylonjs/core/Engines/constants.js';
import type { InternalTexture } from '@babylonjs/core/Materials/Textures/internalTexture.js';
import type { IInternalTextureLoader } from '@babylonjs/core/Materials/Textures/Loaders/internalTextureLoader.js';
import { registerTextureLoader } from '@babylonjs/core/Materials/Textures/Loaders/textureLoaderManager.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { SphericalPolynomial } from '@babylonjs/core/Maths/sphericalPolynomial.js';

export const LIGHT_EXTENSION = '.light';
export const FACES = 6;
/** The diffuse light's terms; the red, green and blue of each stand before the texels. */
export const DIFFUSE_TERMS = ['x', 'y', 'z', 'xx', 'yy', 'zz', 'yz', 'zx', 'xy'] as const;

/**
 * Light from all around, as a graphics card takes it: every level from the sharpest down to one
 * texel, each with six faces, and four bytes a texel. The 3D engine's own kind of file holds a
 * packed picture for each face and level, and unpacking them takes a page longer than all the rest.
 */
class LightFileLoader implements IInternalTextureLoader {
  readonly supportCascades = false;

  /** The engine has bound the texture. */
  loadCubeData(
    ...[file, texture, , onLoad, onError]: Parameters<IInternalTextureLoader['loadCubeData']>
  ) {
    const engine = texture.getEngine();
    // Only then do all cards know the format.
    if (engine.version < 2 || Array.isArray(file)) return onError?.('WebGL 2 is missing');
    const terms = new Float32Array(file.buffer, file.byteOffset, 3 * DIFFUSE_TERMS.length);
    const texels = new Uint32Array(file.buffer, file.byteOffset + terms.byteLength);
    uploadLevels(texture, texels);
    texture._sphericalPolynomial = diffuseLight(terms);
    texture.isReady = true;
    onLoad?.({ texture, info: {} });
  }

  loadData(): never {
    throw new Error('Light comes from all around');
  }
}

function uploadLevels(texture: InternalTexture, texels: Uint32Array): void {
  const engine = texture.getEngine();
  // The levels' shares are 1 + 1/4 + 1/16 …, together a little under 4/3.
  texture.width = 2 ** Math.floor(Math.log2(Math.sqrt(texels.length / FACES)));
  texture.height = texture.width;
  texture.format = Constants.TEXTUREFORMAT_RGB;
  texture.type = Constants.TEXTURETYPE_UNSIGNED_INT_5_9_9_9_REV;
  let at = 0;
  for (let level = 0, size = texture.width; size >= 1; level++, size /= 2) {
    for (let face = 0; face < FACES; face++, at += size * size) {
      const picture = texels.subarray(at, at + size * size);
      engine._uploadDataToTextureDirectly(texture, picture, face, level);
    }
  }
  engine._setCubeMapTextureParams(texture, true);
}

function diffuseLight(terms: Float32Array): SphericalPolynomial {
  const light = new SphericalPolynomial();
  for (const [index, term] of DIFFUSE_TERMS.entries()) {
    Vector3.FromArrayToRef(terms, 3 * index, light[term]);
  }
  return light;
}

registerTextureLoader(LIGHT_EXTENSION, () => new LightFileLoader());
