import type {
  CampaignAnalytics,
  CampaignRates,
} from '#contracts/mail/campaigns/campaign-analytics.ts';
import { formatMailPercent } from '#mail/kit/mail-formats.ts';
import { useFigureText } from './figure-texts.ts';

/** What each rate was counted from: without it the rate would say zero and mean nothing. */
const NEEDS: Partial<Record<keyof CampaignRates, 'opens' | 'clicks'>> = {
  open: 'opens',
  click: 'clicks',
  clickToOpen: 'clicks',
  conversionPerClicker: 'clicks',
};

export function useRates({ rates, tracking }: Pick<CampaignAnalytics, 'rates' | 'tracking'>) {
  const { t, language } = useFigureText();
  return (rate: keyof CampaignRates): string => {
    const needed = NEEDS[rate];
    if (needed && tracking[needed] !== true) return t('notTracked');
    return formatMailPercent(rates[rate], language);
  };
}
