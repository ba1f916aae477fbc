import { usePreferences } from '#core/preferences/preferences.ts';
import { roomName } from '#world/page/labels.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

/** Of a room in the office that the wearer is in; empty for any other. */
export function roomNameOf(roomId: string | null | undefined): string {
  const room = worldUiStore.getState().world?.rooms.find(({ id }) => id === roomId);
  return room ? roomName(room, usePreferences.getState().language) : '';
}
