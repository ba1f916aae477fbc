/*
 * Shows a project's milestones as cards beside a summary, and lets those who hold `updateProject`
 * add, edit, complete or reopen them. The list is drawn straight from `p.milestones` and no copy
 * of it is kept here, so a write shows once `onChanged` has brought a newer `p`. The cards show to
 * everyone, while the controls that write are handed to them from outside, under one permission
 * check. The order of `p.milestones` is kept throughout, and the summary counts on it to tell
 * which milestone comes next.
 */
import { Flag, Pencil, Plus } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import type { WorkMilestone } from '#contracts/work/work.ts';
import { useAction } from '#core/async/use-action.ts';
import { Button, IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { formatCount, formatWorkDate } from '#rules/texts/formats.ts';
import { WriteError } from '#work/actions/write-error.tsx';
import { projectPath, useWorkNavigate } from '#work/model/task-address.ts';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import {
  MilestoneFlag,
  MilestoneStateChip,
  type ProjectPartProps,
} from '#work/projects/project-marks.tsx';
import { useProjectText } from '#work/texts/project-texts.ts';
import { MilestoneDialog } from './milestone-dialog.tsx';
import './sections.css';

export function ProjectMilestones({ p, onChanged }: ProjectPartProps) {
  const { w } = useProjectText();
  const api = useWorkApi();
  const { updateProject } = useWorkPermissions();
  // One action serves all cards: while it is busy every complete or reopen button is disabled, and
  // its error stands once above the list instead of in a card.
  const action = useAction({ afterSuccess: onChanged });
  // By its id, so that the dialog meets the newest version after a conflict.
  const [dialog, setDialog] = useState<{ milestoneId?: string } | null>(null);

  // Sends the version the card was drawn with, so that the service can tell a change made on an
  // outdated milestone. A completed milestone at version 4 sends `{ version: 4, completed: false
  // }`; one in whatever other state sends `completed: true`.
  function toggle({ id, version, state }: WorkMilestone) {
    const change = { version, completed: state !== 'completed' };
    return action.run(() => api.updateMilestone(id, change));
  }

  // An empty object opens the dialog for a new milestone: no id equals the missing `milestoneId`,
  // so the `find` below hands over no milestone. Null is what keeps the dialog closed, so the two
  // must not be mixed up.
  const add = updateProject && (
    <PrimaryButton icon={<Plus />} onClick={() => setDialog({})}>
      {w('newMilestone')}
    </PrimaryButton>
  );
  return (
    <div className="wk-columns">
      <div className="wk-stack wk-milestones">
        <Toolbar end={add}>
          <p className="app-lead">{w('milestonesLead')}</p>
        </Toolbar>
        <WriteError action={action} onReload={onChanged} />
        {p.milestones.map((milestone) => (
          <MilestoneCard key={milestone.id} projectId={p.id} milestone={milestone}>
            {updateProject && (
              <>
                <SecondaryButton
                  size="sm"
                  aria-description={milestone.name}
                  disabled={action.busy}
                  onClick={() => toggle(milestone)}
                >
                  {milestone.state === 'completed' ? w('reopen') : w('complete')}
                </SecondaryButton>
                <IconButton
                  size="sm"
                  label={w('edit')}
                  aria-description={milestone.name}
                  icon={<Pencil />}
                  onClick={() => setDialog({ milestoneId: milestone.id })}
                />
              </>
            )}
          </MilestoneCard>
        ))}
        {p.milestones.length === 0 && (
          <Card>
            <EmptyState icon={<Flag />} title={w('noMilestones')} lead={w('noMilestonesLead')} />
          </Card>
        )}
      </div>
      <MilestoneSummary milestones={p.milestones} />
      {dialog && (
        <MilestoneDialog
          projectId={p.id}
          listed={p.milestones}
          milestone={p.milestones.find(({ id }) => id === dialog.milestoneId)}
          onClose={() => setDialog(null)}
          onSaved={onChanged}
        />
      )}
    </div>
  );
}

/**
 * The project's id comes beside the milestone because the card needs it for the address of the
 * linked tasks.
 */
interface MilestoneCardProps {
  projectId: string;
  milestone: WorkMilestone;
  /** Further controls. */
  children: ReactNode;
}

/**
 * Checks no permission itself: for readers `children` is false and only the button to the tasks
 * remains. The progress bar is left out without linked tasks, as there would be no share to show.
 */
function MilestoneCard({ projectId, milestone, children }: MilestoneCardProps) {
  const { id, name, description, due_on, state, tasks } = milestone;
  const { w, language } = useProjectText();
  const go = useWorkNavigate();
  // The id is encoded so that a character such as `&` stays inside the parameter: `a&b` gives
  // `tasks?milestone=a%26b`.
  const showTasks = () => go(projectPath(projectId, `tasks?milestone=${encodeURIComponent(id)}`));
  return (
    <Card className="wk-milestone">
      <div className="wk-line">
        <MilestoneFlag state={state} />
        <span className="wk-named">
          <strong dir="auto">{name}</strong>
          <small className="app-note">
            {due_on ? `${w('dueOn')} ${formatWorkDate(due_on, language)}` : w('noDueDate')}
            {description && ' · '}
            <bdi>{description}</bdi>
          </small>
        </span>
      </div>
      <div className="wk-milestone-progress">
        {tasks.total > 0 ? (
          <MilestoneProgress milestone={milestone} />
        ) : (
          <span className="app-note">{w('noLinkedTasks')}</span>
        )}
      </div>
      <MilestoneStateChip state={state} />
      <div className="wk-counts">
        <Button size="sm" onClick={showTasks}>
          {`${w('tasks')} (${formatCount(tasks.total, language)})`}
        </Button>
        {children}
      </div>
    </Card>
  );
}

/**
 * Needs at least one linked task, which both callers check first: 0 of 0 would give NaN. 3 of 4
 * tasks done give 0.75. The tone follows the milestone's state and not the share, so a completed
 * one shows as success even with tasks left.
 */
function MilestoneProgress({ milestone: { state, tasks } }: { milestone: WorkMilestone }) {
  const { w } = useProjectText();
  const tone = state === 'completed' ? 'success' : 'primary';
  return <ProgressBar value={tasks.done / tasks.total} tone={tone} label={w('progress')} />;
}

function MilestoneSummary({ milestones }: { milestones: WorkMilestone[] }) {
  const { w, language } = useProjectText();
  // Filtering keeps the order, so the first one left is the next milestone, provided that the list
  // comes sorted. With five milestones of which two are completed, three are ahead and the figure
  // below is 5 - 3 = 2. When the list is empty or all are completed, `next` is undefined and its
  // block is left out.
  const ahead = milestones.filter(({ state }) => state !== 'completed');
  const [next] = ahead;
  return (
    <Card title={w('milestoneSummary')}>
      <div className="wk-figures">
        <span>
          <strong>{formatCount(milestones.length, language)}</strong> {w('total')}
        </span>
        <span data-tone="success">
          <strong>{formatCount(milestones.length - ahead.length, language)}</strong>{' '}
          {w('taskCompleted')}
        </span>
      </div>
      {next && (
        <div className="wk-stack wk-next-milestone">
          <span className="wk-named">
            <span className="app-eyebrow">{w('nextMilestone')}</span>
            <strong dir="auto">{next.name}</strong>
            <small className="app-note">{formatWorkDate(next.due_on, language)}</small>
          </span>
          {next.tasks.total > 0 && <MilestoneProgress milestone={next} />}
        </div>
      )}
    </Card>
  );
}
