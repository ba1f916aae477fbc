/*
 * Turns the preferences, overlaid with the headset's override, into a tier, and passes that tier
 * on to shadows, lighting and the post-processing pipeline. A change of settings comes in through
 * apply; update feeds the monitor after a frame and applies again when the monitor has a change to
 * report. The tier and shadow switch last applied are kept, so that shadows can be renewed without
 * going through the rest.
 */
import { usePreferences } from '#core/preferences/preferences.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import type { QualityTier } from '#world/state/quality-tiers.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { PostProcessing } from './post-processing.ts';
import type { XrLink } from './xr-link.ts';

interface Parts
  extends Systems<'camera' | 'monitor' | 'lighting' | 'look' | 'player' | 'entities' | 'assets'> {
  xr: Pick<XrLink, 'qualityOverride'>;
}

const ULTRA_SAMPLES = 4;

/** Resolution, shadows and post-processing, by the preferences and by what the machine manages. */
export class Quality {
  readonly #parts: Parts;
  #applied: { tier: QualityTier; shadows: boolean } | undefined;
  #pipeline: PostProcessing | undefined;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  apply(): void {
    const { monitor, lighting, look, xr } = this.#parts;
    const settings = { ...usePreferences.getState(), ...xr.qualityOverride };
    const { shadows, antialiasing } = settings;
    const tier = monitor.apply(settings);
    this.#applied = { tier, shadows };
    this.renewShadows();
    look.setShadows(shadows);
    lighting.imageProcessing(isCinematic(tier));
    // The old pipeline goes first, because both bear the same name in the scene's pipeline
    // manager.
    this.#pipeline?.dispose();
    this.#pipeline = antialiasing && tier !== 'low' ? this.#createPipeline(tier) : undefined;
  }

  /** For a player in new clothes. */
  renewShadows(): void {
    const { lighting, player } = this.#parts;
    // Before the first apply there is no tier to configure with, so nothing happens.
    if (this.#applied) lighting.configure(this.#applied.tier, this.#applied.shadows, player.meshes);
  }

  /** After each drawn frame. */
  update(dt: number): void {
    const { monitor, entities, assets } = this.#parts;
    const statistics = monitor.update(dt);
    if (monitor.takeChange()) this.apply();
    // The store is written only when the monitor hands out figures, not at each frame.
    if (!statistics) return;
    const loadedObjects = entities.entities.size;
    worldUiStore.setState({
      performance: { ...statistics, loadedObjects, assetCache: assets.cacheSize },
    });
  }

  dispose(): void {
    this.#pipeline?.dispose();
  }

  #createPipeline(tier: QualityTier): PostProcessing {
    const samples = tier === 'ultra' ? ULTRA_SAMPLES : 1;
    return new PostProcessing(this.#parts.camera.camera, { hasBloom: isCinematic(tier), samples });
  }
}

function isCinematic(tier: QualityTier): boolean {
  return tier === 'high' || tier === 'ultra';
}
