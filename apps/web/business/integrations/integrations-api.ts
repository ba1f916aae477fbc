/*
 * Lists the service calls of the integration area for one organization, grouped by what they act
 * on. Each entry is a function made from a route, and the call types passed to `productApi` tie
 * the route to its arguments and answer. Most are used as they come; the wrapped ones exist to
 * give callers plain arguments in place of a request object.
 */
import type { DestinationCalls } from '#contracts/integrations/destination-calls.ts';
import type { GithubItemKind } from '#contracts/integrations/github.ts';
import type { IntegrationCalls } from '#contracts/integrations/integration-calls.ts';
import type {
  LinkTarget,
  Ownership,
  ReturnPlace,
  StorageProvider,
} from '#contracts/integrations/integrations.ts';
import { productApi } from '#core/service/product-api.ts';

/**
 * Parts of the path marked with a colon come first as arguments, in the order of the route, and
 * the object with the other fields comes last: `linkTask('t1', 'r1', 12)` fills `:id` with `t1`
 * and sends `repositoryId` and `number`.
 */
export function integrationsApi(organizationId: string) {
  const call = productApi.calls<IntegrationCalls & DestinationCalls>(organizationId);
  return {
    hub: call('GET integrations/hub'),
    destinations: {
      list: call('GET integrations/destinations'),
      create: call('POST integrations/destinations'),
      update: call('PUT integrations/destinations/:id'),
      test: call('POST integrations/destinations/:id/test', { repeatable: true }),
      pause: call('POST integrations/destinations/:id/pause'),
      resume: call('POST integrations/destinations/:id/resume'),
      remove: call('POST integrations/destinations/:id/remove'),
      deliveries: call('GET integrations/destinations/:id/deliveries'),
      retry: call('POST integrations/destinations/:id/deliveries/:deliveryId/retry'),
    },
    connections: {
      list: call('GET integrations/connections'),
      // `returnTo` comes back in the completion of the flow, where the return page uses it to
      // choose its target.
      start: (provider: StorageProvider, ownership: Ownership, returnTo: ReturnPlace) =>
        call('POST integrations/connections/:provider/oauth/start')(provider, {
          ownership,
          returnTo,
        }),
      // Takes the flow's id alone, which the return page reads from its address.
      complete: (flowId: string) =>
        call('POST integrations/connections/oauth/complete')({ flowId }),
      check: call('POST integrations/connections/:id/check', { repeatable: true }),
      // `paused` is the state wanted, not a toggle: `false` resumes. Callers must work it out from
      // the connection's current state.
      pause: (id: string, paused: boolean) =>
        call('POST integrations/connections/:id/pause')(id, { paused }),
      disconnect: call('POST integrations/connections/:id/disconnect'),
    },
    files: {
      // Without a target both fields are undefined, so the request names no target.
      list: (target?: LinkTarget) =>
        call('GET integrations/external-files')({ targetType: target?.type, targetId: target?.id }),
      link: call('POST integrations/external-files'),
      googlePicker: (connectionId: string, target: LinkTarget) =>
        call('POST integrations/external-files/google/picker')({ connectionId, target }),
      // The options are spread next to the connection id, so an option left out is simply absent
      // from the request.
      browse: (connectionId: string, options: { folderId?: string; q?: string; next?: string }) =>
        call('GET integrations/external-files/onedrive/browse')({ connectionId, ...options }),
      remove: call('POST integrations/external-files/:id/remove'),
      check: call('POST integrations/external-files/:id/check', { repeatable: true }),
    },
    github: {
      install: call('POST integrations/github/install/start'),
      repositories: call('GET integrations/github/repositories'),
      // The project is optional; without one the request names none.
      resync: (projectId?: string) => call('POST integrations/github/resync')({ projectId }),
      project: call('GET integrations/github/projects/:id'),
      linkProject: (projectId: string, repositoryId: string) =>
        call('POST integrations/github/projects/:id/repositories')(projectId, { repositoryId }),
      unlinkProject: call(
        'POST integrations/github/projects/:id/repositories/:repositoryId/remove',
      ),
      task: call('GET integrations/github/tasks/:id'),
      // `q` may be empty, as it is when the search dialog opens.
      search: (repositoryId: string, kind: GithubItemKind, q: string) =>
        call('GET integrations/github/search')({ repositoryId, kind, q }),
      // Here an item is named by repository and number, because a search hit is linked that way.
      // `unlinkTask` takes the id of the linked item instead.
      linkTask: (taskId: string, repositoryId: string, number: number) =>
        call('POST integrations/github/tasks/:id/items')(taskId, { repositoryId, number }),
      unlinkTask: call('POST integrations/github/tasks/:id/items/:itemId/remove'),
    },
  };
}
