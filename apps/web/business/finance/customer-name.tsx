import { useMemo } from 'react';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { financeApi } from './finance-api.ts';
import { useFinancePermissions } from './finance-hooks.ts';

export type FetchCustomerName = (id: string) => Promise<string | null>;

/** Each name is asked for once, however many rows of the page show it. */
export function useCustomerNames(): FetchCustomerName {
  const { organizationId } = useWorkspace();
  const { crmRead } = useFinancePermissions();
  return useMemo(() => {
    const asked = new Map<string, Promise<string | null>>();
    return async (id) => {
      if (!crmRead) return null;
      const answer =
        asked.get(id) ??
        financeApi(organizationId)
          .customer(id)
          .then(({ name }) => name);
      asked.set(id, answer);
      // Or a name that was missed once would be missing for as long as the page is open.
      answer.catch(() => asked.delete(id));
      return answer;
    };
  }, [organizationId, crmRead]);
}

interface CustomerNameProps {
  id: string | undefined;
  nameOf: FetchCustomerName;
  /** Stands behind the name, with a dot between them. */
  after?: string;
}

export function CustomerName({ id, nameOf, after }: CustomerNameProps) {
  const { data: name } = useResource(async () => (id ? nameOf(id) : null), [nameOf, id]);
  if (!after) return <bdi>{name || '—'}</bdi>;
  return name ? (
    <>
      <bdi>{name}</bdi> · {after}
    </>
  ) : (
    after
  );
}
