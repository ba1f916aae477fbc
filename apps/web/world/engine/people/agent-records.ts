import type { Vec3 } from '#rules/office/world-document.ts';
import type { AI_STATE_COLOURS } from '#world/state/ai-characters.ts';

export type AiState = keyof typeof AI_STATE_COLOURS;

/** What the engine reads of an entry in the roster of AI agents. */
export interface WorldAgent {
  id: string;
  worldId: string | null;
  name: string;
  /** A character's id. */
  avatar: string;
  posture: string;
  deskEntityId?: string | null;
  position: Vec3;
  /** In degrees. */
  rotation: number;
  floorId: string | null;
  status: string;
}

export interface AgentSeat {
  position: Vec3;
  /** In degrees. */
  rotation: number;
  seatHeight: number;
}
