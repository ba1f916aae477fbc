import { addDays } from '#contracts/calendar-days.ts';
import { openTasksOf } from '#service/areas/work/work-on-behalf.ts';
import { companyDay } from '#service/directory/company-day.ts';
import { onBehalfOf } from '#service/directory/members.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { type SampleKey, sampleActor, samplePerson } from '#service/sample/people.ts';
import { AILUNE } from './agents.ts';
import {
  assistantSettingsOf,
  checkinRulesOf,
  storedCheckinRulesOf,
  storedSettingsOf,
} from './assistant-settings.ts';
import { chooseBriefing, runBriefing } from './chat/briefing.ts';
import { planCheckins } from './checkin-asking.ts';
import { proposalFrom } from './checkins/answer-rules.ts';
import { writeDrafts } from './checkins/project-drafts.ts';
import { checkinOn, checkinsOf } from './checkins.ts';
import { replyTo } from './replies.ts';
import { addMessage, addReply, openThread } from './threads.ts';

const QUESTIONS: [who: SampleKey, daysAgo: number, text: string][] = [
  ['owner', 3, 'Summarize the status of my projects'],
  ['owner', 1, 'Draft a task: Call the marble supplier'],
  ['manager', 2, 'What are my overdue tasks?'],
  ['manager', 1, 'Draft a follow-up task for tomorrow'],
  ['employee', 2, 'Show my open tasks'],
  ['sales', 1, 'لخّصي حالة مشاريعي'],
];

/** From four days ago until yesterday: words for an answer, or how the day ended without one. */
const CHECKINS: Partial<Record<SampleKey, string[]>> = {
  owner: ['', 'skipped', 'Met the hotel about the second phase.', ''],
  manager: ['', 'The marble supplier is closed until Monday.', '', ''],
  employee: [
    'On site all morning for the survey.',
    '',
    'asked',
    'The desk drawings are nearly done.',
  ],
  restricted: ['skipped', '', 'Renders run overnight.', 'asked'],
  admin: ['', '', 'skipped', 'Ordered the signs for the second floor.'],
  sales: ['أرسلت عرضين جديدين.', 'asked', '', 'اجتماع مع العميل يوم الخميس.'],
};

export function addSampleAssistant(company: CompanyContext): void {
  storedSettingsOf(company).save({ ...assistantSettingsOf(company), proactiveEnabled: true });
  storedCheckinRulesOf(company).save({ ...checkinRulesOf(company), enabled: true });
  for (const [who, daysAgo, text] of QUESTIONS)
    addConversation(personIn(company, who, daysAgo), text);

  const owner = personIn(company, 'owner', 0);
  runBriefing(owner);
  chooseBriefing(owner, { enabled: true, hour: 8 });

  for (const [who, days] of Object.entries(CHECKINS)) {
    const person = personIn(company, who as SampleKey, 0);
    for (const [index, words] of days.entries()) addCheckin(person, days.length - index, words);
  }
  writeDrafts(company, addDays(companyDay(company), -1));
  planCheckins(company);
}

function personIn(company: CompanyContext, who: SampleKey, daysAgo: number): MemberContext {
  const person = onBehalfOf(sampleActor(company, who, { daysAgo }), samplePerson(who).accountId);
  if (!person) throw new Error(`The sample company has no ${who}.`);
  return person;
}

function addConversation(asker: MemberContext, text: string): void {
  const thread = openThread(asker, { agent: AILUNE, title: text });
  addMessage(asker, { threadId: thread.id, role: 'user', body: text });
  addReply(asker, thread, replyTo(asker, text));
}

/** It tells of the tasks as they stand, so that Work and the check-ins agree. */
function addCheckin(person: MemberContext, daysAgo: number, note: string): void {
  const day = addDays(companyDay(person), -daysAgo);
  const blank = checkinOn(person, person.account.id, day);
  if (note === 'skipped' || note === 'asked') {
    checkinsOf(person).save({ ...blank, status: note });
    return;
  }
  const open = openTasksOf(person);
  const doing = open.filter(({ status }) => status === 'in_progress');
  const blocked = daysAgo === 1 ? open.filter(({ status }) => status === 'blocked') : [];
  const tasks = [
    ...doing
      .splice(daysAgo % Math.max(1, doing.length), 1)
      .map(({ id }) => ({ taskId: id, state: 'doing' as const })),
    ...blocked.map(({ id }) => ({ taskId: id, state: 'blocked' as const })),
  ];
  const { lines, summary } = proposalFrom({ tasks, note }, { tasks: open, day, language: 'en' });
  const actions = lines.map((line) => ({ ...line, ok: true }));
  checkinsOf(person).save({
    ...blank,
    status: 'answered',
    note: note || null,
    summary: summary || null,
    actions,
  });
}
