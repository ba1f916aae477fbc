/*
 * Loads the mail overview once and hands the same object down to the banners, the counts and the
 * other cards. In full it is a page with a title, a link to a new campaign, and either the set-up
 * bar or the welcome; in compact form it is a bare section with banners and counts. What a member
 * may do decides whether the links and suggestions for creating campaigns appear. AttentionCard is
 * the exception that loads its own data.
 */
import type { MailOverview } from '#contracts/mail/campaigns/overview.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { NewRecordLink } from '#mail/kit/new-record-link.tsx';
import { useMailText } from '#mail/mail-texts.ts';
import { AttentionCard } from './attention-card.tsx';
import { CountCards } from './count-cards.tsx';
import { mailHomeApi } from './home-api.ts';
import { setupComplete } from './home-rules.ts';
import { HOME_TEXTS } from './home-texts.ts';
import { RecentCampaigns } from './recent-campaigns.tsx';
import { SetupBar } from './setup-bar.tsx';
import { Welcome } from './welcome-cards.tsx';
import './home.css';

/** `compact` is for a place inside another page: only how things stand. */
export function MailOverviewPage({ compact = false }: { compact?: boolean }) {
  const { t } = useMailText(HOME_TEXTS);
  const { organizationId } = useWorkspace();
  // The loader closes over organizationId, so the id is listed as its dependency.
  const overview = useResource(() => mailHomeApi(organizationId).overview(), [organizationId]);
  const content = (
    <ResourceView resource={overview} keep>
      {(loaded) => (
        <>
          <SendingBanners overview={loaded} />
          {compact ? <CountCards overview={loaded} /> : <FullOverview overview={loaded} />}
        </>
      )}
    </ResourceView>
  );
  // Inside another page there is no visible title of its own, so the section is named by a label
  // for screen readers.
  if (compact) return <section aria-label={t('overviewTitle')}>{content}</section>;
  return (
    <MailPage title={t('navHome')} actions={<NewCampaignLink />}>
      {content}
    </MailPage>
  );
}

function SendingBanners({ overview }: { overview: MailOverview }) {
  const { t } = useMailText(HOME_TEXTS);
  // The two banners are independent and can appear together. A suspension without a reason shows
  // the word for unknown in its place.
  const { sendingSuspended, suspendedReason } = overview.usage;
  return (
    <>
      {overview.providerBanner === 'sandbox' && (
        <div role="status">
          <Callout>{t('sandboxBanner')}</Callout>
        </div>
      )}
      {sendingSuspended && (
        <Callout tone="error">
          {t('suspendedBanner', { reason: suspendedReason ?? t('unknown') })}
        </Callout>
      )}
    </>
  );
}

function FullOverview({ overview }: { overview: MailOverview }) {
  // The set-up bar gives way to the welcome only when all five steps are done, a verified sender
  // and contacts included.
  const Suggestions = setupComplete(overview) ? Welcome : SetupBar;
  // useMay stands left of the && and so runs on every render, as React requires of hooks.
  return (
    <>
      {useMay()('marketing.create') && <Suggestions overview={overview} />}
      <AttentionCard />
      <CountCards overview={overview} />
      <RecentCampaigns campaigns={overview.recent} />
    </>
  );
}

function NewCampaignLink() {
  const { t } = useMailText(HOME_TEXTS);
  if (!useMay()('marketing.create')) return null;
  return <NewRecordLink to="campaigns/new">{t('newCampaign')}</NewRecordLink>;
}
