/*
 * Answers the assistant's questions about tasks and drafts changes to them. No skill here changes
 * a task itself: those that finish or create return proposals, a tool with its input, for the
 * asker to approve. A skill returns undefined where the question turns out not to be its own.
 * Several are spread from another and replace just the names it listens for, its words or its
 * answer, so a change to `finishTasks` or `draftTask` reaches those built on them.
 */
import type { Citation } from '#contracts/assistant/assistant.ts';
import { MAX_WORK_NAME_LENGTH } from '#contracts/work/work-limits.ts';
import { isUnfinished } from '#rules/work/task-statuses.ts';
import { ownWorkingDays } from '#service/areas/hr/personal-calendar.ts';
import { citeMeeting, readMeeting } from '#service/areas/meetings/meeting-help.ts';
import { taskDetail } from '#service/areas/work/tasks/task-detail.ts';
import { findTasks } from '#service/areas/work/tasks/task-lists.ts';
import { type OwnTask, openTasksOf } from '#service/areas/work/work-on-behalf.ts';
import { WorkReading } from '#service/areas/work/work-reading.ts';
import { getTask, isListed, type Task, tasks, tasksOf } from '#service/areas/work/work-records.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import {
  type AssistantSkill,
  listed,
  paragraphs,
  plainName,
  type Question,
  type Reply,
  replyList,
} from '#service/records/assistant-help.ts';
import { OURS, OWN, words } from '#service/records/wish.ts';
import { citeTask, STATE_WORDS, taskTable } from './work-wording.ts';

const READING = { needs: 'tasks.read', source: 'tasks' } as const;
const LATE = words('overdue late متأخر متأخرة');
const PROJECTS = words('project مشروع مشاريع');
const MINE = words('مهامي', OWN);
const TASKS = words('task work todo مهمة مهام مهامي');

const finishTasks: AssistantSkill = {
  tool: 'set_task_status',
  needs: 'tasks.update',
  source: 'tasks',
  proposes: true,
  subject: words(
    'done complete completed finish finished أنجز أنجزي أنجزت أكمل أكملي أنهيت منجز منجزة مكتمل مكتملة',
  ),
  knows: words(
    'mark set as to is s that are has have been both let me for ضع ضعي علم علمي قد',
    TASKS,
  ),
  // The names that a question may mean: the asker's open tasks, and the one the chat was opened
  // from even if it is a colleague's.
  names: (asker, recordId) => [...openTasksOf(asker), ...taskHere(asker, recordId)],
  answer(asker, { named, recordId, say, names }) {
    // A task that is named wins over the one on the page, so "mark the budget as done" on another
    // task's page closes the budget.
    const tasks = named.length > 0 ? named : taskHere(asker, recordId);
    if (tasks.length === 0) return undefined;
    const work = new WorkReading(asker);
    /** Nobody else's is taken for one's own. */
    const whose = (id: string) => {
      // A task that nobody is assigned to, or that the asker shares with others, counts as their
      // own and gets no addition. Only one that belongs entirely to others has their names put in
      // brackets in the summary.
      const people = work.find(id)?.assignee_ids ?? [];
      const isOwn = people.length === 0 || people.includes(asker.member.id);
      return isOwn ? '' : ` (${names(people.map(work.person))})`;
    };
    return {
      text: say('Nothing changes until you approve.', 'لن يتغير شيء حتى توافق.'),
      citations: tasks.map(citeTask),
      proposals: tasks.map(({ id, name }) => ({
        tool: 'set_task_status',
        summary: say(`Mark “${name}”${whose(id)} as done`, `إنجاز المهمة «${name}»${whose(id)}`),
        input: { id, status: 'completed' },
      })),
    };
  },
};

/** Tried after one's own: "the report" is a colleague's only where one has none. */
const finishTasksOfOthers: AssistantSkill = {
  ...finishTasks,
  // Only the candidates differ: any open task the asker may read. The answer is inherited, so the
  // summary names the assignee before the asker approves.
  names: (asker) => tasksWhere(asker, (work) => work.isToDo),
};

const tellOfClosedTasks: AssistantSkill = {
  ...finishTasks,
  // The opposite candidates: what is no longer to do. It explains why a task cannot be finished
  // instead of proposing it again.
  names: (asker) => tasksWhere(asker, (work) => (task) => !work.isToDo(task)),
  answer(_asker, { named, say, names }) {
    // Unlike `finishTasks`, it does not fall back on the task of the page: without a name there is
    // nothing to tell.
    if (named.length === 0) return undefined;
    return {
      text: say(`No longer open: ${names(named)}.`, `لم تعد مفتوحة: ${names(named)}.`),
      citations: named.map(citeTask),
    };
  },
};

/**
 * `isMeant` gets the reading first and the task second, because whether a task is to do is asked
 * of the reading. That reading is made only once the permission is checked.
 */
function tasksWhere(asker: MemberContext, isMeant: (work: WorkReading) => (task: Task) => boolean) {
  if (!may(asker, 'tasks.read')) return [];
  const work = new WorkReading(asker);
  return work.tasks.filter(isMeant(work));
}

/** The one that the chat was opened from, also a colleague's. */
function taskHere(asker: MemberContext, id: string): Task[] {
  // Gives a list of one or none, so callers can spread it or take its first entry. It is empty
  // without permission, for an id that is no task's, and for a task that is unlisted or called
  // off.
  const task = may(asker, 'tasks.read') ? tasksOf(asker).find(id) : undefined;
  return isListed(task) && !tasks.isCalledOff?.(asker, task) ? [task] : [];
}

/** "Let's add a new task", "I want a follow-up task". */
const FOLLOW_UP = words(
  `i me you want would like d need to new follow up followup let s how do task
  أريد أبغى أبي بدي عايز أحتاج جديد جديدة متابعة كيف مهمة`,
);

const draftTask: AssistantSkill = {
  tool: 'create_followup_task',
  needs: 'tasks.create',
  source: 'tasks',
  proposes: true,
  subject: words('draft create make add جهز جهزي أنشئ أنشئي أضف أضيف أضيفي إضافة إنشاء'),
  knows: FOLLOW_UP,
  // "Make the task urgent" means one that is there, "a task list" shows several, and "a task and an
  // invoice" are two.
  textAfter:
    /(?<!\p{L}|(?<!(?:add|create|draft) )the )(?:task(?! (?:list|and)(?!\p{L}))|مهم[ةه])(?!\p{L})/iu,
  names: ['members'],
  answer(asker, question) {
    const { given, recordId, say } = question;
    const [here] = taskHere(asker, recordId);
    // The page's task comes first, else the asker's first open one. The reason given below calls
    // that the one due first, so it relies on the order of `openTasksOf`.
    const followed = here ?? openTasksOf(asker)[0];
    // Without a name or a task on the page, the draft would follow one of the asker's own tasks,
    // which says nothing about what a colleague should do. So it asks back. Where the receiver is
    // the asker, the guess is fine.
    if (!given.name && !here && given.receiver && given.receiver.id !== asker.member.id)
      return {
        text: say(
          'What is the task? Please ask again and say it after a colon.',
          'ما المهمة؟ أعد الطلب واذكرها بعد نقطتين.',
        ),
      };
    // A name is enough by itself. The new task then takes neither project nor citation from the
    // one on the page.
    if (given.name || !followed) return proposeTask(question);
    // "For this" means what the chat was opened from, which may be no task.
    if (given.isForRecord && !here) return undefined;
    // The follow-up stays in the project of the task it follows. A reason is given only where that
    // task was picked for the asker; on its own page the choice is plain.
    return proposeTask(question, {
      input: { projectId: followed.project_id ?? undefined },
      followed: citeTask(followed),
      reason: here
        ? undefined
        : say('It follows the task that is due first.', 'تتبع أقرب المهام استحقاقًا.'),
    });
  },
};

const draftTaskOfMeeting: AssistantSkill = {
  ...draftTask,
  source: 'meetings',
  about: 'meeting',
  knows: words('meeting اجتماع', FOLLOW_UP),
  // The meeting is linked and cited even where the asker gave the task a name. Only without one
  // does the title become part of it.
  answer(asker, question) {
    const { id, title } = readMeeting(asker, question.recordId);
    return proposeTask(question, {
      input: { meetingId: id },
      followed: citeMeeting({ id, title }),
    });
  },
};

/**
 * What a new task comes from: `followed` is cited and lends its label to a missing name, `input`
 * holds what the task takes over from it, and `reason` is shown with the proposal.
 */
interface TaskOrigin {
  followed: Citation;
  input: Partial<OwnTask>;
  reason?: string;
}

function proposeTask(question: Question, origin?: TaskOrigin): Reply {
  const { given, say, date } = question;
  // With an origin labelled "Budget" this gives "Follow up: Budget", without one just "Follow up".
  const followUp = [say('Follow up', 'متابعة'), origin?.followed.label].filter(Boolean).join(': ');
  // Cut last, because the prefix can push a label of full length over the limit.
  const name = plainName(given.name || followUp).slice(0, MAX_WORK_NAME_LENGTH);
  const { dueOn, receiver } = given;
  // The origin is spread first, so that name, date and assignee come from the question. Without a
  // receiver the assignee stays undefined, which the text below words as "you".
  const input: OwnTask = { ...origin?.input, name, dueOn, assigneeMemberId: receiver?.id };
  const whom = receiver && plainName(receiver.name);
  const summary = [
    say(`New task “${name}”`, `مهمة جديدة «${name}»`),
    whom && say(`for ${whom}`, `مسندة إلى ${whom}`),
    dueOn && say(`due ${date(dueOn)}`, `تستحق في ${date(dueOn)}`),
  ]
    .filter(Boolean)
    .join(say(', ', '، '));
  return {
    text: say(
      `Here is a draft. The task is created, and assigned to ${whom ?? 'you'}, once you approve it.`,
      `هذه مسودة. تُنشأ المهمة وتُسند ${whom ? `إلى ${whom}` : 'إليك'} بعد موافقتك.`,
    ),
    citations: origin ? [origin.followed] : [],
    proposals: [{ tool: 'create_followup_task', summary, input, reason: origin?.reason }],
  };
}

const listTasks: AssistantSkill = {
  ...READING,
  tool: 'list_my_tasks',
  subject: words('due مستحق مستحقة', TASKS, LATE),
  knows: words('open item past assigned make مفتوح مفتوحة', PROJECTS, OWN, OURS),
  hearsDay: true,
  names: ['projects', 'members'],
  answer(asker, question) {
    const { named, says, day, say, date, names } = question;
    // Nobody named and no word for the team means the asker's own. Naming a project widens it to
    // everybody's tasks there, unless the question says "my".
    const areOwn = says(MINE) || (named.length === 0 && !says(OURS));
    // As "My work" has them.
    const work = new WorkReading(asker, areOwn ? ownWorkingDays(asker).today : undefined);
    // `named` mixes projects and members. An id found among the projects is a project, and
    // whatever is left is a person.
    const projects = named.filter(({ id }) => work.projects.has(id));
    const people = named.filter((one) => !projects.includes(one));
    // Which projects are late, or when one is due, is another question.
    if ((projects.length > 0 || says(PROJECTS)) && !says(TASKS)) return undefined;
    // "My tasks and projects" are two.
    if (projects.length === 0 && says(PROJECTS) && !says(OURS)) return undefined;
    // "My tasks and Yusuf’s", "my tasks with Yusuf" or "tasks from Yusuf": these are others.
    if (people.length > 0 && says(words('from', MINE))) return undefined;
    const areLate = says(LATE);
    // Nothing meant lets everything through, so one pipeline serves questions with and without a
    // project or a person. Where several are named, matching one of them is enough.
    const isAmong = (ids: readonly (string | null)[], meant: typeof named) =>
      meant.length === 0 || meant.some(({ id }) => ids.includes(id));
    // The filters run on the records, and rows are made only of what is left. When a day is asked
    // for, tasks due on it or earlier stay, and those without a due date drop out.
    const tasks = findTasks(asker, work, { scope: areOwn ? 'mine' : 'all', includeSubtasks: true })
      .filter(areLate ? work.isOverdue : work.isToDo)
      .filter((task) => isAmong([task.project_id], projects) && isAmong(task.assignee_ids, people))
      .filter(({ due_on }) => !day || (due_on && due_on <= day))
      .map(work.row);

    const state = areLate ? say('overdue', 'المتأخرة') : say('open', 'المفتوحة');
    // Parts that do not apply are false and fall out. "Overdue tasks" with nobody named becomes
    // "Overdue tasks of the whole team".
    const lead = [
      areOwn
        ? say(`Your ${state} tasks`, `مهامك ${state}`)
        : say(`${areLate ? 'Overdue' : 'Open'} tasks`, `المهام ${state}`),
      !areOwn && named.length === 0 && say('of the whole team', 'لدى الفريق كله'),
      people.length > 0 && `${say('of', 'لدى')} ${names(people)}`,
      projects.length > 0 && say(`in “${names(projects)}”`, `في «${names(projects)}»`),
      day && say(`due by ${date(day)}`, `المستحقة حتى ${date(day)}`),
    ];
    return {
      text: paragraphs(
        `${lead.filter(Boolean).join(' ')}: **${tasks.length}**`,
        taskTable(tasks, question, { areOwn }),
      ),
      citations: listed(tasks).map(citeTask),
    };
  },
};

const describeTask: AssistantSkill = {
  ...READING,
  tool: 'get_task',
  about: 'task',
  knows: words(
    `me was needed finish finished done complete block blocked who working due late overdue assigned
    يلزم إنهائها منجز منجزة مكتمل مكتملة متأخر متأخرة تستحق يعمل`,
    TASKS,
  ),
  answer(asker, { recordId, say, date, names, language }) {
    const task = taskDetail(asker, getTask(asker, recordId));
    const awaited = task.dependencies.dependsOn.map((edge) => edge.task);
    // Tasks it depends on and its own subtasks are one list, less what is finished. Of two
    // dependencies with one done, plus one open subtask, two remain.
    const first = [...awaited, ...task.subtasks].filter(isUnfinished);
    // A missing approval counts like one that is not given yet.
    const needsApproval = task.approval_required && task.approval?.status !== 'approved';
    // Being called off shows only while the task is unfinished. A finished one keeps its own
    // status.
    const state = task.calledOff && isUnfinished(task) ? 'called_off' : task.status;
    return {
      text: paragraphs(
        `**${plainName(task.name)}**`,
        task.description,
        replyList([
          `${say('Status', 'الحالة')}: ${STATE_WORDS.text(language, state)}`,
          `${say('Due', 'الاستحقاق')}: ${date(task.due_on)}`,
          `${say('Assigned to', 'مسندة إلى')}: ${names(task.assignees) || '—'}`,
        ]),
        first.length > 0 && say('To be finished first:', 'ما يجب إنهاؤه أولًا:'),
        replyList(first.map(({ name }) => plainName(name))),
        needsApproval &&
          say('It needs an approval before it is done.', 'تحتاج إلى موافقة قبل إنجازها.'),
      ),
      citations: [task, ...first].map(citeTask),
    };
  },
};

/**
 * The order matters: the asker's own open tasks come before those of others, and closed ones after
 * both, so a name that fits several is taken for the likeliest first.
 */
export const TASK_SKILLS = [
  finishTasks,
  finishTasksOfOthers,
  tellOfClosedTasks,
  draftTask,
  draftTaskOfMeeting,
  listTasks,
  describeTask,
];
