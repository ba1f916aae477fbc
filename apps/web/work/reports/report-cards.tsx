/*
 * Shows a finished work report as four cards: the weekly trend, tasks by status, delivery by
 * project and what needs attention. Each card takes the same report and picks its own part;
 * nothing is fetched or stored here. Rows in the last two cards are buttons that lead to the
 * project or list behind the figure.
 */
import { ChevronRight } from 'lucide-react';
import type { WorkReport } from '#contracts/work/work.ts';
import { BarChart } from '#core/kit/charts/bar-chart.tsx';
import { DonutChart } from '#core/kit/charts/donut-chart.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { countOf, formatCount } from '#rules/texts/formats.ts';
import { TASK_STATUS_LABELS } from '#work/model/status-looks.ts';
import { useWorkNavigate } from '#work/model/task-address.ts';
import { formatShortDay } from '#work/texts/due-texts.ts';
import { type Delivery, isAtRisk, isHeldUp } from './report-figures.ts';

type ReportProps = { report: WorkReport };

// No slice has the accent: a company's red or green one would read as a status.
const SLICES = [
  ['completed', 'var(--tone-success)'],
  ['in_progress', 'var(--tone-info)'],
  ['open', 'var(--tone-purple)'],
  ['blocked', 'var(--tone-danger)'],
  ['cancelled', 'var(--app-line-strong)'],
] as const;

export function TrendCard({ report: { trend } }: ReportProps) {
  const { t, language } = useText();
  // `value` and `soft` are the two bars of a week, and the legend below must name them in the same
  // colours: completed in the data colour, created in its soft one.
  const bars = trend.map(({ week, completed, created }) => ({
    label: formatShortDay(week, language),
    value: completed,
    soft: created,
  }));
  // Weeks that are all zero count as no data, just like an empty trend, and show the note in place
  // of a flat chart.
  return (
    <Card title={t('completionTrend')} lead={t('completionTrendLead')}>
      {bars.some(({ value, soft }) => value > 0 || soft > 0) ? (
        <BarChart label={t('completionTrend')} data={bars} />
      ) : (
        <p className="app-note">{t('noTrendData')}</p>
      )}
      <ul className="app-legend wk-trend-legend">
        <li style={{ '--c': 'var(--app-data)' }}>{t('tasksCompleted')}</li>
        <li style={{ '--c': 'var(--app-data-soft)' }}>{t('tasksCreated')}</li>
      </ul>
    </Card>
  );
}

export function StatusCard({ report: { byStatus } }: ReportProps) {
  const { t } = useText();
  // Goes through the fixed list and not the report's keys, so order and colours hold even when a
  // status is absent, which counts as 0.
  const slices = SLICES.map(([status, color]) => ({
    label: t(TASK_STATUS_LABELS[status]),
    value: byStatus[status] ?? 0,
    color,
  }));
  return (
    <Card title={t('tasksByStatus')}>
      <DonutChart label={t('tasksByStatus')} centerLabel={t('tasks')} slices={slices} size={180} />
    </Card>
  );
}

export function DeliveryCard({ report: { projects, delivery } }: ReportProps) {
  const { t, language } = useText();
  // These totals come from `projects`, while the rows below come from `delivery`.
  const lead = [
    countOf(projects.active, t('projectActive'), language),
    countOf(projects.completed, t('projectCompleted'), language),
  ].join(' · ');
  return (
    <Card flush title={t('projectDelivery')} lead={lead}>
      {delivery.map((project) => (
        <DeliveryRow key={project.id} project={project} />
      ))}
      {delivery.length === 0 && <p className="app-note wk-report-note">{t('noActiveProjects')}</p>}
    </Card>
  );
}

function DeliveryRow({ project }: { project: Delivery }) {
  const { t, language } = useText();
  const go = useWorkNavigate();
  // With 3 of 8 tasks done the row reads "3/8", and blocked tasks are added only above 0. A
  // project without tasks gets a note instead of a bar, since an empty bar would look like work
  // not begun.
  const { total, completed, blocked } = project.tasks;
  return (
    <button
      type="button"
      className="wk-report-row"
      onClick={() => go(`projects/${encodeURIComponent(project.id)}`)}
    >
      <span>
        <bdi>{project.name}</bdi>
        <small className="app-note">
          {countOf(`${completed}/${total}`, t('tasks'), language)}
          {blocked > 0 && ` · ${countOf(blocked, t('taskBlocked'), language)}`}
        </small>
      </span>
      {total > 0 ? (
        <ProgressBar
          label={t('progress')}
          value={project.progress}
          tone={isHeldUp(project) ? 'warning' : 'success'}
        />
      ) : (
        <small className="app-note">{t('noWorkDefined')}</small>
      )}
    </button>
  );
}

export function AttentionCard({ report: { tasks, delivery } }: ReportProps) {
  const { t, language } = useText();
  const go = useWorkNavigate();
  // `text` is both the dictionary key and the row's React key, so it must be unique; `as const`
  // keeps it a literal that `t` can check. The first two counts come ready in the report, while
  // projects at risk are counted here from `delivery`. Their path carries no filter, so it opens
  // the project list as a whole.
  const rows = [
    {
      text: 'overdueTasks',
      count: tasks.overdue,
      tone: 'danger',
      path: 'tasks?scope=all&overdue=1',
    },
    {
      text: 'blockedTasks',
      count: tasks.blocked,
      tone: 'warning',
      path: 'tasks?scope=all&status=blocked',
    },
    {
      text: 'projectsAtRisk',
      count: delivery.filter(isAtRisk).length,
      tone: undefined,
      path: 'projects',
    },
  ] as const;
  // Rows with a count of 0 are shown as well, so the card keeps its shape from one report to the
  // next.
  return (
    <Card flush title={t('attentionNeeded')}>
      {rows.map(({ text, count, tone, path }) => (
        <button key={text} type="button" className="wk-report-row" onClick={() => go(path)}>
          <span>{t(text)}</span>
          <b data-tone={tone}>{formatCount(count, language)}</b>
          <ChevronRight className="vk-mirror" />
        </button>
      ))}
      <p className="app-note wk-report-note">{t('attentionNote')}</p>
    </Card>
  );
}
