import { create } from 'zustand';

/** A focus id that begins so names a door; any other names an entity. */
export const DOOR_FOCUS_PREFIX = 'door:';

export function isDoorFocus(id: string): boolean {
  return id.startsWith(DOOR_FOCUS_PREFIX);
}

/** In pixels of the page. */
export interface PagePoint {
  x: number;
  y: number;
}

export interface EngineAnchors {
  /** Above the own avatar; null in the first-person camera. */
  player: PagePoint | null;
  /** Above the nearest employee figure. */
  person: (PagePoint & { entityId: string }) | null;
  /** The name tags of people nearby, already stacked. */
  players: readonly (PagePoint & { sessionId: string })[];
  /** The focused door or object, with the room that it leads into or stands in. */
  focus: (PagePoint & { id: string; roomId: string | null }) | null;
  ai: readonly (PagePoint & { agentId: string })[];
  aiNear: (PagePoint & { agentId: string }) | null;
}

export interface WorldAnchors extends EngineAnchors {
  /** Written by the page: the person whose card is open. */
  openSessionId: string | null;
  /** Written by the page: the agent whose speech bubble is open. */
  aiBubble: string | null;
}

export const NO_ANCHORS: EngineAnchors = {
  player: null,
  person: null,
  players: [],
  focus: null,
  ai: [],
  aiNear: null,
};

/** Where the page draws its overlays over the 3D view. The engine writes only what has changed. */
export const worldAnchorStore = create<WorldAnchors>(() => ({
  ...NO_ANCHORS,
  openSessionId: null,
  aiBubble: null,
}));
