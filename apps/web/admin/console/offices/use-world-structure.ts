/*
 * Loads the offices of a company, keeps track of the chosen one and loads its structure. The
 * chosen id is checked against the loaded list first, so no structure is requested until that list
 * is there.
 */
import { useState } from 'react';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useWorldSummaries(organizationId: string) {
  return useResource(
    async () => (await productApi.admin(organizationId).overview()).workspace.worlds,
    [organizationId],
  );
}

/** The company's default office, until the member chooses another. */
function useChosenWorld(worlds: readonly { id: string }[] | null) {
  const { defaultWorldId } = useWorkspace().membership;
  const [chosenId, choose] = useState(defaultWorldId);
  // An id that is not in the list, such as a deleted office's, gives way to the first office.
  const world = worlds?.find(({ id }) => id === chosenId) ?? worlds?.[0];
  return [world?.id, choose] as const;
}

export function useWorldStructure(organizationId: string) {
  const worlds = useWorldSummaries(organizationId);
  const [worldId, choose] = useChosenWorld(worlds.data);
  const structure = useResource(
    async () => (worldId ? productApi.admin(organizationId).worldStructure(worldId) : null),
    [organizationId, worldId],
  );
  return { worlds, worldId, choose, structure };
}
