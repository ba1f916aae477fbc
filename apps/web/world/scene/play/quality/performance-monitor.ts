/*
 * Turns quality settings into a rendering resolution and watches how the machine copes. The
 * constructor guesses a ceiling for the governor, which then learns of slow frames through
 * `update` and of the battery through a callback. Neither changes the picture: they raise a flag,
 * which the caller collects with `takeChange` and answers with another `apply`. The governor keeps
 * its state while a tier is chosen by hand, so "auto" resumes from there.
 */
import type { Engine } from '@babylonjs/core/Engines/engine.js';
import { SceneInstrumentation } from '@babylonjs/core/Instrumentation/sceneInstrumentation.js';
import type { BaseTexture } from '@babylonjs/core/Materials/Textures/baseTexture.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { Preferences } from '#core/preferences/preferences.ts';
import type { QualityTier } from '#world/state/quality-tiers.ts';
import type { RenderStatistics } from '#world/state/world-ui-store.ts';
import { AdaptiveQuality } from './adaptive-quality.ts';
import { coreCount, deviceMemoryGB, followBattery, usedHeapBytes } from './machine.ts';
import { guessQualityTier } from './quality-guess.ts';

export type QualitySettings = Pick<Preferences, 'quality' | 'renderScale'>;

/**
 * Larger means fewer pixels: at a density of 1, "low" draws a canvas 1920 wide with 1200 pixels.
 * "high" and "ultra" do not differ in resolution.
 */
const RESOLUTION_DIVISOR: Record<QualityTier, number> = {
  low: 1.6,
  medium: 1.2,
  high: 1,
  ultra: 1,
};
/**
 * A display with a ratio of 3 is drawn as if it had 1.5, half the pixels in each direction.
 */
const HIGHEST_PIXEL_RATIO = 1.5;
const STATISTICS_EVERY_SECONDS = 1;
const BYTES_PER_TEXEL = 4;
const CUBE_FACES = 6;
/**
 * Each mipmap has a quarter of the texels of the one before: 1 + 1/4 + 1/16 and so on approaches
 * 4/3.
 */
const WITH_MIPMAPS = 4 / 3;

/** Sets the resolution for the quality in force, feeds the governor and measures the frames. */
export class PerformanceMonitor {
  readonly #engine: Engine;
  readonly #scene: Scene;
  readonly #instrumentation: SceneInstrumentation;
  readonly #governor: AdaptiveQuality;
  readonly #lifetime = new AbortController();
  /**
   * Holds until the first `apply`; the governor's own tier may already differ.
   */
  #quality: QualityTier = 'high';
  #isAuto = true;
  #hasChanged = false;
  #lastFrameAt: number | undefined;
  #elapsed = 0;

  constructor(engine: Engine, scene: Scene) {
    this.#engine = engine;
    this.#scene = scene;
    this.#instrumentation = new SceneInstrumentation(scene);
    // Without it the frame time counter that the statistics read is not filled.
    this.#instrumentation.captureFrameTime = true;
    const { vendor, renderer } = engine.getGlInfo();
    const ceiling = guessQualityTier(`${vendor} ${renderer}`, coreCount(), deviceMemoryGB());
    this.#governor = new AdaptiveQuality(ceiling);
    void followBattery((onBattery) => {
      // The governor is told even while a tier is set by hand, so that a later return to "auto"
      // respects the battery. Only under "auto" is there something to apply.
      if (this.#governor.setOnBattery(onBattery) && this.#isAuto) this.#hasChanged = true;
    }, this.#lifetime.signal);
  }

  get quality(): QualityTier {
    return this.#quality;
  }

  /** Answers with the tier now in force. */
  apply({ quality, renderScale }: QualitySettings): QualityTier {
    this.#isAuto = quality === 'auto';
    const { tier, scale } = quality === 'auto' ? this.#governor.state : { tier: quality, scale: 1 };
    const density = Math.min(window.devicePixelRatio, HIGHEST_PIXEL_RATIO) * renderScale;
    // "low" at scale 1.15 on a display with ratio 2 and `renderScale` 1 gives 1.6 × 1.15 / 1.5,
    // about 1.23. `renderScale` has to be above 0, as it ends up in the divisor.
    this.#engine.setHardwareScalingLevel((RESOLUTION_DIVISOR[tier] * scale) / density);
    this.#scene.imageProcessingConfiguration.isEnabled = true;
    this.#quality = tier;
    return tier;
  }

  /** Whether the automatic quality has changed since the last call and wants to be applied. */
  takeChange(): boolean {
    const hasChanged = this.#hasChanged;
    this.#hasChanged = false;
    return hasChanged;
  }

  /** After each drawn frame. Gives statistics once a second. */
  update(dt: number): RenderStatistics | null {
    // By the clock: `dt` is capped, and would hide how slow a slow machine is.
    const now = performance.now();
    // The first call has no earlier frame to measure from.
    if (this.#isAuto && this.#lastFrameAt !== undefined) {
      // Frames that are held back say nothing of the machine.
      const counts = document.visibilityState === 'visible' && this.#engine.maxFPS === undefined;
      // A frame that does not count is still passed on, because it makes the governor start its
      // window afresh.
      if (this.#governor.frame(now - this.#lastFrameAt, now, counts)) this.#hasChanged = true;
    }
    // Kept up to date under a manual tier too; otherwise the first frame back under "auto" would
    // seem to have lasted all that time.
    this.#lastFrameAt = now;
    this.#elapsed += dt;
    if (this.#elapsed < STATISTICS_EVERY_SECONDS) return null;
    this.#elapsed = 0;
    return this.#statistics();
  }

  dispose(): void {
    // A second call does nothing. The abort also removes the battery listener.
    if (this.#lifetime.signal.aborted) return;
    this.#lifetime.abort();
    this.#instrumentation.dispose();
  }

  #statistics(): RenderStatistics {
    const { frameTimeCounter, drawCallsCounter } = this.#instrumentation;
    const { textures } = this.#scene;
    const heapBytes = usedHeapBytes();
    return {
      frameMs: Math.round(frameTimeCounter.lastSecAverage * 10) / 10,
      textureMemoryMB: toMebibytes(textures.reduce((sum, texture) => sum + bytesOf(texture), 0)),
      fps: Math.round(this.#engine.getFps()),
      drawCalls: drawCallsCounter.current,
      meshes: this.#scene.getActiveMeshes().length,
      triangles: Math.round(this.#scene.getActiveIndices() / 3),
      textures: textures.length,
      memoryMB: heapBytes === null ? null : toMebibytes(heapBytes),
      quality: this.#quality,
    };
  }
}

/**
 * An estimate that takes four bytes a texel and full mipmaps for granted, whatever the format. A
 * flat 1024 × 1024 texture comes to about 5.3 MiB, a cube of that size to 32.
 */
function bytesOf(texture: BaseTexture): number {
  const { width, height } = texture.getSize();
  return width * height * BYTES_PER_TEXEL * (texture.isCube ? CUBE_FACES : 1) * WITH_MIPMAPS;
}

function toMebibytes(bytes: number): number {
  return Math.round(bytes / 2 ** 20);
}
