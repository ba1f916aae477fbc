import { usePreferences } from '#core/preferences/preferences.ts';
import { floorOrFirst } from '#world/engine/building/floor-or-first.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';

type Parts = Systems<'world' | 'scene' | 'player' | 'camera'>;

/** Of the floor's longer side, as half the height of the overview. */
const PREVIEW_ZOOM_SHARE = 0.36;

/** The office as a picture rather than a place: in a template's preview and in a still. */
export class Framing {
  isCapturing = false;
  readonly #parts: Parts;
  #isPreviewing = false;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  get isPreviewing(): boolean {
    return this.#isPreviewing;
  }

  get hidesPlayer(): boolean {
    return this.#isPreviewing || this.isCapturing;
  }

  preview(): void {
    const { world, player, camera } = this.#parts;
    const { id, bounds, elevation } = floorOrFirst(world);
    this.#isPreviewing = true;
    player.teleport({ x: bounds.x, y: elevation, z: bounds.z }, id, 0);
    camera.configure({ ...usePreferences.getState(), camera: 'isometric' });
    camera.reset(Math.max(bounds.width, bounds.depth) * PREVIEW_ZOOM_SHARE);
    camera.snap();
  }

  /** After a headset has had the view. */
  returnToDesktop(): void {
    const { scene, camera } = this.#parts;
    scene.activeCamera = camera.camera;
    camera.snap();
  }
}
