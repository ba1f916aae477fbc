/*
 * Takes the wearer from the lobby into the office without showing it half built. While there is no
 * office, the lobby surrounds them; after that, prepare runs once a frame, and its first call
 * places the wearer and starts the work behind the dome. Later calls let more meshes through until
 * everything is compiled or time runs out, and then the dome fades. The preparing record holds the
 * start time and frame count, and its absence means that preparation has not begun or is over.
 */
import type { Scene } from '@babylonjs/core/scene.js';
import { usePreferences } from '#core/preferences/preferences.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import type { PanelManager } from '#xr/panels/manager/panel-manager.ts';
import type { ScenePreparation } from '#xr/session/layer/scene-preparation.ts';
import { fromRig, worldToRig } from '#xr/session/rig/rig-pose.ts';
import type { XrRig } from '#xr/session/rig/xr-rig.ts';
import type { EyeCulling } from '#xr/surroundings/culling/eye-culling.ts';
import type { LobbyDome } from '#xr/surroundings/lobby-dome.ts';
import type { Placement } from './wearer-placement.ts';

interface Parts {
  scene: Scene;
  access: Pick<XrWorldAccess, 'engine' | 'player'>;
  rig: XrRig;
  lobby: LobbyDome;
  placement: Placement;
  preparation: ScenePreparation;
  panels: Pick<PanelManager, 'openIds' | 'positionOf' | 'carry'>;
  culling: Pick<EyeCulling, 'lobby' | 'prepareLimit' | 'prepared'>;
  /** When the wearer sees the office. */
  onRevealed(): void;
}

/**
 * The readiness checks are not believed before the third counted frame, by which time the mesh
 * limit has grown to 36.
 */
const LEAST_FRAMES = 3;
const MESHES_PER_FRAME = 12;
/**
 * After this the office is shown even if something is still loading, so one slow item cannot keep
 * the wearer in the lobby.
 */
const LONGEST_PREPARATION_MS = 3000;
/** Without a real floor, the tracking origin is at eye level. */
const EYE_LEVEL_M = 1.6;
const FADE_S = 0.4;

/** The way from the lobby into the office: built around the wearer, and shown when it is whole. */
export class Reveal {
  /**
   * Callers have to stop calling prepare once this is true: the record is cleared by then, and
   * another call would begin all over again.
   */
  isDone = false;
  readonly #parts: Parts;
  #preparing: { sinceMs: number; frames: number } | undefined;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /** While there is no office yet. */
  waitInLobby(): void {
    const { lobby, rig, culling } = this.#parts;
    culling.lobby = true;
    // The rig is set only when the dome first appears; doing it every frame would keep pulling the
    // wearer back to the origin.
    if (lobby.active) return;
    lobby.show(true);
    rig.set({ position: { x: 0, y: rig.floorLevel ? 0 : EYE_LEVEL_M, z: 0 }, yaw: 0 });
    lobby.centre(0, 0, 0);
  }

  /** Every frame from the office's first one until it is shown. */
  prepare(): void {
    if (!this.#preparing) {
      this.#begin();
      return;
    }
    this.#preparing.frames += 1;
    this.#parts.culling.prepareLimit += MESHES_PER_FRAME;
    const { frames, sinceMs } = this.#preparing;
    const isWhole = frames >= LEAST_FRAMES && this.#isCompiled();
    if (isWhole || performance.now() - sinceMs > LONGEST_PREPARATION_MS) this.#reveal();
  }

  dispose(): void {
    // Clipping is a setting of the scene, which can outlive this object, so an interrupted
    // preparation has to give it back.
    if (this.#preparing) this.#clipToView(true);
    this.#preparing = undefined;
  }

  #begin(): void {
    const { access, lobby, placement, preparation, culling } = this.#parts;
    this.#preparing = { sinceMs: performance.now(), frames: 0 };
    culling.lobby = false;
    culling.prepareLimit = 0;
    this.#clipToView(false);
    this.#bringPanels(() => placement.placeAtPlayer());
    if (!lobby.active) lobby.show(true);
    const feet = access.player()?.position;
    // Has to follow the placement, so that the dome surrounds the wearer at the player's feet and
    // not at the lobby's origin.
    if (feet) lobby.centre(feet.x, feet.y, feet.z);
    preparation.relightsMeshes = true;
    preparation.prepareAll();
    performance.mark('velkari:xr-prepare');
  }

  /** What the wearer reads in the lobby stays before their eyes. */
  #bringPanels(move: () => void): void {
    const { panels, rig } = this.#parts;
    // The head pose is taken on both sides of the move. A panel's place is expressed relative to
    // the old pose and put back relative to the new one, so a panel one metre before the eyes is
    // still one metre before them, turned by the difference in yaw.
    const before = { position: rig.head(), yaw: rig.headYaw() };
    move();
    const after = { position: rig.head(), yaw: rig.headYaw() };
    for (const id of panels.openIds) {
      const place = panels.positionOf(id);
      if (place)
        panels.carry(id, fromRig(after, worldToRig(before, place)), after.yaw - before.yaw);
    }
  }

  #isCompiled(): boolean {
    const { scene, access, culling } = this.#parts;
    return (
      culling.prepared && access.engine.areAllEffectsReady() && scene.getWaitingItemsCount() === 0
    );
  }

  #reveal(): void {
    const { lobby, preparation, culling, onRevealed } = this.#parts;
    // Lifts the limit, also for meshes that were still held back when the time ran out.
    culling.prepareLimit = Infinity;
    this.isDone = true;
    this.#preparing = undefined;
    this.#clipToView(true);
    lobby.fadeOut(usePreferences.getState().reducedMotion ? 0 : FADE_S);
    preparation.repairSoon();
    performance.mark('velkari:xr-revealed');
    onRevealed();
  }

  /** Unclipped, everything is drawn and so compiled, also behind the wearer. */
  #clipToView(on: boolean): void {
    this.#parts.scene.skipFrustumClipping = !on;
  }
}
