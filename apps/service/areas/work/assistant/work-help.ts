import type { TaskStatus } from '#contracts/work/work.ts';
import { createOwnTask, setTaskStatus } from '#service/areas/work/work-on-behalf.ts';
import type { AssistantHelp } from '#service/records/assistant-help.ts';
import { PROJECT_SKILLS } from './project-skills.ts';
import { TASK_SKILLS } from './task-skills.ts';

export const workHelp: AssistantHelp = {
  skills: [...TASK_SKILLS, ...PROJECT_SKILLS],
  actions: [
    { tool: 'create_followup_task', risk: 'low', toRead: 'tasks.read', run: createOwnTask },
    {
      tool: 'set_task_status',
      risk: 'medium',
      toRead: 'tasks.read',
      run: (asker, { id, status }: { id: string; status: TaskStatus }) =>
        setTaskStatus(asker, id, status),
    },
  ],
};
