/*
 * Turns one WebXR input source into a `HandState` for each frame, whether it is a controller or a
 * bare hand. Controllers are read through the components bound to each action, and bare hands also
 * through their joints, where a pinch stands for select. `read` compares with the state of the
 * frame before, so the caller has to keep that and pass it in. The pointer of a bare hand is
 * steadied inside the engine's own tracking step, before anything else uses it.
 */
import type { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { WebXRAbstractMotionController } from '@babylonjs/core/XR/motionController/webXRAbstractMotionController.js';
import type { WebXRInputSource } from '@babylonjs/core/XR/webXRInputSource.js';
import type { WebXRSessionManager } from '@babylonjs/core/XR/webXRSessionManager.js';
import type { Vec3 } from '#rules/office/world-document.ts';
import { type Binding, resolveBindings } from './bindings.ts';
import { buildController, disposeController } from './controller-shape.ts';
import { palmFacing, pinchState } from './gestures.ts';
import { type Hand, type HandState, INPUT_ACTIONS, noActions } from './hand-state.ts';
import { SteadyPointer } from './steady-pointer.ts';

type Tracking = Pick<WebXRSessionManager, 'currentFrame' | 'referenceSpace'>;

/** Headsets offer these, though the browser's own types leave them out. */
interface HapticGamepad extends Gamepad {
  hapticActuators?: readonly { pulse(intensity: number, durationMs: number): Promise<unknown> }[];
}

/** From here on a squeezed trigger counts as pressed, whatever the runtime says. */
const PRESSED_FROM = 0.6;

function isHandProfile(profiles: readonly string[]): boolean {
  // Recognises hands by profile names such as `generic-hand`, for sources that come without
  // joints.
  return profiles.some((profile) => profile.includes('hand'));
}

/** One controller or bare hand for as long as it is connected. */
export class TrackedInput {
  readonly source: WebXRInputSource;
  /** Some devices say neither. */
  readonly hand: Hand | undefined;
  /**
   * Set only from joints, so it stays false for a controller.
   */
  isPalmUp = false;

  readonly #isHand: boolean;
  readonly #steady: SteadyPointer;
  readonly #last = new Vector3();
  /**
   * Empty until the motion controller is known. Until then only a pinch can register.
   */
  #bindings: readonly Binding[] = [];
  #shape: Mesh | undefined;
  /**
   * Kept between frames, because a pinch that has begun may open wider before it ends.
   */
  #isPinching = false;

  constructor(source: WebXRInputSource, material: StandardMaterial) {
    const { handedness, hand, profiles } = source.inputSource;
    this.source = source;
    this.hand = handedness === 'none' ? undefined : handedness;
    this.#isHand = Boolean(hand) || isHandProfile(profiles);
    // Without this, the first `movedBy` would report the distance from the origin of the scene.
    this.#last.copyFrom(source.pointer.position);
    this.#steady = new SteadyPointer(source.pointer);
    this.#steadyAfterTracking();
    // The engine may load the motion controller later, in which case the binding waits for its
    // signal.
    if (source.motionController) this.#bind(source.motionController);
    else source.onMotionControllerInitObservable.add((controller) => this.#bind(controller));
    if (!this.#isHand && source.grip) {
      this.#shape = buildController(source.uniqueId, source.grip, material);
    }
  }

  /** The hand's state in this frame, given that of the last one. */
  read(before: HandState, tracking: Tracking): HandState {
    const down = noActions();
    const stick = { x: 0, y: 0 };
    // Has to come before the pinch is used below.
    if (this.#isHand) this.#readJoints(tracking);
    for (const { action, componentId } of this.#bindings) {
      const component = this.source.motionController?.getComponent(componentId);
      if (!component) continue;
      const isSqueezed =
        (action === 'select' || action === 'grab') && component.value > PRESSED_FROM;
      // A trigger at 0.7 counts even if the runtime does not call it pressed. Other buttons rely
      // on the runtime alone.
      down[action] = component.pressed || isSqueezed;
      // Copies x and y, so the result does not change along with the component's own axes.
      if (action === 'stick') Object.assign(stick, component.axes);
    }
    if (this.#isHand && this.#isPinching) down.select = true;

    const pressed = noActions();
    const released = noActions();
    for (const action of INPUT_ACTIONS) {
      // A button down in two frames running is pressed in the first only. That holds only if
      // `before` really is the last frame: an empty state would make a held button count as
      // pressed again.
      pressed[action] = down[action] && !before.down[action];
      released[action] = !down[action] && before.down[action];
    }
    const profile = this.source.inputSource.profiles[0] ?? '';
    return { connected: true, isHand: this.#isHand, stick, down, pressed, released, profile };
  }

  /** In metres since the last call. */
  movedBy(): number {
    const { position } = this.source.pointer;
    const distance = Vector3.Distance(position, this.#last);
    // Copied, because the engine moves the same vector. Each call starts the measure anew, so two
    // callers would share the distance between them.
    this.#last.copyFrom(position);
    return distance;
  }

  get restingPoint(): Vector3 {
    // The live vector of the engine, not a copy, so it moves on with the hand and must not be
    // written to.
    return (this.source.grip ?? this.source.pointer).position;
  }

  steadyPinch(): void {
    if (this.#isHand) this.#steady.freeze();
  }

  /** Many devices feel nothing, and some refuse now and then. */
  pulse(intensity: number, durationMs: number): void {
    const gamepad: HapticGamepad | undefined = this.source.inputSource.gamepad;
    // If any link is missing, the whole chain is skipped, including the `catch`. A refused pulse
    // is dropped, as nothing depends on it.
    gamepad?.hapticActuators?.[0]?.pulse(intensity, durationMs).catch(() => {});
  }

  dispose(): void {
    if (this.#shape) disposeController(this.#shape);
  }

  /** Between the 3D engine's tracking and its lasers there is no other place. */
  #steadyAfterTracking(): void {
    const { source } = this;
    // Bound to the source and kept, so the replacement can call the engine's own tracking first
    // and then correct the result.
    const track = source.updateFromXRFrame.bind(source);
    source.updateFromXRFrame = (...frame) => {
      track(...frame);
      this.#steady.update(this.#isHand);
    };
  }

  #bind(controller: WebXRAbstractMotionController): void {
    this.#bindings = resolveBindings(this.hand ?? 'none', controller.getComponentIds());
  }

  #readJoints({ currentFrame, referenceSpace }: Tracking): void {
    const joints = this.source.inputSource.hand;
    // Leaves the pinch and the palm as they were. The side is needed because the palm's normal is
    // turned the other way for each hand.
    if (!joints || !this.hand || !currentFrame?.getJointPose) return;
    const place = (name: XRHandJoint): Vec3 | undefined => {
      const joint = joints.get(name);
      return joint && currentFrame.getJointPose?.(joint, referenceSpace)?.transform.position;
    };

    const thumb = place('thumb-tip');
    const finger = place('index-finger-tip');
    // If a fingertip is lost for a frame, the pinch keeps its last state. The palm below is
    // stricter and becomes false when a joint or the head is missing.
    if (thumb && finger) {
      const gap = Math.hypot(thumb.x - finger.x, thumb.y - finger.y, thumb.z - finger.z);
      this.#isPinching = pinchState(this.#isPinching, gap);
    }

    const wrist = place('wrist');
    const index = place('index-finger-metacarpal');
    const pinky = place('pinky-finger-metacarpal');
    // Taken in the same reference space as the joints, since otherwise the direction from palm to
    // head would mean nothing.
    const head = currentFrame.getViewerPose(referenceSpace)?.transform.position;
    this.isPalmUp =
      wrist && index && pinky && head
        ? palmFacing(this.hand, { wrist, index, pinky }, head)
        : false;
  }
}
