import { clamp, type PlanPoint, planarDistance } from '#rules/office/geometry/plane.ts';

export interface AiCharacter {
  model: string;
  /** Where the seated figure rests, in metres: above its feet, and behind its centre. */
  seatSurface: number;
  seatBack: number;
}

const AILUNE: AiCharacter = {
  model: '/characters/ailune-v1/Ailune_v1.glb',
  seatSurface: 0.39,
  seatBack: 0.15,
};

/** By avatar id. */
const AI_CHARACTERS: ReadonlyMap<string, AiCharacter> = new Map([['ailune-v1', AILUNE]]);

/** The colour of an agent's status ring. */
export const AI_STATE_COLOURS = {
  idle: '#2ec7d6',
  listening: '#22c55e',
  thinking: '#f59e0b',
  speaking: '#5b7cff',
} as const;

const SLOWEST_WALK_M_PER_S = 0.7;
const FASTEST_WALK_M_PER_S = 1.9;

export function aiCharacter(avatarId: string): AiCharacter {
  return AI_CHARACTERS.get(avatarId) ?? AILUNE;
}

export function pathLength(points: readonly PlanPoint[]): number {
  return points.reduce(
    (sum, point, index) => sum + planarDistance(points[index - 1] ?? point, point),
    0,
  );
}

/** The pace that arrives after `walkMs`, as far as that still looks like walking. */
export function aiWalkSpeed(length: number, walkMs: number): number {
  if (walkMs <= 0) return FASTEST_WALK_M_PER_S;
  return clamp(length / (walkMs / 1000), SLOWEST_WALK_M_PER_S, FASTEST_WALK_M_PER_S);
}
