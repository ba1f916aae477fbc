/*
 * Gives the assistant the skills for tasks and projects, plus two actions that change tasks. Both
 * actions pass the asker on to the on-behalf functions, so each change is made for that person.
 */
import type { TaskStatus } from '#contracts/work/work.ts';
import { ownWorkingDays } from '#service/areas/hr/personal-calendar.ts';
import { createOwnTask, type OwnTask, setTaskStatus } from '#service/areas/work/work-on-behalf.ts';
import { isListed, tasks, tasksOf } from '#service/areas/work/work-records.ts';
import type { AssistantHelp } from '#service/records/assistant-help.ts';
import { PROJECT_SKILLS } from './project-skills.ts';
import { TASK_SKILLS } from './task-skills.ts';

export const workHelp: AssistantHelp = {
  skills: [...TASK_SKILLS, ...PROJECT_SKILLS],
  actions: [
    {
      tool: 'create_followup_task',
      risk: 'low',
      toRead: 'tasks.read',
      // The due day is compared with the day on which this runs. If today is 2025-03-10, a due day
      // of 2025-03-07 becomes 2025-03-10, a later one is kept, and a missing one stays missing.
      run(asker, { dueOn, ...task }: OwnTask) {
        const { today } = ownWorkingDays(asker);
        // Approved days later, it must not begin overdue.
        createOwnTask(asker, { ...task, dueOn: dueOn && dueOn < today ? today : dueOn });
      },
    },
    {
      tool: 'set_task_status',
      risk: 'medium',
      toRead: 'tasks.read',
      isMoot(company, { id, status }: { id: string; status: TaskStatus }) {
        const task = tasksOf(company).find(id);
        // The lookup may find nothing, so isListed has to come before the status is read. The
        // comparison with true turns the undefined of an absent isCalledOff into false.
        return (
          !isListed(task) || task.status === status || tasks.isCalledOff?.(company, task) === true
        );
      },
      run: (asker, { id, status }: { id: string; status: TaskStatus }) =>
        setTaskStatus(asker, id, status),
    },
  ],
};
