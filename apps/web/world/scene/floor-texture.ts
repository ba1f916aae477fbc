import { Texture } from '@babylonjs/core/Materials/Textures/texture.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { FLOOR_PICTURES, FLOOR_UV_METRES } from '#rules/office/catalogue/surface-pictures.ts';
import { lastingAddress } from './lasting-address.ts';
import { repeating } from './painting/canvas-texture.ts';

const ANISOTROPY = 8;

/** The scene's own list of textures is the cache: a disposed one leaves it by itself. */
export function floorTexture(scene: Scene, floor: keyof typeof FLOOR_PICTURES): Texture {
  const { url, metres } = FLOOR_PICTURES[floor];
  const address = lastingAddress(url);
  const loaded = scene.getTextureByName(address);
  if (loaded instanceof Texture) return loaded;
  return repeating(new Texture(address, scene), FLOOR_UV_METRES / metres, ANISOTROPY);
}
