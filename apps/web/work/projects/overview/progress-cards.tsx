/*
 * Shows a project's main facts and its task figures, both read from the same detail. The first
 * card joins dates, owner and description with an overall bar whose colour warns of trouble. The
 * second turns each figure into a button that opens the task list already filtered to it.
 */
import type { WorkProjectDetail } from '#contracts/work/work.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import { formatCount, formatWorkDate, formatWorkDateTime } from '#rules/texts/formats.ts';
import { projectPath, useWorkNavigate } from '#work/model/task-address.ts';
import { useProjectText } from '#work/texts/project-texts.ts';

interface FactsCardProps {
  p: WorkProjectDetail;
  /** Offered while there is none. */
  onChooseOwner?(): void;
}

/**
 * The owner's place has three outcomes: the person, a button to choose one, or a dash when nobody
 * is set and no callback came. Leaving out onChooseOwner is thus how a caller withholds the
 * choice.
 */
export function FactsCard({ p, onChooseOwner }: FactsCardProps) {
  const { w, language } = useProjectText();
  const owner = p.owner ? (
    <Person size="sm" name={p.owner.name} seed={p.owner.userId ?? p.owner.employeeId} />
  ) : (
    onChooseOwner && (
      <SecondaryButton size="sm" onClick={onChooseOwner}>
        {w('chooseOwner')}
      </SecondaryButton>
    )
  );
  // With no tasks a sentence replaces the bar, as an empty bar would look like work not yet begun.
  return (
    <Card className="wk-facts">
      <KeyValueList
        items={[
          { label: w('startsOn'), value: formatWorkDate(p.starts_on, language) },
          { label: w('dueOn'), value: formatWorkDate(p.due_on, language) },
          { label: w('owner'), value: owner ?? '—' },
          { label: w('created'), value: formatWorkDateTime(p.created_at, language) },
        ]}
      />
      {p.description && (
        <p className="wk-project-description" dir="auto">
          {p.description}
        </p>
      )}
      <div className="wk-stack">
        <span className="app-eyebrow">{w('overallProgress')}</span>
        {p.tasks.total > 0 ? (
          <ProgressBar size="lg" value={p.progress} tone={progressTone(p)} label={w('progress')} />
        ) : (
          <p>{w('noWorkDefined')}</p>
        )}
        <p className="app-note">{w('progressFormula')}</p>
      </div>
    </Card>
  );
}

/**
 * Trouble is tested before completion, so a single blocked or overdue task gives a warning
 * whatever the progress. Progress is a share from 0 to 1: with no such task, 1 gives success and
 * 0.4 gives primary.
 */
function progressTone({ tasks, progress }: WorkProjectDetail) {
  if (tasks.blocked > 0 || tasks.overdue > 0) return 'warning';
  return progress === 1 ? 'success' : 'primary';
}

export function TaskSummaryCard({ p }: { p: WorkProjectDetail }) {
  const { w, language } = useProjectText();
  const go = useWorkNavigate();
  // The "of" values double as keys into p.tasks, which is why the list is const: as plain strings
  // they could not index it. Overdue has its own query parameter because it is not a status, and
  // the total has an empty query, which opens the list unfiltered.
  const counters = [
    { of: 'total', label: w('total'), tone: undefined, query: '' },
    { of: 'completed', label: w('taskCompleted'), tone: 'success', query: '?status=completed' },
    {
      of: 'in_progress',
      label: w('taskInProgress'),
      tone: 'primary',
      query: '?status=in_progress',
    },
    { of: 'blocked', label: w('taskBlocked'), tone: 'danger', query: '?status=blocked' },
    { of: 'overdue', label: w('overdue'), tone: 'warning', query: '?overdue=1' },
  ] as const;
  // The query is joined to the section name, so the blocked figure opens the section
  // "tasks?status=blocked". The bar is left out when there are no tasks, though the zero figures
  // stay.
  return (
    <Card title={w('taskSummary')}>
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
          <ProgressBar value={p.progress} tone="success" label={w('progress')} showValue={false} />
        )}
      </div>
    </Card>
  );
}
