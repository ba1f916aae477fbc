/*
 * Binds the customer and deal services to the organization of the current workspace, and gives the
 * pages one way to run a change and report its failure. The services are objects made per
 * organization, and the hooks that load with them load anew when that object changes.
 */
import { useMemo } from 'react';
import { useAction } from '#core/async/use-action.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { hasCode } from '#core/service/api-error.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { customerApi, dealsApi } from './customer-api.ts';
import { customersErrorMessage } from './customer-texts.ts';

export function useCustomerApi() {
  const { organizationId } = useWorkspace();
  // The object has to stay the same between renders, as useCustomer360 lists it as a dependency.
  return useMemo(() => customerApi(organizationId), [organizationId]);
}

export function useDealsApi() {
  const { organizationId } = useWorkspace();
  return useMemo(() => dealsApi(organizationId), [organizationId]);
}

export function useCustomer360(customerId: string) {
  const api = useCustomerApi();
  return useResource(() => api.view360(customerId), [api, customerId]);
}

/** `onDone` loads what is shown again: after every success, and when asked after a conflict. */
export function useCustomersRunner(onDone: () => void) {
  const action = useAction({ afterSuccess: onDone, describe: customersErrorMessage });
  return {
    ...action,
    hasConflict: hasCode(action.failure, 'VERSION_CONFLICT'),
    reload() {
      action.clear();
      onDone();
    },
  };
}
