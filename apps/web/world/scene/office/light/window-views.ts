import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { DUSK_BEHIND_WINDOWS } from './dusk.ts';

const VIEW_MATERIAL = 'VK_paint_sky';

/** The landscapes painted behind windows, which would show noon all evening. */
export class WindowViews {
  readonly #scene: Scene;
  readonly #byDay = new WeakMap<PBRMaterial, typeof DUSK_BEHIND_WINDOWS>();
  #dusk = 0;

  constructor(scene: Scene) {
    this.#scene = scene;
  }

  /** Also reaches the windows that have been loaded since the last call. */
  darken(dusk: number): void {
    if (dusk === 0 && this.#dusk === 0) return;
    this.#dusk = dusk;
    for (const view of this.#scene.materials) {
      if (view.name !== VIEW_MATERIAL || !(view instanceof PBRMaterial)) continue;
      const day = this.#byDay.get(view) ?? { albedo: view.albedoColor, glow: view.emissiveColor };
      this.#byDay.set(view, day);
      view.albedoColor = Color3.Lerp(day.albedo, DUSK_BEHIND_WINDOWS.albedo, dusk);
      view.emissiveColor = Color3.Lerp(day.glow, DUSK_BEHIND_WINDOWS.glow, dusk);
    }
  }
}
