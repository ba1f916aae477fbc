/*
 * Renders the full figures of a campaign in a folded block, in sections for delivery, engagement
 * and conversions, followed by the rules of attribution. Small helpers inside `AllFigures` turn a
 * text key and a raw value into a labelled row, so the sections read as plain lists. Counts, rates
 * and money each have their own way of being formatted, in the reader's language.
 */
import type { ReactNode } from 'react';
import type { Language } from '#contracts/language.ts';
import type {
  CampaignAnalytics,
  CampaignCounts,
} from '#contracts/mail/campaigns/campaign-analytics.ts';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { AttributionRules } from '#mail/reports/attribution-rules.tsx';
import { formatCurrency } from '#rules/texts/formats.ts';
import { type FigureTextKey, useFigureText } from './figure-texts.ts';
import { useRates } from './use-rates.ts';

export function AllFigures({ analytics }: { analytics: CampaignAnalytics }) {
  const { t, language } = useFigureText();
  // Gives a function that takes the name of a rate and returns what is shown for it, so the ratios
  // are not worked out in this component.
  const rate = useRates(analytics);
  const { counts, opens, revenue, attribution } = analytics;
  const number = (value: number) => formatMailNumber(value, language);
  const row = (label: FigureTextKey, value: ReactNode) => ({ label: t(label), value });
  // One key serves as both the field in `counts` and the name of its label. The intersection type
  // admits only names that exist in both, so a count without a text does not compile.
  const count = (key: keyof CampaignCounts & FigureTextKey) => row(key, number(counts[key]));
  // All amounts of one campaign share the single currency given with its revenue.
  const money = (label: FigureTextKey, amount: number) =>
    row(label, formatRevenue(amount, revenue.currency, language));
  // The row for estimated opens is written out by hand because its label is an element with an
  // explanatory title, which the `row` helper cannot make. The attribution window shown near the
  // end comes from the loaded figures, so it matches the numbers above it.
  return (
    <details className="mail-all-figures">
      <summary>{t('figuresAll')}</summary>
      <FigureSection
        title={t('figuresDelivery')}
        rows={[
          count('selected'),
          count('eligible'),
          count('submitted'),
          count('rejected'),
          count('softBounced'),
          count('complaints'),
          row('rateComplaint', rate('complaint')),
        ]}
      />
      <FigureSection
        title={t('figuresEngagement')}
        rows={[
          count('totalOpens'),
          {
            label: (
              // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard reaches its note too
              <span tabIndex={0} title={t('opensNote')}>
                {t('opensEstimated')}
              </span>
            ),
            value: number(opens.estimated),
          },
          row('opensSuspect', number(opens.suspect)),
          count('totalClicks'),
          row('rateClickToOpen', rate('clickToOpen')),
          count('unsubscribes'),
          row('rateUnsubscribe', rate('unsubscribe')),
        ]}
      />
      <FigureSection
        title={t('figuresConversions')}
        rows={[
          count('uniqueConverters'),
          row('rateConversionClicker', rate('conversionPerClicker')),
          money('revenueAttributed', revenue.attributed),
          money('revenueRefunded', revenue.refunded),
          count('assistedConversions'),
          money('revenueAssisted', revenue.assisted),
        ]}
      />
      <p className="app-note">{t('assistedNote')}</p>
      <details>
        <summary>
          {t('attributionTitle')} · {t('attributionWindow', { days: attribution.windowDays })}
        </summary>
        <AttributionRules />
      </details>
    </details>
  );
}

/**
 * Labels are nodes rather than strings so that a row can carry a note on its label. The title both
 * heads the section and names it for assistive technology.
 */
function FigureSection(props: {
  title: string;
  rows: readonly { label: ReactNode; value: ReactNode }[];
}) {
  return (
    <section aria-label={props.title}>
      <h3>{props.title}</h3>
      <KeyValueList items={props.rows} />
    </section>
  );
}

/**
 * Currency formatting needs a currency code, so without one the amount is shown as a plain number
 * instead. With a code, at most two decimals are kept: 12.345 is never shown with its third
 * decimal.
 */
function formatRevenue(amount: number, currency: string, language: Language): string {
  if (!currency) return formatMailNumber(amount, language);
  return formatCurrency(amount, language, { currency, maximumFractionDigits: 2 });
}
