/** Where a panel opens, seen from the head. Lengths are metres. */
export interface PanelPlacement {
  distance: number;
  /** To the wearer's right. */
  side: number;
  /** Below the eyes. */
  drop: number;
  /** Radians by which the panel leans back, its face up towards the eyes. */
  tilt: number;
}

export const DEFAULT_PLACEMENT: PanelPlacement = {
  distance: 1.15,
  side: 0,
  drop: 0.12,
  tilt: 0.08,
};
