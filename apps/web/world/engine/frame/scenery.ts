/*
 * Brings everything around the player up to date for one frame, after the player has moved and
 * before the scene is drawn. The floor being viewed is set first, then furniture is animated,
 * batched and streamed, then the camera follows, and finally visibility is matched to the view.
 * The headset, building and the chosen camera mode decide which of these steps apply and how.
 */
import { usePreferences } from '#core/preferences/preferences.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import type { Framing } from '#world/engine/views/framing.ts';
import type { XrExperience } from '#world/engine/views/xr-link.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

interface Parts
  extends Systems<
    | 'engine'
    | 'player'
    | 'camera'
    | 'entities'
    | 'monitor'
    | 'batches'
    | 'mediaScreens'
    | 'look'
    | 'streaming'
    | 'geometry'
    | 'background'
  > {
  framing: Pick<Framing, 'isPreviewing' | 'hidesPlayer'>;
}

const DRESS_EVERY_S = 0.5;

/** What surrounds the player in one frame: furniture, its streaming, the camera and its view. */
export class Scenery {
  readonly #parts: Parts;
  /**
   * Starting at zero makes the very first update sync the look, without waiting half a second.
   */
  #secondsUntilDressing = 0;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  update(dt: number, headset: XrExperience | undefined): void {
    const { player, camera, entities, geometry } = this.#parts;
    const { position, floorId } = player;
    geometry.setViewedFloor(floorId);
    entities.viewedFloorId = floorId;
    this.#animateFurniture(dt);

    this.#streamFurniture(dt, headset !== undefined);
    // With a headset this camera is left alone.
    if (!headset) camera.update(dt, position, floorId, player.eyeHeight);
    this.#suitView(headset);
  }

  #animateFurniture(dt: number): void {
    const { entities, mediaScreens, look } = this.#parts;
    entities.update(dt);
    mediaScreens.update(dt);
    look.update(dt);
    this.#secondsUntilDressing -= dt;
    if (this.#secondsUntilDressing > 0) return;
    this.#secondsUntilDressing = DRESS_EVERY_S;
    // Runs over the whole list of entities, hence on a timer and not in every frame.
    look.sync(entities.entities);
  }

  /** Merged furniture saves draw calls and costs triangles, which the weakest machines lack. */
  #streamFurniture(dt: number, inHeadset: boolean): void {
    const { engine, player, batches, streaming, monitor, framing } = this.#parts;
    const isBuilding = worldUiStore.getState().builder;
    // Batching is off while building, in a headset and at low quality. This has to come before the
    // next line, which reads whether batches are in use after this update.
    batches.update(dt, !isBuilding && !inHeadset && monitor.quality !== 'low');
    const needsFullDetail = isBuilding || framing.isPreviewing || batches.isInUse;
    // By the clock, not by the capped step: a slow machine must not wait longer for its furniture.
    const elapsed = engine.getDeltaTime() / 1000;
    // After a frame of 200 ms, streaming is told 0.2 s, although `dt` says 0.05.
    streaming.update(elapsed, player.position, player.floorId, needsFullDetail, !inHeadset);
  }

  #suitView(headset: XrExperience | undefined): void {
    const { player, background, geometry, framing } = this.#parts;
    const mode = usePreferences.getState().camera;
    const inHeadset = headset !== undefined;
    // A headset that answers false hides the body, because `??` moves on only from null or
    // undefined. Without a headset the body shows unless the framing hides it or the view is
    // first-person.
    player.setVisible(headset?.showSelf ?? (!framing.hidesPlayer && mode !== 'first-person'));
    const isOverview = !inHeadset && mode === 'isometric';
    background.setImmersive(!isOverview);
    geometry.setCutaway(isOverview);
    // Ceilings appear only in a headset, and there only while the background has no picture.
    geometry.setCeilingsVisible(inHeadset && !background.hasPicture);
  }
}
