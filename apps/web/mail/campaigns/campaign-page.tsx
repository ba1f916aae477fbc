/*
 * Opens one campaign, in the wizard while it is being prepared and in the detail view afterwards.
 * useCampaign loads it, and merges what the service returns with the changes that the views report
 * through onChange. Versions decide which copy is shown, so that a slow answer does not undo a
 * newer change. The query in the address can open a scheduled campaign for editing and name the
 * wizard's first step.
 */
import { useState } from 'react';
import { useParams, useSearchParams } from 'react-router';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { usePolling } from '#core/async/use-polling.ts';
import { useNews } from '#core/live/use-news.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useStays } from '#core/resources/use-stays.ts';
import { MailBackLink } from '#mail/kit/back-link.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { MailStatusChip } from '#mail/kit/status-chip.tsx';
import { useCampaignText } from './campaign-texts.ts';
import { useCampaignsApi } from './campaigns-api.ts';
import { CampaignDetail } from './detail/campaign-detail.tsx';
import { CampaignWizard } from './wizard/campaign-wizard.tsx';

const NOTICED_WITHIN_MS = 10_000;

export function CampaignPage() {
  const { id = '' } = useParams();
  // The key mounts everything anew for another id. Otherwise the changed and latest copies of one
  // campaign would linger on the page of the next.
  return <LoadedCampaign key={id} id={id} />;
}

function LoadedCampaign({ id }: { id: string }) {
  const { t } = useCampaignText();
  const { campaign, change, resource } = useCampaign(id);
  const [query] = useSearchParams();
  const isPrepared = useStays(isBeingPrepared(campaign?.status, query));
  if (!campaign) {
    return (
      <MailPage title={t('navCampaigns')} actions={<MailBackLink to="campaigns" />}>
        <ResourceView resource={resource}>{() => null}</ResourceView>
      </MailPage>
    );
  }
  const { status } = campaign;
  const page = { campaign, onChange: change, onReload: resource.reload };
  if (isPrepared) return <CampaignWizard {...page} initialStep={stepIn(query)} />;
  const title = (
    <>
      <bdi>{campaign.name}</bdi> <MailStatusChip value={status} />
    </>
  );
  return (
    <MailPage title={title} actions={<MailBackLink to="campaigns" />}>
      <CampaignDetail {...page} />
    </MailPage>
  );
}

/** The page shows a copy of its own, so that a reload wipes neither an open row nor its error. */
function useCampaign(id: string) {
  const api = useCampaignsApi();
  const resource = useResource(() => api.campaign(id), [api, id]);
  // One prepares it, another approves and sends.
  useNews(resource.reload);
  const [changed, setChanged] = useState<{ since: Campaign | null; campaign: Campaign }>();
  const [latest, setLatest] = useState<Campaign | null>(null);
  // Setting state while rendering makes React render again at once, before the old copy is drawn.
  // The comparison ends the loop, and latest keeps its value while the resource is not ready.
  if (resource.state === 'ready' && resource.data !== latest) setLatest(resource.data);
  // An answer may tell of the time before the change.
  const isNewer = changed && changed.campaign.version > (latest?.version ?? 0);
  // Say version 5 came from a change and a late reload brings version 4: 5 > 4, so the change
  // stays. With equal versions the change is shown only until another answer replaces the one it
  // was made on, which since remembers.
  const campaign = isNewer || changed?.since === latest ? changed.campaign : latest;
  // Nobody announces that its hour has come.
  usePolling(resource, campaign?.status === 'scheduled' ? NOTICED_WITHIN_MS : null);
  // Answers to two changes may arrive out of order, so an older version does not replace a newer
  // one. An equal version does.
  const change = (campaign: Campaign) =>
    setChanged((now) =>
      now && now.campaign.version > campaign.version ? now : { since: latest, campaign },
    );
  return { campaign, change, resource };
}

function isBeingPrepared(status: Campaign['status'] | undefined, query: URLSearchParams): boolean {
  // A scheduled campaign counts as being prepared only with edit=1 in the address. Drafts and
  // ready ones need no such sign, and an unloaded campaign, without status, gives false.
  if (status === 'scheduled') return query.get('edit') === '1';
  return status === 'draft' || status === 'ready';
}

function stepIn(query: URLSearchParams): number | undefined {
  // Number turns both null and an empty string into 0, which would pass for a chosen step. The NaN
  // in their place gives undefined, as does "abc"; "0" and "2" give 0 and 2.
  const step = Number(query.get('step') || Number.NaN);
  return Number.isFinite(step) ? step : undefined;
}
