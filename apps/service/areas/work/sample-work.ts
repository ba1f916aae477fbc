/*
 * Fills a company with a small set of sample projects, tasks and notifications. The three tables
 * refer to each other by short keys, and sampleId turns the same key into the same id wherever a
 * record is created or pointed to. Projects are created first, then the tasks that belong to them,
 * then the news about those tasks. Times are stored as distances from now, so the sample looks
 * recent whenever it is added.
 */
import { notify } from '#service/areas/notifications/notifications.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, sampleActor, samplePerson } from '#service/sample/people.ts';
import { projects, tasks } from './work-records.ts';

/** Each has the key of its customer. */
const PROJECTS = [
  { key: 'marina', name: 'Marina Bay lobby redesign', daysAgo: 60 },
  { key: 'oasis', name: 'تجهيز المقر الجديد لمجموعة الواحة', daysAgo: 35 },
  { key: 'saffron', name: 'Saffron Café second branch', daysAgo: 20 },
];

/**
 * The project is a key from PROJECTS, and dueIn counts days from now: -2 was due two days ago, 3
 * is due in three days.
 */
const TASKS = {
  lighting: {
    project: 'marina',
    name: 'Approve the lobby lighting plan',
    status: 'open',
    dueIn: 1,
  },
  marble: { project: 'marina', name: 'Order marble samples', status: 'blocked', dueIn: -2 },
  survey: { project: 'marina', name: 'Survey the Marina Bay site', status: 'completed', dueIn: -9 },
  budget: { project: 'oasis', name: 'مراجعة ميزانية الأثاث', status: 'in_progress', dueIn: 3 },
  signs: { project: 'oasis', name: 'إعداد تصاميم اللوحات الإرشادية', status: 'open', dueIn: 8 },
  terrace: { project: 'saffron', name: 'Draft the terrace seating', status: 'open', dueIn: 5 },
};

interface News {
  /**
   * Tied to the keys of TASKS, so the compiler rejects news about an unknown task and the title
   * lookup below finds its entry.
   */
  task: keyof typeof TASKS;
  kind: string;
  from: SampleKey;
  to: SampleKey[];
  hoursAgo: number;
  body?: string;
}

/**
 * Listed from oldest to newest, which is also the order in which they are sent. A fraction works
 * too: 0.4 hours is 24 minutes ago.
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

export function addSampleWork(company: CompanyContext): void {
  for (const { key, name, daysAgo } of PROJECTS) {
    projects.create(sampleActor(company, 'manager', { daysAgo }), {
      id: sampleId(`project ${key}`),
      name,
      status: 'active',
      customer_id: sampleId(`customer ${key}`),
    });
  }
  // The tasks are dated 14 days back, after the youngest project, which is 20 days old. Cutting
  // the timestamp to ten characters keeps the day and drops the time.
  for (const [key, { project, name, status, dueIn }] of Object.entries(TASKS)) {
    tasks.create(sampleActor(company, 'manager', { daysAgo: 14 }), {
      id: sampleId(`task ${key}`),
      name,
      status,
      project_id: sampleId(`project ${project}`),
      due_on: timestamp(company.clock, dueIn * DAY_MS).slice(0, 10),
    });
  }
  // Recipients are addressed by account id. The sender's clock is set back in days, so 3 hours
  // become 0.125.
  for (const { task, kind, from, to, hoursAgo, body } of NEWS) {
    const recipients = to.map((key) => samplePerson(key).accountId);
    notify(sampleActor(company, from, { daysAgo: hoursAgo / 24 }), recipients, {
      kind,
      title: TASKS[task].name,
      body,
      link: `work/tasks/${sampleId(`task ${task}`)}`,
    });
  }
}
