/*
 * Shows recent conversions in a table that loads page by page, under a fold-out that explains
 * attribution. `ConversionsCard` makes three separate requests: the attribution model, the
 * conversions and a list of campaigns. The campaigns serve only to turn the ids in the conversions
 * into names. The table waits for the conversions alone, and the other two answers fill in their
 * parts when they arrive.
 */
import { Link } from 'react-router';
import type { Language } from '#contracts/language.ts';
import type { AttributionModel, MailConversion } from '#contracts/mail/campaigns/conversions.ts';
import { useCursorPages } from '#core/async/use-cursor-pages.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { formatCurrency, formatWorkDateTime } from '#rules/texts/formats.ts';
import { AttributionRules } from './attribution-rules.tsx';
import { REPORT_TEXTS, textOrCode } from './report-texts.ts';
import { reportsApi } from './reports-api.ts';
import './reports.css';

/**
 * Limits go into the query as text, hence the quotes.
 */
const PAGE_SIZE = '25';
/** Conversions come from campaigns of the last days. */
const NAMES_KNOWN = '200';

/** What people did after reading, and which campaign is thanked for it. */
export function ConversionsCard() {
  const { t } = useMailText(REPORT_TEXTS);
  const { organizationId } = useWorkspace();
  const api = reportsApi(organizationId);
  // The organization is the dependency of all three requests, so a change of workspace asks again
  // for each.
  const attribution = useResource(() => api.attribution(), [organizationId]);
  // The pager hands in the cursor of the page to fetch. `LoadMore` is shown only while there is a
  // next cursor.
  const pager = useCursorPages(
    (cursor) => api.conversions({ limit: PAGE_SIZE, cursor }),
    [organizationId],
  );
  const campaigns = useResource(() => api.campaigns({ limit: NAMES_KNOWN }), [organizationId]);
  // Until the campaigns have arrived this is an empty map, and the column then shows the shortened
  // id without a name. The same goes for a campaign that is not among those fetched.
  const names = new Map(campaigns.data?.items.map(({ id, name }) => [id, name]));
  const columns = useColumns(names);
  return (
    <Card flush title={t('conversionsTitle')}>
      <HowItWorks model={attribution.data} />
      <ResourceView resource={pager.resource} keep>
        {() => (
          <DataTable
            label={t('conversionsTitle')}
            columns={columns}
            rows={pager.items}
            empty={<EmptyState title={t('conversionsEmpty')} />}
            footer={pager.nextCursor && <LoadMore pager={pager} label={t('loadMore')} />}
          />
        )}
      </ResourceView>
    </Card>
  );
}

/**
 * The rules can be read at once, as they are fixed texts. The line with the model and its window
 * of days appears only when `model` has been loaded.
 */
function HowItWorks({ model }: { model: AttributionModel | null }) {
  const { t } = useMailText(REPORT_TEXTS);
  return (
    <details className="mail-attribution">
      <summary>{t('attributionTitle')}</summary>
      <AttributionRules />
      {model && (
        <p className="app-note">
          {t('attributionModelLabel')}: <code dir="ltr">{model.model}</code> ·{' '}
          {t('attributionWindow', { days: model.windowDays })}
        </p>
      )}
    </details>
  );
}

/**
 * A hook, not a plain function, since it reads the language and the mail path. It must be called
 * on each render of the card.
 */
function useColumns(names: ReadonlyMap<string, string>): TableColumn<MailConversion>[] {
  const { t, language } = useMailText(REPORT_TEXTS);
  const mailPath = useMailPath();
  return [
    {
      key: 'type',
      label: t('conversionType'),
      // `purchase` reads the text `conversionType_purchase`. A code without a text is shown as it
      // is.
      render: ({ eventType }) => textOrCode(t, 'conversionType_', eventType),
    },
    {
      key: 'source',
      label: t('conversionSource'),
      render: ({ verifiedSource }) => textOrCode(t, 'conversionSource_', verifiedSource),
    },
    {
      key: 'email',
      label: t('email'),
      // The email comes first, then the customer reference, then a dash. Only null or undefined
      // moves on to the next, so an empty email would stay empty. `ltr` keeps addresses readable
      // within Arabic text.
      render: ({ email, customerRef }) => <bdi dir="ltr">{email ?? customerRef ?? '—'}</bdi>,
    },
    {
      key: 'revenue',
      label: t('conversionRevenue'),
      className: 'app-td-num',
      render: (conversion) => formatRevenue(conversion, language),
    },
    {
      key: 'campaign',
      label: t('conversionAttributedTo'),
      // The link shows the first eight characters of the id but leads to the whole id. It is there
      // even when the name is not known. A conversion without a campaign says that there was no
      // verified click.
      render: ({ campaignId }) =>
        campaignId ? (
          <>
            <bdi>{names.get(campaignId)}</bdi>{' '}
            <Link to={mailPath(`campaigns/${encodeURIComponent(campaignId)}`)}>
              <bdi dir="ltr">{campaignId.slice(0, 8)}</bdi>
            </Link>
          </>
        ) : (
          <span className="app-note">{t('conversionUnattributed')}</span>
        ),
    },
    {
      key: 'at',
      label: t('sentAtLabel'),
      className: 'app-td-muted',
      render: ({ occurredAt }) => formatWorkDateTime(occurredAt, language),
    },
  ];
}

/**
 * Shows what is left after refunds: 120 with 20 refunded reads as 100. Refunds above the revenue
 * give a negative amount. A missing or empty currency counts as USD, because a currency format
 * can't do without a code.
 */
function formatRevenue(
  { revenue, refundedAmount, currency }: MailConversion,
  language: Language,
): string {
  return formatCurrency(revenue - refundedAmount, language, {
    currency: currency || 'USD',
    maximumFractionDigits: 2,
  });
}
