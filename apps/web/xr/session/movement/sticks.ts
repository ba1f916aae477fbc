import type { Hand, HandState } from '#xr/session/input/hand-state.ts';

export type Stick = HandState['stick'];

export interface Sticks {
  /** The hand that turns and jumps; the other one walks. */
  turnHand: Hand;
  move: Stick;
  turn: Stick;
}

const AT_REST: Stick = { x: 0, y: 0 };

/** A stick that another purpose has taken reads as at rest. */
export function readSticks(
  hands: Record<Hand, HandState>,
  moveHand: Hand,
  isTaken: (hand: Hand) => boolean,
): Sticks {
  const turnHand = moveHand === 'left' ? 'right' : 'left';
  const read = (hand: Hand) => (isTaken(hand) ? AT_REST : hands[hand].stick);
  return { turnHand, move: read(moveHand), turn: read(turnHand) };
}
