/*
 * Runs one frame of the headset in a fixed order. Tracking and controllers are read first,
 * commands and movement act on that input, and the lobby, comfort overlay, jumps, panels and
 * lasers are updated after them. The head position is stored last, because name plates,
 * directional sound and eye culling take it from `head`. Until the world is open and revealed, the
 * same frame drives the lobby and the preparation in place of movement.
 */
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { WebXRDefaultExperience } from '@babylonjs/core/XR/webXRDefaultExperience.js';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { xrStore } from '#world/state/xr-store.ts';
import type { SpatialAudioMixer } from '#xr/surroundings/audio/spatial-audio-mixer.ts';
import type { ComfortOverlay } from '#xr/surroundings/comfort-overlay.ts';
import type { EyeCulling } from '#xr/surroundings/culling/eye-culling.ts';
import type { StaticFreezer } from '#xr/surroundings/culling/static-freezer.ts';
import type { LobbyDome } from '#xr/surroundings/lobby-dome.ts';
import type { NamePlates } from '#xr/surroundings/name-plates/name-plates.ts';
import type { XrPerformance } from '#xr/surroundings/performance/xr-performance.ts';
import type { XrControllers } from './input/xr-controllers.ts';
import type { ScenePreparation } from './layer/scene-preparation.ts';
import type { Jumps } from './movement/jumps.ts';
import type { MovingAbout } from './movement/moving-about.ts';
import type { Reveal } from './movement/reveal.ts';
import type { XrRig } from './rig/xr-rig.ts';
import type { SessionPanels } from './session-panels.ts';

interface Parts {
  scene: Scene;
  xr: WebXRDefaultExperience;
  access: XrWorldAccess;
  rig: XrRig;
  controllers: XrControllers;
  comfort: ComfortOverlay;
  lobby: LobbyDome;
  audio: SpatialAudioMixer | undefined;
  plates: NamePlates;
  monitor: XrPerformance;
  culling: EyeCulling;
  statics: StaticFreezer;
  preparation: ScenePreparation;
  reveal: Reveal;
  jumps: Jumps;
  movement: MovingAbout;
  panels: SessionPanels;
  unlockSound(): void;
  runCommands(): void;
}

/**
 * Forward is +z in Babylon's default left-handed scenes. Both constants are shared by every frame
 * and are only read, since the rotated results go into the vectors of the instance.
 */
const AHEAD = new Vector3(0, 0, 1);
const UP = new Vector3(0, 1, 0);

/** The order of things within a frame of the headset. */
export class HeadsetFrame {
  /** Where the wearer's head was when the frame began to be drawn. */
  readonly head = new Vector3();
  readonly #parts: Parts;
  readonly #forward = new Vector3();
  readonly #up = new Vector3();
  /**
   * Undefined until the first frame, which therefore measures no time and falls back on `dt`.
   */
  #lastStampMs: number | undefined;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  update(dt: number, isActive: boolean): void {
    const { scene, xr, access, rig, controllers, panels } = this.#parts;
    const { comfort, lobby, reveal, jumps, movement } = this.#parts;
    scene.activeCamera = xr.baseExperience.camera;
    // Called once a frame, because it also stores the stamp: a second call in the same frame would
    // find no time passed and return `dt`.
    const frameSeconds = this.#secondsSinceLast(dt);
    rig.sample();
    controllers.update();
    const { left, right } = controllers.hands;
    if (left.pressed.select || right.pressed.select) this.#parts.unlockSound();
    this.#parts.runCommands();
    panels.hands.carry();
    this.#parts.preparation.update();

    const isOpen = access.ready();
    // Three stages: a closed world keeps the wearer in the lobby, an open one is prepared until
    // the reveal is done, and only then, in the active phase, does movement run. The updates below
    // run in every stage.
    if (!isOpen) reveal.waitInLobby();
    else if (!reveal.isDone) reveal.prepare();
    else if (xrStore.getState().phase === 'active') movement.update(dt, frameSeconds, isActive);

    lobby.update(dt);
    comfort.update(dt, movement.vignette);
    jumps.update();
    panels.update(dt);
    controllers.styleLasers();
    const { x, y, z } = rig.head();
    // Written in place, so whoever holds this vector sees the new position. It has to come before
    // the two calls below, which use it.
    this.head.set(x, y, z);
    if (isOpen) this.#meetPeople(dt);
    this.#keepUp(dt);
  }

  #secondsSinceLast(dt: number): number {
    const { currentTimestamp: stampMs } = this.#parts.xr.baseExperience.sessionManager;
    const elapsedMs = stampMs - (this.#lastStampMs ?? stampMs);
    this.#lastStampMs = stampMs;
    // Stamps of 1000 and 1014 give 0.014 s. A stamp that stands still or runs backwards gives
    // `dt`, so the result is not negative unless `dt` is.
    return elapsedMs > 0 ? elapsedMs / 1000 : dt;
  }

  #keepUp(dt: number): void {
    const { monitor, culling, statics, reveal } = this.#parts;
    const nowMs = performance.now();
    monitor.update(dt);
    culling.update(nowMs);
    // Static meshes are left alone until the reveal is done.
    if (reveal.isDone) statics.update(nowMs);
  }

  #meetPeople(dt: number): void {
    const { access, audio, plates, xr } = this.#parts;
    plates.update(dt, this.head);
    const player = access.player();
    // Name plates are updated before this exit, so they work without a player or a mixer. Sound
    // needs both: the mixer is undefined when it could not be made.
    if (!player || !audio) return;
    const { rotationQuaternion } = xr.baseExperience.camera;
    // Turning the two axes by the head's rotation gives the direction of the view and its top. The
    // results reuse two vectors, which spares an allocation in each frame.
    const forward = AHEAD.rotateByQuaternionToRef(rotationQuaternion, this.#forward);
    const up = UP.rotateByQuaternionToRef(rotationQuaternion, this.#up);
    audio.update(this.head, forward, up, player.floorId);
  }
}
