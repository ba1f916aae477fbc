import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { WebXRDefaultExperience } from '@babylonjs/core/XR/webXRDefaultExperience.js';
import { usePreferences } from '#core/preferences/preferences.ts';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { vignetteStrength } from '#world/xr/comfort.ts';
import { xrStore } from '#world/xr/xr-store.ts';
import type { SpatialAudioMixer } from '#xr/world/audio/spatial-audio-mixer.ts';
import type { ComfortOverlay } from '#xr/world/comfort-overlay.ts';
import type { EyeCulling } from '#xr/world/culling/eye-culling.ts';
import type { StaticFreezer } from '#xr/world/culling/static-freezer.ts';
import type { LobbyDome } from '#xr/world/lobby-dome.ts';
import type { NamePlates } from '#xr/world/name-plates/name-plates.ts';
import type { XrPerformance } from '#xr/world/performance/xr-performance.ts';
import type { Hand } from './input/hand-state.ts';
import type { XrControllers } from './input/xr-controllers.ts';
import type { ScenePreparation } from './layer/scene-preparation.ts';
import { interactOnCommand } from './movement/interacting.ts';
import type { Jumps } from './movement/jumps.ts';
import type { Placement } from './movement/placement.ts';
import type { Reveal } from './movement/reveal.ts';
import { readSticks } from './movement/sticks.ts';
import type { Teleporting } from './movement/teleporting.ts';
import type { Turning } from './movement/turning.ts';
import type { Walking } from './movement/walking.ts';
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
  placement: Placement;
  jumps: Jumps;
  teleporting: Teleporting;
  turning: Turning;
  walking: Walking;
  panels: SessionPanels;
  unlockSound(): void;
  runCommands(): void;
}

const MOVED_BY_OTHERS_M = 0.05;
const AHEAD = new Vector3(0, 0, 1);
const UP = new Vector3(0, 1, 0);

/** The order of things within a frame of the headset. */
export class HeadsetFrame {
  /** Whether others see the wearer move. */
  isProxyMoving = false;
  /** Where the wearer's head was when the frame began to be drawn. */
  readonly head = new Vector3();
  readonly #parts: Parts;
  readonly #forward = new Vector3();
  readonly #up = new Vector3();
  #lastStampMs: number | undefined;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  update(dt: number, isActive: boolean): void {
    const { scene, xr, access, rig, controllers, panels } = this.#parts;
    const { comfort, lobby, reveal, jumps } = this.#parts;
    scene.activeCamera = xr.baseExperience.camera;
    const frameSeconds = this.#secondsSinceLast(dt);
    rig.sample();
    controllers.update();
    const { left, right } = controllers.hands;
    if (left.pressed.select || right.pressed.select) this.#parts.unlockSound();
    this.#parts.runCommands();
    panels.hands.carry();
    this.#parts.preparation.update();

    const isOpen = access.ready();
    if (!isOpen) reveal.waitInLobby();
    else if (!reveal.isDone) reveal.prepare();
    else if (xrStore.getState().phase === 'active') this.#moveAbout(dt, frameSeconds, isActive);

    lobby.update(dt);
    comfort.update(dt, this.#vignette());
    jumps.update();
    panels.update(dt);
    controllers.styleLasers();
    const { x, y, z } = rig.head();
    this.head.set(x, y, z);
    if (isOpen) this.#meetPeople(dt);
    this.#keepUp(dt);
  }

  #secondsSinceLast(dt: number): number {
    const { currentTimestamp: stampMs } = this.#parts.xr.baseExperience.sessionManager;
    const elapsedMs = stampMs - (this.#lastStampMs ?? stampMs);
    this.#lastStampMs = stampMs;
    return elapsedMs > 0 ? elapsedMs / 1000 : dt;
  }

  #moveAbout(dt: number, frameSeconds: number, isActive: boolean): void {
    const { access, controllers, panels, placement, teleporting, turning, walking } = this.#parts;
    const player = access.player();
    if (!player || !access.collision() || !access.world() || !placement.proxy) return;
    this.#followOutsideMoves(player);
    const { moveHand } = xrStore.getState().preferences.comfort;
    const isBuilding = panels.build.update();
    const isTaken = (hand: Hand) => isBuilding || panels.hands.scroll(hand, dt) || !isActive;
    const sticks = readSticks(controllers.hands, moveHand, isTaken);
    if (isActive) {
      const talkTo = (agentId: string) => panels.routing.open('ailune', { agentId });
      interactOnCommand({ access, controllers, talkTo });
    }
    teleporting.update(sticks, isActive);
    turning.update(sticks.turn.x, frameSeconds, teleporting.isAiming);
    walking.update(dt, sticks.move, isActive);
    if (!placement.isFirstPerson) player.animate(dt, usePreferences.getState().reducedMotion);
    this.isProxyMoving = placement.proxy.update(player.position, dt);
  }

  /** Sitting down, a correction by the service, a portal: the room comes along. */
  #followOutsideMoves(player: NonNullable<ReturnType<XrWorldAccess['player']>>): void {
    const { placement, jumps } = this.#parts;
    const { lastFeet, lastFloorId, proxy } = placement;
    const isElsewhere =
      player.floorId !== lastFloorId ||
      !lastFeet ||
      planarDistance(player.position, lastFeet) > MOVED_BY_OTHERS_M;
    if (!isElsewhere) return;
    proxy?.reset(player.position);
    placement.anchorOn(player.position);
    jumps.flash();
  }

  #vignette(): number {
    if (!xrStore.getState().preferences.comfort.vignette) return 0;
    return vignetteStrength(this.#parts.walking.speed, this.#parts.turning.speed);
  }

  #keepUp(dt: number): void {
    const { monitor, culling, statics, reveal } = this.#parts;
    const nowMs = performance.now();
    monitor.update(dt);
    culling.update(nowMs);
    if (reveal.isDone) statics.update(nowMs);
  }

  #meetPeople(dt: number): void {
    const { access, audio, plates, xr } = this.#parts;
    plates.update(dt, this.head);
    const player = access.player();
    if (!player || !audio) return;
    const { rotationQuaternion } = xr.baseExperience.camera;
    const forward = AHEAD.rotateByQuaternionToRef(rotationQuaternion, this.#forward);
    const up = UP.rotateByQuaternionToRef(rotationQuaternion, this.#up);
    audio.update(this.head, forward, up, player.floorId);
  }
}
