import { logger } from '#core/kit/logger.ts';
import type { LiveConnection } from '#core/live/live-connection.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { findById } from '#rules/office/editing/entities.ts';
import { TeleportResolver } from '#rules/office/navigation/teleport-resolver.ts';
import { isRecord } from '#rules/office/plain-data.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { Whereabouts } from '#world/engine/frame/whereabouts.ts';
import { closeOverlay, notify, safe } from '#world/engine/notices.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import { floorName } from '#world/vocabulary/floor-names.ts';
import { type WorldTextKey, worldText } from '#world/vocabulary/world-texts.ts';
import type { Fade } from './fade.ts';
import type { RouteLine } from './route-line.ts';

interface Parts extends Systems<'world' | 'player' | 'camera' | 'collision' | 'navigation'> {
  live: Pick<LiveConnection, 'attached'>;
  fade: Pick<Fade, 'around'>;
  route: Pick<RouteLine, 'show' | 'clear'>;
  whereabouts: Pick<Whereabouts, 'publish'>;
}

/** On both axes, so that the player does not end up inside whoever stands there. */
const BESIDE_M = { afterJump: 0.6, afterWalk: 0.9 };
const LINE_LIFT_M = { toRoom: 0.12, toPoint: 0.1 };
const ONE_FRAME_S = 1 / 60;

/** Walking by routes, and jumping. A live office allows only the walking. */
export class Movement {
  readonly #parts: Parts;
  readonly #teleport: TeleportResolver;
  #afterStanding: (() => void) | undefined;

  constructor(parts: Parts) {
    const { world, collision, fade, camera } = parts;
    this.#parts = parts;
    this.#teleport = new TeleportResolver(
      world,
      (point, floorId) => collision.isFree(point, floorId),
      (position, floorId, rotation) =>
        fade.around(() => {
          this.place(position, floorId, rotation);
          camera.snap();
        }),
    );
  }

  /** At once and unchecked. */
  place(position: Vec3, floorId: string, rotationDegrees: number): void {
    const { player, route, whereabouts } = this.#parts;
    player.teleport(position, floorId, rotationDegrees);
    route.clear();
    whereabouts.publish();
  }

  goTo(position: Vec3, floorId: string): void {
    this.place(beside(position, BESIDE_M.afterJump), floorId, 0);
  }

  teleportToRoom(roomId: string): void {
    if (this.#parts.live.attached) notify('teleportWhileLive');
    else leaveOverlayBy(() => this.#teleport.teleportToRoom(roomId));
  }

  teleportToSpawnPoint(spawnPointId: string): void {
    if (this.#parts.live.attached) notify('spawnWhileLive');
    else leaveOverlayBy(() => this.#teleport.teleportToSpawnPoint(spawnPointId));
  }

  navigateToRoom(roomId: string): void {
    leaveOverlayBy(() => {
      const room = findById(this.#parts.world.rooms, roomId);
      if (!room) throw new Error(worldText('roomNotFound'));
      this.#requireFloor(room.floorId);
      const noRoute = this.#parts.live.attached ? 'noRouteToPoint' : 'noRouteToRoom';
      this.#walk(room.entry, LINE_LIFT_M.toRoom, noRoute);
    });
  }

  navigateToSpawnPoint(spawnPointId: string): void {
    leaveOverlayBy(() => {
      const spawn = findById(this.#parts.world.spawnPoints, spawnPointId);
      if (!spawn) throw new Error(worldText('noRouteToPoint'));
      this.#requireFloor(spawn.floorId);
      this.#walk(spawn.position, LINE_LIFT_M.toRoom, 'noRouteToPoint');
    });
  }

  navigateToPoint(point: Vec3): void {
    safe(() => this.#walk(point, LINE_LIFT_M.toPoint, 'noRouteToPoint'));
  }

  /** Where the player's ways begin: for somebody seated, where they get up to. */
  get start(): Vec3 {
    const { position, seated, standingPlace, floorId } = this.#parts.player;
    return seated ? this.freeSpotNear(standingPlace, floorId) : position;
  }

  /**
   * The way to a free spot at the goal on the player's floor. Empty where there is none; throws a
   * sentence when nobody can stand there.
   */
  routeTo(goal: Vec3): Vec3[] {
    const { player, navigation } = this.#parts;
    const target = this.#teleport.resolvePosition(goal, player.floorId);
    return navigation.pathThroughGaps(this.start, target, player.floorId);
  }

  /** At once, or when the live office lets the player get up: it keeps them in the seat until then. */
  onceStanding(go: () => void): void {
    const { player, live } = this.#parts;
    this.#afterStanding = undefined;
    if (player.seated && live.attached) {
      this.#afterStanding = go;
      player.stand();
    } else go();
  }

  /** The live office has let the player get up: what was asked for in the seat begins. */
  stoodUp(): void {
    const go = this.#afterStanding;
    this.#afterStanding = undefined;
    if (go) safe(go);
  }

  walkTo(position: Vec3, floorId: string): boolean {
    if (floorId !== this.#parts.player.floorId) return false;
    this.navigateToPoint(beside(position, BESIDE_M.afterWalk));
    return true;
  }

  clearPath(): void {
    this.#afterStanding = undefined;
    this.#parts.route.clear();
  }

  stop(): void {
    this.#parts.player.stop();
    this.clearPath();
  }

  /** The point itself when there is no free spot near it. */
  freeSpotNear(point: Vec3, floorId: string): Vec3 {
    try {
      return this.#teleport.resolvePosition(point, floorId);
    } catch (failure) {
      logger.debug('No free spot was found.', failure);
      return point;
    }
  }

  /** Also where furniture blocks the entrance: an office that cannot open could not be mended. */
  standAtEntrance(): void {
    const { world, camera } = this.#parts;
    const spawn = findById(world.spawnPoints, world.settings.defaultSpawnPoint);
    if (!spawn) return;
    this.place(this.freeSpotNear(spawn.position, spawn.floorId), spawn.floorId, spawn.rotation);
    camera.snap();
  }

  faceEntryView(): void {
    const { entryView } = this.#parts.world.metadata;
    const yaw = isRecord(entryView) ? entryView.yaw : undefined;
    if (typeof yaw === 'number' && Number.isFinite(yaw)) this.#parts.camera.face(yaw);
  }

  showEntrance(): void {
    this.standAtEntrance();
    this.faceEntryView();
  }

  /** Puts the camera where it belongs without waiting for a frame. */
  settleCamera(): void {
    const { camera, player } = this.#parts;
    camera.snap();
    camera.update(ONE_FRAME_S, player.position, player.floorId, player.eyeHeight);
  }

  #requireFloor(floorId: string): void {
    const { world, player, live } = this.#parts;
    if (floorId === player.floorId) return;
    const floor = findById(world.floors, floorId);
    if (!live.attached || !floor) throw new Error(worldText('teleportToOtherFloor'));
    const name = floorName(floor, usePreferences.getState().language);
    throw new Error(worldText('onAnotherFloor', { floor: name }));
  }

  #walk(goal: Vec3, lineLiftM: number, noRoute: WorldTextKey): void {
    const { player, route } = this.#parts;
    const points = this.routeTo(goal);
    if (points.length === 0) throw new Error(worldText(noRoute));
    this.onceStanding(() => {
      player.navigate(points);
      route.show([player.position, ...points], lineLiftM);
    });
  }
}

function beside({ x, y, z }: Vec3, offsetM: number): Vec3 {
  return { x: x + offsetM, y, z: z + offsetM };
}

/** The overlay that gave the command stays open when the command is refused. */
function leaveOverlayBy(command: () => void): void {
  safe(() => {
    command();
    closeOverlay();
  });
}
