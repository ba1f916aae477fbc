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

export function aiCharacter(avatarId: string): AiCharacter {
  return AI_CHARACTERS.get(avatarId) ?? AILUNE;
}
