import { Camera } from '@babylonjs/core/Cameras/camera.js';
import { DirectionalLight } from '@babylonjs/core/Lights/directionalLight.js';
import { HemisphericLight } from '@babylonjs/core/Lights/hemisphericLight.js';
import { Color3, Color4 } from '@babylonjs/core/Maths/math.color.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { CharacterAssembler } from '#world/avatar/assembler.ts';
import type { AvatarAction } from '#world/avatar/character-visual.ts';
import { Stage } from '#world/character-creator/stage.ts';
import { MaterialLibrary } from '#world/scene/materials.ts';
import { Fitting, type FittingReports } from './fitting.ts';
import { createOrbitCamera, PORTRAIT_VIEWS, PortraitCamera } from './portrait-camera.ts';
import { Turntable } from './turntable.ts';

export const PREVIEW_NOT_READY = 'Preview not ready';

/** Without it, faces have black under the nose and the chin. */
const LIGHT_FROM_BELOW = new Color3(0.52, 0.47, 0.45);
const CAPTURE_VIEW = { ...PORTRAIT_VIEWS.full, beta: 1.38, radius: 3.3, target: 0.9 };

/** One character on a turntable. */
export class Portrait {
  readonly stage: Stage;
  readonly camera: PortraitCamera;
  readonly fitting: Fitting;
  action: AvatarAction = 'idle';
  readonly #materials: MaterialLibrary;
  readonly #turntable: Turntable;

  constructor(host: HTMLElement, reports: FittingReports) {
    this.stage = new Stage(host);
    const { scene } = this.stage;
    this.camera = new PortraitCamera(scene);
    this.#materials = new MaterialLibrary(scene, '#6469ff');
    this.fitting = new Fitting(new CharacterAssembler(scene, this.#materials), reports);
    const ambient = new HemisphericLight('portrait-ambient', Vector3.Up(), scene);
    ambient.intensity = 1.05;
    ambient.groundColor = LIGHT_FROM_BELOW;
    new DirectionalLight('portrait-sun', new Vector3(-0.6, -1, -0.5), scene).intensity = 1.5;
    this.#turntable = new Turntable(scene, this.#materials);

    this.stage.run((dt) => {
      this.fitting.advance(dt, this.action);
      this.#turntable.advance(dt, this.action);
      this.camera.advance(dt);
    });
  }

  /**
   * The character alone on a transparent square, as a PNG data address. It is drawn by a camera of
   * its own between two frames, so the person sees nothing of it and captures cannot overlap.
   */
  capture(size: number): string {
    if (!this.fitting.hasAvatar) throw new Error(PREVIEW_NOT_READY);
    const { scene, canvas } = this.stage;
    const { activeCamera, clearColor } = scene;
    const lens = createOrbitCamera('capture-camera', CAPTURE_VIEW, scene);
    // The square takes the shorter side, which must hold the whole person.
    if (canvas.width < canvas.height) lens.fovMode = Camera.FOVMODE_HORIZONTAL_FIXED;
    try {
      Object.assign(scene, { activeCamera: lens, clearColor: new Color4(0, 0, 0, 0) });
      this.#turntable.setShown(false);
      scene.render();
      return centredSquare(canvas, size);
    } finally {
      Object.assign(scene, { activeCamera, clearColor });
      this.#turntable.setShown(true);
      lens.dispose();
      scene.render();
    }
  }

  dispose(): void {
    this.fitting.dispose();
    this.#materials.dispose();
    this.stage.dispose();
  }
}

/** Only right after drawing: the canvas does not keep its picture. */
function centredSquare(canvas: HTMLCanvasElement, size: number): string {
  const side = Math.min(canvas.width, canvas.height);
  const [left, top] = [(canvas.width - side) / 2, (canvas.height - side) / 2];
  const picture = Object.assign(document.createElement('canvas'), { width: size, height: size });
  const pen = picture.getContext('2d');
  if (!pen) throw new Error(PREVIEW_NOT_READY);
  pen.imageSmoothingQuality = 'high';
  pen.drawImage(canvas, left, top, side, side, 0, 0, size, size);
  return picture.toDataURL('image/png');
}
