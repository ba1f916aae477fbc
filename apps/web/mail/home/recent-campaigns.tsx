/*
 * Lists the campaigns it is given, in the order in which they come, each with a link, a time and a
 * status chip. The card's own link to all campaigns stays even when the list is empty.
 */
import { Link } from 'react-router';
import type { MailOverview } from '#contracts/mail/campaigns/overview.ts';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { MailStatusChip } from '#mail/kit/status-chip.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { HOME_TEXTS } from './home-texts.ts';
import '#core/kit/lists/list-entry.css';

export function RecentCampaigns({ campaigns }: { campaigns: MailOverview['recent'] }) {
  const { t, language } = useMailText(HOME_TEXTS);
  const mailPath = useMailPath();
  // The id is encoded so that a slash in it cannot add a segment to the address. `bdi` keeps a
  // name in one script from upsetting the order of text in the other. A campaign that has not been
  // sent shows when it was last updated.
  return (
    <Card
      flush
      title={t('recentCampaigns')}
      action={
        <Link className="vk-btn vk-btn-sm" to={mailPath('campaigns')}>
          {t('navCampaigns')}
        </Link>
      }
    >
      {campaigns.length === 0 && <EmptyState title={t('noCampaignsYet')} />}
      <ul className="app-list">
        {campaigns.map(({ id, name, status, sentAt, updatedAt }) => (
          <li key={id}>
            <span className="app-list-entry">
              <Link to={mailPath(`campaigns/${encodeURIComponent(id)}`)}>
                <bdi>{name}</bdi>
              </Link>
              <small className="app-note">
                {formatWorkDateTime(sentAt ?? updatedAt, language)}
              </small>
            </span>
            <MailStatusChip value={status} />
          </li>
        ))}
      </ul>
    </Card>
  );
}
