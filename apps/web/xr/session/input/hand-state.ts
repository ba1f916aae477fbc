export const INPUT_ACTIONS = ['select', 'grab', 'stick', 'primary', 'secondary'] as const;

export type InputAction = (typeof INPUT_ACTIONS)[number];
export type Hand = 'left' | 'right';
export type ActionFlags = Record<InputAction, boolean>;

/** What a hand does in this frame, with a controller or bare. */
export interface HandState {
  connected: boolean;
  /** Tracked fingers instead of a controller. */
  isHand: boolean;
  /** From -1 to 1; y is negative when pushed forward. */
  stick: { x: number; y: number };
  down: ActionFlags;
  /** Only in the first frame of a press. */
  pressed: ActionFlags;
  /** Only in the first frame after it. */
  released: ActionFlags;
  /** The device as it names itself, or nothing. */
  profile: string;
}

export function noActions(): ActionFlags {
  return { select: false, grab: false, stick: false, primary: false, secondary: false };
}

export function emptyHand(): HandState {
  return {
    connected: false,
    isHand: false,
    stick: { x: 0, y: 0 },
    down: noActions(),
    pressed: noActions(),
    released: noActions(),
    profile: '',
  };
}
