/*
 * Takes an office from an empty scene to the moment it is shown: build it while the player is
 * dressed, place the player, warm up the shaders, start the frames, reveal. Shaders are begun
 * during the build, so that less is left for the wait at the end. The waits in `run` go through
 * `lifetime`, which breaks them off when the engine is disposed. The build and the scene's
 * readiness also fail once nothing has arrived for about two minutes. Progress goes to the UI
 * store, which outlives the engine.
 */
import { useLiveStore } from '#core/live/live-store.ts';
import type { SyncQueue } from '#world/engine/building/sync-queue.ts';
import type { FrameLoop } from '#world/engine/frame/frame-loop.ts';
import type { Whereabouts } from '#world/engine/frame/whereabouts.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import { changeCamera } from '#world/engine/movement/camera-modes.ts';
import type { Movement } from '#world/engine/movement/movement.ts';
import type { Appearance } from '#world/engine/people/appearance.ts';
import { awaitJoin } from '#world/engine/people/live-entry.ts';
import type { Presence } from '#world/engine/people/presence.ts';
import type { ViewSettings } from '#world/engine/views/view-settings.ts';
import type { XrLink } from '#world/engine/views/xr-link.ts';
import { nextDrawnFrame, nextPageFrame } from '#world/scene/play/streaming/next-frame.ts';
import {
  readyMeshesInSlices,
  warmUpMaterials,
} from '#world/scene/play/streaming/shader-warm-up.ts';
import { WorldLoader } from '#world/scene/play/streaming/world-loader.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { LOADING_STEPS } from '#world/vocabulary/loading-steps.ts';
import { unlessStalled } from './arrivals.ts';
import type { ChosenOffice } from './choose-office.ts';
import { mark } from './marks.ts';
import type { Systems } from './scene-systems.ts';

interface Parts
  extends Systems<
    | 'world'
    | 'canvas'
    | 'engine'
    | 'scene'
    | 'geometry'
    | 'entities'
    | 'assets'
    | 'lighting'
    | 'player'
    | 'settleFurniture'
  > {
  lifetime: Lifetime;
  xr: Pick<XrLink, 'presenting'>;
  sync: Pick<SyncQueue, 'holdFor'>;
  appearance: Pick<Appearance, 'dress'>;
  presence: Pick<Presence, 'attach'>;
  movement: Pick<Movement, 'standAtEntrance' | 'faceEntryView' | 'settleCamera'>;
  settings: Pick<ViewSettings, 'start' | 'refresh'>;
  whereabouts: Pick<Whereabouts, 'publish'>;
  frames: Pick<FrameLoop, 'start'>;
}

/**
 * At 90 frames a second a headset has about 11 ms for each, so slices of 4 ms leave room for
 * drawing while the office loads.
 */
const HEADSET_SLICE_MS = 4;
/** A quarter of the furniture stands, and the rest brings hardly a shader of its own. */
const EVERY_FINISH_SEEN_PERCENT = 45;
/**
 * Serves twice: as the limit handed to each wait for a frame, and as the deadline for all effects
 * together.
 */
const EFFECTS_WAIT_MS = 1500;
const TUTORIAL_MS = 14_000;
/** After it, work for the next visit hardly disturbs this one. */
const SETTLED_MS = 3000;

/** The way from an empty scene to the revealed office. Rejects as soon as the engine is disposed. */
export class SceneLoad {
  readonly #parts: Parts;
  readonly #loader = new WorldLoader();
  /**
   * Meshes already handed to the shader warm-up, so that a second round takes only newer ones.
   * Held weakly, so that a mesh removed from the scene can still be freed.
   */
  readonly #compiled = new WeakSet<object>();

  constructor(parts: Parts) {
    this.#parts = parts;
    if (parts.xr.presenting) this.#loader.sliceMs = HEADSET_SLICE_MS;
  }

  async run({ appearance: look, joining }: ChosenOffice): Promise<void> {
    const { world, lifetime, sync, appearance, presence, settings, movement, frames } = this.#parts;
    mark('world-load-start');
    if (joining) changeCamera('isometric');
    settings.start();
    // The join runs beside the build, so the service may place the player before the scene stands.
    if (joining) presence.attach(joining.entry, joining.version, world.name);
    // All three start at once, and the first to fail fails the whole opening.
    const building = Promise.all([appearance.dress(look), this.#loadEnvironment(), this.#build()]);
    // Handed over before the first wait, so that the queue knows of the build from its start.
    sync.holdFor(building);
    await lifetime.unlessOver(unlessStalled(building));

    settings.refresh();
    // With a session the service may already have placed the player, and the entrance would
    // overwrite that place. If the join is still under way, the player stands at the entrance
    // until it is answered.
    if (!(joining && useLiveStore.getState().session)) movement.standAtEntrance();
    movement.faceEntryView();
    if (joining) await lifetime.unlessOver(this.#findOwnPlace());

    await lifetime.unlessOver(this.#warmUp());
    mark('world-ready');
    // Must come before the wait for the effects, which counts drawn frames.
    frames.start();
    await lifetime.unlessOver(this.#awaitEffects());
    this.#reveal();
  }

  async #loadEnvironment(): Promise<void> {
    const { world, scene, assets, lighting } = this.#parts;
    const { environmentMap } = world.lighting;
    // This texture may still be loading when `#compileAhead` runs below. That call then does
    // nothing, and the one made during the build gets its chance later.
    if (environmentMap) scene.environmentTexture = assets.environment(environmentMap);
    else await lighting.loadEnvironment();
    this.#compileAhead();
  }

  /** A graphics card works on the shaders while the rest loads. They depend on the environment. */
  #compileAhead(): void {
    const { scene, xr, lifetime } = this.#parts;
    // In a headset the shaders wait for `#warmUp`, which readies them in slices.
    if (xr.presenting || lifetime.isOver || !scene.environmentTexture?.isReady()) return;
    const fresh = scene.meshes.filter((mesh) => mesh.isVisible && !this.#compiled.has(mesh));
    for (const mesh of fresh) this.#compiled.add(mesh);
    // Not awaited: the build goes on beside it, and `#awaitScene` later waits for what is
    // unfinished.
    void warmUpMaterials(fresh);
  }

  async #build(): Promise<void> {
    const { world, geometry, entities, lifetime } = this.#parts;
    let hasCompiled = false;
    // Compiles ahead once, at the first report of 45 or more. With reports of 30, 45 and 60, the
    // 30 is too early, the 45 starts it and the 60 changes only the progress shown.
    const report = (loading: number, loadingText: string) => {
      if (!lifetime.isOver) worldUiStore.setState({ loading, loadingText });
      if (hasCompiled || loading < EVERY_FINISH_SEEN_PERCENT) return;
      hasCompiled = true;
      this.#compileAhead();
    };
    await lifetime.unlessOver(
      this.#loader.load(world, geometry, entities, report, lifetime.signal),
    );
    mark('world-placed');
  }

  /** A join that takes too long is no failure: the office opens and the connection keeps trying. */
  async #findOwnPlace(): Promise<void> {
    const { world, geometry, entities, player, lifetime } = this.#parts;
    worldUiStore.setState({ loading: 93, loadingText: LOADING_STEPS.place });
    // The session may have arrived during the build, and then there is nothing to wait for. Null
    // means that the wait ended without one, and the player stays at the entrance.
    const session =
      useLiveStore.getState().session ?? (await lifetime.unlessOver(awaitJoin(lifetime.signal)));
    mark('live-joined', { joined: session !== null });
    if (!session) return;
    // The service may have put the player on another floor, so the view changes to it before the
    // surroundings are loaded.
    geometry.setViewedFloor(player.floorId);
    await this.#loader.loadNearby(world, entities, player, lifetime.signal);
  }

  async #warmUp(): Promise<void> {
    const { world, scene, lighting, movement, xr, lifetime, settleFurniture } = this.#parts;
    movement.settleCamera();
    // The world is changed in place, so a shallow copy gives the store a new object by which its
    // readers notice the change.
    worldUiStore.setState({
      world: { ...world },
      loading: 98,
      loadingText: LOADING_STEPS.welcome,
      builder: false,
      selected: null,
    });
    // Before the wait for readiness, so that the shaders for props and shadows are part of it.
    settleFurniture();
    mark('world-warm-start');
    if (xr.presenting) {
      await lifetime.unlessOver(readyMeshesInSlices(scene.meshes, () => lifetime.isOver));
    }
    await Promise.all([this.#awaitScene(), lighting.warm()]);
  }

  /** The scene's own promise looks only ten times a second, and for ever. */
  async #awaitScene(): Promise<void> {
    const { scene, lifetime } = this.#parts;
    let isAwaited = true;
    const look = async () => {
      while (isAwaited && !lifetime.isOver && !scene.isReady(false)) await nextPageFrame();
    };
    // If the wait stalls, `look` would go on asking at every page frame; clearing the flag ends
    // its loop.
    await unlessStalled(look()).finally(() => {
      isAwaited = false;
    });
  }

  /** Post-processing compiles its shaders only once frames are drawn. */
  async #awaitEffects(): Promise<void> {
    const { engine, scene, lifetime } = this.#parts;
    const deadline = performance.now() + EFFECTS_WAIT_MS;
    const nextFrame = () => nextDrawnFrame(scene, EFFECTS_WAIT_MS);
    await nextFrame();
    // At least two frames pass before the effects are asked, since before any drawing they have
    // not begun to compile. After the deadline the office opens even if some are not ready.
    do await nextFrame();
    while (!lifetime.isOver && !engine.areAllEffectsReady() && performance.now() < deadline);
  }

  #reveal(): void {
    const { canvas, engine, player, whereabouts, lifetime } = this.#parts;
    const { position, floorId, meshes } = player;
    // A player with a single mesh counts as not dressed.
    mark('world-revealed', { position, floorId, dressed: meshes.length > 1 });
    whereabouts.publish();
    worldUiStore.setState({ loading: 100 });
    // Through `lifetime` and not a bare timer, because the store may by then belong to a later
    // engine.
    lifetime.delay(() => worldUiStore.setState({ tutorial: false }), TUTORIAL_MS);
    canvas.focus();
    lifetime.delay(() => engine.keepShaders(), SETTLED_MS);
  }
}
