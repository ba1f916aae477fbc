/*
 * Lists the sent campaigns with their delivery, open, click and conversion figures. The card first
 * loads the campaigns, and only then does `SentCampaigns` mount and ask for the analytics of each
 * one. `useColumns` ties the two together: it starts those requests and gives the cells a way to
 * look up a campaign's figures by id. The rows are there from the start, and their figures fill in
 * as the answers come.
 */
import { Link } from 'react-router';
import type { CampaignAnalytics } from '#contracts/mail/campaigns/campaign-analytics.ts';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { formatMailNumber, formatMailPercent } from '#mail/kit/mail-formats.ts';
import { useRecordColumns } from '#mail/kit/record-columns.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { REPORT_TEXTS } from './report-texts.ts';
import { reportsApi } from './reports-api.ts';
import { useCampaignFigures } from './use-campaign-figures.ts';

/**
 * Also bounds the number of analytics requests, since each campaign listed here causes one. More
 * campaigns are reached through the link in the card's head.
 */
const SHOWN = '10';

export function SentCampaignsCard() {
  const { t } = useMailText(REPORT_TEXTS);
  const mailPath = useMailPath();
  const { organizationId } = useWorkspace();
  const campaigns = useResource(
    () => reportsApi(organizationId).campaigns({ status: 'sent', limit: SHOWN }),
    [organizationId],
  );
  return (
    <Card
      flush
      title={t('sentCampaigns')}
      action={
        <Link className="vk-btn vk-btn-sm" to={mailPath('campaigns')}>
          {t('navCampaigns')}
        </Link>
      }
    >
      <ResourceView resource={campaigns} keep>
        {({ items }) => <SentCampaigns campaigns={items} />}
      </ResourceView>
    </Card>
  );
}

/**
 * A component of its own because its hooks need the loaded campaigns, and hooks can't be called
 * inside the render function that `ResourceView` takes.
 */
function SentCampaigns({ campaigns }: { campaigns: readonly Campaign[] }) {
  const { t } = useMailText(REPORT_TEXTS);
  return (
    <DataTable
      label={t('sentCampaigns')}
      columns={useColumns(campaigns)}
      rows={campaigns}
      empty={<EmptyState title={t('noCampaignsYet')} />}
    />
  );
}

/**
 * Calls hooks, so it has to run on each render of the table, also for an empty list, for which no
 * request is sent.
 */
function useColumns(campaigns: readonly Campaign[]): TableColumn<Campaign>[] {
  const { t, language } = useMailText(REPORT_TEXTS);
  const { name } = useRecordColumns();
  // An id has no entry until its request has ended, and then holds either the analytics or
  // `failed`.
  const figures = useCampaignFigures(campaigns.map(({ id }) => id));

  // Gives undefined both for a request under way and for a failed one. Where the two must differ,
  // a cell asks `figures.has` first.
  const known = (id: string): CampaignAnalytics | undefined => {
    const answer = figures.get(id);
    return answer === 'failed' ? undefined : answer;
  };
  // The part of a column that both counts share, spread into the column beside its key and label.
  const count = (of: 'delivered' | 'conversions') => ({
    className: 'app-td-num',
    render: ({ id }: Campaign) => formatMailNumber(known(id)?.counts[of], language),
  });
  // As with `count`, but a rate has two more states to tell apart: still loading and not tracked.
  const rate = (of: 'open' | 'click') => ({
    className: 'app-td-num',
    render({ id }: Campaign) {
      // `has` and not `known`, because a failed campaign would otherwise read as loading for good.
      if (!figures.has(id)) return <span className="app-note">{t('loading')}</span>;
      // `open` looks at `tracking.opens` and `click` at `tracking.clicks`. The comparison with
      // `false` matters: after a failure the value is undefined, which doesn't mean that tracking
      // was off.
      if (known(id)?.tracking[`${of}s`] === false)
        return <span className="app-note">{t('notTracked')}</span>;
      return formatMailPercent(known(id)?.rates[of], language);
    },
  });
  return [
    name('campaigns'),
    {
      key: 'sentAt',
      label: t('sentAtLabel'),
      render: ({ sentAt }) => formatWorkDateTime(sentAt, language),
    },
    { key: 'delivered', label: t('delivered'), ...count('delivered') },
    { key: 'open', label: t('rateOpen'), ...rate('open') },
    { key: 'click', label: t('rateClick'), ...rate('click') },
    { key: 'conversions', label: t('conversionsLabel'), ...count('conversions') },
  ];
}
