// What every office asks for before it can be built. Nothing heavy is imported here: the way in
// sends these requests ahead of the 3D engine's code.

import { encoded } from '#contracts/calling/api-paths.ts';
import { askForTicketEarly } from '#core/live/early-ticket.ts';
import { askEarly } from '#core/service/early-answers.ts';
import { productApi } from '#core/service/product-api.ts';
import {
  CHARACTER_INDEX_PATH,
  PACK_INDEX_PATH,
  PUBLISHED_ASSETS_PATH,
  PUBLISHED_TIMEOUT_MS,
} from '#rules/office/catalogue/catalogue-paths.ts';
import { loadWardrobeCatalog } from '#world/avatar/wardrobe.ts';
import { readShadersEarly } from '#world/engine/shaders/kept-shaders.ts';

export const SNAPSHOT_LIMIT_MS = 30_000;

export function snapshotPath(organizationId: string, worldId: string): string {
  return encoded`live/organizations/${organizationId}/worlds/${worldId}/snapshot`;
}

export function requestSnapshot(path: string): Promise<Response> {
  return productApi.http.response(path, { signal: AbortSignal.timeout(SNAPSHOT_LIMIT_MS) });
}

export function askForOfficeEarly(organizationId: string, worldId: string): void {
  askEarly(snapshotPath(organizationId, worldId), requestSnapshot);
  askForTicketEarly(organizationId, worldId);
  askEarly(PUBLISHED_ASSETS_PATH, (path) =>
    fetch(path, { signal: AbortSignal.timeout(PUBLISHED_TIMEOUT_MS) }),
  );
  for (const index of [PACK_INDEX_PATH, CHARACTER_INDEX_PATH])
    askEarly(index, (path) => fetch(path));
  readShadersEarly();
  // It keeps its answer; after a failure the first avatar asks again and reports it.
  void Promise.allSettled([loadWardrobeCatalog()]);
}
