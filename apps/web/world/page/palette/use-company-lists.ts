import { useEffect, useState } from 'react';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { WorldRow } from '#contracts/office/worlds.ts';
import { type RemoteHits, SHORTEST_QUERY } from '#core/dashboard/search/remote-search.ts';
import { logger } from '#core/kit/logger.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { holds } from '#world/page/navigation/destinations.ts';
import type { WorldSession } from '#world/state/world-contexts.ts';

const TYPING_PAUSE_MS = 180;

type FoundRecord = RemoteHits['records'][number];

export interface CompanyLists {
  worlds: readonly WorldRow[];
  records: readonly FoundRecord[];
}

/** What only the service knows. Either list stays empty when its request fails. */
export function useCompanyLists(session: WorldSession, query: string): CompanyLists {
  const organizationId = session.mode === 'member' ? session.member.organizationId : null;
  const mayJoin = holds(session, 'world.join');
  const worlds = useResource(
    async () => (organizationId && mayJoin ? productApi.worlds(organizationId).list() : []),
    [organizationId, mayJoin],
  );
  const records = useRecords(organizationId, query);
  return { worlds: worlds.data ?? [], records };
}

function useRecords(organizationId: string | null, query: string): readonly FoundRecord[] {
  const [records, setRecords] = useState<readonly FoundRecord[]>([]);

  useEffect(() => {
    if (!organizationId || query.length < SHORTEST_QUERY) {
      setRecords([]);
      return;
    }
    const search = new AbortController();
    const timer = setTimeout(async () => {
      const found = await searchRecords(organizationId, query);
      if (!search.signal.aborted) setRecords(found);
    }, TYPING_PAUSE_MS);
    return () => {
      clearTimeout(timer);
      search.abort();
    };
  }, [organizationId, query]);

  return records;
}

async function searchRecords(organizationId: string, query: string): Promise<FoundRecord[]> {
  try {
    const company = productApi.company(organizationId);
    return (await company.request<{ items: FoundRecord[] }>(encoded`search?q=${query}&limit=10`))
      .items;
  } catch (failure) {
    logger.debug('The search for records failed', failure);
    return [];
  }
}
