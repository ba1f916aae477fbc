/*
 * Draws one table row for a sent campaign. Name and time come from the campaign itself and show at
 * once, while the counts and rates come from a request that the row makes for its id. `Rate`
 * decides between loading, not tracked and a percentage.
 */
import { Link } from 'react-router';
import type { Campaign } from '#contracts/mail/campaigns.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { formatWorkDateTime } from '#core/texts/work-formats.ts';
import { formatMailNumber, formatMailPercent } from '#mail/kit/mail-formats.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { REPORT_TEXTS } from './report-texts.ts';
import { reportsApi } from './reports-api.ts';

/** Asks for its own figures: one campaign that fails to answer leaves the others alone. */
export function SentCampaignRow({ campaign: { id, name, sentAt } }: { campaign: Campaign }) {
  const { language } = useMailText();
  const mailPath = useMailPath();
  const { organizationId } = useWorkspace();
  // Depends on the id too, so a row that is given another campaign asks again.
  const { state, data } = useResource(
    () => reportsApi(organizationId).analytics(id),
    [organizationId, id],
  );
  // What both rate cells have in common. They differ only in the rate they read and the tracking
  // switch they look at.
  const rates = { isLoading: state === 'loading', analytics: data };
  return (
    <tr>
      <td className="app-td-title">
        <Link to={mailPath(`campaigns/${encodeURIComponent(id)}`)}>
          <bdi>{name}</bdi>
        </Link>
      </td>
      <td>{formatWorkDateTime(sentAt, language)}</td>
      <td className="app-td-num">{formatMailNumber(data?.counts.delivered, language)}</td>
      <td className="app-td-num">
        <Rate {...rates} of="open" tracked="opens" />
      </td>
      <td className="app-td-num">
        <Rate {...rates} of="click" tracked="clicks" />
      </td>
      <td className="app-td-num">{formatMailNumber(data?.counts.conversions, language)}</td>
    </tr>
  );
}

/**
 * `of` and `tracked` go together: `open` with `opens`, `click` with `clicks`. The types don't
 * enforce the pair, so the caller must.
 */
interface RateProps {
  isLoading: boolean;
  analytics: Awaited<ReturnType<ReturnType<typeof reportsApi>['analytics']>> | null;
  of: 'open' | 'click';
  tracked: 'opens' | 'clicks';
}

/**
 * The order matters: without an answer, nothing can be said about tracking.
 */
function Rate({ isLoading, analytics, of, tracked }: RateProps) {
  const { t, language } = useMailText(REPORT_TEXTS);
  if (isLoading) return <span className="app-note">{t('loading')}</span>;
  // With tracking off, a percentage would suggest that nobody opened or clicked, so the cell says
  // that it was not tracked.
  if (analytics && !analytics.tracking[tracked]) {
    return <span className="app-note">{t('notTracked')}</span>;
  }
  // After a failed request there are no analytics, and the formatter is given undefined.
  return formatMailPercent(analytics?.rates[of], language);
}
