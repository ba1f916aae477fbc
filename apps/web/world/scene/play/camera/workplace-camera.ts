/*
 * Keeps one Babylon camera on the player in three modes. Gestures change the yaw, pitch, pan and
 * wanted zoom as they arrive; each update turns that state into a goal position and target, eases
 * the camera towards both, and sets its rotation last. In third person a FollowArm supplies the
 * position and corrects it again after the easing. Entering a mode, or a snap, makes the next
 * update jump instead of ease.
 */
import { Camera } from '@babylonjs/core/Cameras/camera.js';
import { FreeCamera } from '@babylonjs/core/Cameras/freeCamera.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { Preferences } from '#core/preferences/preferences.ts';
import { clamp, type PlanPoint, planarDistance } from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { easedShare } from '#world/scene/easing.ts';
import { PRIMARY_BUTTON, SECONDARY_BUTTON } from '#world/scene/play/pointer.ts';
import { CameraGestures } from './camera-gestures.ts';
import { type CameraObstacles, FollowArm } from './follow-arm.ts';

export type CameraSettings = Pick<
  Preferences,
  'camera' | 'sensitivity' | 'zoomSpeed' | 'reducedMotion'
>;
export type CameraMode = CameraSettings['camera'];

/** From the south-west towards the north-east. */
const DEFAULT_YAW = 1.25 * Math.PI;
/**
 * In radians above the level. The overview's limits coincide, so dragging turns it but never tilts
 * it.
 */
const PITCH: Record<CameraMode, { start: number; least: number; most: number }> = {
  isometric: { start: 0.88, least: 0.88, most: 0.88 },
  'third-person': { start: 0.28, least: 0.12, most: 0.75 },
  'first-person': { start: 0.06, least: -1.15, most: 1.15 },
};
const LENS = { minZ: 0.1, maxZ: 200, fov: 0.86 };
/**
 * Half the height of the overview in metres: at 6.8 the canvas shows 13.6 m from bottom to top of
 * the view.
 */
const HALF_HEIGHT_M = { start: 6.8, least: 4, most: 24, mostBuilding: 36 };
const PER_PIXEL = { yaw: 0.004, pitch: 0.003, zoom: 0.0012 };
const RATES_PER_SECOND = { follow: 10, panReturn: 8 };
const OVERVIEW = { distance: 35, targetHeight: 0.7, farthestPan: 80 };
const CHEST_SHARE_OF_EYE_HEIGHT = 0.65;
const GAZE_M = 10;
/**
 * Measured per update, not per second: at 60 updates a second it amounts to 0.9 m/s.
 */
const WALKING_FROM_M = 0.015;
const STRAIGHT_DOWN_M = 0.001;

/** The desktop's view of the office: from above, from behind the player, or through their eyes. */
export class WorkplaceCamera {
  readonly camera: FreeCamera;
  /** In build mode the tools say whether a drag with the left button is left to the camera. */
  panGuard: () => boolean = () => false;

  readonly #canvas: HTMLCanvasElement;
  readonly #gestures: CameraGestures;
  readonly #arm: FollowArm;
  /**
   * Third and first person share a yaw, so switching between them keeps the heading, while the
   * overview returns to its own.
   */
  readonly #yaws = { isometric: DEFAULT_YAW, perspective: DEFAULT_YAW };
  /**
   * An offset from the player, not a place, so a panned overview still moves along with the
   * player.
   */
  readonly #pan = new Vector3();
  readonly #target = new Vector3();
  /**
   * Scratch vectors, overwritten by each update so that none are allocated per frame.
   */
  readonly #goal = { position: new Vector3(), target: new Vector3() };
  readonly #previousPlayer: PlanPoint = { x: 0, z: 0 };
  #settings: CameraSettings;
  #mode: CameraMode = 'isometric';
  #pitch = PITCH.isometric.start;
  #halfHeight = HALF_HEIGHT_M.start;
  /**
   * The wheel sets this one; #halfHeight eases after it and is what the overview and the panning
   * use.
   */
  #wantedHalfHeight = HALF_HEIGHT_M.start;
  #jumpsNext = true;
  #building = false;

  constructor(
    scene: Scene,
    canvas: HTMLCanvasElement,
    settings: CameraSettings,
    collisions: CameraObstacles,
  ) {
    this.camera = new FreeCamera('workplace-camera', new Vector3(-20, 30, -20), scene);
    // Babylon's own inputs would otherwise be able to move the camera alongside the gestures.
    this.camera.inputs.clear();
    Object.assign(this.camera, LENS);
    scene.activeCamera = this.camera;
    this.#canvas = canvas;
    this.#settings = settings;
    this.#arm = new FollowArm(collisions);
    this.#gestures = new CameraGestures(canvas, {
      // Outside build mode each button is the camera's. In build mode the left one is only if
      // panGuard agrees, and it is asked at that moment, so it may be replaced later.
      claims: (button) => !this.#building || button !== PRIMARY_BUTTON || this.panGuard(),
      drag: (across, down, button) => {
        if (this.#isOverview && button !== SECONDARY_BUTTON) this.#panBy(across, down);
        else this.#turnBy(across, down);
      },
      zoom: (wheelDelta) => this.#zoomBy(wheelDelta),
    });
    // Called even for the initial mode, since configure skips a mode that is already set. It needs
    // the gestures to exist, because it ends their drag.
    this.#enter(settings.camera);
  }

  get mode(): CameraMode {
    return this.#mode;
  }

  /** In radians: the camera stands towards (sin yaw, cos yaw) of what it looks at. */
  get yaw(): number {
    return this.#yaws[this.#yawSlot];
  }

  get focus(): Vector3 {
    // A copy, so that a caller cannot shift the eased target.
    return this.#target.clone();
  }

  configure(settings: CameraSettings): void {
    this.#settings = settings;
    // Entering resets pitch and pan, so a change of sensitivity or zoom speed alone must not do
    // it.
    if (settings.camera !== this.#mode) this.#enter(settings.camera);
  }

  update(dt: number, player: Vec3, floorId: string, eyeHeight = 1.65): void {
    const instant = this.#jumpsNext || this.#settings.reducedMotion;
    const share = instant ? 1 : easedShare(RATES_PER_SECOND.follow, dt);
    // Comes before the goal is computed, which uses the pan.
    this.#driftBack(dt, player);
    this.#halfHeight += (this.#wantedHalfHeight - this.#halfHeight) * share;

    const goal = this.#goal;
    if (this.#mode === 'third-person') {
      this.#arm.attach(player, floorId, eyeHeight, this.yaw, this.#pitch);
      // The arm has its own easing: it shortens at once but lengthens slowly, and reads the yaw
      // and pitch given to attach just before.
      this.#arm.extend(dt, instant, goal.position);
      goal.target.set(player.x, player.y + CHEST_SHARE_OF_EYE_HEIGHT * eyeHeight, player.z);
    } else if (this.#mode === 'first-person') {
      goal.position.set(player.x, player.y + eyeHeight, player.z);
      // A negative distance turns the way back into the way ahead, giving a point 10 m in front of
      // the eyes. The position must be set first, as it is added here.
      this.#backwards(-GAZE_M, goal.target).addInPlace(goal.position);
    } else {
      goal.target.set(player.x, player.y + OVERVIEW.targetHeight, player.z).addInPlace(this.#pan);
      // The position is built on the panned target, so panning shifts both equally and keeps the
      // angle.
      this.#backwards(OVERVIEW.distance, goal.position).addInPlace(goal.target);
      this.#frameOverview();
    }

    const { position } = this.camera;
    Vector3.LerpToRef(position, goal.position, share, position);
    Vector3.LerpToRef(this.#target, goal.target, share, this.#target);
    // Must follow the easing, which may have moved the camera behind a wall, and precede the
    // rotation, which depends on the final position.
    if (this.#mode === 'third-person') this.#arm.keepInSight(position);
    this.#lookAtTarget();
    this.#jumpsNext = false;
  }

  /** Turns every mode. */
  face(yaw: number): void {
    this.#yaws.isometric = yaw;
    this.#yaws.perspective = yaw;
  }

  setBuilding(on: boolean): void {
    this.#building = on;
    // Which buttons the camera may claim has just changed, so a drag begun under the old rule
    // ends.
    this.#gestures.endDrag();
  }

  center(): void {
    this.#pan.setAll(0);
  }

  /** The overview looks there while build mode lasts, or until the player walks. */
  panTo(point: PlanPoint, player: PlanPoint): void {
    // For a point at (5, 2) and a player at (3, -2) the pan is (2, 0, 4), which puts the target
    // over the point.
    this.#pan.set(point.x - player.x, 0, point.z - player.z);
  }

  reset(halfHeight = HALF_HEIGHT_M.start): void {
    this.center();
    this.#yaws[this.#yawSlot] = DEFAULT_YAW;
    this.#pitch = PITCH[this.#isOverview ? 'isometric' : 'third-person'].start;
    // Only the wanted zoom changes, so the view glides back unless a jump is due.
    this.#wantedHalfHeight = halfHeight;
  }

  /** The next update jumps to its goal instead of flying there. */
  snap(): void {
    this.#jumpsNext = true;
    this.center();
  }

  dispose(): void {
    this.#gestures.dispose();
    // The camera may already be gone if the scene was disposed first.
    if (!this.camera.isDisposed()) this.camera.dispose();
  }

  get #isOverview(): boolean {
    return this.#mode === 'isometric';
  }

  get #yawSlot(): 'isometric' | 'perspective' {
    return this.#isOverview ? 'isometric' : 'perspective';
  }

  #enter(mode: CameraMode): void {
    this.#mode = mode;
    this.#pitch = PITCH[mode].start;
    this.camera.mode = this.#isOverview ? Camera.ORTHOGRAPHIC_CAMERA : Camera.PERSPECTIVE_CAMERA;
    // A drag begun as a pan would otherwise go on as a turn in the new mode.
    this.#gestures.endDrag();
    this.snap();
  }

  /** The floor follows the pointer. */
  #panBy(across: number, down: number): void {
    // With a half height of 6.8 on a canvas 800 pixels high, one pixel is 13.6 / 800 = 0.017 m.
    // The lower bound of 1 avoids dividing by zero on a collapsed canvas.
    const metresPerPixel = (2 * this.#halfHeight) / Math.max(1, this.#canvas.clientHeight);
    const sideways = across * metresPerPixel;
    // The slanted view foreshortens the floor: at a pitch of 0.88 the sine is 0.77, so 0.017 m on
    // the screen covers about 0.022 m of floor.
    const towards = (down * metresPerPixel) / Math.sin(this.#pitch);
    const sin = Math.sin(this.yaw);
    const cos = Math.cos(this.yaw);
    const limit = OVERVIEW.farthestPan;
    // The target moves against the drag, turned from screen axes into world axes by the yaw. Each
    // axis is limited to 80 m from the player.
    this.#pan.x = clamp(this.#pan.x + cos * sideways - sin * towards, -limit, limit);
    this.#pan.z = clamp(this.#pan.z - sin * sideways - cos * towards, -limit, limit);
  }

  #turnBy(across: number, down: number): void {
    const { sensitivity } = this.#settings;
    const { least, most } = PITCH[this.#mode];
    this.#yaws[this.#yawSlot] -= across * PER_PIXEL.yaw * sensitivity;
    this.#pitch = clamp(this.#pitch + down * PER_PIXEL.pitch * sensitivity, least, most);
  }

  #zoomBy(wheelDelta: number): void {
    if (!this.#isOverview) return;
    // Exponential, so that equal wheel steps scale equally and opposite ones cancel out within the
    // limits. At zoom speed 1, a delta of 100 multiplies by e^0.12, about 1.13.
    const factor = Math.exp(wheelDelta * PER_PIXEL.zoom * this.#settings.zoomSpeed);
    const most = this.#building ? HALF_HEIGHT_M.mostBuilding : HALF_HEIGHT_M.most;
    this.#wantedHalfHeight = clamp(this.#wantedHalfHeight * factor, HALF_HEIGHT_M.least, most);
  }

  /** A panned view returns to a player who walks. */
  #driftBack(dt: number, player: Vec3): void {
    if (!this.#building && planarDistance(player, this.#previousPlayer) > WALKING_FROM_M) {
      this.#pan.scaleInPlace(1 - easedShare(RATES_PER_SECOND.panReturn, dt));
    }
    // Recorded in build mode too, or leaving it would count the whole way walked meanwhile as one
    // step.
    this.#previousPlayer.x = player.x;
    this.#previousPlayer.z = player.z;
  }

  /** The way from what is looked at back to the camera. */
  #backwards(distance: number, result: Vector3): Vector3 {
    // At 35 m and a pitch of 0.88 the camera stands about 22.3 m away on the level and 27 m up.
    const level = Math.cos(this.#pitch) * distance;
    const rise = Math.sin(this.#pitch) * distance;
    return result.set(Math.sin(this.yaw) * level, rise, Math.cos(this.yaw) * level);
  }

  #frameOverview(): void {
    // The drawing buffer has the canvas's proportions, and asking it forces no layout.
    const halfWidth = (this.#halfHeight * this.#canvas.width) / Math.max(1, this.#canvas.height);
    this.camera.orthoTop = this.#halfHeight;
    this.camera.orthoBottom = -this.#halfHeight;
    this.camera.orthoRight = halfWidth;
    this.camera.orthoLeft = -halfWidth;
  }

  /** By angles: pulled in above the player's head, a look-at would lose its heading. */
  #lookAtTarget(): void {
    const { position, rotation } = this.camera;
    const { x, y, z } = this.#target;
    const level = planarDistance(position, this.#target);
    // The angle between two nearly equal points means nothing, so the yaw supplies it: the camera
    // stands on the yaw's side and looks the opposite way, hence the half turn.
    const heading =
      level < STRAIGHT_DOWN_M ? this.yaw + Math.PI : Math.atan2(x - position.x, z - position.z);
    rotation.set(Math.atan2(position.y - y, level), heading, 0);
  }
}
