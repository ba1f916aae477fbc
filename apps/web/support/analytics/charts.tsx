/*
 * Draws two cards from the analytics figures: created and resolved counts per day as bars, and
 * conversations per channel as a ring. Each component maps its figures to the shape its chart
 * takes, with labels in the current language. When the list is empty or holds only zeros, the card
 * shows a note in place of the chart.
 */
import type { SupportAnalytics } from '#contracts/support/analytics.ts';
import { BarChart } from '#core/kit/charts/bar-chart.tsx';
import { DonutChart } from '#core/kit/charts/donut-chart.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { formatSupportNumber } from '#support/model/support-formats.ts';
import { supportTextKey, useSupportText } from '#support/support-texts.ts';
import { formatDayLabel } from './figure-formats.ts';

/**
 * Partial, so a lookup may give undefined; ChannelChart then falls back to a neutral line colour.
 */
const CHANNEL_COLORS: Partial<Record<string, string>> = {
  web: 'var(--app-data)',
  whatsapp: 'var(--tone-success)',
  instagram: 'var(--tone-purple)',
  messenger: 'var(--tone-info)',
  email: 'var(--tone-warning)',
};

export function DailyChart({ daily }: Pick<SupportAnalytics, 'daily'>) {
  const { s, language } = useSupportText();
  // Resolved is the main value and created the soft one, and the legend names them in that
  // pairing, so change both together. Either count is enough to draw the chart: a single day with
  // 3 created and 0 resolved still does.
  const bars = daily.map(({ day, created, resolved }) => ({
    label: formatDayLabel(day, language),
    value: resolved,
    soft: created,
  }));
  return (
    <Card title={s('chartDaily')} lead={s('chartDailyLead')}>
      {bars.some(({ value, soft }) => value || soft) ? (
        <>
          <BarChart
            label={s('chartDaily')}
            data={bars}
            formatValue={(value) => formatSupportNumber(value, language)}
          />
          <ul className="app-legend sup-daily-legend">
            <li style={{ '--c': 'var(--app-data)' }}>{s('legendResolved')}</li>
            <li style={{ '--c': 'var(--app-data-soft)' }}>{s('legendCreated')}</li>
          </ul>
        </>
      ) : (
        <p className="app-note">{s('noDailyData')}</p>
      )}
    </Card>
  );
}

export function ChannelChart({ channels }: { channels: SupportAnalytics['byChannel'] }) {
  const { s, language } = useSupportText();
  // Starting from 0 makes an empty list give 0 instead of throwing. The sum also stands in the
  // centre of the ring: 30 for web and 10 for email show 40.
  const total = channels.reduce((sum, { conversations }) => sum + conversations, 0);
  const slices = channels.map(({ channelType, conversations }) => ({
    label: s(supportTextKey('ch', channelType)),
    value: conversations,
    color: CHANNEL_COLORS[channelType] ?? 'var(--app-line-strong)',
  }));
  return (
    <Card title={s('chartChannels')}>
      {total > 0 ? (
        <DonutChart
          label={s('chartChannels')}
          centerLabel={s('conversations')}
          total={formatSupportNumber(total, language)}
          slices={slices}
        />
      ) : (
        <p className="app-note">{s('noChannelData')}</p>
      )}
    </Card>
  );
}
