/*
 * Shows how many recipients got their sending hour for which reason, and how many of them still
 * wait. Each reason arrives as a code that labelOf turns into words.
 */
import type { CampaignAnalytics } from '#contracts/mail/campaigns/campaign-analytics.ts';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { FIGURE_TEXTS, type FigureTextKey, useFigureText } from './figure-texts.ts';

export function SmartSendReasons({ reasons }: { reasons: CampaignAnalytics['smartSend'] }) {
  const { t, language } = useFigureText();
  // Looks the key up before using it, so a code unknown to the table appears as it is.
  const wordsFor = (key: string, code: string) =>
    FIGURE_TEXTS.has(key) ? t(key as FigureTextKey) : code;
  const number = (count: number) => formatMailNumber(count, language);

  function labelOf(coded: string) {
    // The zone is optional: "contact_history:campaign_tz" reads "Contact’s own history (campaign
    // time zone)", while "immediate" reads just "Immediate".
    const [reason = '', zone] = coded.split(':');
    const words = wordsFor(`sendReason_${reason}`, reason);
    return zone ? `${words} (${wordsFor(`sendReasonZone_${zone}`, zone)})` : words;
  }

  return (
    <section className="mail-figure-group">
      <h3>{t('timing_smart')}</h3>
      <KeyValueList
        items={reasons.map(({ reason, recipients, waiting }) => ({
          label: labelOf(reason),
          value:
            number(recipients) +
            (waiting > 0 ? ` · ${t('smartSendWaiting', { count: number(waiting) })}` : ''),
        }))}
      />
    </section>
  );
}
