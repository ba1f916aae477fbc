/*
 * Sends sample notifications about tasks that are already stored. Each entry names a task by key,
 * from which both the title lookup and the link derive the same id. The sample tasks must
 * therefore be added before this runs.
 */
import { notify } from '#service/areas/notifications/notifications.ts';
import { getTask } from '#service/areas/work/work-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, sampleActor, samplePerson } from '#service/sample/people.ts';

interface News {
  /**
   * A plain string, so the compiler does not notice a key that has no sample task.
   */
  task: string;
  kind: string;
  from: SampleKey;
  to: SampleKey[];
  hoursAgo: number;
  body?: string;
}

/**
 * The bodies for marble and budget repeat comments in the task stories, with the same author and
 * hours. Change both places together, or a notification will quote a comment that its task does
 * not show.
 */
const NEWS: News[] = [
  {
    task: 'survey',
    kind: 'task_completed',
    from: 'employee',
    to: ['owner', 'manager'],
    hoursAgo: 50,
  },
  {
    task: 'signs',
    kind: 'task_assigned',
    from: 'manager',
    to: ['employee', 'restricted'],
    hoursAgo: 26,
  },
  {
    task: 'marble',
    kind: 'task_commented',
    from: 'employee',
    to: ['admin', 'manager', 'support'],
    hoursAgo: 20,
    body: 'The supplier is closed until Monday.',
  },
  {
    task: 'budget',
    kind: 'task_mentioned',
    from: 'sales',
    to: ['owner', 'admin', 'finance', 'hr'],
    hoursAgo: 3,
    body: 'العميل ينتظر الأرقام النهائية قبل يوم الخميس.',
  },
  { task: 'terrace', kind: 'task_assigned', from: 'manager', to: ['sales'], hoursAgo: 2 },
  { task: 'lighting', kind: 'task_assigned', from: 'manager', to: ['owner'], hoursAgo: 0.4 },
];

export function addSampleNews(company: CompanyContext): void {
  for (const { task, kind, from, to, hoursAgo, body } of NEWS) {
    const recipients = to.map((key) => samplePerson(key).accountId);
    // The title is read from the stored task, so it follows a renamed story.
    notify(sampleActor(company, from, { daysAgo: hoursAgo / 24 }), recipients, {
      kind,
      title: getTask(company, sampleId(`task ${task}`)).name,
      body,
      link: `work/tasks/${sampleId(`task ${task}`)}`,
    });
  }
}
