import { useEffect } from 'react';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import { useActiveMemberList } from '#core/kit/forms/use-active-members.ts';
import { type Resource, useResource } from '#core/resources/use-resource.ts';
import { hasCode } from '#core/service/api-error.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useSupportApi } from '#support/support-api.ts';

export interface Named {
  id: string;
  name: string;
}

export type SettingsLookups = Record<'inboxes' | 'queues' | 'slas' | 'hours', readonly Named[]>;

/** What pages work with while the lists load, and when they could not be loaded. */
export const NO_LOOKUPS: SettingsLookups = { inboxes: [], queues: [], slas: [], hours: [] };

/** On the window: something was refused, since a colleague has archived what it refers to. */
const REFERENCE_GONE = 'velkari:support-reference-gone';

export function tellWhatIsGone(failure: unknown): void {
  if (hasCode(failure, 'INVALID_REFERENCE')) dispatchEvent(new Event(REFERENCE_GONE));
}

export function passOnRefusal(failure: unknown): never {
  tellWhatIsGone(failure);
  throw failure;
}

/** What is gone then stands out in every open form, and is no longer on offer. */
function useOffered<Value>(lists: Resource<Value>): Resource<Value> {
  const { reload } = lists;
  useEffect(() => {
    addEventListener(REFERENCE_GONE, reload);
    return () => removeEventListener(REFERENCE_GONE, reload);
  }, [reload]);
  return lists;
}

export function useSupportSettingsLookups() {
  const api = useSupportApi();
  const lists = useResource<SettingsLookups>(async () => {
    const [inboxes, queues, slas, hours] = await Promise.all([
      api.inboxes.list(),
      api.queues.list(),
      api.slas.list(),
      api.businessHours.list(),
    ]);
    return { inboxes, queues, slas, hours };
  }, [api]);
  return useOffered(lists);
}

export function useCompanyPeople() {
  const { data, ...resource } = useActiveMemberList();
  return { ...resource, data: data?.map(({ userId, name }): Named => ({ id: userId, name })) };
}

/** A company's teams are its departments. */
export function useCompanyTeams() {
  const { organizationId } = useWorkspace();
  const lists = useResource<readonly Named[]>(async () => {
    const list = productApi.calls<HrCalls>(organizationId)('GET company/hr/departments');
    return (await list()).items;
  }, [organizationId]);
  return useOffered(lists);
}

export function lookupName(list: readonly Named[], id: string | null | undefined): string {
  return list.find((record) => record.id === id)?.name ?? '—';
}
