/*
 * Loads the analytics of one campaign and lays them out as a card of counts, charts and tables.
 * AnalyticsCard owns the request, and ResourceView hands the loaded result to AnalyticsView, which
 * passes it down to the sections, so none of them is given anything before loading is done.
 */
import type { CampaignAnalytics } from '#contracts/mail/campaigns/campaign-analytics.ts';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import { AllFigures } from './all-figures.tsx';
import { CountCards } from './counts-and-rates.tsx';
import { EngagementTimeline } from './engagement-timeline.tsx';
import { useFigureText } from './figure-texts.ts';
import { LinkTable } from './link-table.tsx';
import { SmartSendReasons } from './smart-send-reasons.tsx';
import { VariantTable } from './variant-table.tsx';
import './figures.css';

/** Asks again when the status changes, since that ends the sending. */
export function AnalyticsCard({ campaign: { id, status } }: { campaign: Campaign }) {
  const { t } = useFigureText();
  const api = useCampaignsApi();
  // The loader itself doesn't read status. It stands in the list purely as a trigger, so dropping
  // it would leave old figures on screen after a change of status.
  const analytics = useResource(() => api.analytics(id), [api, id, status]);
  return (
    <Card title={t('navAnalytics')}>
      <ResourceView resource={analytics}>
        {(loaded) => <AnalyticsView analytics={loaded} />}
      </ResourceView>
    </Card>
  );
}

/**
 * Variants and smart sending take up room only when they have rows. The other sections are
 * rendered even for empty data, and the timeline and the link table bring their own notes for that
 * case.
 */
function AnalyticsView({ analytics }: { analytics: CampaignAnalytics }) {
  const { timeline, tracking, variants, smartSend } = analytics;
  return (
    <div className="mail-figures">
      <CountCards analytics={analytics} />
      <EngagementTimeline timeline={timeline} tracking={tracking} />
      {variants.length > 0 && <VariantTable analytics={analytics} />}
      {smartSend.length > 0 && <SmartSendReasons reasons={smartSend} />}
      <LinkTable analytics={analytics} />
      <AllFigures analytics={analytics} />
    </div>
  );
}
