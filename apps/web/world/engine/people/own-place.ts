/*
 * Makes the local player follow the place and seat that the live service reports. A correction
 * applies at once when it is near or hidden, and otherwise behind a fade, where a newer one can
 * still cancel it. Between corrections the seat is restored from the session in the live store,
 * and one flag keeps the request to stand from being repeated.
 */
import type { PlayerState } from '#contracts/office/live.ts';
import { Latest } from '#core/async/latest.ts';
import type { LiveConnection } from '#core/live/live-connection.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { planarDistance, toDegrees } from '#rules/office/geometry/plane.ts';
import type { Whereabouts } from '#world/engine/frame/whereabouts.ts';
import type { Fade } from '#world/engine/movement/fade.ts';
import type { WorkplaceCamera } from '#world/scene/play/camera/workplace-camera.ts';
import type { LocalPlayer } from '#world/scene/play/player/local-player.ts';
import { FADED_CORRECTION_M } from '#world/state/live-limits.ts';

interface Parts {
  player: Pick<LocalPlayer, 'position' | 'floorId' | 'seated' | 'teleport' | 'sit'>;
  camera: Pick<WorkplaceCamera, 'snap'>;
  live: Pick<LiveConnection, 'send'>;
  fade: Pick<Fade, 'around'>;
  whereabouts: Pick<Whereabouts, 'publish'>;
}

/** In a live office the service has the last word on where the player is and whether they sit. */
export class OwnPlace {
  readonly #parts: Parts;
  readonly #corrections = new Latest();
  #hasAskedToStand = false;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /** `isCovered`: the office is not on show anyway, so even a long jump needs no fade. */
  correct(own: PlayerState, { isCovered }: { isCovered: boolean }): void {
    const { player, camera, fade } = this.#parts;
    // Beginning a correction aborts the one before it, which may still be waiting behind a fade.
    const correction = this.#corrections.begin();
    // Any correction counts as an answer, so the next attempt to get up may ask again.
    this.#hasAskedToStand = false;
    const jump = () => {
      if (correction.aborted) return;
      this.#takeOver(own);
      camera.snap();
    };
    const isNear =
      own.floorId === player.floorId &&
      planarDistance(own.position, player.position) <= FADED_CORRECTION_M;

    if (isCovered) jump();
    else if (isNear) this.#takeOver(own);
    else fade.around(jump);
  }

  /** Whoever gets up stays seated until the service agrees, and asks it only once. */
  keepSeat(): void {
    const { player, live } = this.#parts;
    const { session } = useLiveStore.getState();
    if (session?.animation !== 'sit' || player.seated) return;
    // Once a request has gone out, `||=` skips the sending. While `send` gives false the flag
    // stays false, and the next call tries again.
    this.#hasAskedToStand ||= live.send('interaction.request', { action: 'player.stand' });
    this.#sit(session);
  }

  /**
   * Also cancels a jump still waiting behind a fade, which would otherwise move the player after
   * the office was left.
   */
  forget(): void {
    this.#corrections.cancel();
    this.#hasAskedToStand = false;
  }

  #takeOver(own: PlayerState): void {
    const { player, whereabouts } = this.#parts;
    // The order matters: teleporting can end a seat, so sitting follows it, and publishing comes
    // last to report the final place. The rotation is turned from radians into degrees.
    player.teleport(own.position, own.floorId, toDegrees(own.rotation));
    if (own.animation === 'sit') this.#sit(own);
    whereabouts.publish();
  }

  #sit({ position, rotation, seatHeight }: PlayerState): void {
    this.#parts.player.sit(position, toDegrees(rotation), seatHeight ?? undefined);
  }
}
