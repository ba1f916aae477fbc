/*
 * Passes the preferences and the builder's grid settings on to the parts of the scene that show
 * them. Start applies the preferences once and then listens to both stores until the lifetime
 * ends; refresh applies them again to a changed office. What is cheap to repeat is set at each
 * change, while quality and debug bounds are touched only when their own fields differ.
 */
import { type Preferences, usePreferences } from '#core/preferences/preferences.ts';
import { resolveAccent } from '#core/preferences/theme.ts';
import { resolveBackgroundId } from '#rules/office/catalogue/backgrounds.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import type { RouteLine } from '#world/engine/movement/route-line.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import type { Quality } from './quality.ts';

interface Parts
  extends Systems<
    | 'world'
    | 'camera'
    | 'audio'
    | 'background'
    | 'geometry'
    | 'collision'
    | 'player'
    | 'builder'
    | 'debug'
  > {
  lifetime: Lifetime;
  quality: Pick<Quality, 'apply'>;
  route: Pick<RouteLine, 'setAccent'>;
  /** The studio shows a template as it is, whatever picture the person prefers. */
  isStudio: boolean;
}

const QUALITY_FIELDS = ['quality', 'renderScale', 'shadows', 'antialiasing'] as const;

/** Keeps the scene in step with this device's preferences. */
export class ViewSettings {
  readonly #parts: Parts;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /** Before the architecture is built, so that signs and shaders are made only once. */
  start(): void {
    const { lifetime, geometry, quality } = this.#parts;
    geometry.setLanguage(usePreferences.getState().language);
    this.#configure(usePreferences.getState());
    quality.apply();
    // Subscribing gives back the function that ends the subscription, which is what the lifetime
    // is handed here.
    lifetime.onEnd(usePreferences.subscribe((now, before) => this.#changed(now, before)));
    lifetime.onEnd(
      builderToolStore.subscribe(({ gridSize, gridVisible }, before) => {
        if (gridSize !== before.gridSize || gridVisible !== before.gridVisible) this.showGrid();
      }),
    );
  }

  /** After the office has changed. */
  refresh(): void {
    this.#configure(usePreferences.getState());
    this.showGrid();
    this.#showBounds();
  }

  /** By default as the builder wants it. */
  showGrid(isWanted = builderToolStore.getState().gridVisible): void {
    const { geometry, world } = this.#parts;
    // Outside build mode the grid stays hidden, whatever is asked for. A still passes false to
    // hide it and later calls without an argument, which brings back the builder's own choice.
    const isShown = isWanted && worldUiStore.getState().builder;
    geometry.setGrid(isShown, world, builderToolStore.getState().gridSize);
  }

  #changed(now: Preferences, before: Preferences): void {
    const { world, geometry, quality } = this.#parts;
    // The architecture is rebuilt only if the geometry answers that the language calls for it. The
    // grid is set again after that, on the rebuilt geometry.
    if (geometry.setLanguage(now.language)) {
      geometry.rebuild(world);
      this.showGrid();
    }
    this.#configure(now);
    // Applying quality disposes the post-processing pipeline and may build a new one, so a change
    // of volume, for example, must not lead here.
    if (QUALITY_FIELDS.some((field) => now[field] !== before[field])) quality.apply();
    if (now.debugBounds !== before.debugBounds) this.#showBounds();
  }

  /** All that costs nothing while it stays the same. */
  #configure(preferences: Preferences): void {
    const { world, camera, audio, geometry, player, route, builder } = this.#parts;
    camera.configure(preferences);
    audio.setVolume(preferences.volume);
    geometry.setZoneOutlines(preferences.zoneOutlines);
    this.#showBackground(preferences);
    // The accent depends on the office as well as on the preferences, which is one reason why
    // refresh configures everything again.
    const accent = resolveAccent(preferences, world.worldId, world.companyTheme.primaryColor);
    for (const marked of [player, route, builder]) marked.setAccent(accent);
  }

  #showBackground({ worldBackground }: Preferences): void {
    const { world, background, isStudio } = this.#parts;
    const { backgroundImage } = world.metadata;
    // Metadata may hold something other than a string here; that counts as no picture.
    const ownPicture = typeof backgroundImage === 'string' ? backgroundImage : undefined;
    background.apply(resolveBackgroundId(isStudio ? '' : worldBackground, ownPicture));
  }

  #showBounds(): void {
    const { debug, collision, world } = this.#parts;
    debug.show(usePreferences.getState().debugBounds, collision, world);
  }
}
