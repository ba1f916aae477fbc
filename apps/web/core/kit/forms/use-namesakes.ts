import { useCallback, useMemo } from 'react';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { AssigneeScope } from '#contracts/work/work.ts';
import { usePolling } from '#core/async/use-polling.ts';
import { callsStore } from '#core/calls/calls-store.ts';
import { classifyApiError } from '#core/errors/errors.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useOptionalWorkspace } from '#core/session/workspace.tsx';
import { fetchDirectory } from '#people/directory/presence-rules.ts';
import { isolateText } from '#rules/texts/bidi.ts';

/** Beside a bare name, nothing says that its mail is missing, or offers to try again. */
const TRY_AGAIN_MS = 5000;

export function repeatedIn<Name>(names: readonly Name[]): ReadonlySet<Name> {
  const seen = new Set<Name>();
  return new Set(names.filter((name) => seen.size === seen.add(name).size));
}

/**
 * Where one of several is chosen, members of one name are told apart by their mail, or their job. It
 * takes all names that are offered, and then either id of a member; anything else that is offered
 * twice stays as it is.
 */
export function useNamesakes(names: readonly unknown[]): (id: string, name: string) => string {
  const markOf = useMarksOfNamesakes(names);
  return useCallback(
    (id, name) => {
      const mark = markOf(id, name);
      return mark ? `${name} · ${isolateText(mark)}` : name;
    },
    [markOf],
  );
}

/** Undefined for whoever shares their name with nobody. */
export function useMarksOfNamesakes(
  names: readonly unknown[],
): (id: string, name: string) => string | undefined {
  // Chats and meetings also lie over the pages, outside of every workspace.
  const reached = callsStore(({ member }) => member?.organizationId);
  const organizationId = useOptionalWorkspace()?.organizationId ?? reached;
  const repeated = useMemo(() => repeatedIn(names), [names]);
  const isWanted = repeated.size > 0;
  const marks = useResource(
    async () => (organizationId && isWanted ? marksOfMembers(organizationId) : null),
    [organizationId, isWanted],
  );
  usePolling(marks, marks.state === 'error' ? TRY_AGAIN_MS : null);
  const { data } = marks;
  return useCallback(
    (id, name) => (repeated.has(name) ? data?.get(id) || undefined : undefined),
    [repeated, data],
  );
}

async function marksOfMembers(organizationId: string): Promise<Map<string, string>> {
  const list = await ifPermitted(productApi.members(organizationId).list());
  if (list)
    return new Map(
      list.members.flatMap(({ userId, membershipId, email }) => [
        [userId, email],
        [membershipId, email],
      ]),
    );
  const assigneesPath = encoded`organizations/${organizationId}/company/tasks/assignees`;
  const [entries = [], assignees] = await Promise.all([
    ifPermitted(fetchDirectory((path) => productApi.request(path), organizationId)),
    ifPermitted(productApi.request<AssigneeScope>(assigneesPath)),
  ]);
  const jobs = new Map(
    entries.map(({ id, position, department }) => [
      id,
      [position, department].filter(Boolean).join(' · '),
    ]),
  );
  for (const { memberId, userId } of assignees?.items ?? [])
    jobs.set(memberId, jobs.get(userId) ?? '');
  return jobs;
}

async function ifPermitted<Answer>(asked: Promise<Answer>): Promise<Answer | undefined> {
  try {
    return await asked;
  } catch (failure) {
    if (classifyApiError(failure) === 'error') throw failure;
    return undefined;
  }
}
