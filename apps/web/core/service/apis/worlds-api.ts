/*
 * Gathers the calls about worlds into one object over two scopes: the list, a world's snapshot,
 * its rooms and its ticket go through `live`, while templates, creation and removal go through
 * `company`. Building the object sends nothing; requests go out when its members are called.
 */
import { encoded } from '#contracts/calling/api-paths.ts';
import { callsIn } from '#contracts/calling/caller.ts';
import type { AdminCalls } from '#contracts/company/admin-calls.ts';
import type { LiveTicket } from '#contracts/office/live.ts';
import type { WorldCalls } from '#contracts/office/world-calls.ts';
import type { PublishedWorld, RoomRow, WorldRow } from '#contracts/office/worlds.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

export function worldsApi(company: ApiScope, live: ApiScope) {
  const call = callsIn<WorldCalls & AdminCalls>(company);
  return {
    list: () => live.get<WorldRow[]>('worlds'),
    snapshot: (worldId: string) => live.get<PublishedWorld>(encoded`worlds/${worldId}/snapshot`),
    rooms: (worldId: string) => live.get<RoomRow[]>(encoded`worlds/${worldId}/rooms`),
    ticket: (worldId: string) =>
      live.send<LiveTicket>('POST', encoded`worlds/${worldId}/ticket`, {}, { repeatable: true }),
    templates: call('GET world-templates'),
    create: call('POST worlds'),
    // The confirmation travels in the body, apart from the id in the path, and `options` hands on
    // a key that the caller chose.
    remove: (worldId: string, confirmation: string, options?: { key: string }) =>
      call('DELETE worlds/:id')(worldId, { confirmation }, options),
  };
}
