export interface WindowSlots {
  /** Ahead, beside it, and on the other side. */
  slots: [WindowId, WindowId, WindowId];
  /** A higher number was used later. */
  used: Map<string, number>;
}

type WindowId = string | null;

export function emptyWindowSlots(): WindowSlots {
  return { slots: [null, null, null], used: new Map() };
}

/** Its own, else the first that is free, else the one whose window was used longest ago. */
export function chooseWindowSlot({ slots, used }: WindowSlots, id: string): number {
  for (const wanted of [id, null]) if (slots.includes(wanted)) return slots.indexOf(wanted);
  const times = slots.map((window) => (window !== null && used.get(window)) || 0);
  return times.indexOf(Math.min(...times));
}
