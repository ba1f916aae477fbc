import { logger } from '#core/kit/logger.ts';
import type { OfficeDocument } from '#rules/office/editing/office-document.ts';
import { clamp, type PlanPoint, planarDistance, toDegrees } from '#rules/office/geometry/plane.ts';
import type { PlanRect, Vec3, WorldDocument } from '#rules/office/world-document.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import { changeCamera } from '#world/engine/movement/camera-modes.ts';
import type { Movement } from '#world/engine/movement/movement.ts';
import { closeOverlay, notifyFailure } from '#world/engine/notices.ts';
import type { Presence } from '#world/engine/people/presence.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import type { OfficeRepository } from '#world/storage/offices-on-this-device.ts';
import type { Busy } from './busy.ts';
import type { Drafts } from './drafts.ts';
import { floorOrFirst } from './floor-or-first.ts';
import type { Following } from './newer-version.ts';
import type { SyncQueue } from './sync-queue.ts';

export type BuildSurface = 'desktop' | 'xr';

interface Parts extends Systems<'builder' | 'camera' | 'player'> {
  lifetime: Lifetime;
  document: OfficeDocument;
  sync: Pick<SyncQueue, 'settled'>;
  repository: Pick<OfficeRepository, 'activate'>;
  drafts: Pick<Drafts, 'findResumable' | 'putAside'>;
  busy: Busy;
  following: Pick<Following, 'catchUp'>;
  presence: Pick<Presence, 'joinedOffice' | 'shownOffice' | 'stay' | 'leave'>;
  movement: Pick<Movement, 'stop' | 'place' | 'standAtEntrance'>;
  returnToCompany(): Promise<void>;
}

/** Half the height of the overview, in metres. */
const BUILDING_ZOOM_M = 12;

/** The way into build mode and out of it, and on to another office. */
export class BuildMode {
  readonly #parts: Parts;
  #surface: BuildSurface | undefined;
  /** Where the others see the person meanwhile. */
  #standsAt: { position: Vec3; floorId: string; degrees: number } | undefined;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  get isInHeadset(): boolean {
    return this.#surface === 'xr';
  }

  async setXrBuilding(on: boolean): Promise<boolean> {
    return on === this.isInHeadset || this.switch(on, 'xr');
  }

  /** Switches are not queued: while one runs, or an edit or a publication, the answer is false. */
  async switch(on: boolean, surface: BuildSurface): Promise<boolean> {
    const { busy, movement, sync, following, presence, returnToCompany } = this.#parts;
    if (builderToolStore.getState().busy) return false;
    await busy.during(async () => {
      movement.stop();
      closeOverlay();
      await (on ? this.#enter(surface) : this.#leave());
      await sync.settled();
      if (!on && presence.stay?.returns) await returnToCompany();
    });
    if (!on) following.catchUp();
    return true;
  }

  /** How every operation ends that shows another office. It leaves the live session. */
  async openWorldState(world: WorldDocument, { build }: { build: boolean }): Promise<void> {
    const { lifetime, document, presence, movement, builder, sync, repository } = this.#parts;
    lifetime.signal.throwIfAborted();
    presence.leave();
    movement.stop();
    builder.select(null);
    builder.setTool('select');
    document.open(world);
    if (build) document.begin();
    closeOverlay();
    changeCamera('isometric');
    this.#setSurface(build ? 'desktop' : undefined);
    this.#standsAt = undefined;

    await lifetime.unlessOver(sync.settled());
    movement.standAtEntrance();
    this.#suitCamera();
    builderToolStore.setState({
      dirty: false,
      canUndo: false,
      canRedo: false,
      overtakenDraft: null,
    });
    await repository.activate(world.worldId).catch((failure) => {
      logger.warn('The next visit may begin in another office of this device.', failure);
    });
  }

  async #enter(surface: BuildSurface): Promise<void> {
    const { lifetime, document, drafts } = this.#parts;
    // Beginning again would put the stored draft over the edits made since.
    if (!document.inBuildMode) document.begin(await lifetime.unlessOver(drafts.findResumable()));
    this.#setSurface(surface);
    if (surface === 'xr') return;
    const { position, floorId, rotation } = this.#parts.player;
    this.#standsAt = { position: { ...position }, floorId, degrees: toDegrees(rotation) };
    changeCamera('isometric');
    this.#suitCamera();
  }

  /** A live office returns to the version that everybody sees; a local one keeps the edits. */
  async #leave(): Promise<void> {
    const { lifetime, document, drafts, presence } = this.#parts;
    // The document holds the draft as well, so that a full device keeps nobody in build mode.
    await lifetime.unlessOver(drafts.putAside().catch(notifyFailure));
    if (presence.shownOffice) document.exit();
    else document.open(document.snapshot());
    if (presence.joinedOffice) this.#returnToOwnPlace();
    const wasOnDesktop = this.#surface === 'desktop';
    this.#setSurface(undefined);
    if (wasOnDesktop) this.#suitCamera();
  }

  #setSurface(surface: BuildSurface | undefined): void {
    this.#surface = surface;
    worldUiStore.setState({ builder: surface !== undefined });
    this.#parts.builder.setEnabled(surface === 'desktop');
    this.#parts.camera.setBuilding(surface === 'desktop');
  }

  /** The view may have taken the person to another floor. */
  #returnToOwnPlace(): void {
    const { player, movement } = this.#parts;
    const own = this.#standsAt;
    this.#standsAt = undefined;
    if (!own) return;
    const isThere =
      own.floorId === player.floorId && planarDistance(own.position, player.position) === 0;
    if (!isThere) movement.place(own.position, own.floorId, own.degrees);
  }

  #suitCamera(): void {
    const { camera, player, document } = this.#parts;
    const isBuilding = this.#surface === 'desktop';
    camera.reset(isBuilding ? BUILDING_ZOOM_M : undefined);
    if (!isBuilding) return;
    const { bounds } = floorOrFirst(document.current, player.floorId);
    camera.panTo(middleOfView(bounds, player.position), player.position);
  }
}

/** The middle of the floor. On one that reaches beyond the view, it stays as near to the player. */
function middleOfView({ x, z, width, depth }: PlanRect, player: PlanPoint): PlanPoint {
  const along = (middle: number, length: number, own: number) => {
    const beyond = Math.max(0, length / 2 - BUILDING_ZOOM_M);
    return clamp(own, middle - beyond, middle + beyond);
  };
  return { x: along(x, width, player.x), z: along(z, depth, player.z) };
}
