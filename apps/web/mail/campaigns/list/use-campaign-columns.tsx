/*
 * Defines the columns of the campaign list: name, status, subject, sender, time and progress. The
 * status column is taken ready-made from useRecordColumns, and the others format their cells in
 * the user's language. Names and subjects are wrapped in bdi so that text of one direction does
 * not disturb a page of the other.
 */
import { Link } from 'react-router';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useCampaignText } from '#mail/campaigns/campaign-texts.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { useRecordColumns } from '#mail/kit/record-columns.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';

const NOTHING = '—';

export function useCampaignColumns(): TableColumn<Campaign>[] {
  const { t, language } = useCampaignText();
  const mailPath = useMailPath();
  const { status } = useRecordColumns();
  const number = (count: number) => formatMailNumber(count, language);
  return [
    {
      key: 'name',
      label: t('name'),
      className: 'app-td-title',
      // The id is encoded because it becomes one segment of the path; a slash in it would
      // otherwise split the route.
      render: ({ id, name, kind }) => (
        <>
          <Link to={mailPath(`campaigns/${encodeURIComponent(id)}`)}>
            <bdi>{name}</bdi>
          </Link>{' '}
          {kind === 'ab_test' && <Chip>{t('abBadge')}</Chip>}
        </>
      ),
    },
    status,
    {
      key: 'subject',
      label: t('bSubject'),
      className: 'app-td-muted',
      render: ({ subject }) => (subject ? <bdi>{subject}</bdi> : NOTHING),
    },
    {
      key: 'from',
      label: t('fromSender'),
      className: 'app-td-muted',
      render: ({ sender }) => (sender ? <bdi dir="ltr">{sender.email}</bdi> : NOTHING),
    },
    {
      key: 'when',
      label: t('whenColumn'),
      className: 'app-td-muted',
      // The time of sending wins over the planned one, so the cell changes its meaning once sentAt
      // is filled.
      render: ({ sentAt, scheduledAt }) => formatWorkDateTime(sentAt ?? scheduledAt, language),
    },
    {
      key: 'progress',
      label: t('progressColumn'),
      className: 'app-td-num',
      // Drafts show a dash even if they carry progress. The fixed direction keeps sent before
      // total, so 40 of 100 reads "40 / 100" in Arabic too.
      render: ({ progress, status }) =>
        progress && status !== 'draft' ? (
          <bdi dir="ltr">{`${number(progress.sent)} / ${number(progress.total)}`}</bdi>
        ) : (
          NOTHING
        ),
    },
  ];
}
