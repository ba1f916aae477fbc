import { useCallback, useMemo } from 'react';
import { callsStore } from '#core/calls/calls-store.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useOptionalWorkspace } from '#core/session/workspace.tsx';
import { isolateText } from '#rules/texts/bidi.ts';

export function repeatedIn<Name>(names: readonly Name[]): ReadonlySet<Name> {
  const seen = new Set<Name>();
  return new Set(names.filter((name) => seen.size === seen.add(name).size));
}

/**
 * Where one of several is chosen, members of one name are told apart by their mail. It takes all names
 * that are offered, and then either id of a member; anything else that is offered twice stays as it is.
 */
export function useNamesakes(names: readonly unknown[]): (id: string, name: string) => string {
  const mailOf = useMailOfNamesakes(names);
  return useCallback(
    (id, name) => {
      const mail = mailOf(id, name);
      return mail ? `${name} · ${isolateText(mail)}` : name;
    },
    [mailOf],
  );
}

/** Undefined for whoever shares their name with nobody. */
export function useMailOfNamesakes(
  names: readonly unknown[],
): (id: string, name: string) => string | undefined {
  // Chats and meetings also lie over the pages, outside of every workspace.
  const reached = callsStore(({ member }) => member?.organizationId);
  const organizationId = useOptionalWorkspace()?.organizationId ?? reached;
  const repeated = useMemo(() => repeatedIn(names), [names]);
  const isWanted = repeated.size > 0;
  const { data } = useResource(
    async () => (organizationId && isWanted ? productApi.members(organizationId).list() : null),
    [organizationId, isWanted],
  );
  return useCallback(
    (id, name) =>
      repeated.has(name)
        ? data?.members.find(({ userId, membershipId }) => userId === id || membershipId === id)
            ?.email
        : undefined,
    [repeated, data],
  );
}
