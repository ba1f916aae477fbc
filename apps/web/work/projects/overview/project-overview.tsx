/*
 * Lays out a project's front page in two columns: status, facts, tasks, milestones and activity in
 * one, team and links in the other. All of it is drawn from the one loaded project. Buttons in
 * several cards only set which dialog is open, and the dialogs are drawn once at the end. Those
 * that change the project report through onChanged, so that the owner of the data can refresh it.
 */
import { CircleCheck, Flag, Plus } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import type { WorkMilestone } from '#contracts/work/work.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card, CardLink } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { countOf, formatWorkDate } from '#rules/texts/formats.ts';
import { useTellCreated } from '#work/actions/use-tell-created.ts';
import { ActivityFeed } from '#work/activity/activity-feed.tsx';
import { NewTaskDialog } from '#work/dialogs/new-task-dialog.tsx';
import {
  projectPath,
  useOpenTask,
  useOpenTaskId,
  useWorkNavigate,
} from '#work/model/task-address.ts';
import { useAssignees, useWorkPermissions } from '#work/model/work-hooks.ts';
import {
  MilestoneFlag,
  MilestoneStateChip,
  type ProjectPartProps,
} from '#work/projects/project-marks.tsx';
import { MilestoneDialog } from '#work/projects/sections/milestone-dialog.tsx';
import { ProjectStatusCard } from '#work/projects/sections/project-updates.tsx';
import { TaskRow } from '#work/rows/task-row.tsx';
import { useProjectText } from '#work/texts/project-texts.ts';
import { BusinessCard, MeetingsCard, RoomCard } from './link-cards.tsx';
import { FactsCard, TaskSummaryCard } from './progress-cards.tsx';
import { AddMemberDialog, TeamCard } from './team-card.tsx';
import './project-overview.css';

/**
 * Only the first few are drawn here; the card's link leads to the full section.
 */
const MILESTONES_SHOWN = 5;

/**
 * These values are also text keys: the add button passes them straight to w, so a new one needs a
 * text of the same name.
 */
type Addition = 'addTask' | 'addMilestone' | 'addMember';
/**
 * Choosing an owner is kept apart because it has no add button; it is opened from the facts card.
 */
type OpenDialog = Addition | 'chooseOwner';

export function ProjectOverview(part: ProjectPartProps) {
  const { p, onChanged } = part;
  const { w } = useProjectText();
  const go = useWorkNavigate();
  const tellCreated = useTellCreated();
  const { updateProject, ...rights } = useWorkPermissions();
  // An archived project takes no new tasks, even from a member who otherwise may create them. The
  // other additions depend on updateProject alone.
  const createTask = rights.createTask && p.status !== 'archived';
  // One value for all dialogs means that two can never be open together, and null means none.
  const [dialog, setDialog] = useState<OpenDialog | null>(null);
  const close = () => setDialog(null);

  // Each such link has the same visible words, so the card's title is added as a description to
  // tell them apart for a screen reader.
  const viewAll = (section: string, title: string) => (
    <CardLink aria-description={title} onClick={() => go(projectPath(p.id, section))}>
      {w('viewAll')}
    </CardLink>
  );
  // Without the right this gives false, which React draws as nothing, so the result can be placed
  // or passed on as an offer unchecked. Tasks need createTask; milestones and members need
  // updateProject.
  const add = (what: Addition) =>
    (what === 'addTask' ? createTask : updateProject) && (
      <SecondaryButton size="sm" icon={<Plus />} onClick={() => setDialog(what)}>
        {w(what)}
      </SecondaryButton>
    );

  // The quick actions card needs at least one of the two rights, as it would otherwise be an empty
  // frame. Choosing an owner reuses the member dialog with a different role. Dialogs are mounted
  // only while open, so each opening starts with fresh state.
  return (
    <div className="wk-columns">
      <div className="wk-stack">
        <ProjectStatusCard {...part} />
        <FactsCard
          p={p}
          onChooseOwner={updateProject ? () => setDialog('chooseOwner') : undefined}
        />
        <TaskSummaryCard p={p} />
        <Card flush title={w('milestones')} action={viewAll('milestones', w('milestones'))}>
          <FirstMilestones milestones={p.milestones} offer={add('addMilestone')} />
        </Card>
        <Card flush title={w('upcomingWork')} action={viewAll('tasks', w('upcomingWork'))}>
          <UpcomingWork {...part} offer={add('addTask')} />
        </Card>
        <Card title={w('recentActivity')} action={viewAll('activity', w('recentActivity'))}>
          <ActivityFeed items={p.activity} />
        </Card>
      </div>
      <div className="wk-stack">
        <TeamCard {...part} onAdd={() => setDialog('addMember')} />
        <BusinessCard p={p} />
        <RoomCard p={p} />
        <MeetingsCard p={p} />
        {(createTask || updateProject) && (
          <Card title={w('quickActions')}>
            <div className="wk-counts">
              {add('addTask')}
              {add('addMilestone')}
              {add('addMember')}
            </div>
          </Card>
        )}
      </div>
      {dialog === 'addMember' && <AddMemberDialog {...part} onClose={close} />}
      {dialog === 'chooseOwner' && <AddMemberDialog {...part} as="owner" onClose={close} />}
      {dialog === 'addMilestone' && (
        <MilestoneDialog
          projectId={p.id}
          listed={p.milestones}
          onClose={close}
          onSaved={onChanged}
        />
      )}
      {dialog === 'addTask' && (
        <NewTaskDialog
          defaults={{ projectId: p.id }}
          milestones={p.milestones}
          onClose={close}
          onCreated={tellCreated}
        />
      )}
    </div>
  );
}

/**
 * The offer to add appears only when the list is empty. The first five are taken in the order they
 * came, without sorting. A milestone with 2 of 5 tasks done adds "2/5" and the counted word after
 * its date, while one without tasks shows the date alone.
 */
function FirstMilestones({ milestones, offer }: { milestones: WorkMilestone[]; offer: ReactNode }) {
  const { w, language } = useProjectText();
  if (milestones.length === 0) {
    const words = { title: w('noMilestones'), lead: w('noMilestonesLead') };
    return <EmptyState icon={<Flag />} {...words} action={offer} />;
  }
  return (
    <ul className="app-list">
      {milestones.slice(0, MILESTONES_SHOWN).map(({ id, name, due_on, state, tasks }) => (
        <li key={id}>
          <MilestoneFlag state={state} />
          <span className="wk-named">
            <strong dir="auto">{name}</strong>
            <small className="app-note">
              {formatWorkDate(due_on, language)}
              {tasks.total > 0 &&
                ` · ${countOf(`${tasks.done}/${tasks.total}`, w('tasksCounted'), language)}`}
            </small>
          </span>
          <MilestoneStateChip state={state} />
        </li>
      ))}
    </ul>
  );
}

/**
 * The hooks come before the early return so that their order never changes between renders.
 * Assignees come from a separate load. The day passed to the rows is the one delivered with the
 * project, not one read from the browser's clock.
 */
function UpcomingWork({ p, onChanged, offer }: ProjectPartProps & { offer: ReactNode }) {
  const { w } = useProjectText();
  const assignees = useAssignees().data;
  const openTask = useOpenTask();
  const openId = useOpenTaskId();
  if (p.upcoming.length === 0) {
    return <EmptyState icon={<CircleCheck />} title={w('noOpenTasks')} action={offer} />;
  }
  return (
    <ul ref={keepFocusInList} className="wk-rows">
      {p.upcoming.map((task) => (
        <TaskRow
          key={task.id}
          {...{ task, assignees, onChanged }}
          today={p.day}
          showProject={false}
          active={task.id === openId}
          onOpen={() => openTask(task.id)}
        />
      ))}
    </ul>
  );
}
