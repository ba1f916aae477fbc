import type { PublishedWorld, RoomRow, WorldRow } from '#contracts/worlds.ts';
import { encoded } from '#core/service/api-paths.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

export function worldsApi(company: ApiScope, live: ApiScope) {
  return {
    list: () => live.get<WorldRow[]>('worlds'),
    snapshot: (worldId: string) => live.get<PublishedWorld>(encoded`worlds/${worldId}/snapshot`),
    rooms: (worldId: string) => live.get<RoomRow[]>(encoded`worlds/${worldId}/rooms`),
    templates: () => company.get('world-templates'),
    create: (body: object) => company.post<WorldRow>('worlds', body),
    remove: (worldId: string, confirmation: string) =>
      company.delete(encoded`worlds/${worldId}`, { confirmation }),
  };
}
