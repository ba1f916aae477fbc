/*
 * Shows the health of the organization's mailing as a row of five tiles: delivery, bounces,
 * complaints, new contacts and sent campaigns. All figures come from one loaded `MailOverview`,
 * and nothing is fetched or kept here. Small helpers format the numbers and choose the colours, so
 * that a warning colour stands for a count above zero. The complaint tile is coloured by its rate
 * instead.
 */
import { MailCheck, MailWarning, Send, ShieldAlert, UserPlus } from 'lucide-react';
import type { MailOverview } from '#contracts/mail/campaigns/overview.ts';
import { StatCard } from '#core/kit/page/card.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { formatMailNumber, formatMailPercent } from '#mail/kit/mail-formats.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { HIGH_COMPLAINT_RATE } from '#rules/mail/alarm-rates.ts';
import { REPORT_TEXTS } from './report-texts.ts';

export function HealthTiles({ overview }: { overview: MailOverview }) {
  const { t, language } = useMailText(REPORT_TEXTS);
  const { deliverability, contacts, campaigns } = overview;
  // Binds the language once, so that the tiles pass only the figure.
  const number = (count: number) => formatMailNumber(count, language);
  // Nothing is wrong with nothing.
  const toneOf = (count: number, tone: Tone) => (count > 0 ? tone : 'muted');
  // Null is let through to the formatter and not turned into 0, so a rate that doesn't exist isn't
  // passed off as zero percent.
  const percent = (ratio: number | null) => formatMailPercent(ratio, language);
  // The bounce tile turns to warning with the first bounce. The complaint tile turns to danger
  // only when its rate is above `HIGH_COMPLAINT_RATE`, and a rate equal to it stays muted, as does
  // a null rate, which counts as 0. The complaint count in its foot is red from the first
  // complaint, so a red foot under a muted tile is possible.
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for forms
    <div className="app-stats" role="group" aria-label={t('last30Days')}>
      <StatCard
        icon={<MailCheck />}
        tone="success"
        label={t('delivered')}
        value={number(deliverability.delivered)}
      />
      <StatCard
        icon={<MailWarning />}
        tone={toneOf(deliverability.bounced, 'warning')}
        label={t('bounceRate')}
        value={percent(deliverability.bounceRate)}
        foot={[
          {
            label: t('bounced'),
            value: number(deliverability.bounced),
            tone: toneOf(deliverability.bounced, 'warning'),
          },
        ]}
      />
      <StatCard
        icon={<ShieldAlert />}
        tone={(deliverability.complaintRate ?? 0) > HIGH_COMPLAINT_RATE ? 'danger' : 'muted'}
        label={t('complaintRate')}
        value={percent(deliverability.complaintRate)}
        foot={[
          {
            label: t('complaints'),
            value: number(deliverability.complaints),
            tone: toneOf(deliverability.complaints, 'danger'),
          },
        ]}
      />
      <StatCard
        icon={<UserPlus />}
        tone="teal"
        label={t('newContacts30d')}
        value={number(contacts.newLast30Days)}
        foot={[
          { label: t('navContacts'), value: number(contacts.total), tone: 'muted' },
          {
            label: t('statusUnsubscribed'),
            value: number(contacts.unsubscribed),
            tone: toneOf(contacts.unsubscribed, 'danger'),
          },
        ]}
      />
      <StatCard
        icon={<Send />}
        tone="purple"
        label={t('sent30d')}
        value={number(campaigns.sentLast30Days)}
        foot={[
          { label: t('statusScheduled'), value: number(campaigns.scheduled), tone: 'warning' },
          { label: t('statusSending'), value: number(campaigns.sending), tone: 'primary' },
        ]}
      />
    </div>
  );
}
