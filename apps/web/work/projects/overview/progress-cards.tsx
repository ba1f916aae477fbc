import type { WorkProjectDetail } from '#contracts/work/work.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import { formatCount, formatWorkDate, formatWorkDateTime } from '#rules/texts/formats.ts';
import { projectPath, useWorkNavigate } from '#work/model/task-address.ts';
import { useProjectText } from '#work/projects/project-texts.ts';

interface FactsCardProps {
  p: WorkProjectDetail;
  /** Offered while there is none. */
  onChooseOwner?(): void;
}

export function FactsCard({ p, onChooseOwner }: FactsCardProps) {
  const { t, text, language } = useProjectText();
  const owner = p.owner ? (
    <Person size="sm" name={p.owner.name} seed={p.owner.userId ?? p.owner.employeeId} />
  ) : (
    onChooseOwner && (
      <SecondaryButton size="sm" onClick={onChooseOwner}>
        {text('chooseOwner')}
      </SecondaryButton>
    )
  );
  return (
    <Card className="wk-facts">
      <KeyValueList
        items={[
          { label: t('startsOn'), value: formatWorkDate(p.starts_on, language) },
          { label: t('dueOn'), value: formatWorkDate(p.due_on, language) },
          { label: t('owner'), value: owner ?? '—' },
          { label: text('created'), value: formatWorkDateTime(p.created_at, language) },
        ]}
      />
      <div className="wk-stack">
        <span className="app-eyebrow">{t('overallProgress')}</span>
        {p.tasks.total > 0 ? (
          <ProgressBar size="lg" value={p.progress} tone={progressTone(p)} label={t('progress')} />
        ) : (
          <p>{t('noWorkDefined')}</p>
        )}
        <p className="app-note">{text('progressFormula')}</p>
      </div>
    </Card>
  );
}

function progressTone({ tasks, progress }: WorkProjectDetail) {
  if (tasks.blocked > 0 || tasks.overdue > 0) return 'warning';
  return progress === 1 ? 'success' : 'primary';
}

export function TaskSummaryCard({ p }: { p: WorkProjectDetail }) {
  const { t, text, language } = useProjectText();
  const go = useWorkNavigate();
  const counters = [
    { of: 'total', label: text('total'), tone: undefined, query: '' },
    { of: 'completed', label: t('taskCompleted'), tone: 'success', query: '?status=completed' },
    {
      of: 'in_progress',
      label: t('taskInProgress'),
      tone: 'primary',
      query: '?status=in_progress',
    },
    { of: 'blocked', label: t('taskBlocked'), tone: 'danger', query: '?status=blocked' },
    { of: 'overdue', label: t('overdue'), tone: 'warning', query: '?overdue=1' },
  ] as const;
  return (
    <Card title={text('taskSummary')}>
      <div className="wk-stack">
        <div className="wk-figures">
          {counters.map(({ of, label, tone, query }) => (
            <button
              key={of}
              type="button"
              data-tone={tone}
              onClick={() => go(projectPath(p.id, `tasks${query}`))}
            >
              <strong>{formatCount(p.tasks[of], language)}</strong> {label}
            </button>
          ))}
        </div>
        {p.tasks.total > 0 && (
          <ProgressBar value={p.progress} tone="success" label={t('progress')} showValue={false} />
        )}
      </div>
    </Card>
  );
}
