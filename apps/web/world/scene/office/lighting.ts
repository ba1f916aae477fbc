/*
 * Owns the two lights of an office, its studio reflections and the sun's shadow map, and turns a
 * document's lighting values into engine settings. `apply` works out how far dusk has come and
 * stores it; light colours and reflection strength are both derived from that stored value. The
 * reflections arrive later through `loadEnvironment`, which tries the file first and computes them
 * if that fails. Shadows exist only after `configure` with a tier that has a map, and until then
 * adding, renewing or warming casters does nothing.
 */
import { DirectionalLight } from '@babylonjs/core/Lights/directionalLight.js';
import { HemisphericLight } from '@babylonjs/core/Lights/hemisphericLight.js';
import { ShadowGenerator } from '@babylonjs/core/Lights/Shadows/shadowGenerator.js';
import type { BaseTexture } from '@babylonjs/core/Materials/Textures/baseTexture.js';
import { RenderTargetTexture } from '@babylonjs/core/Materials/Textures/renderTargetTexture.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { withinLimit } from '#world/scene/within-limit.ts';
import { DUSK_LIGHTING, duskOf } from './light/dusk.ts';
import { setImageProcessing } from './light/image-processing.ts';
import { castsShadow } from './light/shadow-casters.ts';
import { computeStudioEnvironment, loadStudioFile } from './light/studio-environment.ts';
import { STUDIO_LIGHTING, sunDirectionFor } from './light/studio-lighting.ts';

/**
 * A tier set to undefined has no shadow map at all, and `configure` then stops after removing the
 * old one.
 */
const SHADOW_MAPS = {
  low: undefined,
  medium: { size: 1024, filtering: ShadowGenerator.QUALITY_MEDIUM },
  high: { size: 2048, filtering: ShadowGenerator.QUALITY_HIGH },
  ultra: { size: 2048, filtering: ShadowGenerator.QUALITY_HIGH },
};
const WARM_UP_LIMIT_MS = 4000;

/** Daylight, sun, reflections, tone mapping and the sun's shadows. */
export class OfficeLighting {
  readonly #scene: Scene;
  readonly #daylight: HemisphericLight;
  readonly #sun: DirectionalLight;
  readonly #lifetime = new AbortController();
  /**
   * Undefined until loading has succeeded, which is also how `#dimEnvironment` knows whether there
   * is anything to dim.
   */
  #environment: BaseTexture | undefined;
  #shadows: ShadowGenerator | undefined;
  #dusk = 0;
  /**
   * Kept from the last `configure`, because casters added or renewed later are judged against the
   * same meshes.
   */
  #ownMeshes: readonly AbstractMesh[] = [];

  constructor(scene: Scene, world: WorldDocument) {
    this.#scene = scene;
    this.#daylight = createDaylight(scene);
    this.#sun = createSun(scene);
    this.apply(world.lighting);
    this.imageProcessing();
  }

  /** A missing or slow studio file is no failure; after `dispose` it ends quietly. */
  async loadEnvironment(): Promise<void> {
    const { signal } = this.#lifetime;
    const isOver = () => signal.aborted || this.#scene.isDisposed;
    try {
      this.#environment = await loadStudioFile(this.#scene, signal).catch((failure: unknown) => {
        // Once the office is gone, the fallback would be slow work for nothing, so the failure is
        // passed on and swallowed by the outer catch.
        if (isOver()) throw failure;
        return computeStudioEnvironment(this.#scene, signal);
      });
    } catch (failure) {
      if (isOver()) return;
      throw failure;
    }
    // Loading can succeed just as the office is disposed. `dispose` then found no environment to
    // release, so it is released here.
    if (isOver()) return this.#environment.dispose();
    this.#scene.environmentTexture = this.#environment;
    this.#dimEnvironment();
  }

  apply({ ambient, sun, direction }: WorldDocument['lighting']): void {
    const { hemisphereIntensity, documentAmbient, sunIntensity, documentSun } = STUDIO_LIGHTING;
    const { x, y, z } = sunDirectionFor(direction);
    // Must come before the fill and the two calls at the end, which all read it.
    this.#dusk = duskOf(direction);
    const fill = ambient * (1 + DUSK_LIGHTING.addedFill * this.#dusk);
    // Scales relative to the document's reference values. Without dusk, ambient 0.45 gives 0.08 *
    // 0.45 / 0.9 = 0.04, and a sun of 0.85 gives 3.4 * 0.85 / 1.7 = 1.7.
    this.#daylight.intensity = (hemisphereIntensity * fill) / documentAmbient;
    this.#sun.intensity = (sunIntensity * sun) / documentSun;
    this.#sun.direction = new Vector3(x, y, z);
    this.#tintLights();
    this.#dimEnvironment();
  }

  imageProcessing(cinematic = false): void {
    setImageProcessing(this.#scene.imageProcessingConfiguration, cinematic);
  }

  /** Makes the shadow map anew; `ownMeshes` are the local player's. */
  configure(
    tier: keyof typeof SHADOW_MAPS,
    shadows: boolean,
    ownMeshes: readonly AbstractMesh[],
  ): void {
    // Runs before the early return, so switching shadows off or choosing `low` also frees the
    // previous map.
    this.#removeShadows();
    this.#ownMeshes = ownMeshes;
    const map = SHADOW_MAPS[tier];
    if (!shadows || !map) return;
    this.#shadows = createShadows(this.#sun, map);
    this.addCasters(this.#scene.meshes);
  }

  /**
   * Safe to call repeatedly with overlapping lists: meshes already in the map are skipped, and the
   * inner set drops duplicates within the argument. It only adds, so a mesh that should no longer
   * cast stays until `renewCasters`.
   */
  addCasters(meshes: readonly AbstractMesh[]): void {
    const map = this.#shadows?.getShadowMap();
    if (!map) return;
    const known = new Set(map.renderList);
    for (const mesh of new Set(meshes)) {
      if (known.has(mesh) || !castsShadow(mesh, this.#ownMeshes)) continue;
      map.renderList?.push(mesh);
    }
  }

  /** After meshes have stopped being drawn, which `addCasters` would leave in the list. */
  renewCasters(): void {
    const map = this.#shadows?.getShadowMap();
    if (map)
      map.renderList = this.#scene.meshes.filter((mesh) => castsShadow(mesh, this.#ownMeshes));
  }

  /** Compiles the shadow shaders ahead of the first frame; never fails and never waits longer. */
  async warm(limitMs = WARM_UP_LIMIT_MS): Promise<void> {
    const shadows = this.#shadows;
    if (!shadows) return;
    // Instanced and plain meshes need different shader variants, so both are compiled.
    // `allSettled` turns a failed compilation into an ordinary result, which is why warming cannot
    // reject on that account.
    const compiled = Promise.allSettled(
      [false, true].map((useInstances) => shadows.forceCompilationAsync({ useInstances })),
    );
    await withinLimit(compiled, limitMs);
  }

  /**
   * The abort comes first so that a load still under way is given up and `loadEnvironment` returns
   * without an error. The scene's environment is cleared only if it is still this one, which
   * leaves a texture set by others in place.
   */
  dispose(): void {
    this.#lifetime.abort();
    this.#removeShadows();
    this.#sun.dispose();
    this.#daylight.dispose();
    if (this.#scene.environmentTexture === this.#environment) this.#scene.environmentTexture = null;
    this.#environment?.dispose();
  }

  #tintLights(): void {
    const colourOf = (name: 'sunColour' | 'skyColour' | 'groundColour') =>
      Color3.Lerp(
        Color3.FromHexString(STUDIO_LIGHTING[name]),
        Color3.FromHexString(DUSK_LIGHTING[name]),
        this.#dusk,
      );
    this.#daylight.diffuse = colourOf('skyColour');
    this.#daylight.groundColor = colourOf('groundColour');
    this.#sun.diffuse = colourOf('sunColour');
    // Derived from the diffuse colour set just above, so highlights follow the sun into dusk.
    this.#sun.specular = this.#sun.diffuse.scale(STUDIO_LIGHTING.sunSpecularShare);
  }

  /** Only the studio's: an environment that the document names is left as it is. */
  #dimEnvironment(): void {
    if (!this.#environment) return;
    const byDay = STUDIO_LIGHTING.environmentIntensity;
    const atDusk = DUSK_LIGHTING.environmentIntensity;
    // Linear between the two strengths: the day value at dusk 0, the midpoint at 0.5.
    this.#scene.environmentIntensity = byDay + (atDusk - byDay) * this.#dusk;
  }

  #removeShadows(): void {
    this.#shadows?.dispose();
    this.#shadows = undefined;
  }
}

function createDaylight(scene: Scene): HemisphericLight {
  const daylight = new HemisphericLight('daylight', Vector3.Up(), scene);
  // The fill light gives no highlights; those are left to the sun and the reflections.
  daylight.specular = Color3.Black();
  return daylight;
}

function createSun(scene: Scene): DirectionalLight {
  // The direction is provisional; the constructor's call to `apply` replaces it.
  const sun = new DirectionalLight('afternoon-sun', Vector3.Down(), scene);
  sun.position = new Vector3(25, 40, -25);
  // Fits the depth range to the casters, so one far-off mesh in the render list widens it for all.
  sun.autoCalcShadowZBounds = true;
  sun.shadowMinZ = 1;
  sun.shadowMaxZ = 100;
  return sun;
}

function createShadows(
  sun: DirectionalLight,
  { size, filtering }: { size: number; filtering: number },
): ShadowGenerator {
  const shadows = new ShadowGenerator(size, sun);
  shadows.usePercentageCloserFiltering = true;
  shadows.filteringQuality = filtering;
  // Both offsets keep surfaces from shadowing themselves in stripes. Raising them too far detaches
  // shadows from the objects that cast them.
  shadows.bias = 0.0018;
  shadows.normalBias = 0.018;
  // In Babylon 0 is the darkest shadow and 1 is none.
  shadows.darkness = 0;
  const map = shadows.getShadowMap();
  // Halves the cost of the map, at the price that shadows of moving things can trail by a frame.
  if (map) map.refreshRate = RenderTargetTexture.REFRESHRATE_RENDER_ONEVERYTWOFRAMES;
  return shadows;
}
