import { usePreferences } from '#core/state/preferences.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import type { Framing } from '#world/engine/views/framing.ts';
import type { XrExperience } from '#world/engine/views/xr-link.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

interface Parts
  extends Systems<
    'player' | 'camera' | 'entities' | 'look' | 'streaming' | 'geometry' | 'background'
  > {
  framing: Pick<Framing, 'isPreviewing' | 'hidesPlayer'>;
}

const DRESS_EVERY_S = 0.5;

/** What surrounds the player in one frame: furniture, its streaming, the camera and its view. */
export class Scenery {
  readonly #parts: Parts;
  #secondsUntilDressing = 0;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  update(dt: number, headset: XrExperience | undefined): void {
    const { player, camera, entities, geometry, streaming, framing } = this.#parts;
    const { position, floorId } = player;
    geometry.setViewedFloor(floorId);
    entities.viewedFloorId = floorId;
    this.#animateFurniture(dt);

    const needsFullDetail = worldUiStore.getState().builder || framing.isPreviewing;
    streaming.update(dt, position, floorId, needsFullDetail, !headset);
    if (!headset) camera.update(dt, position, floorId, player.eyeHeight);
    this.#suitView(headset);
  }

  #animateFurniture(dt: number): void {
    const { entities, look } = this.#parts;
    entities.update(dt);
    look.update(dt);
    this.#secondsUntilDressing -= dt;
    if (this.#secondsUntilDressing > 0) return;
    this.#secondsUntilDressing = DRESS_EVERY_S;
    look.sync(entities.entities);
    if (!worldUiStore.getState().builder) entities.rest();
  }

  #suitView(headset: XrExperience | undefined): void {
    const { player, background, geometry, framing } = this.#parts;
    const mode = usePreferences.getState().camera;
    const inHeadset = headset !== undefined;
    player.setVisible(headset?.showSelf ?? (!framing.hidesPlayer && mode !== 'first-person'));
    background.setImmersive(inHeadset || mode !== 'isometric');
    geometry.setCeilingsVisible(inHeadset && !background.hasPicture);
  }
}
