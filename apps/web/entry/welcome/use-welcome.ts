import { useEffect, useEffectEvent, useState } from 'react';
import { useLocation, useNavigate, useSearchParams } from 'react-router';
import { useAction } from '#core/async/use-action.ts';
import { pathInCompany } from '#core/dashboard/company-paths.ts';
import type { GateValue } from '#core/routes/workspace-gate.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { onboardingSteps, pathAfterWelcome } from './welcome-rules.ts';

export type Welcome = ReturnType<typeof useWelcome>;

export function useWelcome(member: GateValue) {
  const { organizationId, membership, me } = member;
  const navigate = useNavigate();
  const { pathname, search, state } = useLocation();
  const [query] = useSearchParams();
  const { run, busy, error } = useAction();
  const [reached, setReached] = useState(0);
  const [name, setName] = useState(me.user.name);
  const [presetKey, setPresetKey] = useState<string>(me.user.avatarPreset ?? 'business');
  const [createdWorldId, setCreatedWorldId] = useState<string | null>(null);
  const steps = onboardingSteps(membership.permissions);
  // Each step is an entry of the browser's history; a page that is opened anew begins at the first.
  const entry = state?.welcomeStep ?? 0;
  const index = Math.min(entry, reached, steps.length - 1);
  const goToFirst = useEffectEvent(() => entry > 0 && void navigate(-entry));
  useEffect(() => void goToFirst(), []);

  function advance() {
    const welcomeStep = index + 1;
    setReached(welcomeStep);
    void navigate({ pathname, search }, { state: { welcomeStep } });
  }

  /** In place of the first step, so that "Back" does not lead into the steps again. */
  function leaveFor(path: string) {
    const leave = () => void navigate(pathInCompany(organizationId, path), { replace: true });
    if (index === 0) return leave();
    addEventListener('popstate', leave, { once: true });
    void navigate(-index);
  }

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
    name,
    setName,
    presetKey,
    setPresetKey,
    createdWorldId,
    setCreatedWorldId,
    advance,
    saveAndAdvance: (save: () => Promise<unknown>) => run(save, { onDone: advance }),
    finish: () => run(markOnboarded, { onDone: leaveFor }),
  };
}
