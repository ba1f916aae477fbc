export interface Rect {
  x: number;
  y: number;
  w: number;
  h: number;
}

/** What the pointer's highlight looks like; `none` shows none. */
export type HitTone = 'neutral' | 'primary' | 'danger' | 'none';

/** An area of a panel that can be pressed or dragged, in canvas pixels as the viewer sees them. */
export interface HitRegion {
  id: string;
  rect: Rect;
  onPress?: (() => void) | undefined;
  /** Of the highlight's corners. */
  radius: number;
  tone: HitTone;
  /** It does not respond, yet shields what lies beneath it. */
  disabled?: true;
  /** Pressing it carries the panel away. */
  drag?: true;
}

/** The topmost region there, which is the one that was drawn last. */
export function hitAt(regions: readonly HitRegion[], x: number, y: number): HitRegion | undefined {
  return regions.findLast(
    ({ rect }) => x >= rect.x && x <= rect.x + rect.w && y >= rect.y && y <= rect.y + rect.h,
  );
}
