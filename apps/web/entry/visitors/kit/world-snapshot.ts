import { useMemo } from 'react';
import type { WorldRow } from '#contracts/office/worlds.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { type ResourceState, useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { placeOptions } from './place-options.ts';

/** `worlds` is undefined until they are there, and when they cannot be read. */
export function useWorlds() {
  const { organizationId } = useWorkspace();
  const { data, reload } = useResource(
    () => productApi.worlds(organizationId).list(),
    [organizationId],
  );
  const worlds: WorldRow[] | undefined = data ?? undefined;
  return { worlds, hasNone: worlds?.length === 0, reload };
}

/** Its data is never that of the world asked for before. */
function useWorldSnapshot(worldId: string | null): ResourceState<WorldDocument | null> {
  const { organizationId } = useWorkspace();
  const resource = useResource(async () => {
    if (!worldId) return null;
    return (await productApi.worlds(organizationId).snapshot(worldId)).snapshot as WorldDocument;
  }, [organizationId, worldId]);
  const isOfAnother = resource.state === 'loading' && !resource.isRefreshing;
  return isOfAnother ? { ...resource, data: null } : resource;
}

/** What there is to choose from in a published world. */
export function usePlaces(worldId: string | null) {
  const language = useLanguage();
  const { data, state } = useWorldSnapshot(worldId);
  const places = useMemo(() => data && placeOptions(data, language), [data, language]);
  return { places, isLoading: !data && state === 'loading' };
}
