/*
 * Builds a complete player for tests, idle at the ground floor's origin; given fields replace the
 * defaults whole, so a new `position` needs all three coordinates.
 */
import type { PlayerState } from '#contracts/office/live.ts';

export function aPlayer(fields: Partial<PlayerState> = {}): PlayerState {
  return {
    sessionId: 'session',
    actorId: 'actor',
    actorType: 'human',
    name: 'Yusuf',
    appearance: { characterId: 'velkari-v1', appearanceVersion: 1, presetId: 'casual' },
    status: 'online',
    worldId: 'test-office',
    floorId: 'ground',
    roomId: null,
    position: { x: 0, y: 0, z: 0 },
    rotation: 0,
    animation: 'idle',
    sequence: 0,
    timestamp: 1,
    ...fields,
  };
}
