/*
 * Holds the sample tasks as short stories, grouped by the project they belong to. Most are written
 * out by hand, while the clinic refit is generated from a formula so that one project has a long
 * history. Stories name projects, milestones, people, files and each other by key, and whoever
 * adds them turns those keys into ids. Days are offsets from today, so what is late, under way or
 * ahead stays the same whenever the sample is added. The list at the end joins the groups to their
 * projects and sets the order in which they are added.
 */
import type { TaskPriority, TaskStatus } from '#contracts/work/work.ts';
import type { SampleKey } from '#service/sample/people.ts';

/**
 * The keys are what stories list under labels, and the label ids are derived from them too.
 */
export const LABELS = {
  client: { name: 'Client', color: '#9333ea' },
  site: { name: 'On site', color: '#0891b2' },
  orders: { name: 'Orders', color: '#ca8a04' },
  drawings: { name: 'Drawings', color: '#4f7df9' },
  budget: { name: 'ميزانية', color: '#16a34a' },
};

/** Days count from today; other records are named by their keys. */
export interface TaskStory {
  name: string;
  description?: string;
  /**
   * Left out for an open task.
   */
  status?: TaskStatus;
  priority?: TaskPriority;
  /**
   * The first person is also the one who appears in the history as changing the status.
   */
  who?: SampleKey[];
  /**
   * With no start day, the due day decides how old the task is.
   */
  starts?: number;
  due?: number;
  /** The due day, unless given. */
  completed?: number;
  milestone?: string;
  /**
   * The key of the task that this one is a subtask of. Put the parent earlier in the list.
   */
  parent?: string;
  /**
   * Keys of the tasks this one waits for, each written earlier in the list.
   */
  after?: string[];
  labels?: (keyof typeof LABELS)[];
  file?: string;
  /**
   * Giving either value makes the task require approval; leave it out for a task that needs none.
   */
  approval?: 'pending' | 'approved';
  /**
   * Written from oldest to newest, since they are saved in this order.
   */
  comments?: [by: SampleKey, hoursAgo: number, body: string][];
}

type Stories = Record<string, TaskStory>;

/**
 * Without as const the status would widen to string and no longer fit TaskStatus when spread into
 * a story.
 */
const done = { status: 'completed' } as const;
const started = { status: 'in_progress' } as const;

/**
 * The fullest group, with every kind of field in use. A task and a milestone may share a key, as
 * concept does, because their ids also contain the kind. The three subtasks of desk have no
 * milestone and are left out of the project's counters.
 */
const MARINA: Stories = {
  moodboards: {
    name: 'Prepare three mood boards',
    ...done,
    who: ['manager'],
    starts: -34,
    due: -24,
    milestone: 'concept',
  },
  concept: {
    name: 'Present the concept to the hotel',
    ...done,
    who: ['owner', 'manager'],
    due: -14,
    completed: -12,
    milestone: 'concept',
    after: ['moodboards'],
    labels: ['client'],
    approval: 'approved',
  },
  survey: {
    name: 'Survey the Marina Bay site',
    ...done,
    who: ['employee'],
    starts: -12,
    due: -9,
    milestone: 'drawings',
    labels: ['site'],
    file: 'survey',
  },
  desk: {
    name: 'Draw the reception desk',
    description:
      'Six metres of stone, with a lowered part for wheelchair users at the end by the lifts.',
    ...started,
    priority: 'high',
    who: ['employee', 'manager'],
    starts: -5,
    due: 4,
    milestone: 'drawings',
    after: ['concept', 'survey'],
    labels: ['drawings'],
    comments: [
      ['manager', 30, 'Leave room for two screens and the key printer.'],
      ['employee', 6, 'Both fit. The cables run down the end panel.'],
    ],
  },
  elevation: { name: 'Front elevation', ...done, who: ['employee'], due: -2, parent: 'desk' },
  cables: { name: 'Cable routes', who: ['employee'], due: 1, parent: 'desk' },
  joints: { name: 'Details of the stone joints', who: ['manager'], due: 3, parent: 'desk' },
  lighting: {
    name: 'Approve the lobby lighting plan',
    description:
      'Two rows of warm downlights and a pendant over the desk. The electrician can order once we agree.',
    priority: 'high',
    who: ['owner'],
    due: 1,
    milestone: 'drawings',
    after: ['survey'],
    labels: ['drawings'],
    file: 'lighting',
  },
  marble: {
    name: 'Order marble samples',
    status: 'blocked',
    priority: 'urgent',
    who: ['employee', 'owner'],
    starts: -6,
    due: -2,
    milestone: 'drawings',
    after: ['concept'],
    labels: ['orders'],
    comments: [['employee', 20, 'The supplier is closed until Monday.']],
  },
  floor: {
    name: 'Choose the floor with the hotel',
    who: ['manager', 'sales'],
    starts: 3,
    due: 7,
    milestone: 'drawings',
    after: ['marble'],
    labels: ['client'],
  },
  joinery: {
    name: 'Place the joinery order',
    priority: 'high',
    who: ['finance'],
    starts: 8,
    due: 11,
    milestone: 'handover',
    after: ['desk'],
    labels: ['orders'],
    approval: 'pending',
  },
  install: {
    name: 'Install floor, desk and lighting',
    who: ['employee', 'restricted'],
    starts: 14,
    due: 32,
    milestone: 'handover',
    after: ['floor', 'joinery', 'lighting'],
    labels: ['site'],
  },
  walk: {
    name: 'Final walk-through',
    who: ['owner', 'manager'],
    due: 37,
    milestone: 'handover',
    after: ['install'],
    labels: ['client', 'site'],
  },
  plants: { name: 'Find planters for the entrance', priority: 'low' },
  fountain: { name: 'Price a water wall', status: 'cancelled', priority: 'low', due: -15 },
};

/**
 * Here budget was started and waits for nothing unfinished, while order depends on it and on
 * chairs, which is due today. The tasks signs and network belong to no milestone.
 */
const OASIS: Stories = {
  layouts: {
    name: 'رسم مخططات الطوابق الثلاثة',
    ...done,
    who: ['employee'],
    starts: -25,
    due: -8,
    milestone: 'plans',
    labels: ['drawings'],
  },
  budget: {
    name: 'مراجعة ميزانية الأثاث',
    description: 'مقارنة عروض الموردين الثلاثة قبل عرض الأرقام على العميل.',
    ...started,
    priority: 'urgent',
    who: ['finance', 'owner'],
    starts: -2,
    due: 3,
    milestone: 'furniture',
    after: ['layouts'],
    labels: ['budget'],
    file: 'budget',
    comments: [['sales', 3, 'العميل ينتظر الأرقام النهائية قبل يوم الخميس.']],
  },
  chairs: { name: 'تجربة عيّنات الكراسي مع الموظفين', who: ['hr'], due: 0, milestone: 'furniture' },
  signs: {
    name: 'إعداد تصاميم اللوحات الإرشادية',
    who: ['employee', 'restricted'],
    starts: 2,
    due: 8,
    after: ['layouts'],
    labels: ['drawings'],
  },
  order: {
    name: 'إصدار أمر شراء الأثاث',
    priority: 'high',
    who: ['admin'],
    starts: 5,
    due: 10,
    milestone: 'furniture',
    after: ['budget', 'chairs'],
    labels: ['orders'],
  },
  network: {
    name: 'تنسيق نقاط الشبكة مع المقاول',
    ...started,
    who: ['admin'],
    due: -1,
    labels: ['site'],
  },
};

/**
 * This group shows a plan that slipped: permit is blocked and was due three days ago, yet it waits
 * for terrace, which is due in five days.
 */
const SAFFRON: Stories = {
  kitchen: {
    name: 'Agree the kitchen layout',
    ...done,
    who: ['sales'],
    due: -7,
    completed: -5,
    labels: ['client'],
  },
  terrace: {
    name: 'Draft the terrace seating',
    who: ['sales'],
    starts: 1,
    due: 5,
    milestone: 'permit',
    labels: ['drawings'],
  },
  permit: {
    name: 'Apply again for the terrace permit',
    status: 'blocked',
    priority: 'high',
    who: ['manager'],
    due: -3,
    milestone: 'permit',
    after: ['terrace'],
  },
  counter: {
    name: 'Order the counter and shelves',
    who: ['employee'],
    due: 9,
    milestone: 'opening',
    after: ['kitchen'],
    labels: ['orders'],
  },
  menu: { name: 'Letter the menu wall', priority: 'low', due: 18, milestone: 'opening' },
};

/**
 * Both tasks are done, to match a project that is completed. The second was finished three days
 * after its due day.
 */
const UFUQ: Stories = {
  shelves: { name: 'تركيب رفوف الكتب', ...done, who: ['employee'], starts: -50, due: -38 },
  corner: { name: 'تجهيز ركن القراءة', ...done, who: ['hr'], due: -30, completed: -27 },
};

/**
 * Added with a null project. The tasks due on 0 fall on today, and photos has no days at all.
 */
const WITHOUT_PROJECT: Stories = {
  forecast: {
    name: 'Go through the cash forecast',
    priority: 'high',
    who: ['owner', 'finance'],
    due: 0,
  },
  references: { name: 'Call the new designer’s references', ...done, who: ['owner'], due: 0 },
  insurance: { name: 'Renew the site insurance', who: ['admin'], due: 12 },
  photos: { name: 'Choose photos for the portfolio', priority: 'low', who: ['owner'] },
  answers: { name: 'Write answers to common warranty questions', who: ['support'], due: 2 },
  welcome: { name: 'Read the studio handbook', who: ['newcomer'], due: 4 },
};

const REFIT_STEPS = ['Measure', 'Clear', 'Rewire', 'Lay the floor in', 'Paint', 'Hand over'];
/**
 * Matched to REFIT_STEPS by position, so both lists need the same length and order; a step beyond
 * the end would get nobody.
 */
const REFIT_CREW: SampleKey[] = ['employee', 'support', 'admin', 'employee', 'manager', 'support'];

/** Eighteen rooms of six steps each: more than one page of tasks, and three months of history. */
function clinicRefit(): Stories {
  const stories: Stories = {};
  for (let room = 0; room < 18; room++) {
    for (const [step, verb] of REFIT_STEPS.entries()) {
      // Rooms follow eight days apart and steps two days apart. The first step of the first room
      // falls on -102, and the last step of the last room on 8 * 17 + 2 * 5 - 102 = 44, the due
      // day of the milestone first. A room takes longer than eight days, so neighbouring rooms
      // overlap.
      const due = 8 * room + 2 * step - 102;
      // Makes some steps two days late by a fixed rule instead of chance, so the sample is the
      // same each time. Room 0, step 0 gives 0 and is late; room 0, step 1 gives 2 and is on time.
      const delay = (room + 2 * step) % 7 === 0 ? 2 : 0;
      // Finished means before today, delay included. The twelve rooms 0 to 11 are therefore done,
      // which agrees with the project's posted update; changing the formula would make that text
      // wrong.
      const isDone = due + delay < 0;
      // Room 12 shows the border: its step 3 is due today and in progress, and step 4, due in two
      // days, is open. Steps due in twelve days or more have nobody assigned yet. The completed
      // day is filled in for unfinished steps as well, but is used only when the status is
      // completed. Rooms 0 to 7 end on day -36, before the ground milestone's -30. Each step waits
      // for the one before it in the same room.
      stories[`refit ${room} ${step}`] = {
        name: `${verb} treatment room ${room + 1}`,
        status: isDone ? 'completed' : due <= 1 ? 'in_progress' : 'open',
        who: due < 12 ? REFIT_CREW.slice(step, step + 1) : [],
        starts: due - 1,
        due,
        completed: due + delay,
        milestone: room < 8 ? 'ground' : 'first',
        after: step > 0 ? [`refit ${room} ${step - 1}`] : [],
      };
    }
  }
  return stories;
}

/**
 * Pairs instead of an object, because null cannot be an object key and stands here for tasks
 * without a project. The other keys must match those of the sample projects. The refit is
 * generated once, when the module is loaded, and adds 108 tasks.
 */
export const STORIES_BY_PROJECT: [project: string | null, Stories][] = [
  ['marina', MARINA],
  ['oasis', OASIS],
  ['saffron', SAFFRON],
  ['ufuq', UFUQ],
  ['northlight', clinicRefit()],
  [null, WITHOUT_PROJECT],
];
