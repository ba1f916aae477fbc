/*
 * Searches records, people, support and email at the same time for the text typed into the
 * palette. After a short pause in typing, the hook starts one search per source, stores each
 * answer as it comes and notes the query as answered once all have settled. A new query or
 * membership discards whatever the former run still delivers. Permissions are checked per source
 * before anything is sent, except for records, where the service decides.
 */
import { useEffect, useMemo, useState } from 'react';
import type { Membership } from '#contracts/accounts/session.ts';
import type { MailSearchHit } from '#contracts/mailbox/mail.ts';
import type { MemberList } from '#contracts/people/members.ts';
import type { RecordCalls } from '#contracts/records/record-calls.ts';
import type { RecordReference } from '#contracts/records/records.ts';
import type { SupportConversation } from '#contracts/support/conversations.ts';
import { classifyApiError } from '#core/errors/errors.tsx';
import { logger } from '#core/kit/logger.ts';
import { tellCustomersApart } from '#core/resources/record-source.ts';
import { listMembers } from '#core/service/known-marks.ts';
import { productApi } from '#core/service/product-api.ts';
import { holdsAny } from '#core/session/memberships.ts';
import { canOpenArea } from '#core/session/navigation-areas.ts';
import { findByName } from '#rules/texts/search-matching.ts';

export const SHORTEST_QUERY = 2;
const TYPING_PAUSE_MS = 180;
const MOST = { records: 12, people: 6, support: 8, email: 8 };

/** Of each answer, only what the palette shows. */
export interface RemoteHits {
  /** The note tells customers of one name apart. */
  records: { id: string; name: string | null; entity_type: string; note?: string | null }[];
  people: { userId: string; name: string; email: string; status: string }[];
  support: SupportConversation[];
  email: MailSearchHit[];
}

/**
 * One shared constant, so setting it again while the query is still too short causes no further
 * render.
 */
export const NO_HITS: RemoteHits = { records: [], people: [], support: [], email: [] };

export type SearchSource = keyof RemoteHits;

interface RemoteSearch {
  hits: RemoteHits;
  /** Some source has yet to answer for this query. */
  isAsking: boolean;
  failed: readonly SearchSource[];
}

/**
 * The service's order is kept: customers are looked up together in one go and put back by id. A
 * customer missing from that answer, like any other record, stays as the search returned it.
 */
export async function findRecords(
  organizationId: string,
  q: string,
  limit: number,
): Promise<RemoteHits['records']> {
  const search = productApi.calls<RecordCalls>(organizationId)('GET company/search');
  const { items } = await search({ q, limit });
  const isCustomer = (record: RecordReference) => record.entity_type === 'customers';
  const customers = await tellCustomersApart(organizationId, items.filter(isCustomer));
  return items.map((record) => customers.find(({ id }) => id === record.id) ?? record);
}

/** Each source shows as soon as it has answered, so that a slow mailbox holds nothing up. */
export function useRemoteSearch(membership: Membership, query: string): RemoteSearch {
  const [hits, setHits] = useState(NO_HITS);
  // Holds the last query that all sources have settled for. Comparing it with the current one
  // makes isAsking true in the very render that brings a new query: with 'an' answered and 'ann'
  // typed, it is true before the timer has even fired.
  const [answered, setAnswered] = useState({ query: '', failed: [] as SearchSource[] });
  // Kept across queries, or every letter would start with an empty cache; a new membership gets a
  // new one.
  const fetchMembers = useMemo(() => onceLoaded(membership), [membership]);

  useEffect(() => {
    if (query.length < SHORTEST_QUERY) {
      setHits(NO_HITS);
      return;
    }
    const run = new AbortController();
    const ask = async () => {
      const failed: SearchSource[] = [];
      const sources = Object.entries(sourcesFor(membership, query, fetchMembers));
      const asked = sources.map(async ([source, search]) => {
        // Each source catches its own failure, so Promise.all below does not reject and one broken
        // source cannot hide the others.
        const list = await search().catch((failure: unknown) => {
          logger.debug('One source of the search failed', failure);
          // A source that is closed to this member has nothing for them.
          if (classifyApiError(failure) === 'error') failed.push(source as SearchSource);
          return [];
        });
        // The updater form is needed because sources finish in any order and each must replace
        // just its own list. Until then, a source's hits from the former query remain visible.
        if (!run.signal.aborted) setHits((known) => ({ ...known, [source]: list }));
      });
      await Promise.all(asked);
      if (!run.signal.aborted) setAnswered({ query, failed });
    };
    // With 'an' typed at 0 ms and 'ann' at 100 ms, the first timer is cleared before its 180 ms
    // are over and just 'ann' is asked.
    const timer = setTimeout(() => void ask(), TYPING_PAUSE_MS);
    return () => {
      clearTimeout(timer);
      // The signal is not handed to the requests. Those already sent run to their end, and their
      // answers are dropped by the checks above.
      run.abort();
    };
  }, [membership, query, fetchMembers]);

  const isSearched = query.length >= SHORTEST_QUERY;
  return {
    hits,
    isAsking: isSearched && answered.query !== query,
    failed: isSearched ? answered.failed : [],
  };
}

/** The list of members comes whole, so it is not asked for again with every letter. */
function onceLoaded({ organizationId }: Membership): () => Promise<MemberList> {
  let loading: Promise<MemberList> | undefined;
  return async () => {
    // The promise is stored, not its result, so that queries overlapping the first load share one
    // request.
    loading ??= listMembers(organizationId);
    try {
      return await loading;
    } catch (failure) {
      // Forgotten on failure, or the rejected promise would answer every later query as well.
      loading = undefined;
      throw failure;
    }
  };
}

/**
 * Ties each source to the type of its own list, so a field added to RemoteHits does not compile
 * until it has a search here.
 */
type Sources = { [Source in keyof RemoteHits]: () => Promise<RemoteHits[Source]> };

function sourcesFor(
  membership: Membership,
  query: string,
  fetchMembers: () => Promise<MemberList>,
): Sources {
  const { organizationId, permissions } = membership;
  return {
    records: () => findRecords(organizationId, query, MOST.records),
    async people() {
      if (!holdsAny(permissions, ['people.read', 'people.admin'])) return [];
      const { members } = await fetchMembers();
      // Filtered before the cut, so inactive members do not use up any of the six places.
      const active = members.filter(({ status }) => status === 'active');
      return findByName(active, query).slice(0, MOST.people);
    },
    async support() {
      if (!canOpenArea(membership, 'support')) return [];
      const conversations = await productApi.support(organizationId).search(query);
      // This search takes no limit, so the cut is made here; records and email send theirs along.
      return conversations.slice(0, MOST.support);
    },
    async email() {
      if (!canOpenArea(membership, 'email')) return [];
      const answer = await productApi.mailboxes(organizationId).globalSearch(query, MOST.email);
      return answer.items;
    },
  };
}
