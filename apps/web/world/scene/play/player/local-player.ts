import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import { type PlanPoint, planarDistance, toRadians } from '#rules/office/geometry/plane.ts';
import type { CollisionWorld } from '#rules/office/space/collision-world.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { CharacterAssembler } from '#world/avatar/assembler.ts';
import { type CharacterVisual, DEFAULT_SEAT_HEIGHT_M } from '#world/avatar/character-visual.ts';
import { CLIP_SPEED, GAITS } from '#world/avatar/walking-pace.ts';
import { easedShare, shortestTurn } from '#world/scene/easing.ts';
import type { MaterialLibrary } from '#world/scene/materials.ts';
import { AvatarStateMachine } from './avatar-state-machine.ts';
import { LocationRing } from './location-ring.ts';
import { PlayerLook } from './player-look.ts';

export interface MovementInput {
  /** x is right minus left, z forward minus back. */
  axis(): Readonly<PlanPoint>;
  readonly running: boolean;
}

type Ground = Pick<CollisionWorld, 'move' | 'heightAt'>;

const HEADSET_PACE = (1.8 / CLIP_SPEED) * 1.6;
const RATES_PER_SECOND = { velocity: 15, height: 14, turn: 13 };
const EYE_HEIGHT_M = { seated: 1.22, standing: 1.65 };
const ROUTE_POINT_REACH_M = 0.22;
const GROUND_SNAP_M = 0.002;
const LEAST_MOTION_M = 0.001;
/** Easing never reaches zero; below this a standing player stops asking for collisions. */
const RESTING_SPEED = 0.001;
/** Far longer than a door takes to open. */
const HELD_UP_FOR_S = 2;

/** The user's own avatar: it walks by keys or along a route, sits, and wears their look. */
export class LocalPlayer {
  readonly root: TransformNode;
  readonly stateMachine = new AvatarStateMachine();
  readonly velocity: PlanPoint = { x: 0, z: 0 };
  position: Vec3 = { x: 0, y: 0, z: 0 };
  /** In radians; 0 faces +z. */
  rotation = 0;
  floorId = 'floor-01';
  groundY = 0;
  moving = false;
  seated = false;
  seatHeight = DEFAULT_SEAT_HEIGHT_M;
  /** The elevation of a floor; the owner of the document supplies it. */
  floorLevel: (floorId: string) => number | undefined = () => undefined;

  readonly #collisions: Ground;
  readonly #look: PlayerLook;
  readonly #ring: LocationRing;
  readonly #direction: PlanPoint = { x: 0, z: 0 };
  readonly #stride: PlanPoint = { x: 0, z: 0 };
  readonly #path: Vec3[] = [];
  #seatReturn: Vec3 | undefined;
  #heldUpSeconds = 0;

  constructor(scene: Scene, materials: MaterialLibrary, collisions: Ground) {
    this.root = new TransformNode('local-player', scene);
    this.#collisions = collisions;
    this.#look = new PlayerLook(this.root, new CharacterAssembler(scene, materials));
    this.#ring = new LocationRing(this.root);
  }

  get visual(): CharacterVisual | undefined {
    return this.#look.visual;
  }

  get appearance(): CharacterRecipe {
    return this.#look.recipe;
  }

  /** A new list at every call. */
  get meshes(): Mesh[] {
    return [...(this.visual?.meshes ?? []), this.#ring.mesh];
  }

  get eyeHeight(): number {
    return this.visual?.eyeHeight ?? (this.seated ? EYE_HEIGHT_M.seated : EYE_HEIGHT_M.standing);
  }

  /** What is left of the route. */
  get path(): readonly Vec3[] {
    return this.#path;
  }

  get navigating(): boolean {
    return this.#path.length > 0;
  }

  /** Also for somebody seated, who gets up to where they came from. */
  get standingPlace(): Vec3 {
    return this.#seatReturn ?? this.position;
  }

  setAppearance(recipe: CharacterRecipe): Promise<void> {
    return this.#look.wear(recipe);
  }

  setAccent(colour: string): void {
    this.#ring.setColour(colour);
  }

  setVisible(on: boolean): void {
    if (this.root.isEnabled(false) !== on) this.root.setEnabled(on);
  }

  update(dt: number, input: MovementInput, cameraYaw: number, reducedMotion: boolean): void {
    const gait = input.running ? GAITS.run : GAITS.walk;
    this.#steer(input.axis(), cameraYaw);
    this.#accelerate(this.seated ? 0 : gait.speed, dt);
    this.#walk(dt);
    if (!this.seated) this.#followGround(dt);
    if (this.moving) this.#faceMotion(dt);
    this.#giveUpWhenHeldUp(dt);
    this.#placeRoot();
    this.#play(this.moving ? dt * gait.pace : dt, input.running, reducedMotion);
  }

  /** In a headset the body follows the wearer instead of the keys. */
  setPose(position: Vec3, rotation: number, moving: boolean): void {
    this.#moveTo(position);
    this.rotation = rotation;
    this.moving = moving;
    this.#halt();
    this.#placeRoot();
  }

  /** Plays the avatar for a pose that `setPose` gave. */
  animate(dt: number, reducedMotion: boolean): void {
    this.#play(this.moving ? dt * HEADSET_PACE : dt, false, reducedMotion);
  }

  teleport(position: Vec3, floorId: string, rotationDegrees = 0): void {
    this.stop();
    this.seated = false;
    this.#seatReturn = undefined;
    this.floorId = floorId;
    this.groundY = this.floorLevel(floorId) ?? position.y;
    this.visual?.reset?.();
    this.setPose(position, toRadians(rotationDegrees), false);
  }

  navigate(points: readonly Vec3[]): void {
    this.stand();
    this.#path.splice(0, this.#path.length, ...points);
  }

  stop(): void {
    this.#path.length = 0;
    this.#halt();
  }

  sit(position: Vec3, rotationDegrees: number, seatHeight = DEFAULT_SEAT_HEIGHT_M): void {
    this.stop();
    // Seated anew without standing up, the way back still leads beside the chair and not into it.
    this.#seatReturn ??= { ...this.position };
    this.seated = true;
    this.seatHeight = seatHeight;
    this.setPose(position, toRadians(rotationDegrees), false);
  }

  stand(): void {
    if (this.#seatReturn) this.#moveTo(this.#seatReturn);
    this.seated = false;
    this.#seatReturn = undefined;
  }

  dispose(): void {
    if (this.root.isDisposed()) return;
    this.#look.dispose();
    this.#ring.dispose();
    this.root.dispose();
  }

  /** Keys win over a route, and count from the camera: forward leads away from it. */
  #steer(keys: Readonly<PlanPoint>, cameraYaw: number): void {
    if (keys.x === 0 && keys.z === 0) {
      this.#steerAlongRoute();
      return;
    }
    this.#path.length = 0;
    this.stand();
    const sin = Math.sin(cameraYaw);
    const cos = Math.cos(cameraYaw);
    this.#head(-sin * keys.z - cos * keys.x, -cos * keys.z + sin * keys.x);
  }

  #steerAlongRoute(): void {
    const next = this.#path[0];
    if (next && planarDistance(next, this.position) >= ROUTE_POINT_REACH_M) {
      this.#head(next.x - this.position.x, next.z - this.position.z);
      return;
    }
    this.#path.shift();
    this.#head(0, 0);
  }

  #head(x: number, z: number): void {
    const length = Math.hypot(x, z) || 1;
    this.#direction.x = x / length;
    this.#direction.z = z / length;
  }

  #accelerate(speed: number, dt: number): void {
    const { velocity } = this;
    const share = easedShare(RATES_PER_SECOND.velocity, dt);
    velocity.x += (this.#direction.x * speed - velocity.x) * share;
    velocity.z += (this.#direction.z * speed - velocity.z) * share;
    if (Math.hypot(velocity.x, velocity.z) < RESTING_SPEED) this.#halt();
  }

  #walk(dt: number): void {
    const before = this.position;
    this.#stride.x = this.velocity.x * dt;
    this.#stride.z = this.velocity.z * dt;
    if (this.#stride.x !== 0 || this.#stride.z !== 0) {
      this.position = this.#collisions.move(before, this.#stride, this.floorId);
    }
    this.moving = planarDistance(before, this.position) > LEAST_MOTION_M;
  }

  /** Furniture can be moved into the way, and a tight corner can catch a walker. */
  #giveUpWhenHeldUp(dt: number): void {
    this.#heldUpSeconds = this.navigating && !this.moving ? this.#heldUpSeconds + dt : 0;
    if (this.#heldUpSeconds > HELD_UP_FOR_S) this.stop();
  }

  #followGround(dt: number): void {
    const { position } = this;
    const ground = this.groundY + this.#collisions.heightAt(position, this.floorId);
    position.y += (ground - position.y) * Math.min(1, RATES_PER_SECOND.height * dt);
    if (Math.abs(ground - position.y) < GROUND_SNAP_M) position.y = ground;
  }

  #faceMotion(dt: number): void {
    const turn = shortestTurn(this.rotation, Math.atan2(this.velocity.x, this.velocity.z));
    // Within one turn, so that walking in circles does not wind up the heading that others are sent.
    this.rotation = shortestTurn(0, this.rotation + turn * Math.min(1, RATES_PER_SECOND.turn * dt));
  }

  #play(dt: number, running: boolean, reducedMotion: boolean): void {
    const state = this.stateMachine.fromMotion(this.moving, running, this.seated);
    this.visual?.update(dt, state, reducedMotion, this.seatHeight);
  }

  /** Coordinates are read one by one: the 3D engine's vectors keep theirs behind accessors. */
  #moveTo({ x, y, z }: Vec3): void {
    this.position = { x, y, z };
  }

  #halt(): void {
    this.velocity.x = 0;
    this.velocity.z = 0;
  }

  #placeRoot(): void {
    this.root.position.set(this.position.x, this.position.y, this.position.z);
    this.root.rotation.y = this.rotation;
  }
}
