/*
 * Turns the headset's input sources into one state per hand and a list of commands for each frame.
 * Sources come and go through the observables of `WebXRInput`; `update` reads them against the
 * previous `hands`, then replaces `hands` and refills `commands` and `commandHand`, so it has to
 * run before anything reads these in a frame. Pointers take a second path: `notePointer` ties a
 * pointer id to a source, and the lookups of hand and ray follow that tie. `dispose` ends the
 * session listener, the subscriptions, the tracked sources and the shared material.
 */
import { Ray } from '@babylonjs/core/Culling/ray.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { WebXRControllerPointerSelection } from '@babylonjs/core/XR/features/WebXRControllerPointerSelection.js';
import type { WebXRInput } from '@babylonjs/core/XR/webXRInput.js';
import type { WebXRInputSource } from '@babylonjs/core/XR/webXRInputSource.js';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { PointerRay } from '#xr/panels/wearer.ts';
import { HoldTimer, pressCommands, XR_HOLD_COMMANDS, type XrCommand } from './bindings.ts';
import { controllerMaterial } from './controller-shape.ts';
import { emptyHand, type Hand, type HandState } from './hand-state.ts';
import { Lasers } from './lasers.ts';
import { TrackedInput } from './tracked-input.ts';

const HANDS = ['left', 'right'] as const;
const LONGEST_STEP_S = 0.1;
/**
 * `movedBy()` has to exceed this before a hand becomes `active`, so smaller movements leave the
 * choice where it was.
 */
const MOVED_M = 0.02;
/** Where a raised palm counts as looked at, and how far above the wrist its button floats. */
const WRIST = { leastCosine: 0.35, reach: 0.75, above: 0.05, below: 0.6, lift: 0.07 };

/** Both hands as they are in this frame, and what their buttons ask for. */
export class XrControllers {
  hands: Record<Hand, HandState> = { left: emptyHand(), right: emptyHand() };
  readonly commands: XrCommand[] = [];
  /**
   * Holds one hand per command: if both hands ask for the same one in a frame, `commands` lists it
   * twice and the hand read last stays here.
   */
  readonly commandHand = new Map<XrCommand, Hand>();
  /** The hand whose pointer moved last. */
  active: Hand = 'right';
  /** Whether a pointer rests on something that can be pressed. */
  overTarget: (pointerId: number) => boolean = () => false;

  /**
   * Runs once for each pointer of a removed source, after its tie is deleted, so `handOfPointer`
   * no longer finds that id inside the callback.
   */
  onPointerLost: (pointerId: number) => void = () => {};

  readonly #input: WebXRInput;
  readonly #session: XRSession;
  readonly #lasers: Lasers;
  readonly #material;
  readonly #sources = new Map<string, TrackedInput>();
  readonly #sourceOfPointer = new Map<number, string>();
  readonly #holds = { left: new HoldTimer(), right: new HoldTimer() };
  readonly #subscriptions;
  readonly #ray = new Ray(Vector3.Zero(), Vector3.Zero());
  /**
   * The same vector is handed out by each successful `wristButton` call, so a caller that keeps
   * the result must copy it.
   */
  readonly #wristAnchor = new Vector3();
  #lastMs: number | undefined;

  constructor(scene: Scene, input: WebXRInput, selection: WebXRControllerPointerSelection | null) {
    this.#input = input;
    this.#session = input.xrSessionManager.session;
    this.#lasers = new Lasers(selection);
    this.#material = controllerMaterial(scene);
    this.#subscriptions = [
      input.onControllerAddedObservable.add((source) => this.add(source)),
      // Before the lasers hear of it, which let go of all that the source held down.
      input.onControllerRemovedObservable.add((source) => this.remove(source), undefined, true),
    ];
    this.#session.addEventListener('selectstart', this.#steadyPinch);
    // Sources that were there before the subscription raise no event for it; `add` ignores an id
    // it already has, so none is tracked twice.
    for (const source of input.controllers) this.add(source);
  }

  add(source: WebXRInputSource): void {
    if (this.#sources.has(source.uniqueId)) return;
    this.#sources.set(source.uniqueId, new TrackedInput(source, this.#material));
  }

  remove({ uniqueId }: WebXRInputSource): void {
    this.#sources.get(uniqueId)?.dispose();
    this.#sources.delete(uniqueId);
    // One source can have several pointers, so the loop goes on after a match; a Map allows
    // deleting the current entry while it is iterated.
    for (const [pointerId, sourceId] of this.#sourceOfPointer) {
      if (sourceId !== uniqueId) continue;
      this.#sourceOfPointer.delete(pointerId);
      this.onPointerLost(pointerId);
    }
  }

  /** Once a frame, before anybody asks. */
  update(): void {
    const seconds = this.#secondsSinceLast();
    this.commands.length = 0;
    this.commandHand.clear();
    // `hands` is replaced at the end and not changed in place, so this still holds the last
    // frame's states while the new ones are read.
    const before = this.hands;
    const seen: Partial<Record<Hand, HandState>> = {};
    for (const tracked of this.#sources.values()) {
      const { hand } = tracked;
      if (!hand) continue;
      const state = tracked.read(before[hand], this.#input.xrSessionManager);
      seen[hand] = state;
      // Bare hands are left out here: their state is still stored in `hands`, but adds nothing to
      // `commands`.
      if (!state.isHand) this.#collectCommands(hand, state, seconds);
      if (tracked.movedBy() > MOVED_M) this.active = hand;
    }
    // A controller that disappears lets go of what it held.
    const gone = (hand: Hand): HandState => ({ ...emptyHand(), released: before[hand].down });
    this.hands = { left: seen.left ?? gone('left'), right: seen.right ?? gone('right') };
  }

  styleLasers(): void {
    for (const { hand, source } of this.#sources.values()) {
      if (hand) this.#lasers.style(source.uniqueId, hand === this.active, this.overTarget);
    }
  }

  /** On both hands unless one is named. */
  pulse(hand?: Hand, intensity = 0.4, durationMs = 40): void {
    for (const tracked of this.#sources.values()) {
      if (!hand || tracked.hand === hand) tracked.pulse(intensity, durationMs);
    }
  }

  /** From the first event of a pointer on, it is known whose hand it belongs to. */
  notePointer(pointerId: number): void {
    // The first tie wins and lasts until the source is removed; while the lasers know no source
    // for the id, a later event tries again.
    if (this.#sourceOfPointer.has(pointerId)) return;
    const sourceId = this.#lasers.sourceOfPointer(pointerId);
    if (sourceId) this.#sourceOfPointer.set(pointerId, sourceId);
  }

  handOfPointer(pointerId: number): Hand | undefined {
    return this.#trackedOfPointer(pointerId)?.hand;
  }

  pointerOf(hand: Hand): number | undefined {
    return [...this.#sourceOfPointer.keys()].find((id) => this.handOfPointer(id) === hand);
  }

  rayOfPointer(pointerId: number): PointerRay | undefined {
    return this.#rayFrom(this.#trackedOfPointer(pointerId));
  }

  rayOf(hand: Hand): PointerRay | undefined {
    return this.#rayFrom(this.#firstOf(hand));
  }

  /** Where the wrist's button floats while the wearer looks at their left palm. */
  wristButton(head: Vec3, headForward: Vec3): Vector3 | undefined {
    const left = this.#firstOf('left');
    if (!left?.isPalmUp || !this.hands.left.isHand) return undefined;
    const { x, y, z } = left.restingPoint;
    const away = { x: x - head.x, y: y - head.y, z: z - head.z };
    const level = planarDistance({ x, z }, head);
    // Only the horizontal part of the gaze counts. With the head at (0, 1.6, 0) looking along +z
    // and the palm at (0.1, 1.3, 0.4), `level` is 0.41, the cosine 0.97 and the distance 0.51, so
    // the button floats at y 1.37. A palm straight above or below the head has `level` 0; dividing
    // by 1 then gives cosine 0, which fails the test.
    const cosine = (away.x * headForward.x + away.z * headForward.z) / (level || 1);
    const isInSight =
      cosine >= WRIST.leastCosine &&
      Math.hypot(away.x, away.y, away.z) <= WRIST.reach &&
      away.y <= WRIST.above &&
      away.y >= -WRIST.below;
    return isInSight ? this.#wristAnchor.set(x, y + WRIST.lift, z) : undefined;
  }

  get summary(): string {
    const described = HANDS.filter((hand) => this.hands[hand].connected).map((hand) => {
      const { isHand, profile } = this.hands[hand];
      return `${hand}:${isHand ? 'hand' : profile || 'controller'}`;
    });
    return described.join(' ') || 'none';
  }

  /** The one that uses things; bare hands have no buttons. */
  get hasButtonA(): boolean {
    const { connected, isHand } = this.hands.right;
    return connected && !isHand;
  }

  get usingHands(): boolean {
    return HANDS.some((hand) => this.hands[hand].isHand);
  }

  dispose(): void {
    this.#session.removeEventListener('selectstart', this.#steadyPinch);
    for (const subscription of this.#subscriptions) subscription.remove();
    // `remove` also reports each remaining pointer through `onPointerLost`, so that callback must
    // still work at this point. The material goes last because the tracked inputs were built with
    // it.
    for (const { source } of [...this.#sources.values()]) this.remove(source);
    this.#material.dispose();
  }

  /**
   * An arrow function in a field keeps `this` and stays one and the same reference, which
   * `removeEventListener` needs to find it again.
   */
  readonly #steadyPinch = ({ inputSource }: XRInputSourceEvent): void => {
    for (const tracked of this.#sources.values()) {
      if (tracked.source.inputSource === inputSource) tracked.steadyPinch();
    }
  };

  #secondsSinceLast(): number {
    const nowMs = performance.now();
    const seconds = (nowMs - (this.#lastMs ?? nowMs)) / 1000;
    this.#lastMs = nowMs;
    // The first call yields 0. After a pause of 2 seconds a hold advances by 0.1 only, so a
    // stalled frame cannot complete a long press by itself.
    return Math.min(LONGEST_STEP_S, seconds);
  }

  #collectCommands(hand: Hand, { pressed, down }: HandState, seconds: number): void {
    // The filter also drives the timers: `update` gets the button's state in each frame, pressed
    // or not, and a command passes only when it returns true. A hand has a single timer for its
    // hold commands.
    const held = XR_HOLD_COMMANDS.filter(
      ([of, action]) => of === hand && this.#holds[hand].update(down[action], seconds),
    ).map(([, , command]) => command);
    for (const command of [...pressCommands(hand, pressed), ...held]) {
      this.commands.push(command);
      this.commandHand.set(command, hand);
    }
  }

  #trackedOfPointer(pointerId: number): TrackedInput | undefined {
    return this.#sources.get(this.#sourceOfPointer.get(pointerId) ?? '');
  }

  #firstOf(hand: Hand): TrackedInput | undefined {
    return [...this.#sources.values()].find((tracked) => tracked.hand === hand);
  }

  #rayFrom(tracked: TrackedInput | undefined): PointerRay | undefined {
    if (!tracked) return undefined;
    tracked.source.getWorldPointerRayToRef(this.#ray);
    // `#ray` is overwritten by the next query, for either hand, so the caller gets copies.
    return { origin: this.#ray.origin.clone(), direction: this.#ray.direction.clone() };
  }
}
