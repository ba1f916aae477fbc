import type { Citation } from '#contracts/assistant/assistant.ts';
import { addDays } from '#contracts/calendar-days.ts';
import type { Language } from '#contracts/language.ts';
import type { Named, WorkTask } from '#contracts/work/work.ts';
import { MAX_WORK_NAME_LENGTH } from '#contracts/work/work-limits.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { isUnfinished } from '#rules/work/task-statuses.ts';
import { citeMeeting, readMeeting } from '#service/areas/meetings/meeting-help.ts';
import { taskDetail } from '#service/areas/work/tasks/task-detail.ts';
import { type OwnTask, openTasksOf } from '#service/areas/work/work-on-behalf.ts';
import { getTask } from '#service/areas/work/work-records.ts';
import { companyDay } from '#service/directory/company-day.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { demand } from '#service/frame/route.ts';
import {
  type AssistantSkill,
  paragraphs,
  plainName,
  type Question,
  type Reply,
  replyList,
  sayingIn,
} from '#service/records/assistant-help.ts';
import { othersAskedFor } from './asked-for.ts';
import { citeTask, MOST_LISTED, STATE_WORDS, taskTable } from './work-wording.ts';

const READING = { needs: 'tasks.read', source: 'tasks' } as const;
const FINISHING =
  /^\s*(please\s+)?(mark\b.*\b(done|complete)|complete\b|finish\b|أنجزي?\s|أكملي?\s)/i;

const finishNamedTasks: AssistantSkill = {
  tool: 'set_task_status',
  needs: 'tasks.update',
  source: 'tasks',
  words: FINISHING,
  answer(asker, { text, language }) {
    const isNamed = ({ name }: Named) => text.toLowerCase().includes(name.toLowerCase());
    const named = openTasksOf(asker).filter(isNamed);
    return named.length > 0 ? proposeFinishing(named, language) : undefined;
  },
};

const finishThisTask: AssistantSkill = {
  ...finishNamedTasks,
  about: 'task',
  answer(asker, { recordId, language }) {
    demand(asker, 'tasks.read');
    return proposeFinishing([getTask(asker, recordId)], language);
  },
};

function proposeFinishing(tasks: readonly Named[], language: Language): Reply {
  const say = sayingIn(language);
  return {
    text: say('Nothing changes until you approve.', 'لن يتغير شيء حتى توافق.'),
    citations: tasks.map(citeTask),
    proposals: tasks.map(({ id, name }) => ({
      tool: 'set_task_status',
      summary: say(`Mark “${name}” as done`, `إنجاز المهمة «${name}»`),
      input: { id, status: 'completed' },
    })),
  };
}

const draftTask: AssistantSkill = {
  tool: 'create_followup_task',
  needs: 'tasks.create',
  source: 'tasks',
  words: /\b(draft|create|add)\b.{0,20}\btask\b|(جهّ?زي?|أنشئي?|أضيفي|أضف) مهمة/i,
  answer(asker, question) {
    const [soonest] = nameGivenIn(question) ? [] : openTasksOf(asker);
    if (!soonest) return proposeTask(asker, question);
    const say = sayingIn(question.language);
    return proposeTask(asker, question, {
      followed: soonest.name,
      input: { projectId: soonest.project_id ?? undefined },
      citation: citeTask(soonest),
      reason: say('It follows the task that is due first.', 'تتبع أقرب المهام استحقاقًا.'),
    });
  },
};

const draftTaskOfMeeting: AssistantSkill = {
  ...draftTask,
  source: 'meetings',
  about: 'meeting',
  answer(asker, question) {
    const { id, title } = readMeeting(asker, question.recordId);
    return proposeTask(asker, question, {
      followed: title,
      input: { meetingId: id },
      citation: citeMeeting({ id, title }),
    });
  },
};

function nameGivenIn({ text }: Question): string {
  return plainName(text.match(/[“"«]([^”"»]+)[”"»]/)?.[1] ?? text.match(/:(.+)/)?.[1] ?? '');
}

interface TaskOrigin {
  /** The name of what it follows. */
  followed: string;
  input: Partial<OwnTask>;
  citation: Citation;
  reason?: string;
}

function proposeTask(asker: MemberContext, question: Question, origin?: TaskOrigin): Reply {
  const { text, language } = question;
  const say = sayingIn(language);
  const followUp = [say('Follow up', 'متابعة'), origin?.followed].filter(Boolean).join(': ');
  const name = (nameGivenIn(question) || followUp).slice(0, MAX_WORK_NAME_LENGTH);
  const dueOn = addDays(companyDay(asker), /\btoday\b|اليوم/i.test(text) ? 0 : 1);
  const input: OwnTask = { ...origin?.input, name, dueOn };
  const due = formatMediumDate(dueOn, language);
  const summary = say(`New task “${name}”, due ${due}`, `مهمة جديدة «${name}»، تستحق في ${due}`);
  return {
    text: say(
      'Here is a draft. The task is created, and assigned to you, once you approve it.',
      'هذه مسودة. تُنشأ المهمة وتُسند إليك بعد موافقتك.',
    ),
    citations: origin ? [origin.citation] : [],
    proposals: [{ tool: 'create_followup_task', summary, input, reason: origin?.reason }],
  };
}

const listOverdue: AssistantSkill = {
  ...READING,
  tool: 'list_my_tasks',
  words: /\boverdue\b|\blate\b|متأخر/i,
  answer(asker, { text, language }) {
    const say = sayingIn(language);
    const others = othersAskedFor(asker, text, language);
    if (others === 'unknown')
      return {
        text: say(
          'I am not sure whose tasks you mean. I can list yours, the team’s, or those of a project or colleague by name.',
          'لم يتضح لي المقصود. يمكنني عرض مهامك أو مهام الفريق أو مهام مشروع أو زميل بالاسم.',
        ),
      };
    if (others && 'either' in others) {
      const names = replyList(others.either.map(plainName));
      return { text: paragraphs(say('Whom do you mean?', 'من تقصد؟'), names) };
    }
    const late = (others?.tasks ?? openTasksOf(asker)).filter(({ overdue }) => overdue);
    if (others) {
      if (late.length === 0)
        return { text: say(`No overdue tasks ${others.of}.`, `لا مهام متأخرة ${others.of}.`) };
      const lead = say(`Overdue tasks ${others.of}`, `المهام المتأخرة ${others.of}`);
      return listed(`${lead}: **${late.length}**`, late, language, { areOwn: false });
    }
    if (late.length === 0)
      return { text: say('None of your tasks is overdue.', 'لا مهام متأخرة لديك.') };
    const verb = late.length === 1 ? 'is' : 'are';
    const lead = say(
      `**${late.length}** of your tasks ${verb} overdue:`,
      `مهامك المتأخرة: **${late.length}**`,
    );
    return listed(lead, late, language);
  },
};

const listOpen: AssistantSkill = {
  ...READING,
  tool: 'list_my_tasks',
  words:
    /\bmy (open )?(tasks|work)\b|\btasks (do i|i) have\b|\bto-?dos?\b|مهامي|مهام.* (لديّ?|عندي)(?!\p{L})|كم مهمة(?!.*مشروع)/iu,
  answer(asker, { language }) {
    const say = sayingIn(language);
    const open = openTasksOf(asker);
    if (open.length === 0) return { text: say('You have no open tasks.', 'لا مهام مفتوحة لديك.') };
    return listed(
      say(`Your open tasks: **${open.length}**`, `مهامك المفتوحة: **${open.length}**`),
      open,
      language,
    );
  },
};

function listed(
  lead: string,
  tasks: readonly WorkTask[],
  language: Language,
  { areOwn } = { areOwn: true },
): Reply {
  return {
    text: paragraphs(lead, taskTable(tasks, language, { areOwn })),
    citations: tasks.slice(0, MOST_LISTED).map(citeTask),
  };
}

const describeTask: AssistantSkill = {
  ...READING,
  tool: 'get_task',
  about: 'task',
  answer(asker, { recordId, language }) {
    const say = sayingIn(language);
    const task = taskDetail(asker, getTask(asker, recordId));
    const awaited = task.dependencies.dependsOn.map((edge) => edge.task);
    const first = [...awaited, ...task.subtasks].filter(isUnfinished);
    const needsApproval = task.approval_required && task.approval?.status !== 'approved';
    const people = task.assignees.map(({ name }) => plainName(name)).join(say(', ', '، '));
    return {
      text: paragraphs(
        `**${plainName(task.name)}**`,
        task.description,
        replyList([
          `${say('Status', 'الحالة')}: ${STATE_WORDS.text(language, task.status)}`,
          `${say('Due', 'الاستحقاق')}: ${formatMediumDate(task.due_on, language)}`,
          `${say('Assigned to', 'مسندة إلى')}: ${people || '—'}`,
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

export const TASK_SKILLS = [
  finishNamedTasks,
  finishThisTask,
  draftTask,
  draftTaskOfMeeting,
  listOverdue,
  listOpen,
  describeTask,
];
