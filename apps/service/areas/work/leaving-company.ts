import { heirOf, tellHeirs } from '#service/areas/hr/heirs.ts';
import type { Member } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { releaseProjectsOf } from './projects/project-changes.ts';
import { releaseTasksOf } from './tasks/task-changes.ts';
import { isCalledOff, projectsOf, tasksOf } from './work-records.ts';

/** Whoever can assign the work is told of it, since it reminds nobody any more. */
export function passOnWork(company: CompanyContext, leaver: Member): void {
  const projects = releaseProjectsOf(company, leaver.id);
  const tasks = releaseTasksOf(company, leaver.id).filter(
    (task) => !isCalledOff(task, tasksOf(company), projectsOf(company)),
  );
  const heirId = heirOf(company, leaver, 'tasks.update', 'projects.update');
  if (!heirId) return;
  const things = [
    ...projects.map(({ id, name }) => ({ name, link: `work/projects/${id}` })),
    ...tasks.map(({ id, name }) => ({ name, link: `work/tasks/${id}` })),
  ];
  const list = tasks.length > 0 ? 'work/tasks?scope=all&unassigned=1' : 'work/projects';
  tellHeirs(company, leaver, [heirId], things, list);
}
