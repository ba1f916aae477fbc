import { Layer } from '@babylonjs/core/Layers/layer.js';
import { ImageProcessingConfiguration } from '@babylonjs/core/Materials/imageProcessingConfiguration.js';
import { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Texture } from '@babylonjs/core/Materials/Textures/texture.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { CreateSphere } from '@babylonjs/core/Meshes/Builders/sphereBuilder.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { backgroundPictureUrl } from '#rules/office/catalogue/backgrounds.ts';
import { lastingAddress } from './lasting-address.ts';

const LAYER_NAME = 'world-background';
const DOME_NAME = 'world-background-dome';
const DOME_DIAMETER_M = 380;
const PAINTED = { width: 3200, aspect: 16 / 9 };

interface ShownPicture {
  dispose(): void;
}

/** The picture behind the office: flat behind the overview, a dome around any other camera. */
export class WorldBackdrop {
  readonly #scene: Scene;
  #path: string | undefined;
  #isImmersive = false;
  #shown: ShownPicture | undefined;

  constructor(scene: Scene) {
    this.#scene = scene;
  }

  get hasPicture(): boolean {
    return this.#shown !== undefined;
  }

  /** An unknown id, or none, removes the picture. */
  apply(id: string | null | undefined): void {
    const path = (id && backgroundPictureUrl(id)) || undefined;
    if (path !== this.#path) this.#show(path);
  }

  setImmersive(on: boolean): void {
    if (on === this.#isImmersive) return;
    this.#isImmersive = on;
    this.#show(this.#path);
  }

  dispose(): void {
    this.#show(undefined);
  }

  #show(path: string | undefined): void {
    this.#path = path;
    this.#shown?.dispose();
    const showPicture = this.#isImmersive ? showDome : showFlat;
    this.#shown = path ? showPicture(this.#scene, path) : undefined;
  }
}

function showFlat(scene: Scene, path: string): ShownPicture {
  const engine = scene.getEngine();
  const picture = loadPicture(scene, path, {
    imageOrientation: 'flipY',
    resizeWidth: widthForScreen(),
    resizeQuality: 'high',
  });
  picture.wrapU = Texture.CLAMP_ADDRESSMODE;
  picture.wrapV = Texture.CLAMP_ADDRESSMODE;
  const layer = new Layer(LAYER_NAME, null, scene, true);
  layer.texture = picture;

  const fit = () => cover(picture, engine.getRenderWidth() / Math.max(1, engine.getRenderHeight()));
  picture.onLoadObservable.add(fit);
  const resizes = engine.onResizeObservable.add(fit);
  return {
    dispose() {
      resizes.remove();
      layer.dispose();
    },
  };
}

/** Decoded beside the page's thread, which an ordinary texture of this size would hold up. */
function loadPicture(scene: Scene, path: string, options: ImageBitmapOptions = {}): Texture {
  const picture = new Texture(null, scene, { noMipmap: true, invertY: false });
  const wanted = new AbortController();
  picture.onDisposeObservable.addOnce(() => wanted.abort());
  scene.addPendingData(picture);
  fetch(lastingAddress(path))
    .then(async (answer) => createImageBitmap(await answer.blob(), options))
    // Given no bitmap the engine tries the address itself, reports a failure and shows its stand-in.
    .catch(() => undefined)
    .then((bitmap) => {
      if (wanted.signal.aborted) return bitmap?.close();
      picture.onDisposeObservable.addOnce(() => bitmap?.close());
      picture.updateURL(path, bitmap);
      // The engine's own notice comes before the picture knows its size.
      picture.onLoadObservable.notifyObservers(picture);
    })
    .finally(() => scene.removePendingData(picture));
  return picture;
}

/** No window shows more of the flat picture than its screen has pixels. */
function widthForScreen(): number {
  const covering = Math.max(screen.width, innerWidth, screen.height * PAINTED.aspect);
  return Math.min(PAINTED.width, Math.ceil(covering * devicePixelRatio));
}

/** Crops the picture about its centre so that it fills the screen undistorted. */
function cover(picture: Texture, screenAspect: number): void {
  const { width, height } = picture.getBaseSize();
  const pictureAspect = width / Math.max(1, height);
  if (!Number.isFinite(pictureAspect) || pictureAspect <= 0) return;
  picture.uScale = Math.min(1, screenAspect / pictureAspect);
  picture.vScale = Math.min(1, pictureAspect / screenAspect);
  picture.uOffset = (1 - picture.uScale) / 2;
  picture.vOffset = (1 - picture.vScale) / 2;
}

function showDome(scene: Scene, path: string): ShownPicture {
  const picture = loadPicture(scene, path);
  // Twice around and mirrored, so that any picture meets itself without a seam.
  picture.wrapU = Texture.MIRROR_ADDRESSMODE;
  picture.uScale = 2;
  picture.wrapV = Texture.CLAMP_ADDRESSMODE;
  picture.vScale = 1.8;
  picture.vOffset = -0.5;

  const material = new StandardMaterial(DOME_NAME, scene);
  material.emissiveTexture = picture;
  material.diffuseColor = Color3.Black();
  material.specularColor = Color3.Black();
  material.disableLighting = true;
  material.disableDepthWrite = true;
  material.fogEnabled = false;
  // As painted, like the flat picture: tone mapping and vignette turn a pale sky murky.
  material.imageProcessingConfiguration = new ImageProcessingConfiguration();

  const sphere = { diameter: DOME_DIAMETER_M, segments: 32, sideOrientation: Mesh.BACKSIDE };
  const dome = CreateSphere(DOME_NAME, sphere, scene);
  dome.material = material;
  dome.infiniteDistance = true;
  dome.isPickable = false;
  dome.applyFog = false;
  dome.alwaysSelectAsActiveMesh = true;
  return { dispose: () => dome.dispose(false, true) };
}
