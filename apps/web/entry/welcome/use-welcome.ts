import { useState } from 'react';
import { useNavigate, useSearchParams } from 'react-router';
import { useAction } from '#core/async/use-action.ts';
import { pathInCompany } from '#core/dashboard/company-paths.ts';
import type { GateValue } from '#core/routes/workspace-gate.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { onboardingSteps, pathAfterWelcome } from './welcome-rules.ts';

export type Welcome = ReturnType<typeof useWelcome>;

export function useWelcome(member: GateValue) {
  const { organizationId, membership } = member;
  const navigate = useNavigate();
  const [query] = useSearchParams();
  const { run, busy, error } = useAction();
  const [reached, setReached] = useState(0);
  const [createdWorldId, setCreatedWorldId] = useState<string | null>(null);
  const steps = onboardingSteps(membership.permissions);
  const index = Math.min(reached, steps.length - 1);
  const advance = () => setReached(index + 1);

  async function markOnboarded() {
    await productApi.me.onboarded(organizationId);
    // Without the reload the dashboard would send the member straight back here.
    const me = await useSessionStore.getState().load();
    // Somebody who joins a second company was last in an office of the first.
    const lastWorldId = me?.lastOrganizationId === organizationId ? me.lastWorldId : null;
    return pathAfterWelcome(query.get('next'), createdWorldId ?? lastWorldId);
  }

  return {
    ...member,
    steps,
    index,
    isLast: index === steps.length - 1,
    busy,
    error,
    createdWorldId,
    setCreatedWorldId,
    advance,
    saveAndAdvance: (save: () => Promise<unknown>) => run(save, { onDone: advance }),
    finish: () =>
      run(markOnboarded, {
        onDone: (path) => navigate(pathInCompany(organizationId, path), { replace: true }),
      }),
  };
}
