import { expect, test, vi } from 'vitest';
import { customers } from '#service/areas/customers/customers.ts';
import { files } from '#service/areas/files/files.ts';
import { envelopesOf } from '#service/areas/sign/envelopes.ts';
import { ticketsOf } from '#service/areas/support/desk-records.ts';
import { tasks, tasksOf } from '#service/areas/work/work-records.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { onBehalfOf } from '#service/directory/members.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { startTestService, type TestService } from '#service/testing/test-service.ts';
import { replyTo } from './replies.ts';

const SAFFRON = ['customer', 'customer saffron'];
const PROJECT = ['project', 'project marina'];
const TASK = ['task', 'task marble'];
const MEETING = ['meeting', 'meeting budget'];
const UNKNOWN = (words: string) => `I do not know what you mean by “${words}”`;
const DENIED = 'I cannot follow a “not” or an exception';
const ASKED = 'I take that as a question';
const LOST = 'I do not know.';

/** What she proposes, or else what she says. */
function heardBy(
  owner: MemberContext,
  text: string,
  [entityType, key = '']: readonly string[] = [],
): string {
  const page = entityType ? { entityType, entityId: sampleId(key) } : {};
  const { text: said, proposals = [] } = replyTo(owner, text, page);
  return proposals.map(({ summary }) => summary).join(' + ') || said;
}

const SENTENCES: [sentence: string, answer: string, page?: string[]][] = [
  ['What does Saffron owe us?', '**Saffron Café**\n\nUnpaid invoices: 1 ($1,417.50)'],
  ['What do they owe us?', '**Saffron Café**\n\nUnpaid invoices: 1', SAFFRON],
  ['What does Marina Bay owe us?', '**Marina Bay Hotels**\n\nUnpaid invoices: 1', SAFFRON],
  ['What does the customer owe us?', '**Saffron Café**\n\nUnpaid invoices: 1', SAFFRON],
  ['What do they owe us?', UNKNOWN('they')],
  ['What do we owe Saffron?', LOST],
  ['Who owes Saffron money?', LOST],
  ['How much is owed to Saffron?', LOST],
  ['How much is owed by Saffron?', '**Saffron Café**\n\nUnpaid invoices: 1'],
  ['How much are we owed?', 'Unpaid invoices: 7'],
  ['What does Acme Ltd owe us?', UNKNOWN('Acme Ltd')],
  ['Summarize Acme Ltd', UNKNOWN('Acme Ltd'), SAFFRON],
  ['Unpaid invoices', 'Unpaid invoices: 7'],
  ['Invoices of me and Saffron', UNKNOWN('me')],
  ['Unpaid invoices of ICE', '**ICE**\n\nUnpaid invoices: none.'],
  ['Which invoices are not paid?', 'Unpaid invoices: 7'],
  ['Tell Saffron that the invoice is overdue', UNKNOWN('Tell')],
  ['Which invoices are disputed?', UNKNOWN('disputed')],
  ['Is the invoice of Saffron late?', '**Saffron Café**\n\nOverdue invoices: 1'],
  ['ما الفواتير غير المدفوعة؟', 'الفواتير غير المدفوعة: 7'],
  ['ما فواتير Saffron المتأخرة؟', '**Saffron Café**\n\nالفواتير المتأخرة: 1'],
  ['deals with Marina Bay Hotels', 'Open deals: 1 ($125,000.00)'],
  ['deals without Marina Bay Hotels', DENIED],
  ['كم صفقة لدينا؟', 'الصفقات المفتوحة: 6'],
  ['How many customers do we have?', 'Customers: 8'],
  ['What is this customer’s phone number?', UNKNOWN('phone number'), SAFFRON],
  ['Summarize Marina Bay Hotels', '**Marina Bay Hotels**', SAFFRON],

  ['Yusuf’s projects', 'Active projects of Yusuf Karim: **4**'],
  ['How many projects are there?', 'Active projects: **5**'],
  ['Which projects do we have?', 'Active projects: **5**'],
  ['ما حالة مشروع Marina Bay؟', '**Marina Bay lobby redesign**'],
  ['كم مشروع لدينا؟', 'المشاريع النشطة: **5**'],
  ['What are my overdue tasks?', 'Your overdue tasks: **'],
  ['Which of my tasks are not late?', DENIED],
  ['My overdue tasks except Order marble samples', DENIED],
  ['Who is late with what?', 'Overdue tasks of the whole team: **'],
  ['Which tasks of Yusuf and Omar are overdue?', 'Overdue tasks of Yusuf Karim, Omar Farouk: **'],
  ['Sarah’s tasks', 'Which do you mean?\n\n- Sarah Mitchell (manager@'],
  ['Tasks of Sarah, manager@sample.example', 'Open tasks of Sarah Mitchell: **'],
  ['My tasks and Yusuf’s tasks', LOST],
  ['Tasks from Yusuf', LOST],
  ['Tasks by Yusuf', 'Open tasks of Yusuf Karim: **'],
  ['Today my tasks', 'Your open tasks due by Jan 4, 2027: **2**'],
  ['Tasks of Omar and me', LOST],
  ['Yusuf’s tasks due by Friday', 'Open tasks of Yusuf Karim due by Jan 8, 2027: **'],
  ['Overdue tasks of this project', '**Marina Bay lobby redesign**', PROJECT],
  ['Show overdue tasks in Harbour Lights', UNKNOWN('Harbour Lights')],
  ['ما المهام المتأخرة لدى الفريق؟', 'المهام المتأخرة لدى الفريق كله: **'],
  ['Which tasks of Abdul Rahman are overdue?', 'Which do you mean?\n\n- عبد الرحمن خالد'],
  ['Add a task for Abdallah to call Marina', 'Which do you mean?\n\n- عبد الله ناصر'],
  ['مهام عبد المتأخرة', 'أيّهم تقصد؟\n\n- عبد الرحمن'],
  ['ما المهام المتأخرة لدى عمر؟', 'أيّهم تقصد؟\n\n- Omar Farouk'],
  ['Show me more tasks', UNKNOWN('more')],
  ['ما مهامي واجتماعاتي اليوم؟', 'لا أعرف ما تقصده هنا بـ«واجتماعاتي»'],
  ['My tasks and projects', UNKNOWN('tasks')],
  ['مهام عبد الكريم المتأخرة', 'لا أعرف ما تقصده هنا بـ«عبد الكريم»'],
  ['مهامه المتأخرة', 'لا أعرف ما تقصده هنا بـ«مهامه»'],
  ['مهام سالم المتأخرة', 'لا أعرف ما تقصده هنا بـ«سالم»'],

  ['What meetings do I have on Friday?', 'You have no meetings on Jan 8, 2027.'],
  ['What meetings do I have on 12 January?', 'You have no meetings on Jan 12, 2027.'],
  ['What meetings do I have next week?', `${UNKNOWN('next week')} here. I can tell one day`],
  ['Sarah’s calendar tomorrow', UNKNOWN('Sarah')],
  ['Cancel my meeting tomorrow', UNKNOWN('Cancel')],
  ['ما اجتماعاتي يوم الجمعة؟', 'لا اجتماعات لديك في 08'],
  ['ما اجتماعاتي الأسبوع القادم؟', 'لا أعرف ما تقصده هنا بـ«الأسبوع القادم»'],

  ['Mark Order marble samples as done', 'Mark “Order marble samples” as done'],
  ['I have finished Order marble samples', 'Mark “Order marble samples” as done'],
  ['water wall', 'Your words match only what was called off:\n\n- Price a water wall'],
  ['Mark Cable routes as done', 'Mark “Cable routes” (Yusuf Karim) as done'],
  ['أنجزت Cable routes', 'إنجاز المهمة «Cable routes» (Yusuf Karim)'],
  ['Mark Front elevation as done', 'No longer open: Front elevation.'],
  ['Mark this as done', 'Mark “Order marble samples” as done', TASK],
  ['Mark Order marble samples as done', 'Mark “Order marble samples” as done', TASK],
  ['Mark Go through the cash forecast as done', 'Mark “Go through the cash forecast”', TASK],
  ['mark order marble samples as not done', LOST],
  ['Mark everything except Order marble samples as done', DENIED],
  ['Mark Order marble samples or Go through the cash forecast as done', UNKNOWN('or')],
  ['Let me know when Order marble samples is done', '**Order marble samples**\n\n- Status'],
  ['Order marble samples has to be done', UNKNOWN('be')],
  ['Finish everything', UNKNOWN('everything')],
  ['Is Order marble samples done?', '**Order marble samples**\n\n- Status: Blocked'],
  ['Order marble samples must be done', UNKNOWN('must be')],
  ['Approve it', UNKNOWN('Approve')],
  ['Can you sign the agreement?', UNKNOWN('sign')],
  ['Schedule a meeting', UNKNOWN('Schedule')],
  ['Open a ticket', UNKNOWN('Open')],
  ['Open the tickets', 'Open tickets: '],
  ['Which support tickets need a human today?', 'Tickets that nobody has taken yet: 3'],
  ['It’s done', 'Mark “Order marble samples” as done', TASK],
  ['Let’s finish this for me', 'Mark “Order marble samples” as done', TASK],
  ['Is this for me?', '**Order marble samples**', TASK],
  ['Schedule meeting tomorrow', UNKNOWN('Schedule')],
  ['My schedule tomorrow', 'Your meetings on Jan 5'],
  ['Let’s see my tasks', 'Your open tasks: **6**'],
  ['Give a list of my tasks', 'Your open tasks: **6**'],
  ['يا إيلون، قولي ما مهامي', 'مهامك المفتوحة: **6**'],
  ['Make me a task list', 'Your open tasks: **6**'],
  ['Make a task list for Yusuf', 'Open tasks of Yusuf Karim: **'],
  ['Add task list the suppliers', UNKNOWN('Add task list the suppliers')],
  ['Complete Order marble samples tomorrow', UNKNOWN('tomorrow')],
  ['أنجزي Order marble samples', 'إنجاز المهمة «Order marble samples»'],
  ['لا تنجزي Order marble samples', 'لا أعرف.'],

  ['Add a task to call Marina at 10:30 on Friday', 'New task “call Marina at 10:30”, due Jan 8'],
  [
    'Create a task: Send offer to Saffron, due 15 January',
    'New task “Send offer to Saffron”, due Jan 15, 2027',
  ],
  ['Can you add a task to pay the rent on 1 February?', 'New task “pay the rent”, due Feb 1'],
  ['Create a task “Visit: quarry” for tomorrow', 'New task “Visit: quarry”, due Jan 5'],
  ['Add a task: tomato seeds for the roof', 'New task “tomato seeds for the roof”'],
  ['Add task order lamps', 'New task “order lamps”'],
  ['Add task Android release', 'New task “Android release”'],
  ['Add the task “Order lamps”', 'New task “Order lamps”'],
  ['I’d like you to add a task to order lamps', 'New task “order lamps”'],
  ['Can I add a task to my list: order lamps?', 'New task “order lamps”'],
  ['Make me a task to order lamps', 'New task “order lamps”'],
  ['الرجاء إضافة مهمة: شراء الدهان', 'مهمة جديدة «شراء الدهان»'],
  ['Draft a task from this', 'New task “Follow up: Budget for next quarter”', MEETING],
  ['أنشئي مهمة متابعة لهذا الاجتماع', 'مهمة جديدة «متابعة: Budget', MEETING],
  ['Create a follow-up task for this customer', UNKNOWN('this customer'), SAFFRON],
  ['Add a task: prepare the Friday report', 'New task “prepare the Friday report”'],
  ['Draft a task: Don’t forget the keys', 'New task “Don’t forget the keys”'],
  ['Add a task to call Omar the day after tomorrow', 'New task “call Omar”, due Jan 6, 2027'],
  [
    'Add a task to call Omar tomorrow and one to call Marina on Friday',
    'Which day do you mean by “tomorrow and one to call Marina on Friday”?',
  ],
  ['Add a task to call Omar next Friday', 'Which day do you mean by “next Friday”?'],
  ['Add a task to call Omar, but not today', 'Which day do you mean by “not today”?'],
  ['Add a task to call Omar in two weeks', 'Which day do you mean by “in two weeks”?'],
  ['أضف مهمة: الاتصال بعمر 31 يونيو', 'أي يوم تقصد بـ«31 يونيو»؟'],
  ['Add a task to correct the bill of 5 January 2020', 'New task “correct the bill of 5 January'],
  ['Add a task to call Omar on the 15th', 'Which day do you mean by “on the 15th”?'],
  ['Add a task to call Omar every other Friday', 'Which day do you mean by “every other Friday”?'],
  ['Add a task: Friday’s report', 'New task “Friday’s report”'],
  ['أضيفي مهمة لي: الاتصال بالبنك', 'مهمة جديدة «الاتصال بالبنك»'],
  ['Add a task to call Omar, due after Eid', 'Which day do you mean by “after Eid”?'],
  ['Draft a follow-up task for tomorrow', 'New task “Follow up: Order marble samples”, due Jan 5'],
  ['Draft a follow-up task for this', 'New task “Follow up: Budget for next quarter”', MEETING],
  ['أضيفي مهمة الاتصال بعمر كل يوم اثنين', 'أي يوم تقصد بـ«كل يوم اثنين»؟'],
  [`Add a task for${' '.repeat(8000)}the lobby`, 'New task “the lobby”'],
  ['Add a task for Smith to call Marina', 'New task “Smith to call Marina”'],
  ['Add a task for Youssef to call Marina', 'Which do you mean?\n\n- Yusuf Karim'],
  ['أضيفي مهمة لعمر الاتصال بمارينا', 'أيّهم تقصد؟\n\n- Omar Farouk'],
  ['أضيفي مهمة لأبو بكر الاتصال بمارينا', 'أيّهم تقصد؟\n\n- Abu Bakr Ali'],
  ['Add a task for Yusuf', 'What is the task?'],
  ['Add a task to Yusuf', 'What is the task?'],
  ['Add a task for Yusuf to call Marina', 'New task “call Marina”, for Yusuf Karim'],
  ['Add a task for Sarah: order paint', 'Which do you mean?\n\n- Sarah Mitchell (manager@'],
  ['Add a task for Layla: order paint', 'New task “order paint”'],
  ['أضف مهمة لعبد الرحمن: شراء الدهان', 'مهمة جديدة «شراء الدهان»، مسندة إلى عبد الرحمن خالد'],
  ['أضف مهمة جديدة لعبد الرحمن: شراء الدهان', 'مهمة جديدة «شراء الدهان»، مسندة إلى عبد الرحمن'],
  ['أضف لعبد الرحمن مهمة: شراء الدهان', 'مهمة جديدة «شراء الدهان»، مسندة إلى عبد الرحمن'],
  ['أضف مهمة لي ولعبد الله: شراء الدهان', 'لا أعرف ما تقصده هنا بـ«لي ولعبد الله»'],
  ['أضف لي ولعبد الله مهمة: شراء الدهان', 'لا أعرف ما تقصده هنا بـ«لي ولعبد الله»'],
  ['Add a task for Yusuf and me to order paint', UNKNOWN('Yusuf and me')],
  ['Add a task “Order paint” to the project Marina', UNKNOWN('the project Marina')],
  ['Add a task to order paint, please', 'New task “order paint”'],
  ['Add a task, please', 'New task “Follow up: Order marble samples”'],
  ['اعرضي قائمة مهامي', 'مهامك المفتوحة: **6**'],
  ['أضف مهمة لعبد: شراء الدهان', 'أيّهم تقصد؟\n\n- عبد الرحمن'],
  ['Add a task to order paint and assign it to Yusuf', 'New task “order paint”, for Yusuf Karim'],
  ['Add a task for me to call Yusuf tomorrow', 'New task “call Yusuf”, due Jan 5, 2027'],
  ['Add a task for myself to call Yusuf', 'New task “call Yusuf”'],
  ['Add a task for Yusuf’s birthday cake', 'New task “Yusuf’s birthday cake”'],
  ['Add a task to my meeting', UNKNOWN('my meeting')],
  ['Draft a follow-up task for this', UNKNOWN('Draft'), PROJECT],
  ['أضيفي مهمة لـ Omar: مراجعة العقد', 'مهمة جديدة «مراجعة العقد»، مسندة إلى Omar Farouk'],
  ['أضيفي مهمة لي', 'مهمة جديدة «متابعة: Order marble samples»'],
  ['أنشئي مهمة لكل الفريق', 'لا أعرف ما تقصده هنا بـ«لكل الفريق»'],
  ['Add a task for cleaning the roof', 'New task “cleaning the roof”'],
  ['أضف مهمة ليوسف', 'أيّهم تقصد؟\n\n- Yusuf Karim'],
  ['أضيفي مهمة لشراء الدهان', 'مهمة جديدة «لشراء الدهان»'],
  ['Don’t create a task for the marble', DENIED],
  ['How do I add a new task?', ASKED],
  ['Add Omar to the task Order marble samples', 'I do not know what you mean by “Add Omar'],
  ['أضيفي مهمة الاتصال بمارينا يوم الجمعة', 'مهمة جديدة «الاتصال بمارينا»، تستحق في 08'],
  ['أضيفي مهمة: إرسال العرض، تستحق 15 يناير', 'مهمة جديدة «إرسال العرض»، تستحق في 15'],
  ['أنشئي مهمة جديدة: مراجعة العقد الخميس القادم', 'مهمة جديدة «مراجعة العقد»، تستحق في 07'],
  ['هل يمكنك إضافة مهمة شراء الدهان؟', 'مهمة جديدة «شراء الدهان»'],
  ['لا تضيفي مهمة للرخام', 'لا أفهم النفي'],
  ['كيف أضيف مهمة؟', 'أفهم هذا على أنه سؤال'],

  ['Good morning Ailune! What meetings do I have today?', 'Your meetings on Jan 4'],
  ['Hey, could you show me my tasks, please? Thanks', 'Your open tasks: **6**'],
  ['Hi, how do I add a task', ASKED],
  ['Show me how to add a task', ASKED],
  ['Draft a task and an invoice for Saffron', UNKNOWN('Draft')],
  ['صباح الخير، ما مهامي المتأخرة؟', 'مهامك المتأخرة: **1**'],
  ['شكرًا، وما اجتماعاتي غدا؟', 'اجتماعاتك في 05'],
  ['Open tasks of Will', UNKNOWN('Will')],
  ['ما المهام المتأخرة على الفريق؟', 'المهام المتأخرة لدى الفريق كله: **'],
  ['Are any projects late?', UNKNOWN('late')],
  ['Who is the customer?', UNKNOWN('Who is the customer'), PROJECT],
  ['What am I waiting for?', LOST],
  ['Who is in the office?', 'Nobody is in the office now.'],
  ['منو موجود بالمكتب؟', 'لا أحد في المكتب الآن.'],
  ['مهام علي', 'لا أعرف ما تقصده هنا بـ«علي»'],
  ['Tasks for today', 'Your open tasks due by Jan 4, 2027: **2**'],
  ['Tasks due this week', `${UNKNOWN('this week')} here. I can tell one day`],
  ['Which projects are off track or at risk?', 'Active projects (At risk / Off track): **2**'],
  ['Are my projects on track?', 'Your active projects (On track): **0**'],
  ['What needs my approval?', 'Waiting for your approval:'],
  ['What did I sign?', UNKNOWN('did')],
  ['What did I approve?', UNKNOWN('did')],
  ['ما الفواتير علينا؟', 'لا أعرف.'],
  ['What do I need to sign?', '**Waiting for your signature'],
  ['When is the Marina Bay lobby redesign due?', '**Marina Bay lobby redesign**'],
  [
    'My tasks in Marina Bay lobby redesign',
    'Your open tasks in “Marina Bay lobby redesign”: **3**',
  ],
  ['Can I see Yusuf’s tasks?', 'Open tasks of Yusuf Karim: **'],
  ['ما المهام المستحقة غدا؟', 'مهامك المفتوحة المستحقة حتى 05'],
  ['Who is working on Order marble samples?', '- Assigned to: Yusuf Karim, Layla Haddad'],
  ['Summarize Marina Bay', 'These records match your words:'],
  ['When is this task due?', '**Order marble samples**', TASK],
  ['How is this project doing?', '**Marina Bay lobby redesign**', PROJECT],
  ['Add a task to this project', UNKNOWN('this project'), PROJECT],
  // The headset offers these two.
  ['شنو عندي بالتقويم اليوم؟', 'اجتماعاتك في 04'],
  ['لخّصيلي مهامي المفتوحة', 'مهامك المفتوحة: **6**'],

  ['Why is the sky blue?', LOST],
  ['Which agreements wait for my signature?', '**Waiting for your signature'],
  ['كم تذكرة مفتوحة؟', 'التذاكر المفتوحة: '],
];

test('each sentence is answered as it was meant, or not at all', async () => {
  // A Monday.
  vi.setSystemTime('2027-01-04T08:00Z');
  const service = await startTestService();
  vi.useRealTimers();
  const names = [
    ['restricted', 'Sarah Becker'],
    ['finance', 'عبد الرحمن خالد'],
    ['newcomer', 'عبد الله ناصر'],
    ['hr', 'Abu Bakr Ali'],
  ] as const;
  for (const [key, name] of names)
    accountsIn(service).update(samplePerson(key).accountId, { name });
  const owner = onBehalfOf(service, samplePerson('owner').accountId);
  if (!owner) throw new Error('The sample company has no owner.');
  for (const { id: _, ...customer } of customers.all(service).slice(-1))
    customers.create(owner, { ...customer, name: 'ICE' });

  for (const [sentence, answer, page] of SENTENCES) {
    const heard = heardBy(owner, sentence, page).replace(/[\u2066-\u2069\u200f]/g, '');
    expect.soft(heard, sentence).toContain(answer);
  }

  const { id: _, ...marble } = tasksOf(owner).get(sampleId('task marble'));
  tasks.create(owner, marble);
  const finish = 'Mark Order marble samples as done';
  expect(heardBy(owner, finish)).toContain('Several have the same name. Open the one');
  expect(heardBy(owner, finish, TASK)).toBe('Mark “Order marble samples” as done');
});

/** What the ask buttons prepare, in both languages. */
const PROMPTS: [kind: string, idIn: (service: TestService) => string | undefined, ...string[]][] = [
  [
    'customer',
    (service) => customers.all(service)[0]?.id,
    'Summarize this customer: recent activity, open tickets and deals.',
    'لخّصي ملف العميل: آخر النشاطات والتذاكر المفتوحة والصفقات.',
  ],
  [
    'ticket',
    (service) => ticketsOf(service).all()[0]?.id,
    'Summarize this ticket and suggest a reply.',
    'لخّصي هذه التذكرة واقترحي ردًا.',
    'Summarize this conversation',
    'لخّصي هذه المحادثة',
    'What does the customer need?',
    'ماذا يحتاج العميل؟',
    'Suggest a reply',
    'اقترحي رداً',
  ],
  [
    'project',
    () => sampleId('project marina'),
    'Summarize this project and list blockers and overdue tasks.',
    'لخّصي هذا المشروع واذكري العوائق والمهام المتأخرة.',
  ],
  [
    'task',
    () => sampleId('task marble'),
    'Summarize this task and what is needed to finish it.',
    'لخّصي هذه المهمة وما يلزم لإنهائها.',
  ],
  ['file', (service) => files.all(service)[0]?.id, 'Summarize this document.', 'لخّصي هذا المستند.'],
  [
    'meeting',
    () => sampleId('meeting budget'),
    'Summarize this meeting: decisions, action items and open questions.',
    'لخّصي هذا الاجتماع: القرارات والمهام والأسئلة المفتوحة.',
  ],
  [
    'sign_envelope',
    (service) => envelopesOf(service).all()[0]?.id,
    'Explain the status of this agreement and who still needs to sign.',
    'اشرحي حالة هذه الاتفاقية ومن بقي عليه التوقيع.',
  ],
];

test('each prepared question is answered from its record', async () => {
  const service = await startTestService();
  const owner = onBehalfOf(service, samplePerson('owner').accountId);
  if (!owner) throw new Error('The sample company has no owner.');
  for (const [entityType, idIn, ...prompts] of PROMPTS) {
    const entityId = idIn(service);
    for (const prompt of prompts)
      expect.soft(replyTo(owner, prompt, { entityType, entityId }), prompt).toMatchObject({
        citations: expect.arrayContaining([expect.objectContaining({ id: entityId })]),
      });
  }
});
