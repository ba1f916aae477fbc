/*
 * Lists the links of a campaign with their clicks and click rate, or a note in place of the table.
 * LinkTable decides between the two, and useLinkColumns supplies the cells in the reader's
 * language.
 */
import type { CampaignAnalytics } from '#contracts/mail/campaigns/campaign-analytics.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { formatMailNumber, formatMailPercent } from '#mail/kit/mail-formats.ts';
import { useFigureText } from './figure-texts.ts';

type TrackedLink = CampaignAnalytics['links'][number];

export function LinkTable({ analytics }: { analytics: CampaignAnalytics }) {
  const { t } = useFigureText();
  const columns = useLinkColumns();
  const { links, tracking } = analytics;
  // Either a note or false. Tracking is asked first, so an empty list without click tracking reads
  // as not tracked, and not as a campaign without links.
  const nothing = tracking.clicks ? links.length === 0 && t('linksEmpty') : t('notTracked');
  return (
    <section className="mail-figure-group">
      <h3>{t('linksTitle')}</h3>
      {nothing ? (
        <p className="app-note">{nothing}</p>
      ) : (
        <DataTable label={t('linksTitle')} columns={columns} rows={links} />
      )}
    </section>
  );
}

function useLinkColumns(): TableColumn<TrackedLink>[] {
  const { t, language } = useFigureText();
  const figure = { className: 'app-td-num' };
  return [
    {
      key: 'url',
      label: t('linkUrl'),
      // An empty label falls back to the address, which then stands alone. With a label, the
      // address goes on a second line, kept left to right so that its parts stay in order on an
      // Arabic page.
      render: ({ url, label }) => (
        <span className="mail-link">
          <strong>
            <bdi>{label || url}</bdi>
          </strong>
          {label && (
            <small>
              <bdi dir="ltr">{url}</bdi>
            </small>
          )}
        </span>
      ),
    },
    {
      ...{ key: 'unique', label: t('uniqueClicks'), ...figure },
      render: ({ uniqueClicks }) => formatMailNumber(uniqueClicks, language),
    },
    {
      ...{ key: 'total', label: t('totalClicks'), ...figure },
      render: ({ totalClicks }) => formatMailNumber(totalClicks, language),
    },
    {
      ...{ key: 'ctr', label: t('ctr'), ...figure },
      render: ({ ctr }) => formatMailPercent(ctr, language),
    },
  ];
}
