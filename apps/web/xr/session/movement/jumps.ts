/*
 * Moves the player in one step while their proxy follows the route on foot. A request waits for
 * `onceStanding`, then either jumps directly under reduced motion or starts a fade and leaves the
 * jump in `#pending`. `update` has to run each frame, because it carries out the waiting jump once
 * the fade is complete and then lifts the fade.
 */
import { usePreferences } from '#core/preferences/preferences.ts';
import { findById } from '#rules/office/editing/entities.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';
import type { ConnectionWatch } from '#xr/session/notices/connection-watch.ts';
import type { ComfortOverlay } from '#xr/surroundings/comfort-overlay.ts';
import type { Placement } from './wearer-placement.ts';

interface Parts {
  access: Pick<XrWorldAccess, 'player' | 'world' | 'routeTo' | 'onceStanding'>;
  comfort: Pick<ComfortOverlay, 'setFade' | 'faded'>;
  placement: Placement;
  connection: Pick<ConnectionWatch, 'holdsUp'>;
  notify(key: XrTextKey): void;
}

const FLASH = 0.85;

/** Moves the wearer at once, behind a fade; others see them run there. */
export class Jumps {
  readonly #parts: Parts;
  /**
   * Holds one jump at most: a second request during the fade replaces the first, and only the
   * later target is reached.
   */
  #pending: (() => void) | undefined;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  get isPending(): boolean {
    return this.#pending !== undefined;
  }

  jumpTo(target: Vec3, route: readonly Vec3[]): void {
    this.#parts.access.onceStanding(() => this.#leap(target, route));
  }

  #leap(target: Vec3, route: readonly Vec3[]): void {
    const jump = () => this.#jump(target, route);
    if (usePreferences.getState().reducedMotion) {
      jump();
      return;
    }
    this.#parts.comfort.setFade(1);
    this.#pending = jump;
  }

  /** Every frame: the jump comes when nothing can be seen of it. */
  update(): void {
    const { comfort } = this.#parts;
    if (!this.#pending || !comfort.faded) return;
    this.#pending();
    this.#pending = undefined;
    comfort.setFade(0);
  }

  /** Softens a jump that has already happened. */
  flash(): void {
    const { comfort } = this.#parts;
    comfort.setFade(FLASH, { atOnce: true });
    // A waiting jump still needs full darkness, so the fade goes on to 1 in that case; fading to 0
    // would keep `update` from carrying it out.
    comfort.setFade(this.isPending ? 1 : 0);
  }

  /** Between the wearer's own eyes and a place behind their figure. */
  changeView(): void {
    this.#parts.placement.viewChanged();
    this.flash();
  }

  /** False when no way leads there. */
  walkTo(point: Vec3, floorId: string): boolean {
    const { access, connection, notify } = this.#parts;
    if (connection.holdsUp()) return false;
    const player = access.player();
    // Another floor, or no player, gives an empty route and ends in the same notice as a way that
    // was not found.
    const route = player?.floorId === floorId ? access.routeTo(point, floorId) : [];
    const end = route.at(-1);
    if (!player || !end) {
      notify('noRoute');
      return false;
    }
    // The goal is the route's last point, not the requested one, as the two may differ. Its height
    // is provisional: `#jump` asks for the ground there.
    this.jumpTo({ ...end, y: player.position.y }, route);
    return true;
  }

  toSafeSpot(): void {
    const world = this.#parts.access.world();
    if (!world) return;
    const spawn = findById(world.spawnPoints, world.settings.defaultSpawnPoint);
    if (spawn) this.walkTo(spawn.position, spawn.floorId);
    else this.#parts.notify('noRoute');
  }

  #jump({ x, z }: Vec3, route: readonly Vec3[]): void {
    const { access, placement } = this.#parts;
    const player = access.player();
    // Checked again because frames may have passed since the request; if player or world is gone,
    // the jump is dropped and `update` still lifts the fade.
    if (!player || !access.world()) return;
    if (player.seated) player.stand();
    const target = { x, y: placement.groundAt({ x, z }, player.floorId), z };
    player.setPose(target, player.rotation, false);
    // Pose, anchor and proxy share one ground height, so the wearer's view and the figure that
    // others see end on the same level.
    placement.anchorOn(target);
    placement.proxy?.follow(route.map((point) => ({ ...point, y: target.y })));
  }
}
