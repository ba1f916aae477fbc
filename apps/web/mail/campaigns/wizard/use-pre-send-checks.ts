/*
 * Asks the service to check a campaign and keeps the answer in state. The effect runs anew when
 * the id, version or round changes, so recheck only has to raise the round.
 */
import { useEffect, useState } from 'react';
import type { Campaign, PreSendResult } from '#contracts/mail/campaigns/campaigns.ts';
import { useAction } from '#core/async/use-action.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';

export type PreSendChecks = ReturnType<typeof usePreSendChecks>;

/** Asked anew for every stored version. Until an answer comes, the last one stands. */
export function usePreSendChecks({ id, version }: Campaign) {
  const api = useCampaignsApi();
  const [result, setResult] = useState<PreSendResult | null>(null);
  const [round, setRound] = useState(0);
  const { run, busy, error } = useAction();
  useEffect(() => {
    const visit = new AbortController();
    void run(() => api.check(id), {
      onDone: (answer) => !visit.signal.aborted && setResult(answer),
    });
    // Aborting does not stop the request; it makes onDone drop a late answer, which could
    // otherwise replace that of a newer version.
    return () => visit.abort();
  }, [api, run, id, version, round]);
  return { result, busy, error, recheck: () => setRound((count) => count + 1) };
}
