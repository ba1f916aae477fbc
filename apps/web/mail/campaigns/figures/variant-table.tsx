/*
 * Compares the variants of an A/B test in a table and says below it how the winner was chosen. The
 * rows come from the variants, while the sentence comes from the separate abDecision, which may
 * still be absent.
 */
import type { CampaignAnalytics } from '#contracts/mail/campaigns/campaign-analytics.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { useFigureText } from './figure-texts.ts';

/**
 * The contract's variants are given an id to serve as table rows. VariantTable copies it from the
 * key.
 */
type Variant = CampaignAnalytics['variants'][number] & { id: string };

export function VariantTable({ analytics }: { analytics: CampaignAnalytics }) {
  const { t } = useFigureText();
  return (
    <section className="mail-figure-group">
      <h3>{t('abVariants')}</h3>
      <DataTable
        label={t('abVariants')}
        columns={useVariantColumns()}
        rows={analytics.variants.map((variant) => ({ ...variant, id: variant.key }))}
      />
      <p className="app-note">
        <strong>{t('abDecisionTitle')}:</strong> <Decision decision={analytics.abDecision} />
      </p>
    </section>
  );
}

function Decision({ decision }: { decision: CampaignAnalytics['abDecision'] }) {
  const { t, language } = useFigureText();
  if (!decision) return t('abDecisionPending');
  const { reason, metric, minSample } = decision;
  // Without a holdout no winner was sent on, so metric and minimum sample would explain nothing
  // and are left out.
  if (reason === 'no_holdout') return t('abDecision_no_holdout');
  const sample = `${t('abMinSample')}: ${formatMailNumber(minSample, language)}`;
  // The reason "tie" with metric "open" and a minimum of 50 gives the tie sentence followed by
  // "(Opens, Minimum sample per variant: 50)".
  return `${t(`abDecision_${reason}`)} (${t(`abMetric_${metric}`)}, ${sample})`;
}

function useVariantColumns(): TableColumn<Variant>[] {
  const { t, language } = useFigureText();
  // The key picks both the column and the variant's field, so it is limited to fields that hold
  // counts.
  const count = (key: 'sent' | 'uniqueOpens' | 'uniqueClicks' | 'conversions', label: string) => ({
    key,
    label,
    className: 'app-td-num',
    render: (variant: Variant) => formatMailNumber(variant[key], language),
  });
  return [
    {
      key: 'key',
      label: t('abVariant'),
      className: 'app-td-title',
      render: ({ key }) => key.toUpperCase(),
    },
    count('sent', t('statusSent')),
    count('uniqueOpens', t('uniqueOpens')),
    count('uniqueClicks', t('uniqueClicks')),
    count('conversions', t('conversionsLabel')),
    { key: 'winner', label: t('abWinner'), render: ({ winner }) => (winner ? t('yes') : '—') },
  ];
}
