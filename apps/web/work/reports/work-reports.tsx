/*
 * Draws the reports page: the choice of a period, the days it covers, the key figures and the
 * cards below them. The chosen number of days gives `from` and `to`, these two select the resource
 * to load, and its state decides what is shown. The key figures and the export button depend on
 * `report`, which is null unless the resource is ready, while the cards are left to
 * `ResourceView`.
 */
import { AlarmClock, CircleCheck, CircleDotDashed, Download, Timer } from 'lucide-react';
import { useState } from 'react';
import { addDays, todayIso } from '#contracts/calendar-days.ts';
import type { WorkReport } from '#contracts/work/work.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { StatCard } from '#core/kit/page/card.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useText } from '#core/texts/dictionary.ts';
import { formatCount, formatPercent, formatWorkDate } from '#rules/texts/formats.ts';
import { useWorkApi } from '#work/model/work-hooks.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import { AttentionCard, DeliveryCard, StatusCard, TrendCard } from './report-cards.tsx';
import { exportWorkReportCsv, onTimeRate } from './report-figures.ts';
import './work-reports.css';

/**
 * `days` is counted back from today and `text` is the key of the label. `as const` keeps each key
 * a literal type instead of a plain string.
 */
export const WORK_REPORT_PERIODS = [
  { days: 30, text: 'last30' },
  { days: 90, text: 'last90' },
  { days: 180, text: 'last180' },
  { days: 365, text: 'lastYear' },
] as const;

export function WorkReports() {
  const { w, language } = useWorkText();
  const api = useWorkApi();
  const [days, setDays] = useState(90);
  const to = todayIso();
  // Both ends are worked out in each render and not stored, so they follow `days` at once: 90 days
  // back from 2024-05-08 is 2024-02-08. As strings they still compare equal from one render to the
  // next on the same day.
  const from = addDays(to, -days);
  const resource = useResource(() => api.reports(from, to), [api, from, to]);
  // While another period loads, the resource still holds the last one.
  const report = resource.state === 'ready' ? resource.data : null;

  // The select deals in strings, so the days are written as text and read back with `Number`. The
  // export button is there only while `report` is, so the figures of one period cannot be saved
  // under the choice of another.
  const controls = (
    <>
      <Select
        label={w('period')}
        options={WORK_REPORT_PERIODS.map((period) => ({
          value: String(period.days),
          label: w(period.text),
        }))}
        value={String(days)}
        onChange={(value) => setDays(Number(value))}
      />
      {report && (
        <SecondaryButton icon={<Download />} onClick={() => exportWorkReportCsv(report, language)}>
          {w('wkExport')}
        </SecondaryButton>
      )}
    </>
  );
  return (
    <div className="wk-reports">
      <Toolbar end={controls}>
        <p className="app-lead">{`${formatWorkDate(from, language)} – ${formatWorkDate(to, language)}`}</p>
      </Toolbar>
      <KeyFigures report={report} />
      <ResourceView resource={resource}>
        {(loaded) => (
          <div className="app-halves">
            <TrendCard report={loaded} />
            <StatusCard report={loaded} />
            <DeliveryCard report={loaded} />
            <AttentionCard report={loaded} />
          </div>
        )}
      </ResourceView>
    </div>
  );
}

/**
 * The cards are drawn without a report too, in their loading state, so that the page keeps its
 * shape.
 */
function KeyFigures({ report }: { report: WorkReport | null }) {
  const { t, language } = useText();
  const count = (key: keyof WorkReport['tasks']) => formatCount(report?.tasks[key], language);
  // Null has two meanings here: no report yet, or a report without completions. The foot of the
  // last card therefore checks `report` as well, so that its note appears just for the second.
  const rate = report && onTimeRate(report);
  const loading = !report;
  return (
    <div className="app-stats">
      <StatCard
        icon={<CircleCheck />}
        label={t('tasksCompleted')}
        value={count('completed_in_range')}
        tone="success"
        foot={loading ? [] : [{ label: t('createdInPeriod'), value: count('created_in_range') }]}
        loading={loading}
      />
      <StatCard
        icon={<AlarmClock />}
        label={t('overdue')}
        value={count('overdue')}
        tone="danger"
        loading={loading}
      />
      <StatCard
        icon={<CircleDotDashed />}
        label={t('taskBlocked')}
        value={count('blocked')}
        tone="warning"
        loading={loading}
      />
      <StatCard
        icon={<Timer />}
        label={t('onTimeRate')}
        value={formatPercent(rate, language)}
        tone="purple"
        foot={report && rate === null ? [{ label: t('noCompletionsYet'), value: null }] : []}
        loading={loading}
      />
    </div>
  );
}
