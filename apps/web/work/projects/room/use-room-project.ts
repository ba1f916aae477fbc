import { useResource } from '#core/resources/use-resource.ts';
import { workApi } from '#work/model/work-api.ts';
import { useWorkChanged } from '#work/model/work-changes.ts';

export function useRoomProject(
  organizationId: string,
  worldId: string,
  roomId: string,
  enabled = true,
) {
  const room = useResource(
    async () => (enabled ? workApi(organizationId).roomProject(worldId, roomId) : null),
    [organizationId, worldId, roomId, enabled],
  );
  useWorkChanged(room.reload);
  // While another room's project loads, the last one must not pass for it.
  return room.state === 'loading' && !room.isRefreshing ? { ...room, data: null } : room;
}
