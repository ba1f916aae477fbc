import { useResource } from '#core/resources/use-resource.ts';
import { wholeMailList } from '#mail/kit/whole-mail-list.ts';
import { useContactsApi } from './contacts-api.ts';

/** What pickers offer. Empty while it loads and when it cannot be had. */
export function useAudienceOptions() {
  const api = useContactsApi();
  const attributes = useResource(() => api.attributes(), [api]);
  const lists = useResource(() => wholeMailList(api.lists), [api]);
  return {
    attributes: attributes.data?.items ?? [],
    lists: lists.data?.items ?? [],
    reloadAttributes: attributes.reload,
    reloadLists: lists.reload,
  };
}
