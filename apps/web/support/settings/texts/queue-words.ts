/**
 * Words the pages for inboxes and queues, as pairs of English and then Arabic. Routing modes come
 * as a label and a key ending in Hint, and the hints state the behaviour that routing must match.
 * Archiving a queue has two texts: archiveQueueLead explains the result, and archiveQueueBlocked
 * replaces it while tickets are open, so name "Billing" and n 3 read “Billing” still has open
 * tickets (3). Both languages need the same placeholders. Pairs match in meaning, not word for
 * word: the Arabic for roleAgent and roleManager names the task instead of the person.
 */
export const QUEUE_WORDS = {
  pInboxes: ['Inboxes', 'صناديق الوارد'],
  inboxesLead: [
    'Inboxes group conversations, for example by brand or by market.',
    'تجمع صناديق الوارد المحادثات، بحسب العلامة التجارية أو السوق مثلاً.',
  ],
  newInbox: ['New inbox', 'صندوق جديد'],
  editInbox: ['Edit inbox', 'تعديل الصندوق'],
  noInboxes: ['No inboxes yet', 'لا توجد صناديق وارد بعد'],
  defaultQueue: ['Default queue', 'الطابور الافتراضي'],
  openConversations: ['Open conversations', 'المحادثات المفتوحة'],
  isDefaultInbox: ['Default inbox', 'الصندوق الافتراضي'],
  isDefaultInboxHint: [
    'Receives the conversations of every channel that has no inbox of its own.',
    'يستقبل محادثات كل قناة ليس لها صندوق خاص.',
  ],
  archiveInbox: ['Archive this inbox?', 'أرشفة هذا الصندوق؟'],
  archiveInboxLead: [
    '“{name}” will receive no new conversations; they go to the default inbox. Its conversations are kept.',
    'لن يستقبل «{name}» محادثات جديدة، وستذهب إلى الصندوق الافتراضي. تبقى محادثاته محفوظة.',
  ],

  pQueues: ['Queues', 'الطوابير'],
  queuesLead: [
    'Queues decide who works a conversation, and under which targets.',
    'تحدد الطوابير من يتولى المحادثة ووفق أي أهداف زمنية.',
  ],
  newQueue: ['New queue', 'طابور جديد'],
  editQueue: ['Edit queue', 'تعديل الطابور'],
  noQueues: ['No queues yet', 'لا توجد طوابير بعد'],
  defaultSla: ['Default SLA', 'اتفاقية الخدمة الافتراضية'],
  queueHoursHint: [
    'Outside these hours, Readiness does not warn that nobody is online. Conversations are still assigned. Deadlines follow the hours of the SLA, and a website chat its own.',
    'خارجها لا تنبّه الجاهزية إلى غياب الوكلاء، ويستمر إسناد المحادثات. تتبع المواعيد النهائية ساعات اتفاقية الخدمة، وتتبع محادثة الموقع ساعاتها الخاصة.',
  ],
  openTickets: ['Open tickets', 'التذاكر المفتوحة'],
  routingMode: ['Routing', 'طريقة التوزيع'],
  modeManual: ['Manual', 'يدوي'],
  modeManualHint: ['Agents take conversations themselves.', 'يأخذ الوكلاء المحادثات بأنفسهم.'],
  modeRoundRobin: ['In turn', 'بالتناوب'],
  modeRoundRobinHint: [
    'Each new conversation goes to the next agent who is online.',
    'تذهب كل محادثة جديدة إلى الوكيل المتاح التالي.',
  ],
  modeLeastBusy: ['Least busy', 'الأقل انشغالاً'],
  modeLeastBusyHint: [
    'Each new conversation goes to the online agent who has the fewest.',
    'تذهب كل محادثة جديدة إلى الوكيل المتاح الذي لديه أقل عدد من المحادثات.',
  ],
  queueManualWarn: [
    'Nothing in this queue is assigned automatically. Customers wait until somebody takes their conversation.',
    'لا يُسند شيء تلقائياً في هذا الطابور. ينتظر العملاء حتى يأخذ أحدٌ محادثتهم.',
  ],
  capacityPerAgent: ['Capacity per agent', 'سعة كل وكيل'],
  capacityHint: [
    'An agent with this many open conversations is given no more.',
    'لا تُسند محادثات أخرى إلى وكيل بلغت محادثاته المفتوحة هذا العدد.',
  ],
  routingPriority: ['Routing priority', 'أولوية التوزيع'],
  routingPriorityHint: [
    'Queues with a lower number are served first.',
    'تُخدم الطوابير ذات الرقم الأصغر أولاً.',
  ],
  isDefaultQueue: ['Default queue', 'الطابور الافتراضي'],
  isDefaultQueueHint: [
    'Receives what no rule, widget or inbox sends elsewhere.',
    'يستقبل ما لا توجّهه قاعدة أو ودجة أو صندوق إلى غيره.',
  ],
  humanMembers: ['People', 'الأشخاص'],
  queueRole: ['Role in the queue', 'الدور في الطابور'],
  roleAgent: ['Agent', 'تولّي المحادثات'],
  roleManager: ['Manager', 'إدارة الطابور'],
  queueNoRecipientShort: ['Nobody assigned', 'بلا مستلم'],
  queueNoRecipient: [
    'Nobody receives this queue’s conversations. Add a person or an AI Employee.',
    'لا أحد يستلم محادثات هذا الطابور. أضف شخصاً أو موظف ذكاء اصطناعي.',
  ],
  queueAi: ['AI Employees', 'موظفو الذكاء الاصطناعي'],
  queueAiNone: [
    'No AI Employee works in this queue.',
    'لا يعمل أي موظف ذكاء اصطناعي في هذا الطابور.',
  ],
  queueAiNew: [
    'Once the queue is saved, AI Employees can be added to it.',
    'بعد حفظ الطابور يمكن إضافة موظفي الذكاء الاصطناعي إليه.',
  ],
  queueAiNote: [
    'AI Employees are given their queues in their own settings.',
    'تُحدَّد طوابير موظفي الذكاء الاصطناعي من إعداداتهم.',
  ],
  queueAiOpen: ['Open AI Employees', 'فتح موظفي الذكاء الاصطناعي'],
  archiveQueue: ['Archive this queue?', 'أرشفة هذا الطابور؟'],
  archiveQueueLead: [
    '“{name}” will receive no new conversations. Its tickets are kept.',
    'لن يستقبل «{name}» محادثات جديدة. تبقى تذاكره محفوظة.',
  ],
  archiveQueueBlocked: [
    '“{name}” still has open tickets ({n}). Move or resolve them first.',
    'ما زالت في «{name}» تذاكر مفتوحة ({n}). انقلها أو حُلّها أولاً.',
  ],
} as const;
