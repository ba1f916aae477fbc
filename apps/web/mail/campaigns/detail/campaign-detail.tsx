/*
 * Lays out the page of one campaign from its status and progress: standing and actions first, then
 * notices, sending progress, figures, content and recipients. `CampaignDetail` creates the
 * campaign actions once and hands them to the buttons, while it renders their error and dialog
 * itself. The campaign belongs to the caller: a change is reported through `onChange` or
 * `onReload`, and the new one comes back as a prop. The smaller components each decide from the
 * campaign whether they have something to show.
 */
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { isLiveStatus } from '#contracts/mail/campaigns/campaigns.ts';
import { deviceTimeZone, isValidTimeZone } from '#contracts/time-zones.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { deferredReasonKey, useCampaignText } from '#mail/campaigns/campaign-texts.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import { AudienceNames } from '#mail/campaigns/checks/audience-names.tsx';
import { AnalyticsCard } from '#mail/campaigns/figures/analytics-card.tsx';
import { useCampaignActions } from '#mail/campaigns/use-campaign-actions.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { formatInZone, utcToZoneLocal } from '#mail/kit/zone-time.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { DetailActions } from './detail-actions.tsx';
import { ProgressPanel } from './progress-panel.tsx';
import { RecipientsCard } from './recipients-card.tsx';
import { SentContentCard } from './sent-content-card.tsx';

/**
 * `onChange` takes a campaign the caller should now hold, whereas `onReload` passes nothing and
 * leaves the loading to the caller. The progress panel uses the latter when polling meets another
 * status.
 */
export interface CampaignViewProps {
  campaign: Campaign;
  onChange(campaign: Campaign): void;
  onReload(): void;
}

/** A campaign that is no longer prepared: how its sending goes, and what became of it. */
export function CampaignDetail({ campaign, onChange, onReload }: CampaignViewProps) {
  const { t } = useCampaignText();
  const actions = useCampaignActions({ onChanged: onChange, onReload });
  const { id, status, progress } = campaign;
  // `scheduled` is left out on purpose: figures and recipients need a begun sending, while the
  // content card also serves a scheduled campaign and is let in separately below.
  const hasBegun = ['sending', 'paused', 'sent', 'failed', 'cancelled'].includes(status);
  return (
    <>
      <Card>
        <div className="mail-campaign-standing">
          <p className="app-note">
            <StandingNote campaign={campaign} />
          </p>
          <DetailActions campaign={campaign} actions={actions} />
        </div>
        <CampaignFacts campaign={campaign} />
      </Card>
      <WaitingPanel campaign={campaign} />
      <UnknownOutcomePanel count={progress?.unknown ?? 0} />
      {campaign.sendTiming === 'smart' && (
        <p className="app-note">
          {t('timing_smart')} · {t('smartNoInvent')}
        </p>
      )}
      <InlineError error={actions.error} />
      {(isLiveStatus(status) || progress) && (
        <ProgressPanel campaign={campaign} onMoved={onReload} />
      )}
      {hasBegun && <AnalyticsCard campaign={campaign} />}
      {(hasBegun || status === 'scheduled') && <SentContentCard campaign={campaign} />}
      {hasBegun && <RecipientsCard campaignId={id} />}
      {actions.dialog}
    </>
  );
}

/**
 * The first match wins: the planned time of a scheduled campaign, then the time it was sent, then
 * the time it started. With none of these the result is empty and the note has no text.
 */
function StandingNote({ campaign }: { campaign: Campaign }) {
  const { t, language } = useCampaignText();
  const { status, scheduledAt, sentAt, sendStartedAt, timezone: zone } = campaign;
  const date = (time: string) => formatWorkDateTime(time, language);
  if (status === 'scheduled' && scheduledAt) {
    const scheduled = `${t('statusScheduled')}: ${date(scheduledAt)}`;
    // Whoever chose the time in another zone finds it again.
    const isElsewhere =
      isValidTimeZone(zone) &&
      utcToZoneLocal(scheduledAt, zone).time !== utcToZoneLocal(scheduledAt, deviceTimeZone()).time;
    // For a campaign set for 09:00 in its own zone and read where it is 08:00, both times appear,
    // the second with its zone. Zones that differ in name but show the same clock time at that
    // moment add nothing. Validity is tested first, so the conversion only gets a zone that
    // passed.
    return isElsewhere
      ? `${scheduled} (${isolateText(zone)}: ${formatInZone(scheduledAt, zone, language)})`
      : scheduled;
  }
  if (sentAt) return `${t('sentAtLabel')}: ${date(sentAt)}`;
  return sendStartedAt && `${t('startedAt')}: ${date(sendStartedAt)}`;
}

function CampaignFacts({ campaign }: { campaign: Campaign }) {
  const { t, language } = useCampaignText();
  const { subject, sender, progress, status, lastError } = campaign;
  // The name and the address are isolated from each other, so a right-to-left name cannot reorder
  // the address or its angle brackets.
  const from = sender && (
    <>
      <bdi>{sender.name}</bdi> <bdi dir="ltr">{`<${sender.email}>`}</bdi>
    </>
  );
  // The number of recipients is listed only once the campaign is no longer live, because until
  // then the progress panel states the total. The last error is forced left to right, as it may
  // stand on a right-to-left page.
  return (
    <KeyValueList
      items={[
        { label: t('bSubject'), value: subject ? <bdi>{subject}</bdi> : '—' },
        { label: t('fromSender'), value: from ?? '—' },
        ...(progress && !isLiveStatus(status)
          ? [{ label: t('recipientsTitle'), value: formatMailNumber(progress.total, language) }]
          : []),
        { label: t('audienceTitle'), value: <CampaignAudienceNames campaign={campaign} /> },
        ...(lastError
          ? [
              {
                label: t('lastError'),
                value: (
                  <code className="mail-last-error" dir="ltr">
                    {lastError}
                  </code>
                ),
              },
            ]
          : []),
      ]}
    />
  );
}

/** Before the start, with the number of people as of now. */
function CampaignAudienceNames({ campaign }: { campaign: Campaign }) {
  const { id, status, audience, audienceNames: names } = campaign;
  const api = useCampaignsApi();
  const isWaiting = status === 'scheduled';
  // Only a scheduled campaign asks for a preview of its audience; for others the loader resolves
  // to undefined without a request, and the names appear without counts. `isWaiting` is a
  // dependency, so leaving the scheduled status drops the preview.
  const preview = useResource(
    async () => (isWaiting ? await api.previewAudience(id) : undefined),
    [api, id, isWaiting],
  );
  return <AudienceNames {...{ audience, names }} counts={preview.data ?? undefined} />;
}

function WaitingPanel({ campaign }: { campaign: Campaign }) {
  const { t, language } = useCampaignText();
  const { status, deferredReason: reason, deferredUntil } = campaign;
  // A reason left on a campaign that is not sending, for example a paused one, is not shown.
  if (status !== 'sending' || !reason) return null;
  // A reason without its own text falls back to a general sentence that quotes it. The cast below
  // only satisfies the type of `t`; the key used is the one found here.
  const key = deferredReasonKey(reason);
  const until = deferredUntil && formatWorkDateTime(deferredUntil, language);
  return (
    <div role="status">
      <Callout>
        <strong>{t('deferredTitle')}</strong>{' '}
        {key ? t(key as 'deferred_SMART_SEND_WAITING') : t('deferredOtherReason', { reason })}
        {until && ` · ${t('deferredUntilAt', { until })}`}
      </Callout>
    </div>
  );
}

/**
 * The caller turns missing progress or a missing count into 0, so zero covers both "none" and "not
 * known" and hides the panel.
 */
function UnknownOutcomePanel({ count }: { count: number }) {
  const { t, language } = useCampaignText();
  if (count === 0) return null;
  return (
    <div role="status">
      <Callout tone="warning">
        <strong>{t('unknownOutcomeTitle')}</strong>{' '}
        {t('unknownOutcomeLead', { count: formatMailNumber(count, language) })}
      </Callout>
    </div>
  );
}
