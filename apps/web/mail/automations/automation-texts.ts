/*
 * Holds the English and Arabic words of the automation pages and joins them with the shared mail
 * words and three further lists in one table. Components read the table through a hook, and
 * failures are put into words by a describer made from the same table. A text added to any of the
 * joined lists is therefore open to both.
 */
import { errorDescriber } from '#core/texts/error-describer.ts';
import { UNDELIVERED_WORDS } from '#mail/kit/undelivered.ts';
import { MAIL_WORDS, useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';
import { FLOW_WORDS } from './flow-words.ts';
import { RUN_WORDS } from './run-words.ts';

/**
 * English stands first and Arabic second in each pair, and a place such as {name} must be spelled
 * alike in both. Keys that begin with "err_" carry the texts for failures and end in a code in
 * capitals, so their spelling matters to the lookup. The sentence about those left out during a
 * pause stands in both pauseToEdit and leftOutNow; a change to it concerns both.
 */
const AUTOMATION_WORDS = {
  noAutomationsTitle: ['No automations yet', 'لا أتمتة بعد'],
  noAutomationsLead: [
    'Create one to welcome new subscribers or follow up after a form is submitted.',
    'أنشئ واحدة للترحيب بالمشتركين الجدد أو للمتابعة بعد إرسال نموذج.',
  ],
  newAutomation: ['New automation', 'أتمتة جديدة'],
  description: ['Description', 'الوصف'],
  details: ['Details', 'التفاصيل'],
  activate: ['Activate', 'تفعيل'],
  discard: ['Discard changes', 'تجاهل التغييرات'],
  pause: ['Pause', 'إيقاف مؤقت'],
  addStepFirst: [
    'Add at least one step before activating.',
    'أضف خطوة واحدة على الأقل قبل التفعيل.',
  ],
  completeFirst: [
    'To save, enter a name and complete the trigger and each step.',
    'للحفظ، أدخل اسمًا وأكمل المشغّل وكل خطوة.',
  ],
  saveFirst: ['Save your changes before activating.', 'احفظ تغييراتك قبل التفعيل.'],
  pauseToEdit: [
    'Pause the automation to change its trigger or steps. Whoever would start during the pause is left out.',
    'أوقف الأتمتة مؤقتًا لتغيير المشغّل أو الخطوات. من كان سيبدأ أثناء الإيقاف لا تشمله.',
  ],
  editedSince: [
    'Edited since the automation was switched on. Readers get the earlier design until "Send the new design" is pressed there:',
    'عُدّل ما يلي بعد تفعيل الأتمتة، ويصل إلى القراء التصميم السابق حتى يُضغط فيه على «إرسال التصميم الجديد»:',
  ],
  leftOutNow: [
    'Whoever would start during the pause is left out.',
    'من كان سيبدأ أثناء الإيقاف لا تشمله الأتمتة.',
  ],
  archiveAutomationConfirm: [
    'Archive the automation "{name}"? Active runs stop.',
    'هل تريد أرشفة الأتمتة «{name}»؟ ستتوقف الرحلات الجارية.',
  ],
  frequencyTitle: ['Frequency limit', 'حد التكرار'],
  frequencyLead: [
    'At most this many automation emails per contact. Emails over the limit wait, they are never dropped.',
    'الحد الأقصى لرسائل الأتمتة لكل جهة اتصال. ما يتجاوز الحد ينتظر ولا يُلغى أبدًا.',
  ],
  frequencyCompanyDefault: ['Empty = the usual limit.', 'فارغ = الحد المعتاد.'],
  maxPerDay: ['Per day', 'في اليوم'],
  maxPerWeek: ['Per week', 'في الأسبوع'],
  err_AUTOMATION_NEVER_BEGINS: [
    'What the trigger names does not exist or holds no dates, so nobody would ever start. Correct it there.',
    'ما يذكره المشغّل غير موجود أو لا يحمل تواريخ، فلن يبدأ أحد أبدًا. يلزم تصحيحه فيه.',
  ],
  err_AUTOMATION_INCOMPLETE: [
    'A step uses a template or a list that no longer exists. Choose another one there.',
    'تستخدم إحدى الخطوات قالبًا أو قائمة لم تعد موجودة. يلزم اختيار بديل فيها.',
  ],
  err_AUTOMATION_UNKNOWN_VARIABLE: [
    'The template of a step has a variable that nothing fills. Correct it there.',
    'في قالب إحدى الخطوات متغيّر لا قيمة له. يلزم تصحيحه في القالب.',
  ],
  err_INVALID_STATE: [
    'Its status has changed meanwhile. If it is active now, pause it to save changes.',
    'تغيّرت الحالة في هذه الأثناء. إن كانت الأتمتة نشطة الآن، فأوقفها مؤقتًا لحفظ التغييرات.',
  ],
} as const;

/**
 * Words that the pages use but the list above lacks, such as navAutomations, have to come from one
 * of the other lists joined here.
 */
export const AUTOMATION_TEXTS = defineTexts(
  gatherWords(MAIL_WORDS)
    .and(AUTOMATION_WORDS)
    .and(FLOW_WORDS)
    .and(RUN_WORDS)
    .and(UNDELIVERED_WORDS).words,
);

/**
 * Gives the language along with t; the list page passes it on when it formats the run counts.
 */
export const useAutomationText = () => useMailText(AUTOMATION_TEXTS);
/**
 * Made once for the module and not a hook, so it can be handed over as a plain function.
 */
export const describeAutomationError = errorDescriber(AUTOMATION_TEXTS);
