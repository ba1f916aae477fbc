import type { Permission } from '#contracts/accounts/session.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useHomeWorlds } from '#home/home-sources.ts';
import { fetchDirectory } from '#people/directory/presence-rules.ts';
import { hrApi } from '#people/hr/hr-api.ts';
import { useMembers } from '#people/use-members.ts';
import { workApi } from '#work/model/work-api.ts';

export type PeopleData = ReturnType<typeof usePeopleData>;

/** Only the list of members is needed: whatever else is missing takes its tab or column along. */
export function usePeopleData() {
  const { organizationId } = useWorkspace();
  const hr = hrApi(organizationId);
  return {
    list: useMembers(),
    hrDirectory: useGated(['people.read'], () => hr.directory()),
    inbox: useGated(['people.read'], () => hr.inbox()),
    corrections: useGated(['people.read'], () =>
      // Somebody without a team is refused; for them as for an outage, none is waiting.
      hr.waitingCorrections().catch(() => null),
    ),
    directory: useGated(['world.directory.read'], () =>
      fetchDirectory((path) => productApi.request(path), organizationId),
    ),
    workload: useGated(['tasks.approve', 'tasks.admin'], () => workApi(organizationId).team()),
    worlds: useHomeWorlds(),
  };
}

/** Without any of the rights, nothing is asked for and the data is null. */
function useGated<Value>(anyOf: readonly Permission[], load: () => Promise<Value>) {
  const { organizationId, membership } = useWorkspace();
  const isAllowed = anyOf.some((permission) => membership.permissions.includes(permission));
  return useResource(async () => (isAllowed ? load() : null), [organizationId, isAllowed]);
}
