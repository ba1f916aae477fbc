/*
 * Translates between the parts of a controller and what the office understands. `resolveBindings`
 * picks one component for each action when a controller is known, `pressCommands` turns the
 * presses of a frame into commands, and `HoldTimer` recognises a long press from frame times.
 */
import { type ActionFlags, type Hand, INPUT_ACTIONS, type InputAction } from './hand-state.ts';

export type XrCommand = 'interact' | 'back' | 'recenter' | 'microphone' | 'dock' | 'view';

export interface Binding {
  action: InputAction;
  componentId: string;
}

/**
 * The order is the preference: a controller with both is read by its thumbstick.
 */
const STICKS = ['xr-standard-thumbstick', 'xr-standard-touchpad'];
const ANY_HAND = {
  select: ['xr-standard-trigger'],
  grab: ['xr-standard-squeeze'],
  stick: STICKS,
  primary: [],
  secondary: [],
};

/** The parts of a controller that serve each action: the first that it has. */
const XR_INPUT_BINDINGS: Record<Hand | 'none', Record<InputAction, readonly string[]>> = {
  left: { ...ANY_HAND, primary: ['x-button'], secondary: ['y-button'] },
  right: { ...ANY_HAND, primary: ['a-button'], secondary: ['b-button'] },
  none: ANY_HAND,
};

type Commands = readonly (readonly [Hand, InputAction, XrCommand])[];

/**
 * The left stick is missing because its command needs a long press and stands in the list below.
 */
const XR_PRESS_COMMANDS: Commands = [
  ['right', 'primary', 'interact'],
  ['right', 'secondary', 'back'],
  ['right', 'stick', 'recenter'],
  ['left', 'primary', 'microphone'],
  ['left', 'secondary', 'dock'],
];

export const XR_HOLD_COMMANDS: Commands = [['left', 'stick', 'view']];

const HOLD_S = 0.6;
/** Sums of frame times miss a round figure by a hair. */
const ROUNDING_S = 1e-9;

export function resolveBindings(hand: Hand | 'none', offered: readonly string[]): Binding[] {
  return INPUT_ACTIONS.flatMap((action) => {
    const componentId = XR_INPUT_BINDINGS[hand][action].find((id) => offered.includes(id));
    // An empty array makes `flatMap` drop the action, so a controller without a part for it simply
    // has no binding.
    return componentId ? [{ action, componentId }] : [];
  });
}

export function pressCommands(hand: Hand, pressed: ActionFlags): XrCommand[] {
  return XR_PRESS_COMMANDS.filter(([of, action]) => of === hand && pressed[action]).map(
    ([, , command]) => command,
  );
}

/** Fires once for each long press. */
export class HoldTimer {
  #heldS = 0;
  #hasFired = false;

  update(isDown: boolean, seconds: number): boolean {
    // A single frame with the button up starts the count again from zero.
    this.#heldS = isDown ? this.#heldS + seconds : 0;
    const isLong = this.#heldS >= HOLD_S - ROUNDING_S;
    const fires = isLong && !this.#hasFired;
    // Stays set while the button is down, which blocks further firing. Letting go brings the sum
    // to zero and clears it.
    this.#hasFired = isLong;
    return fires;
  }
}
