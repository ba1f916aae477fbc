import { useEffect, useEffectEvent, useState } from 'react';
import {
  type Campaign,
  type CampaignProgress,
  isLiveStatus,
} from '#contracts/mail/campaigns/campaigns.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';

const POLL_MS = 4000;
const RETRY_MS = 8000;

/**
 * Asks again only once the last answer is there, for as long as the campaign is sent. With another
 * status comes more than is told here, such as the version for the next step: `onMoved` loads it.
 */
export function useSendingProgress(
  campaign: Campaign,
  onMoved: () => void,
): CampaignProgress | null {
  const api = useCampaignsApi();
  const { id, status } = campaign;
  const [polled, setPolled] = useState<{ for: Campaign; progress: CampaignProgress | null }>();
  const receive = useEffectEvent((answer: Pick<Campaign, 'status' | 'progress'>) => {
    setPolled({ for: campaign, progress: answer.progress });
    if (answer.status !== status) onMoved();
  });

  useEffect(() => {
    if (!isLiveStatus(status)) return;
    const visit = new AbortController();
    let timer: ReturnType<typeof setTimeout>;
    const pollIn = (delayMs: number) => {
      timer = setTimeout(poll, delayMs);
    };
    async function poll() {
      try {
        const answer = await api.progress(id);
        if (visit.signal.aborted) return;
        receive(answer);
        pollIn(POLL_MS);
      } catch {
        // The next answer makes up for it, so nobody is told.
        if (!visit.signal.aborted) pollIn(RETRY_MS);
      }
    }
    pollIn(POLL_MS);
    return () => {
      visit.abort();
      clearTimeout(timer);
    };
  }, [api, id, status]);

  return polled?.for === campaign ? polled.progress : campaign.progress;
}
