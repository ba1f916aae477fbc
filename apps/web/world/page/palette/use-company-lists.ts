/*
 * Fetches two lists that the browser does not hold: the worlds of a member's organization and the
 * records that match a typed query. Both requests hang on the organization id, which is null
 * outside a member session, so other visitors get empty lists without a request.
 */
import type { WorldRow } from '#contracts/office/worlds.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import {
  findRecords,
  type RemoteHits,
  SHORTEST_QUERY,
} from '#core/dashboard/search/remote-search.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { holds } from '#world/page/navigation/destinations.ts';
import type { WorldSession } from '#world/state/world-contexts.ts';

const TYPING_PAUSE_MS = 180;
const MOST_FOUND = 10;

type FoundRecord = RemoteHits['records'][number];

export interface CompanyLists {
  worlds: readonly WorldRow[];
  records: readonly FoundRecord[];
}

/** What only the service knows. Either list stays empty when its request fails. */
export function useCompanyLists(session: WorldSession, query: string): CompanyLists {
  const organizationId = session.mode === 'member' ? session.member.organizationId : null;
  const mayJoin = holds(session, 'world.join');
  // The permission is among the dependencies, so the list is fetched again when the right to join
  // changes.
  const worlds = useResource(
    async () => (organizationId && mayJoin ? productApi.worlds(organizationId).list() : []),
    [organizationId, mayJoin],
  );
  const records = useRecords(organizationId, query);
  return { worlds: worlds.data ?? [], records };
}

function useRecords(organizationId: string | null, query: string): readonly FoundRecord[] {
  const settled = useDebouncedValue(query, TYPING_PAUSE_MS);
  const { data } = useResource(async () => {
    if (!organizationId || settled.length < SHORTEST_QUERY) return [];
    return findRecords(organizationId, settled, MOST_FOUND);
  }, [organizationId, settled]);
  // The raw query is tested here, since the settled one lags by 180 ms: clearing the field hides
  // the old hits at once.
  return query.length < SHORTEST_QUERY ? [] : (data ?? []);
}
