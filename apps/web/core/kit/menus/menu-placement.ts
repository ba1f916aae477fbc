/**
 * Works out from measured sizes where a menu goes beside its anchor, in pixels from the window's
 * edges.
 */
const GAP_PX = 6;
const MARGIN_PX = 8;

interface Size {
  width: number;
  height: number;
}

interface Surroundings {
  anchor: { left: number; right: number; top: number; bottom: number };
  menu: Size;
  view: Size;
  align: 'start' | 'end';
  isRtl: boolean;
}

export interface MenuPlace {
  opensUp: boolean;
  /** From the window's edges. */
  inset: { top: number; left?: number; right?: number };
  /** A longer menu would end outside the window. */
  room: number;
}

export function placeMenu({ anchor, menu, view, align, isRtl }: Surroundings): MenuPlace {
  const furthest = Math.max(MARGIN_PX, view.width - menu.width - MARGIN_PX);
  const inWindow = (distance: number) => Math.min(furthest, Math.max(MARGIN_PX, distance));
  // Start in left-to-right and end in right-to-left line up the left edges, the other two the
  // right.
  const linesUpLeft = (align === 'end') === isRtl;
  const side = linesUpLeft
    ? { left: inWindow(anchor.left) }
    : { right: inWindow(view.width - anchor.right) };

  const roomBelow = view.height - anchor.bottom - GAP_PX;
  // In a view 800 high, an anchor from 700 to 730 leaves 64 below and 694 above: a menu of 200
  // opens up, at 494. One of height 0 opens down.
  const opensUp = menu.height > 0 && roomBelow < menu.height && anchor.top - GAP_PX > roomBelow;
  const top = opensUp
    ? Math.max(MARGIN_PX, anchor.top - GAP_PX - menu.height)
    : anchor.bottom + GAP_PX;
  const room = (opensUp ? anchor.top - GAP_PX : roomBelow) - MARGIN_PX;
  return { opensUp, inset: { top, ...side }, room };
}
