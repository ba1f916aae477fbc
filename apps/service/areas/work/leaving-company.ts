/*
 * Takes a leaving member off their projects and tasks and tells others what now needs someone. The
 * release comes first, since what it returns is the list to tell of. Projects and top-level tasks
 * go to the heir in one message. Subtasks are grouped by the task above them and go to those who
 * hold that task, or to the heir if there is nobody.
 */
import { heirOf, tellHeirs } from '#service/areas/hr/heirs.ts';
import type { Member } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { readersAmong } from './assignees.ts';
import { releaseProjectsOf } from './projects/project-changes.ts';
import { releaseTasksOf } from './tasks/task-changes.ts';
import { assigneesOf } from './tasks/task-news.ts';
import { isCalledOff, projectsOf, type Task, tasksOf } from './work-records.ts';

/** Whoever can assign the work is told of it, since it reminds nobody any more. */
export function passOnWork(company: CompanyContext, leaver: Member): void {
  const projects = releaseProjectsOf(company, leaver.id);
  // Work that was called off is released too, but nobody is told of it.
  const tasks = releaseTasksOf(company, leaver.id).filter(
    (task) => !isCalledOff(task, tasksOf(company), projectsOf(company)),
  );
  const heirId = heirOf(company, leaver, 'tasks.update', 'projects.update');
  const heirIds = heirId ? [heirId] : [];
  const ownTasks = tasks.filter(({ parent_id }) => !parent_id);
  const things = [
    ...projects.map(({ id, name }) => ({ name, link: `work/projects/${id}` })),
    ...ownTasks.map(thingOf),
  ];
  // One message has one list to open. If there are both projects and tasks, it leads to the
  // unassigned tasks.
  const list = ownTasks.length > 0 ? 'work/tasks?scope=all&unassigned=1' : 'work/projects';
  tellHeirs(company, leaver, heirIds, things, list);

  // Subtasks are found in the task above them only: whoever has that one can pass them on.
  for (const parentId of new Set(tasks.map(({ parent_id }) => parent_id))) {
    // Top-level tasks have no parent and were told of above. A parent that was released as well is
    // skipped, because it is told of itself and its subtasks are found in it.
    if (!parentId || tasks.some(({ id }) => id === parentId)) continue;
    const holders = readersAmong(
      company,
      'tasks.read',
      assigneesOf(tasksOf(company).get(parentId)),
    );
    const subtasks = tasks.filter(({ parent_id }) => parent_id === parentId).map(thingOf);
    // Falls back to the heir when nobody assigned to the parent may read tasks.
    const toldIds = holders.length > 0 ? holders : heirIds;
    tellHeirs(company, leaver, toldIds, subtasks, `work/tasks/${parentId}`);
  }
}

const thingOf = ({ id, name }: Task) => ({ name, link: `work/tasks/${id}` });
