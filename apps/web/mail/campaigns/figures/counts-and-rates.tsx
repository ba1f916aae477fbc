/*
 * Shows the headline counts of a campaign as a row of cards, each with a matching rate in its
 * foot. Counts go straight from the analytics through the number format, while rates go through
 * useRates, which answers with a "not tracked" text where the tracking behind a rate was off. The
 * colours of the bounce card depend on the data; those of the other cards are fixed.
 */
import { BadgeCheck, MailCheck, MailOpen, MailWarning, MousePointerClick } from 'lucide-react';
import type { CampaignAnalytics } from '#contracts/mail/campaigns/campaign-analytics.ts';
import { StatCard } from '#core/kit/page/card.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { HIGH_BOUNCE_RATE } from '#rules/mail/alarm-rates.ts';
import { useFigureText } from './figure-texts.ts';
import { useRates } from './use-rates.ts';

export function CountCards({ analytics }: { analytics: CampaignAnalytics }) {
  const { t, language } = useFigureText();
  // Returns finished text, not a number, so it can be shown but not compared. The bounce check
  // below therefore reads the raw rates.
  const rate = useRates(analytics);
  const { counts, rates } = analytics;
  const number = (count: number) => formatMailNumber(count, language);
  // A missing bounce rate counts as 0, and a rate exactly at the limit is still muted. This tone
  // colours the foot alone: the card's own tone turns to danger from the first bounce, so 1 bounce
  // at a low rate gives a red card with a muted foot.
  const bounceTone = (rates.bounce ?? 0) > HIGH_BOUNCE_RATE ? 'danger' : 'muted';
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for forms
    <div className="app-stats" role="group" aria-label={t('countsTitle')}>
      <StatCard
        icon={<MailCheck />}
        tone="success"
        label={t('delivered')}
        value={number(counts.delivered)}
        foot={[{ label: t('rateDelivery'), value: rate('delivery'), tone: 'success' }]}
      />
      <StatCard
        icon={<MailOpen />}
        tone="info"
        label={t('uniqueOpens')}
        value={number(counts.uniqueOpens)}
        foot={[
          { label: t('rateOpen'), note: t('openRateNote'), value: rate('open'), tone: 'primary' },
        ]}
      />
      <StatCard
        icon={<MousePointerClick />}
        tone="purple"
        label={t('uniqueClicks')}
        value={number(counts.uniqueClicks)}
        foot={[{ label: t('rateClick'), value: rate('click'), tone: 'purple' }]}
      />
      <StatCard
        icon={<MailWarning />}
        tone={counts.bounced > 0 ? 'danger' : 'muted'}
        label={t('bounced')}
        value={number(counts.bounced)}
        foot={[{ label: t('rateBounce'), value: rate('bounce'), tone: bounceTone }]}
      />
      <StatCard
        icon={<BadgeCheck />}
        tone="teal"
        label={t('conversionsLabel')}
        value={number(counts.conversions)}
        foot={[
          {
            label: t('rateConversion'),
            note: t('rateConversionDelivered'),
            value: rate('conversionPerDelivered'),
            tone: 'muted',
          },
        ]}
      />
    </div>
  );
}
