import { useEffect } from 'react';
import { create } from 'zustand';
import type { VisitorAlertMode } from '#contracts/support/website-visitors.ts';
import { supportApi } from '#support/support-api.ts';

/** The last known mode by company, shared by the page and the banner. */
const useModes = create<Partial<Record<string, VisitorAlertMode>>>(() => ({}));

export function useVisitorAlerts(organizationId: string, enabled: boolean) {
  const mode = useModes((modes) => modes[organizationId] ?? null);

  useEffect(() => {
    if (!enabled) return;
    const run = new AbortController();
    const before = useModes.getState();
    // Without an answer the last known mode stands, and so does one that was saved meanwhile.
    void Promise.allSettled([supportApi(organizationId).visitors.alerts()]).then(([result]) => {
      const isOvertaken = run.signal.aborted || useModes.getState() !== before;
      if (result.status === 'fulfilled' && !isOvertaken)
        useModes.setState({ [organizationId]: result.value.mode });
    });
    return () => run.abort();
  }, [organizationId, enabled]);

  async function save(chosen: VisitorAlertMode): Promise<void> {
    const answer = await supportApi(organizationId).visitors.setAlerts(chosen);
    useModes.setState({ [organizationId]: answer.mode });
  }

  return { mode, save };
}
