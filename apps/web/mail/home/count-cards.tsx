/*
 * Draws three figures from the loaded overview: contacts, campaign drafts and campaigns sent in
 * the last 30 days. It fetches nothing itself, and all numbers pass through one formatter bound to
 * the user's language. Each card's foot adds a detail only when there is something to tell.
 */
import { PenLine, Send, Users } from 'lucide-react';
import type { MailOverview } from '#contracts/mail/campaigns/overview.ts';
import { StatCard } from '#core/kit/page/card.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { HOME_TEXTS } from './home-texts.ts';

export function CountCards({ overview: { contacts, campaigns } }: { overview: MailOverview }) {
  const { t, language } = useMailText(HOME_TEXTS);
  const number = (count: number) => formatMailNumber(count, language);
  // `as const` keeps the tones as literal types instead of widening them to string. With no
  // contacts at all the card leaves these lines out, rather than showing two zeros.
  const audience = [
    { label: t('statusSubscribed'), value: number(contacts.subscribed), tone: 'success' },
    { label: t('statusUnsubscribed'), value: number(contacts.unsubscribed), tone: 'muted' },
  ] as const;
  // Prepared here but shown only for a count above zero: 2 scheduled campaigns add a foot to the
  // drafts card, 0 add none.
  const scheduled = { label: t('statusScheduled'), value: number(campaigns.scheduled) };
  const sending = { label: t('statusSending'), value: number(campaigns.sending) };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for forms
    <div className="app-stats" role="group" aria-label={t('overviewCounts')}>
      <StatCard
        icon={<Users />}
        label={t('usageContacts')}
        value={number(contacts.total)}
        foot={contacts.total > 0 ? audience : []}
      />
      <StatCard
        icon={<PenLine />}
        tone="purple"
        label={t('campaignDrafts')}
        value={number(campaigns.drafts)}
        foot={campaigns.scheduled > 0 ? [{ ...scheduled, tone: 'warning' }] : []}
      />
      <StatCard
        icon={<Send />}
        tone="success"
        label={t('sent30d')}
        value={number(campaigns.sentLast30Days)}
        foot={campaigns.sending > 0 ? [{ ...sending, tone: 'primary' }] : []}
      />
    </div>
  );
}
