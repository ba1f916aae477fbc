/*
 * Defines the columns of the recipients table: address, status, activities and the time of the
 * last event. The last two are both read from the recipient's timestamps, one field per activity
 * named after it, such as `openedAt` for `opened`. An activity counts as having happened when its
 * field is set.
 */
import type { Language } from '#contracts/language.ts';
import {
  type CampaignRecipient,
  RECIPIENT_ACTIVITIES,
  type RecipientActivity,
} from '#contracts/mail/campaigns/campaign-recipients.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { MailStatusChip } from '#mail/kit/status-chip.tsx';
import { formatDateTime, formatWorkDateTime } from '#rules/texts/formats.ts';
import { useDetailText } from './detail-texts.ts';

const NOTHING = '—';

/**
 * The record type demands a tone for each activity, so adding one to the contract fails to compile
 * until it is given here.
 */
const TONES: Record<RecipientActivity, Tone> = {
  delivered: 'success',
  opened: 'info',
  clicked: 'purple',
  bounced: 'danger',
  complained: 'danger',
  unsubscribed: 'warning',
};

export function useRecipientColumns(): TableColumn<CampaignRecipient>[] {
  const { t, language } = useDetailText();
  return [
    {
      key: 'email',
      label: t('email'),
      className: 'app-td-title',
      // Variant `a` is the ordinary case and gets no chip; only another variant is marked, by its
      // letter in capitals.
      render: ({ email, name, variant }) => (
        <span className="mail-recipient">
          <bdi dir="ltr">{email}</bdi>{' '}
          {variant && variant !== 'a' && <Chip>{variant.toUpperCase()}</Chip>}
          {name && (
            <small>
              <bdi>{name}</bdi>
            </small>
          )}
        </span>
      ),
    },
    {
      key: 'status',
      label: t('status'),
      render: ({ status, errorCode }) => (
        <>
          <MailStatusChip value={status} /> {errorCode && <small dir="ltr">{errorCode}</small>}
        </>
      ),
    },
    {
      key: 'activity',
      label: t('activity'),
      render(recipient) {
        // The chips keep the order of `RECIPIENT_ACTIVITIES`, not the order in which things
        // happened; the time of each is in its title.
        const heard = RECIPIENT_ACTIVITIES.filter((kind) => recipient[`${kind}At`]);
        if (heard.length === 0) return NOTHING;
        return (
          <span className="mail-campaign-actions">
            {heard.map((kind) => (
              <Chip
                key={kind}
                tone={TONES[kind]}
                title={formatWorkDateTime(recipient[`${kind}At`], language)}
              >
                {t(`activity_${kind}`)}
              </Chip>
            ))}
          </span>
        );
      },
    },
    {
      key: 'last',
      label: t('lastActivity'),
      className: 'app-td-muted',
      render: (recipient) => formatLast(recipient, language),
    },
  ];
}

/**
 * Finds the latest of all activity times and the time of sending, so a recipient who never reacted
 * still shows when the message was sent.
 */
function formatLast(recipient: CampaignRecipient, language: Language): string {
  const times = RECIPIENT_ACTIVITIES.map((kind) => recipient[`${kind}At`]);
  // The times are sorted as text, which gives the right order only while they share one format
  // that sorts by time, such as ISO in UTC. Sent at 09:00, opened at 09:20 and clicked at 09:45
  // yields 09:45. With no times at all, `at(-1)` is undefined and the dash is shown.
  const last = [...times, recipient.sentAt]
    .filter((time) => time !== undefined)
    .sort()
    .at(-1);
  if (!last) return NOTHING;
  // The year is compared in the device's time zone and is written out only when it is not the
  // current one, which keeps recent entries short.
  const isThisYear = new Date(last).getFullYear() === new Date().getFullYear();
  return formatDateTime(last, language, {
    ...(!isThisYear && { year: 'numeric' }),
    month: 'short',
    day: 'numeric',
    hour: 'numeric',
    minute: '2-digit',
  });
}
