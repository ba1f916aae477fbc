/*
 * Fetches the analytics of several campaigns side by side and collects the answers in one map,
 * which grows as they come in.
 */
import { useEffect, useState } from 'react';
import type { CampaignAnalytics } from '#contracts/mail/campaigns/campaign-analytics.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { reportsApi } from './reports-api.ts';

/**
 * Undefined is what the map gives for an id that has no answer yet.
 */
export type Figures = CampaignAnalytics | 'failed' | undefined;

/** Asks for each campaign by itself: one that fails to answer leaves the others alone. */
export function useCampaignFigures(ids: readonly string[]): ReadonlyMap<string, Figures> {
  const { organizationId } = useWorkspace();
  const [figures, setFigures] = useState<ReadonlyMap<string, Figures>>(new Map());
  // The caller passes a new array on each render. The joined text compares by value, so the effect
  // runs again only when the ids themselves or their order change.
  const wanted = ids.join();
  useEffect(() => {
    const visit = new AbortController();
    const keep = (id: string, answer: Figures) => {
      // Starts from the latest map, since answers may arrive close together and would otherwise
      // overwrite one another. The copy gives React a new object to notice.
      if (!visit.signal.aborted) setFigures((known) => new Map(known).set(id, answer));
    };
    // Splitting an empty text gives one empty id, which the filter drops.
    for (const id of wanted.split(',').filter(Boolean)) {
      reportsApi(organizationId)
        .analytics(id)
        .then(
          (answer) => keep(id, answer),
          () => keep(id, 'failed'),
        );
    }
    // The signal is not passed to the requests, so they run on. It only keeps late answers out of
    // the map after an unmount or a change of ids.
    return () => visit.abort();
  }, [organizationId, wanted]);
  return figures;
}
