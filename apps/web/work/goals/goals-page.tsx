/*
 * Loads the goals and shows them as cards beside two summaries, one of overall progress and one of
 * owners. `dialog` is the page's only state of its own: the cards and buttons set it, and
 * `OpenGoalsDialog` reads it and sets it back to null. That dialog stands outside the
 * `ResourceView`, so the reload that it asks for after a write doesn't depend on, or disturb,
 * where it is drawn.
 */
import { Plus, Target } from 'lucide-react';
import { useState } from 'react';
import type { WorkGoal } from '#contracts/work/work.ts';
import { DonutChart } from '#core/kit/charts/donut-chart.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useText } from '#core/texts/dictionary.ts';
import { countOf, formatPercent } from '#rules/texts/formats.ts';
import { WorkEmptyState } from '#work/layout/work-sections.tsx';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import { GoalCard } from './goal-card.tsx';
import { OpenGoalsDialog } from './goal-dialogs.tsx';
import { type GoalsDialog, ownersOf } from './goal-tree.ts';
import '#work/layout/work-controls.css';
import './goals-page.css';

export function Goals() {
  const { t } = useText();
  const api = useWorkApi();
  const { createProject } = useWorkPermissions();
  // Fetched again when `api` changes or when a dialog calls `reload`.
  const resource = useResource(() => api.goals(), [api]);
  const [dialog, setDialog] = useState<GoalsDialog | null>(null);
  // Also empty before the first answer, which is why the summaries wait for `resource.data` and
  // not for goals.
  const goals = resource.data?.items ?? [];
  // Shared by the toolbar button and the one in the empty state, both shown only with
  // `createProject`.
  const newGoal = {
    icon: <Plus />,
    children: t('newGoal'),
    onClick: () => setDialog({ to: 'create', part: { kind: 'goal' } }),
  };

  return (
    <div className="wk-goals">
      <div ref={keepFocusInList} className="wk-stack">
        <Toolbar end={createProject && <PrimaryButton {...newGoal} />}>
          <p className="app-lead">{t('goalsLead')}</p>
        </Toolbar>
        <ResourceView resource={resource} keep>
          {() =>
            goals.length > 0 ? (
              goals.map((goal) => <GoalCard key={goal.id} goal={goal} onOpen={setDialog} />)
            ) : (
              <Card>
                <WorkEmptyState
                  icon={<Target />}
                  title="noGoals"
                  lead="noGoalsLead"
                  action={createProject && <SecondaryButton size="sm" {...newGoal} />}
                />
              </Card>
            )
          }
        </ResourceView>
      </div>
      {resource.data && (
        <div className="wk-stack">
          <OverallProgress goals={goals} overall={resource.data.overall} />
          <Owners goals={goals} />
        </div>
      )}
      {dialog && (
        <OpenGoalsDialog {...{ dialog, goals }} onOpen={setDialog} onReload={resource.reload} />
      )}
    </div>
  );
}

/**
 * The centre of the chart shows `overall` as the api answered it, not an average worked out from
 * `goals`.
 */
function OverallProgress({ goals, overall }: { goals: WorkGoal[]; overall: number | null }) {
  const { t, language } = useText();
  // Progress is a fraction, and only exactly 1 counts as achieved: of goals at 1, 0.99 and 0, one
  // is achieved and two are in progress, even the one at 0.
  const achieved = goals.filter(({ progress }) => progress === 1).length;
  const slices = [
    { label: t('achieved'), value: achieved, color: 'var(--tone-success)' },
    { label: t('inProgressGoals'), value: goals.length - achieved, color: 'var(--app-primary)' },
  ];
  return (
    <Card title={t('overallProgress')}>
      {goals.length > 0 ? (
        <DonutChart
          slices={slices}
          label={t('overallProgress')}
          total={formatPercent(overall, language)}
          centerLabel={t('goals')}
        />
      ) : (
        <p className="app-note">{t('noGoals')}</p>
      )}
    </Card>
  );
}

/**
 * Each owner is listed once with a count of goals: three goals owned by A, B and A again give A
 * with 2 and B with 1. Goals without an owner count for nobody, and the note appears only if no
 * goal has one.
 */
function Owners({ goals }: { goals: WorkGoal[] }) {
  const { t, language } = useText();
  const owners = ownersOf(goals);
  return (
    <Card title={t('owners')}>
      <div className="wk-stack">
        {owners.map(({ employeeId, userId, name, count }) => (
          <Person
            key={employeeId}
            name={name}
            seed={userId ?? employeeId}
            meta={countOf(count, t('goals').toLowerCase(), language)}
          />
        ))}
        {owners.length === 0 && <p className="app-note">{t('noOwner')}</p>}
      </div>
    </Card>
  );
}
