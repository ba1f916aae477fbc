/*
 * Tells players who share a name apart, by the mark that the namesakes hook gives or else by the
 * room they are in.
 */
import type { PlayerState } from '#contracts/office/live.ts';
import { repeatedIn, useMarksOfNamesakes } from '#core/kit/forms/use-namesakes.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { roomName } from './labels.ts';

/** Guests, and members without rights to the lists of colleagues, see in which room a namesake is. */
export function useMarksOfPlayers(
  players: readonly PlayerState[],
): (player: PlayerState) => string | undefined {
  const names = players.map(({ name }) => name);
  const markOf = useMarksOfNamesakes(names);
  const rooms = worldUiStore(({ world }) => world)?.rooms ?? [];
  const language = useLanguage();
  const repeated = repeatedIn(names);
  return ({ actorId, name, roomId }) => {
    const room = repeated.has(name) && rooms.find(({ id }) => id === roomId);
    // The room is only the fallback. A name that occurs once, or a `roomId` that is not among the
    // world's rooms, adds nothing here.
    return markOf(actorId, name) ?? (room ? roomName(room, language) : undefined);
  };
}
