/*
 * Holds the texts of the automations section, each a pair of English and Arabic in that order.
 * Some keys are fixed labels; the others are composed while the section renders, from the names
 * that the service sends.
 */
import { defineTexts } from '#rules/texts/text-table.ts';

/**
 * Composed keys are r_ and the recipe's key, the same with _d for its note, run_ and the status,
 * and err_ and the error code. Case counts: the status 'failed' finds run_failed, the code
 * 'FAILED' finds err_FAILED. Renaming one raises no type error; the screen just falls back to the
 * raw value.
 */
export const AUTOMATION_TEXTS = defineTexts({
  title: ['Automations', 'الأتمتة'],
  lead: [
    'Ready-made steps that Velkari takes by itself, in the name of whoever turns them on.',
    'خطوات جاهزة ينفّذها فيلكاري تلقائيًا باسم من يفعّلها.',
  ],
  on: ['On', 'مفعّلة'],
  off: ['Off', 'متوقفة'],
  turnOn: ['Turn on', 'تفعيل'],
  turnOff: ['Turn off', 'إيقاف'],
  needs: ['You lack a permission that it needs.', 'تنقصك صلاحية تحتاج إليها هذه الأتمتة.'],
  actsAs: ['Acts as {name}', 'تعمل باسم {name}'],
  runs: ['Recent runs', 'آخر مرات التشغيل'],
  result: ['Result', 'النتيجة'],
  when: ['When', 'التاريخ'],
  noRuns: ['Nothing has run yet.', 'لم يُشغَّل شيء بعد.'],

  r_welcome_customer: ['Welcome new customers', 'الترحيب بالعملاء الجدد'],
  r_welcome_customer_d: [
    'When a customer is added, create a task for a welcome call.',
    'عند إضافة عميل، تُنشأ مهمة لمكالمة ترحيب.',
  ],
  r_deal_handover: ['Hand over won deals', 'تسليم الصفقات المكسوبة'],
  r_deal_handover_d: [
    'When a deal is won, create a task to hand it over to delivery.',
    'عند كسب صفقة، تُنشأ مهمة لتسليمها إلى فريق التنفيذ.',
  ],
  r_project_kickoff: ['Kick off new projects', 'إطلاق المشاريع الجديدة'],
  r_project_kickoff_d: [
    'When a project is created, add a task to plan its kick-off.',
    'عند إنشاء مشروع، تُضاف مهمة لتخطيط اجتماع انطلاقه.',
  ],

  run_completed: ['Done', 'تم'],
  run_failed: ['Failed', 'فشل'],
  run_pending: ['Waiting', 'بالانتظار'],
  run_running: ['Running', 'قيد التشغيل'],
  err_FAILED: ['It could not be carried out.', 'تعذّر التنفيذ.'],
  err_PERMISSION_LOST: [
    'Whoever turned it on no longer has the permission.',
    'لم تعد الصلاحية متاحة لمن فعّلها.',
  ],
});
