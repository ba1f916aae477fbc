/*
 * Takes an engine's office into immersive VR and back, on a WebXR layer that is opened once and
 * used for each session. `enter` switches the platform to VR and then opens the session; `#worn`
 * holds it and decides whether the experience counts as presenting. `exit` and a headset that
 * leaves by itself meet in `#ended`, which clears up and tells the page. A failed start and
 * `dispose` clear `#worn` themselves, so the page gets no `onEnded` from them. The phase of all
 * this is reported to `xrStore`.
 */
import { WebXRState } from '@babylonjs/core/XR/webXRTypes.js';
import type { MovementState } from '#contracts/office/live.ts';
import { logger } from '#core/kit/logger.ts';
import { Lifetime } from '#world/engine/lifetime.ts';
import { warmUpWebRtc } from '#world/engine/start/choose-office.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import type { XrExperience as HeadsetMode } from '#world/engine/views/xr-link.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';
import { classifyXrFailure } from '#world/state/xr-device.ts';
import { xrStore } from '#world/state/xr-store.ts';
import type { PanelManager } from '#xr/panels/manager/panel-manager.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { loadXrFonts } from '#xr/panels/panel-fonts.ts';
import type { HeadPose } from '#xr/panels/wearer.ts';
import { XrPerformance } from '#xr/surroundings/performance/xr-performance.ts';
import { type HeadsetSession, openHeadsetSession } from './headset-session.ts';
import { LobbyLoop } from './layer/lobby-loop.ts';
import { releaseLeftovers } from './layer/release-leftovers.ts';
import { enterImmersiveVr, openWebXrLayer, type WebXrLayer } from './layer/webxr-layer.ts';
import type { Wearer } from './movement/wearer-placement.ts';
import type { PanelOwner } from './session-panels.ts';

/** What the page tells. */
export interface XrExperienceOptions extends PanelOwner {
  /** Back on the flat screen, which should open the path if there is one. */
  onEnded(path?: string): void;
}

type Engine = Pick<WorldEngine, 'attachXr' | 'detachXr' | 'decideKnock'>;

interface Worn {
  lifetime: Lifetime;
  session: HeadsetSession;
  lobbyLoop: LobbyLoop;
}

/** After the last report of a frame, so that the next one is not held back. */
const REPORT_GAP_MS = 100;

/** Turns the office of one engine into immersive VR and back, any number of times. */
export class XrExperience implements HeadsetMode {
  readonly #engine: Engine;
  readonly #options: XrExperienceOptions;
  /**
   * One object for all sessions of this experience, so texts left unfinished in one can be taken
   * up in the next.
   */
  readonly #wearer: Wearer = { headHeight: 1.65, unfinishedTexts: new Map() };
  #access: XrWorldAccess;
  #layer: WebXrLayer | undefined;
  #worn: Worn | undefined;
  #exitPath: string | undefined;

  static async create(engine: Engine, options: XrExperienceOptions): Promise<XrExperience> {
    const experience = new XrExperience(engine, options);
    // A constructor cannot wait, so callers get the experience from here, with its layer already
    // open.
    await experience.#prepare();
    return experience;
  }

  private constructor(engine: Engine, options: XrExperienceOptions) {
    this.#engine = engine;
    this.#options = options;
    this.#access = engine.attachXr(this);
  }

  get presenting(): boolean {
    return this.#worn !== undefined;
  }

  get showSelf(): boolean {
    const session = this.#worn?.session;
    return Boolean(session?.reveal.isDone && !session.placement.isFirstPerson);
  }

  get head(): HeadPose | null {
    return this.#worn?.session.rig.headPose() ?? null;
  }

  /** Where the way into an office shows its own panels. */
  get uiHost(): PanelManager | null {
    return this.#worn?.session.panels.manager ?? null;
  }

  get panelContext(): PanelContext | null {
    return this.#worn?.session.panels.context ?? null;
  }

  /** Null without a session. */
  inspect(): ReturnType<HeadsetSession['inspect']> | null {
    return this.#worn?.session.inspect() ?? null;
  }

  /** False when no session started; `xrStore` then has the reason. */
  async enter(): Promise<boolean> {
    // Held for the whole attempt: `dispose` clears the field, and a difference between the two
    // shows that the page went during one of the waits.
    const layer = this.#layer;
    const { phase, dispatch } = xrStore.getState();
    if (!layer || this.presenting || phase === 'starting') return false;
    dispatch({ type: 'request' });
    // Otherwise a session that the headset ends by itself would hand the page the path of an
    // earlier exit.
    this.#exitPath = undefined;
    const lifetime = new Lifetime();
    const { engine } = this.#access;
    // The 3D engine asks the headset for frames only while somebody draws.
    const keepFramesComing = () => {};
    try {
      this.#access = this.#engine.attachXr(this);
      engine.runRenderLoop(keepFramesComing);
      await enterImmersiveVr(layer.xr);
      await this.#start(layer, lifetime);
      dispatch({ type: 'started' });
      return true;
    } catch (failure) {
      logger.warn('VR could not start', failure);
      const hasPageGone = layer !== this.#layer;
      dispatch(
        hasPageGone ? { type: 'ended' } : { type: 'failed', reason: classifyXrFailure(failure) },
      );
      // `#worn` is set near the end of `#start`. A failure before that leaves `#takeOff` nothing
      // to end, so the lifetime is ended directly.
      lifetime.end();
      // Comes before leaving the platform, so that the change to NOT_IN_XR finds nobody presenting
      // and `#ended` does nothing.
      this.#takeOff();
      void this.#leavePlatform();
      this.#engine.detachXr(this);
      return false;
    } finally {
      // Takes the same function that was started, so other render loops of the engine go on.
      engine.stopRenderLoop(keepFramesComing);
    }
  }

  exit(path?: string): void {
    this.#exitPath = path;
    xrStore.getState().dispatch({ type: 'exit' });
    // Leaving usually triggers `#ended` through the state observer already; the second call then
    // returns at once. `#leavePlatform` catches its failures, so the session is also cleared up
    // when the headset refuses to leave.
    void this.#leavePlatform().finally(() => this.#ended());
  }

  update(dt: number, isActive: boolean): void {
    this.#worn?.session.frame.update(dt, isActive);
  }

  networkMovement(): MovementState | null {
    const player = this.#access.player();
    const session = this.#worn?.session;
    const proxy = session?.placement.proxy;
    // Nothing is reported until the reveal is done and both the player and the proxy exist.
    if (!player || !session || !proxy || !session.reveal.isDone) return null;
    const { placement, rig, movement } = session;
    const { x, y, z } = proxy.position;
    return {
      position: { x, y, z },
      rotation: placement.isFirstPerson ? rig.headYaw() : placement.avatarYaw,
      floorId: player.floorId,
      animation: movement.gait,
    };
  }

  /** Ends everything, in VR or not, without a word to the page. */
  dispose(): void {
    const layer = this.#layer;
    if (!layer) return;
    // Cleared first: a second call returns above, and an `enter` still under way notices that the
    // page has gone.
    this.#layer = undefined;
    // The store outlives the page, and the next one offers VR only while nobody is in it.
    if (this.presenting) xrStore.getState().dispatch({ type: 'ended' });
    // Must follow the check of `presenting`, which reads `#worn`, and precede the disposal of the
    // layer, whose state change would otherwise reach the page through `#ended`.
    this.#takeOff();
    // This also leaves VR.
    layer.xr.dispose();
    this.#engine.detachXr(this);
  }

  async #prepare(): Promise<void> {
    void loadXrFonts();
    warmUpWebRtc();
    const scale = XrPerformance.framebufferScale();
    this.#layer = await openWebXrLayer(this.#access.scene(), scale);
    // Also catches a session that is ended from the headset and not through `exit`.
    this.#layer.xr.baseExperience.onStateChangedObservable.add((state) => {
      if (state === WebXRState.NOT_IN_XR) this.#ended();
    });
  }

  async #start(layer: WebXrLayer, lifetime: Lifetime): Promise<void> {
    // The page may have gone while the headset was entering VR. The error goes to the `catch` in
    // `enter`.
    if (layer !== this.#layer) throw new Error('The page has gone.');
    const access = this.#access;
    const session = await openHeadsetSession(
      {
        ...layer,
        access,
        wearer: this.#wearer,
        owner: this.#options,
        leave: (path) => this.exit(path),
        decideKnock: (knockId, accept) => this.#engine.decideKnock(knockId, accept),
        onContextLost: () => this.#loseContext(),
      },
      lifetime,
    );
    // If the headset left while the session was opening, `#ended` ignored it, because `#worn` was
    // not set yet. Without this check the session would count as running outside VR.
    if (!layer.xr.baseExperience.sessionManager.inXRSession)
      throw new Error('The headset has left VR.');
    const unsubscribe = xrStore.subscribe(({ phase }, before) => {
      if (phase === 'paused' && before.phase === 'active') this.#rest(session, lifetime);
    });
    lifetime.onEnd(unsubscribe);
    const lobbyLoop = lifetime.own(new LobbyLoop(access, (dt) => this.update(dt, true)));
    // Set before the loop starts, because `update` passes nothing on without it.
    this.#worn = { lifetime, session, lobbyLoop };
    lobbyLoop.start();
  }

  /** A headset that is off draws no frame any more that would tell the others. */
  #rest({ movement }: HeadsetSession, lifetime: Lifetime): void {
    movement.rest();
    lifetime.delay(() => {
      // Asked after the delay, so it is null when the session has ended meanwhile, and nothing is
      // sent.
      const standing = this.networkMovement();
      if (standing) this.#access.live().movement(standing);
    }, REPORT_GAP_MS);
  }

  #loseContext(): void {
    xrStore.getState().dispatch({ type: 'failed', reason: 'context_lost' });
    this.exit();
  }

  async #leavePlatform(): Promise<void> {
    try {
      await this.#layer?.xr.baseExperience.exitXRAsync();
    } catch (failure) {
      logger.warn('The headset did not leave VR', failure);
    }
  }

  /** Once for each session, whoever ended it. */
  #ended(): void {
    if (!this.presenting) return;
    const path = this.#exitPath;
    this.#takeOff();
    releaseLeftovers(this.#access.scene());
    this.#engine.detachXr(this);
    xrStore.getState().dispatch({ type: 'ended' });
    // Comes last, so the page is told when the session is cleared, the engine detached and the
    // store informed.
    this.#options.onEnded(path);
  }

  #takeOff(): void {
    const worn = this.#worn;
    // Cleared before the lifetime ends, so whatever runs during the teardown already finds no
    // session.
    this.#worn = undefined;
    worn?.lifetime.end();
    xrStore.setState({ metrics: null, runtime: null });
  }
}
