/**
 * Works out where a tip goes beside its target, from measurements alone and without touching the
 * page. The preferred side is tried first, then the fixed order, each by computing the position
 * there and checking it against the window. The winning position is then pushed inside the margins
 * and rounded.
 */
export type Side = 'top' | 'bottom' | 'start' | 'end';

interface Size {
  width: number;
  height: number;
}

export interface Surroundings {
  target: Size & { left: number; top: number };
  tip: Size;
  view: Size;
  /**
   * Swaps what `start` and `end` mean; `top` and `bottom` are the same either way.
   */
  isRtl: boolean;
}

const GAP_PX = 6;
const MARGIN_PX = 8;
const SIDES_IN_ORDER: readonly Side[] = ['top', 'bottom', 'end', 'start'];

/**
 * A missing or unknown word gives `top`.
 */
export function sideFrom(word: string | undefined): Side {
  return SIDES_IN_ORDER.find((side) => side === word) ?? 'top';
}

/** Where a tip goes: on the first side with room, and never over the window's edge. */
export function placeTip(preferred: Side, around: Surroundings) {
  const { target, tip, view } = around;
  const hasMoreRoomAbove = target.top > view.height - target.top - target.height;
  const side =
    [preferred, ...SIDES_IN_ORDER].find((candidate) => fits(candidate, around)) ??
    (hasMoreRoomAbove ? 'top' : 'bottom');
  const { left, top } = positionOn(side, around);
  return {
    side,
    left: withinMargins(left, view.width - tip.width),
    top: withinMargins(top, view.height - tip.height),
  };
}

function fits(side: Side, around: Surroundings): boolean {
  const { tip, view } = around;
  const { left, top } = positionOn(side, around);
  // Only the direction away from the target is checked. Sticking out the other way is put right
  // later by `withinMargins`.
  if (side === 'top') return top >= MARGIN_PX;
  if (side === 'bottom') return top + tip.height <= view.height - MARGIN_PX;
  return isLeft(side, around) ? left >= MARGIN_PX : left + tip.width <= view.width - MARGIN_PX;
}

function positionOn(side: Side, around: Surroundings) {
  const { target, tip } = around;
  if (side === 'top' || side === 'bottom') {
    return {
      left: target.left + (target.width - tip.width) / 2,
      top: side === 'top' ? target.top - GAP_PX - tip.height : target.top + target.height + GAP_PX,
    };
  }
  return {
    left: isLeft(side, around)
      ? target.left - GAP_PX - tip.width
      : target.left + target.width + GAP_PX,
    top: target.top + (target.height - tip.height) / 2,
  };
}

function isLeft(side: 'start' | 'end', { isRtl }: Surroundings): boolean {
  // From left to right, `start` is the left side; from right to left, `end` is.
  return (side === 'end') === isRtl;
}

function withinMargins(position: number, room: number): number {
  // The near edge wins if the tip is too large: 290 wide in a window of 300 leaves a room of 10,
  // so at most 2, which is raised to 8.
  return Math.round(Math.max(MARGIN_PX, Math.min(position, room - MARGIN_PX)));
}
