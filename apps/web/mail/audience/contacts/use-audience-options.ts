import { useResource } from '#core/resources/use-resource.ts';
import { useContactsApi } from './contacts-api.ts';

/** Enough for any picker, and the most that the service gives at once. */
export const MOST = '200';

/** What pickers offer. Empty while it loads and when it cannot be had. */
export function useAudienceOptions() {
  const api = useContactsApi();
  const attributes = useResource(() => api.attributes(), [api]);
  const lists = useResource(() => api.lists({ q: '', limit: MOST }), [api]);
  return {
    attributes: attributes.data?.items ?? [],
    lists: lists.data?.items ?? [],
    reloadAttributes: attributes.reload,
  };
}
