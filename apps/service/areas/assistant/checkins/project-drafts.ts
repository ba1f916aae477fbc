/*
 * Finds the active projects that a week's answered check-ins moved, stores a draft for each one's
 * owner, and writes the text when that owner asks for it. A stored draft holds ids, the week and a
 * settled flag, so body and health are worked out afresh on each read. Writing and reading share
 * the same filter of confirmed status moves.
 */
import type { ProjectUpdateDraft } from '#contracts/assistant/checkins.ts';
import { addDays } from '#contracts/calendar-days.ts';
import type { ProjectHealth } from '#contracts/work/work.ts';
import { MAX_UPDATE_LENGTH } from '#contracts/work/work-limits.ts';
import { checkinsOf, draftsOf } from '#service/areas/assistant/checkins.ts';
import { readersAmong } from '#service/areas/work/assignees.ts';
import { WorkReading } from '#service/areas/work/work-reading.ts';
import { projectsOf, updatesOf } from '#service/areas/work/work-records.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { summaryOf } from './answer-rules.ts';

export function answeredInWeek(company: CompanyContext, weekEnd: string) {
  const day = { from: addDays(weekEnd, -6), upTo: weekEnd };
  return checkinsOf(company).where({ day, status: 'answered' }, { orderBy: 'day' });
}

function movesInWeek(company: CompanyContext, weekEnd: string) {
  return answeredInWeek(company, weekEnd)
    .flatMap(({ actions }) => actions)
    .filter(({ ok, kind }) => ok && kind === 'status');
}

/** One for the owner of each project that the week's answers speak of. Gives the new ones. */
export function writeDrafts(company: CompanyContext, weekEnd: string) {
  // A set, since several moves may concern one project.
  const spokenOf = new Set(movesInWeek(company, weekEnd).map(({ projectId }) => projectId));
  return projectsOf(company)
    .where({ status: 'active' })
    .filter(({ id }) => spokenOf.has(id))
    .flatMap(({ id: projectId, name, members }) => {
      // Project and week make the id, so a second run for the same week finds the draft and adds
      // nothing.
      const id = `${projectId}.${weekEnd}`;
      const owner = members.find(({ role }) => role === 'owner');
      // Members carry member ids, while draftsFor looks drafts up by account id; the owner kept
      // below is the one given back here. An owner without the right to read projects gets no
      // draft.
      const [ownerId] = readersAmong(company, 'projects.read', (one) => one.id === owner?.id);
      if (!ownerId || draftsOf(company).find(id)) return [];
      draftsOf(company).save({ id, projectId, ownerId, weekEnd, isSettled: false });
      return { ownerId, project: name };
    });
}

/** As the project stands now: since the week closed, tasks were finished or called off. */
export function draftsFor(caller: MemberContext): ProjectUpdateDraft[] {
  const stored = draftsOf(caller).where({ ownerId: caller.account.id, isSettled: false });
  // Ends here before the caller's work is read, when there is nothing to write.
  if (stored.length === 0) return [];
  const work = new WorkReading(caller);
  return stored.flatMap(({ id, projectId, weekEnd }) => {
    const moves = movesInWeek(caller, weekEnd).filter((move) => move.projectId === projectId);
    const lines = moves.flatMap((move) => {
      const task = work.find(move.taskId ?? '');
      if (!task || work.isCalledOff(task)) return [];
      // The task's present name and status replace those of the answer: one reported as blocked
      // and reopened since is told as open.
      return { ...move, kind: 'status' as const, taskName: task.name, status: task.status };
    });
    const body = summaryOf(lines, caller.company.locale).slice(0, MAX_UPDATE_LENGTH);
    const project = work.projects.get(projectId);
    // Since the week closed, it may have been finished, or gone to another owner.
    const isOwn = project?.members.some(
      (one) => one.role === 'owner' && one.id === caller.member.id,
    );
    // A draft left out here is not settled. Its record stays, and is tried again on the next read.
    if (!body || !isOwn || project?.status !== 'active') return [];
    return { id, project: project.name, weekEnd, health: healthOf(work, projectId), body };
  });
}

/** As last reported, but never better than the tasks look. */
function healthOf(work: WorkReading, projectId: string): ProjectHealth {
  // Newest first with a limit of one; empty for a project without any update.
  const [last] = updatesOf(work.company).where(
    { project_id: projectId },
    { orderBy: 'created_at', descending: true, limit: 1 },
  );
  const isInTrouble = work
    .inProject(projectId)
    .some((task) => work.isOverdue(task) || (work.isToDo(task) && task.status === 'blocked'));
  const reported = last?.health ?? 'on_track';
  // With 'on_track' reported and one overdue task, this gives 'at_risk'. Any other reported health
  // stands, however well the tasks look.
  return reported === 'on_track' && isInTrouble ? 'at_risk' : reported;
}
