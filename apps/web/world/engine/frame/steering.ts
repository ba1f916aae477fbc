/*
 * Moves the player's own body once per frame and passes the result to the live connection. Whether
 * steering is allowed is worked out from the UI store, the live store and the build mode. Movement
 * comes from the headset if there is one, otherwise from the keyboard and the camera's direction.
 * The report follows the movement, so that others receive this frame's place.
 */
import type { MovementState } from '#contracts/office/live.ts';
import type { LiveConnection } from '#core/live/live-connection.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import type { BuildMode } from '#world/engine/building/build-mode.ts';
import type { RouteLine } from '#world/engine/movement/route-line.ts';
import type { OwnPlace } from '#world/engine/people/own-place.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import type { XrExperience } from '#world/engine/views/xr-link.ts';
import type { KeyboardInput } from '#world/scene/play/player/keyboard-input.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

interface Parts extends Systems<'player' | 'camera' | 'audio'> {
  input: KeyboardInput;
  live: Pick<LiveConnection, 'attached' | 'movement'>;
  ownPlace: Pick<OwnPlace, 'keepSeat'>;
  route: Pick<RouteLine, 'clear'>;
  buildMode: Pick<BuildMode, 'isInHeadset'>;
}

/** The own body in one frame: moved by keys, route or headset, and reported to the live office. */
export class Steering {
  readonly #parts: Parts;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  get isAllowed(): boolean {
    const { live, buildMode } = this.#parts;
    const { modal, builder, fading } = worldUiStore.getState();
    const { panelOpen, connection } = useLiveStore.getState();
    if (modal || fading || panelOpen || (builder && !buildMode.isInHeadset)) return false;
    // Without an attached live connection one can walk about alone. With one, steering waits until
    // it is connected.
    return !live.attached || connection === 'connected';
  }

  update(dt: number, headset: XrExperience | undefined): void {
    const { player, camera, input, audio, live, route } = this.#parts;
    // Read once, so that input, stopping and the headset follow the same answer within a frame.
    const { isAllowed } = this;
    input.setActive(isAllowed && !headset);
    // The update below runs even when steering is barred, so the player has to be stopped before
    // it.
    if (!isAllowed) player.stop();

    if (headset) headset.update(dt, isAllowed);
    else player.update(dt, input, camera.yaw, usePreferences.getState().reducedMotion);

    if (live.attached) this.#report(headset);
    if (player.moving) audio.step(input.running);
    // The line on the floor goes as soon as the player no longer follows a route, whatever ended
    // it.
    if (!player.navigating) route.clear();
  }

  #report(headset: XrExperience | undefined): void {
    const { player, live, ownPlace, buildMode } = this.#parts;
    const { fading, builder } = worldUiStore.getState();
    // Behind a fade the player is still at the place that the service has just taken them from, and
    // while one builds from above, wherever the view needs them. For the others they stay.
    if (fading || (builder && !buildMode.isInHeadset)) return;
    // Has to come before the check for sitting, or it would never run for a seated player, whose
    // movement is not sent.
    ownPlace.keepSeat();
    if (player.seated) return;
    const movement = headset ? headset.networkMovement() : this.#ownMovement();
    // A headset may have nothing to report for this frame.
    if (movement) live.movement(movement);
  }

  #ownMovement(): MovementState {
    const { position, rotation, floorId, moving } = this.#parts.player;
    // The gait counts only while moving: holding the key to run on the spot still reports `idle`.
    const gait = this.#parts.input.running ? 'run' : 'walk';
    return { position, rotation, floorId, animation: moving ? gait : 'idle' };
  }
}
