/**
 * Holds the English and Arabic wording, in that order, for starting, scheduling, checking and
 * testing a campaign. The send bar picks sendNow, schedule or startSmart by timing and puts the
 * translated label into {button}, so a sentence about the button follows any change to its label.
 * Placeholders must match in both languages. The limit of 5 test addresses is written out in
 * testLead and testTooMany, so a new limit means editing both. The failed-checks sentence also
 * stands twice, once for the card and once under an err_ key; the failure count sits in brackets,
 * so one wording fits any number.
 */
export const SENDING_WORDS = {
  sendTest: ['Send test', 'إرسال تجريبي'],
  sendNow: ['Send now', 'إرسال الآن'],
  schedule: ['Schedule', 'جدولة'],
  startSmart: ['Start Smart Send', 'بدء الإرسال الذكي'],
  missingBefore: ['Missing before sending: {items}', 'ينقص قبل الإرسال: {items}'],
  fixChecks: [
    'Fix the failing checks below before sending ({count})',
    'عالج الفحوص التي لم تنجح أدناه قبل الإرسال ({count})',
  ],
  readyToSend: ['Ready to send', 'جاهزة للإرسال'],
  notScheduledYet: [
    'Not scheduled yet. “{button}” plans it for {when} ({zone}).',
    'لم تُجدول بعد. «{button}» يحدّد موعدها في {when} ({zone}).',
  ],
  leaveUnscheduled: ['Leave without scheduling?', 'هل تريد الخروج دون جدولة؟'],
  leaveAnyway: ['Leave without scheduling', 'الخروج دون جدولة'],
  notScheduled: ['not scheduled yet', 'لم تُجدول بعد'],
  timeHasPassed: [
    '{when} ({zone}) has passed. Choose a later time.',
    'مضى موعد {when} ({zone}). اختر موعدًا لاحقًا.',
  ],
  willSendOn: ['Will send on {when} ({zone})', 'ستُرسل في {when} ({zone})'],
  chooseValidTime: ['Choose a valid date and time.', 'اختر تاريخًا ووقتًا صالحين.'],
  smartOpensOn: [
    'The smart window opens on {when} ({zone}); each recipient is timed from there.',
    'تُفتح النافذة الذكية في {when} ({zone})، ومنها يُحدد وقت كل مستلم.',
  ],
  smartOpensNow: [
    'The smart window opens as soon as you confirm.',
    'تُفتح النافذة الذكية فور تأكيدك.',
  ],
  needsApprove: [
    'Sending and scheduling need the marketing.approve permission.',
    'يتطلب الإرسال والجدولة صلاحية الاعتماد في التسويق.',
  ],
  scheduledFor: ['Scheduled for {when} ({zone}).', 'مجدولة في {when} ({zone}).'],
  removeSchedule: ['Remove schedule', 'إزالة الجدولة'],
  sendNowConfirm: [
    'Send "{name}" now to every eligible recipient?',
    'هل تريد إرسال «{name}» الآن إلى كل مستلم مؤهل؟',
  ],
  smartConfirm: [
    'Start "{name}" with Smart Send Time? Each recipient is timed within the window.',
    'هل تريد بدء «{name}» بوقت الإرسال الذكي؟ يُحدد وقت كل مستلم ضمن النافذة.',
  ],

  err_VERSION_CONFLICT: [
    'The campaign has changed in the meantime, so this was not done. Look it over, then try again.',
    'تغيّرت الحملة في الأثناء، ولذلك لم يُنفَّذ الطلب. تلزم مراجعتها ثم إعادة المحاولة.',
  ],
  err_PRE_SEND_CHECKS_FAILED: [
    'Some checks failed. Fix them before sending.',
    'بعض الفحوص لم تنجح. عالجها قبل الإرسال.',
  ],
  err_SCHEDULE_IN_PAST: [
    'This time has passed already. Choose a later one.',
    'لقد مضى هذا الوقت. اختر وقتًا لاحقًا.',
  ],
  err_CAMPAIGN_INCOMPLETE: [
    'A test needs a verified sender and a design.',
    'تحتاج الرسالة التجريبية إلى مرسل موثّق وتصميم.',
  ],

  preSendChecks: ['Pre-send checks', 'فحوص ما قبل الإرسال'],
  runChecksAgain: ['Run checks again', 'إعادة الفحص'],
  checksReady: ['Everything is ready to send.', 'كل شيء جاهز للإرسال.'],
  checksFailed: [
    'Some checks failed. Fix them before sending.',
    'بعض الفحوص لم تنجح. عالجها قبل الإرسال.',
  ],

  testTitle: ['Send a test email', 'إرسال رسالة تجريبية'],
  testLead: [
    'Up to 5 addresses. Test emails are not counted.',
    'حتى 5 عناوين. لا تُحتسب الرسائل التجريبية.',
  ],
  testInvalid: [
    'Check the addresses: each line must be one valid email.',
    'راجع العناوين: يجب أن يكون كل سطر بريدًا صالحًا واحدًا.',
  ],
  testTooMany: [
    'A test can go to at most 5 addresses.',
    'يمكن إرسال التجربة إلى 5 عناوين على الأكثر.',
  ],
  testResults: ['Test results', 'نتائج التجربة'],
  sendingNow: ['Sending…', 'جارٍ الإرسال…'],
} as const;
