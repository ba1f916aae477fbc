/*
 * Makes and keeps the materials of one scene. Those asked for by name are built in a fixed order:
 * base colour, finish, tuning, then a texture if the tuning brought none. The glowing ones are
 * painted on a canvas by a callback and kept under the caller's key. Callers share the instances,
 * so a change to a returned material shows wherever it is used.
 */
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import type { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Texture } from '@babylonjs/core/Materials/Textures/texture.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import type { Scene } from '@babylonjs/core/scene.js';
import {
  FLOOR_UV_METRES,
  isPictureSurface,
  surfacePictureUrl,
} from '#rules/office/catalogue/surface-pictures.ts';
import { lastingAddress } from './lasting-address.ts';
import {
  type CanvasFormat,
  CanvasTexture,
  type Pen,
  repeating,
} from './painting/canvas-texture.ts';
import {
  LABEL_BACKGROUND,
  paintDashboard,
  paintSign,
  paintText,
  type WritingDirection,
} from './painting/labels.ts';
import { PaintedMaterial } from './painting/painted-material.ts';
import { PATTERN_PX, paintPattern } from './painting/patterns.ts';
import { linearColour, paletteColour } from './palette.ts';
import { tuneMaterial } from './tune-material.ts';

export const DASHBOARD_MATERIAL = 'desk-dashboard';

/**
 * A name in this set gets a painted pattern, but only if the tuning has not set a texture first:
 * 'floor' ends up with a stone picture.
 */
const PATTERNED = new Set(['floor', 'oakFloor', 'carpetGray', 'carpetBlue', 'rugMajlis']);
const ANISOTROPY = 4;
const SIGN_WIDTH_PX = 1024;
const LOWEST_SIGN_PX = 96;

/** The materials of one scene by name; whoever asks for the same name shares the material. */
export class MaterialLibrary {
  readonly #scene: Scene;
  /**
   * Read when a material is first made, so another brand colour needs another library.
   */
  readonly #brandColour: string | undefined;
  /**
   * Keys are the names exactly as given: '#AABBCC' and '#aabbcc' make two materials. Nothing
   * removes an entry when its material is disposed elsewhere, so callers must leave disposal to
   * the library.
   */
  readonly #palette = new Map<string, PBRMaterial>();
  readonly #painted = new Map<string, StandardMaterial>();

  constructor(scene: Scene, brandColour?: string) {
    this.#scene = scene;
    this.#brandColour = brandColour;
  }

  /** `name` is a palette name, a picture surface or a colour text. */
  get(name: string): PBRMaterial {
    const material = this.#palette.get(name) ?? this.#create(name);
    this.#palette.set(name, material);
    return material;
  }

  /** A new texture, which belongs to the caller. */
  pattern(name: string, colour: string): Texture {
    const format = { width: PATTERN_PX, height: PATTERN_PX, mipmaps: true };
    const paint = (pen: Pen) => paintPattern(pen, name, colour);
    const texture = new CanvasTexture(`pattern:${name}`, format, this.#scene, paint);
    return repeating(texture, 1, ANISOTROPY);
  }

  dashboard(): StandardMaterial {
    const format = { width: 512, height: 288, mipmaps: false };
    return this.#glowing(DASHBOARD_MATERIAL, format, 0.6, paintDashboard);
  }

  /** Cached by `key` alone: put into it whatever may change. */
  text(
    key: string,
    title: string,
    subtitle = '',
    background = LABEL_BACKGROUND,
    foreground = '#edf1de',
    width = 1024,
    height = 256,
    direction: WritingDirection = 'ltr',
  ): StandardMaterial {
    const label = { title, subtitle, background, foreground, direction };
    const format = { width, height, mipmaps: false };
    const material = this.#glowing(key, format, 0.8, (pen) => paintText(pen, label));
    // Makes the label visible from behind as well, which `sign` leaves at the default.
    material.backFaceCulling = false;
    return material;
  }

  /** Cached by `key` alone; `aspect` is the sign's width divided by its height. */
  sign(
    key: string,
    text: string,
    aspect: number,
    direction: WritingDirection = 'ltr',
  ): StandardMaterial {
    // An aspect of 4 gives 256 pixels. Above about 10.7 the minimum of 96 takes over, and the
    // canvas no longer has the sign's proportions. The aspect must be greater than zero.
    const height = Math.max(LOWEST_SIGN_PX, Math.round(SIGN_WIDTH_PX / aspect));
    const format = { width: SIGN_WIDTH_PX, height, mipmaps: true };
    return this.#glowing(key, format, 0.85, (pen) => paintSign(pen, text, direction));
  }

  dispose(): void {
    for (const cache of [this.#palette, this.#painted]) {
      // The second argument disposes the textures along with the material. A painted material also
      // deletes its own key at this moment, which a Map allows while it is being iterated.
      for (const material of cache.values()) material.dispose(false, true);
      cache.clear();
    }
  }

  #create(name: string): PBRMaterial {
    const colour = paletteColour(name, this.#brandColour);
    const isTextured = PATTERNED.has(name) || isPictureSurface(name);
    const material = new PBRMaterial(name, this.#scene);
    // The albedo colour multiplies the texture, so a textured surface starts white; otherwise its
    // picture would be tinted. A pattern receives the colour through its painting instead.
    material.albedoColor = isTextured ? Color3.White() : linearColour(colour);
    // The finish comes first so that the tuning can overrule it: 'metalBlack' gets a metallic of
    // 0.25 here and ends at 0.55.
    applyFinish(material, name);
    tuneMaterial(material);
    // After the tuning, which brings its own texture for oak and stone: theirs is never made.
    material.albedoTexture ??= this.#albedoTexture(name, colour);
    if (name === 'light') material.emissiveColor = Color3.FromHexString('#ffcf83').scale(0.5);
    return material;
  }

  /**
   * Null leaves the surface in its plain albedo colour.
   */
  #albedoTexture(name: string, colour: string): Texture | null {
    if (PATTERNED.has(name)) return this.pattern(name, colour);
    if (!isPictureSurface(name)) return null;
    const picture = new Texture(lastingAddress(surfacePictureUrl(name)), this.#scene);
    return repeating(picture, FLOOR_UV_METRES, ANISOTROPY);
  }

  #glowing(
    key: string,
    format: CanvasFormat,
    glow: number,
    paint: (pen: Pen) => void,
  ): StandardMaterial {
    // Dashboard, texts and signs share this one cache. A key already taken returns the earlier
    // material, whatever format, glow or painting is asked for now.
    const cached = this.#painted.get(key);
    if (cached) return cached;
    const material = new PaintedMaterial(key, format, this.#scene, paint);
    material.emissiveColor = Color3.White().scale(glow);
    this.#painted.set(key, material);
    // Frees the key when the material is disposed from outside, so the next request paints a new
    // one instead of returning the disposed one.
    material.onDisposeObservable.addOnce(() => this.#painted.delete(key));
    return material;
  }
}

/**
 * The first matching branch wins, and a name that matches none keeps 0.83 and 0. These are
 * starting values for the tuning: 'vkTerrazzo' gets a roughness of 0.45 here and ends at 0.34.
 */
function applyFinish(material: PBRMaterial, name: string): void {
  material.roughness = 0.83;
  material.metallic = 0;
  if (name.startsWith('metal')) {
    material.metallic = 0.25;
    material.roughness = 0.46;
  } else if (name.startsWith('glass')) {
    material.alpha = 0.12;
    material.roughness = 0.12;
    material.metallic = 0.08;
    material.backFaceCulling = false;
    material.transparencyMode = PBRMaterial.PBRMATERIAL_ALPHABLEND;
  } else if (isPictureSurface(name)) {
    material.roughness = name === 'vkMarble' || name === 'vkTerrazzo' ? 0.45 : 0.9;
  } else if (name === 'zoneLine') {
    material.roughness = 0.5;
  }
}
