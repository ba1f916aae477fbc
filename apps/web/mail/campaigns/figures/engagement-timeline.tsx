/*
 * Draws the hourly activity of a campaign as a bar chart for one metric at a time, with a visually
 * hidden table that gives screen readers the offered metrics side by side. Tracking decides which
 * metrics are offered, and the chosen one picks the field read from each bucket. Chart and table
 * share the same hour labels, matched to the buckets by position.
 */
import { useState } from 'react';
import type { CampaignAnalytics } from '#contracts/mail/campaigns/campaign-analytics.ts';
import { BarChart } from '#core/kit/charts/bar-chart.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { localeOf } from '#rules/texts/formats.ts';
import { useFigureText } from './figure-texts.ts';

type Timeline = CampaignAnalytics['timeline'];
type Metric = 'delivered' | 'opens' | 'clicks';

/**
 * The keys double as field names of a bucket, and their order here is the order of the switch and
 * of the table columns.
 */
const LABELS = { delivered: 'delivered', opens: 'opensLabel', clicks: 'clicksLabel' } as const;

export function EngagementTimeline(props: Pick<CampaignAnalytics, 'timeline' | 'tracking'>) {
  const { timeline, tracking } = props;
  const { t, language } = useFigureText();
  const [chosen, setChosen] = useState<Metric>('delivered');
  // Has to stay below the hooks, since React needs the same hooks to run on each render, with or
  // without data.
  if (timeline.length === 0) return <p className="app-note">{t('timelineEmpty')}</p>;

  // Deliveries are offered without asking tracking. With opens tracked and clicks not, this gives
  // delivered and opens; with neither, a single entry is left and the switch is hidden.
  const offered = (Object.keys(LABELS) as Metric[]).filter(
    (metric) => metric === 'delivered' || tracking[metric],
  );
  // Newly loaded analytics can drop a metric that was chosen before. The state is kept as it was,
  // and the chart falls back to deliveries for as long as the choice is not offered.
  const metric = offered.includes(chosen) ? chosen : 'delivered';
  const labels = hourLabels(timeline, localeOf(language));
  const format = (value: number) => formatMailNumber(value, language);
  return (
    <figure className="mail-timeline">
      <figcaption>
        <h3>{t('timelineTitle')}</h3>
        {offered.length > 1 && (
          <SegmentedControl<Metric>
            label={t('timelineTitle')}
            value={metric}
            onChange={setChosen}
            items={offered.map((value) => ({ value, label: t(LABELS[value]) }))}
          />
        )}
      </figcaption>
      <BarChart
        label={t('timelineTitle')}
        formatValue={format}
        data={timeline.map((bucket, place) => ({
          label: labels[place] ?? '',
          value: bucket[metric],
        }))}
      />
      <table className="vk-visually-hidden">
        <thead>
          <tr>
            <th scope="col">{t('timelineHour')}</th>
            {offered.map((value) => (
              <th key={value} scope="col">
                {t(LABELS[value])}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {timeline.map((bucket, place) => (
            <tr key={bucket.bucket}>
              <th scope="row">{labels[place]}</th>
              {offered.map((value) => (
                <td key={value}>{format(bucket[value])}</td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </figure>
  );
}

/** With the day where they span more than one. */
function hourLabels(timeline: Timeline, locale: string): string[] {
  // Days are compared in the browser's time zone, the same one the format below uses. Buckets at
  // 23:00 and at midnight make two days, so both labels carry the date.
  const days = new Set(timeline.map(({ bucket }) => new Date(bucket).toDateString()));
  const day = days.size > 1 ? ({ day: 'numeric', month: 'short' } as const) : {};
  const format = new Intl.DateTimeFormat(locale, { hour: 'numeric', ...day });
  return timeline.map(({ bucket }) => {
    const time = new Date(bucket);
    // Formatting an invalid date throws a RangeError, so a bucket that cannot be parsed is shown
    // as it came.
    return Number.isNaN(time.getTime()) ? bucket : format.format(time);
  });
}
