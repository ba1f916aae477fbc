/**
 * Holds the English and Arabic wording, in that order, for campaign type, timing, A/B testing and
 * tracking. Many keys end in the option they describe, as in timing_now or metric_click, so
 * renaming an option means renaming its key. The numbered smart rules form a chain: own best hour,
 * then company history, then the default window, with the maximum wait limiting them all; their
 * order carries meaning. The hint about an empty date matches sendInstant, which gives null for
 * smart timing without one. Number limits arrive through {min} and {max}, but the 5 days for
 * conversions are written out in both languages.
 */
export const SETTINGS_WORDS = {
  kind_regular: ['Regular campaign', 'حملة عادية'],
  kind_ab_test: ['A/B test', 'اختبار A/B'],
  kindLabel: ['Type', 'النوع'],
  backToRegular: ['Back to a regular campaign', 'العودة إلى حملة عادية'],

  whenToSend: ['When to send', 'وقت الإرسال'],
  timing_now: ['Send now', 'الإرسال الآن'],
  timing_scheduled: ['Schedule', 'جدولة'],
  timingLead_now: ['Starts as soon as you confirm.', 'يبدأ فور تأكيدك.'],
  timingLead_scheduled: [
    'Everyone receives it at one chosen moment.',
    'يتلقاها الجميع في لحظة واحدة تختارها.',
  ],
  timingLead_smart: [
    'Each recipient receives it at their best hour within the window.',
    'يتلقاها كل مستلم في أفضل ساعة له ضمن النافذة.',
  ],
  openWindowFrom: ['Open the window from', 'افتح النافذة ابتداءً من'],
  openWindowHint: [
    'Leave the date empty to open the smart window as soon as you confirm.',
    'اترك التاريخ فارغًا لفتح النافذة الذكية فور تأكيدك.',
  ],
  date: ['Date', 'التاريخ'],
  time: ['Time', 'الوقت'],
  timezone: ['Time zone', 'المنطقة الزمنية'],
  timeOvertaken: [
    'The campaign has been scheduled anew in the meantime. This is its time now.',
    'أُعيدت جدولة الحملة في الأثناء، وهذا موعدها الآن.',
  ],
  inUtc: ['UTC: {utc}', 'UTC: {utc}'],

  smartRules: ['The rules, in order', 'القواعد بالترتيب'],
  smartRule1: [
    'A contact with enough real opens and clicks (confidence ≥ the minimum) receives the email at their own best hour, in their time zone.',
    'من لديه ما يكفي من الفتح والنقر الحقيقي (ثقة لا تقل عن الحد الأدنى) يتلقى الرسالة في أفضل ساعة له وبمنطقته الزمنية.',
  ],
  smartRule2: [
    'Otherwise, the company’s own campaign history picks the hour, when it is confident enough.',
    'وإلا فيختار سجل حملات الشركة الساعة، إن كانت الثقة به كافية.',
  ],
  smartRule3: [
    'Otherwise, the default window applies (local time of the contact; the campaign zone when the contact has none).',
    'وإلا فتُستخدم النافذة الافتراضية (بالتوقيت المحلي لجهة الاتصال، أو بمنطقة الحملة إن لم تكن لها منطقة).',
  ],
  smartRule4: [
    'No recipient waits longer than the horizon; the earliest allowed hour is used instead.',
    'لا ينتظر أي مستلم أطول من الحد الأقصى، بل تُستخدم أقرب ساعة مسموحة.',
  ],
  startHour: ['Window start (hour)', 'بداية النافذة (ساعة)'],
  endHour: ['Window end (hour)', 'نهاية النافذة (ساعة)'],
  horizonHours: ['Maximum wait (hours)', 'أقصى انتظار (ساعات)'],
  minConfidence: ['Minimum confidence (0–1)', 'أقل ثقة (0–1)'],
  weekdays: ['Days of the week', 'أيام الأسبوع'],

  abNote: [
    'A sample of the audience receives variant A or B; after the test period the winner goes to everyone else.',
    'تتلقى عينة من الجمهور النسخة A أو B، وبعد فترة الاختبار تُرسل النسخة الفائزة إلى الباقين.',
  ],
  whatToTest: ['What to test', 'ما الذي تختبره'],
  variable_subject: ['Subject line', 'سطر الموضوع'],
  variable_sender: ['Sender', 'المرسل'],
  variable_content: ['Design', 'التصميم'],
  subjectB: ['Subject for variant B', 'موضوع النسخة B'],
  senderB: ['Sender for variant B', 'مرسل النسخة B'],
  templateB: ['Template for variant B', 'قالب النسخة B'],
  samplePercent: ['Test sample (% of audience)', 'عينة الاختبار (% من الجمهور)'],
  testDurationHours: ['Test duration (hours)', 'مدة الاختبار (ساعات)'],
  minSample: ['Minimum sample per variant', 'أقل عينة لكل نسخة'],
  numberRange: ['Enter a number from {min} to {max}.', 'أدخل رقمًا من {min} إلى {max}.'],
  winnerBy: ['Winner decided by', 'تُحدَّد الفائزة حسب'],
  metric_click: ['Clicks', 'النقرات'],
  metric_conversion: ['Verified conversions', 'التحويلات المؤكدة'],
  metric_open: ['Opens', 'مرات الفتح'],
  opensWarning: [
    'Opens are inflated by Apple Mail Privacy Protection and scanners, so a winner by opens may be noise. Clicks or conversions are safer.',
    'تتضخم مرات الفتح بسبب حماية الخصوصية في Apple Mail وبرامج الفحص، فقد تكون النسخة الفائزة بها مصادفة. النقرات أو التحويلات أوثق.',
  ],
  conversionNote: [
    'Uses conversions attributed to each variant (last verified human click within 5 days). Only meaningful when conversion data arrives during the test window.',
    'تُستخدم التحويلات المنسوبة إلى كل نسخة (آخر نقرة بشرية مؤكدة خلال 5 أيام). لا معنى لها إلا إذا وصلت بيانات التحويل خلال فترة الاختبار.',
  ],
  abFallback: [
    'If a variant has fewer accepted sends than the minimum, or the two tie, variant A goes to the rest and the report says why.',
    'إذا قُبل من إحدى النسختين أقل من الحد الأدنى أو تعادلتا، تُرسل النسخة A إلى الباقين ويذكر التقرير السبب.',
  ],

  trackingLegend: ['Tracking for this campaign', 'التتبع في هذه الحملة'],
  trackOpens: ['Track opens (estimate)', 'تتبع الفتح (تقديري)'],
  trackClicks: ['Track clicks', 'تتبع النقرات'],
  companyDefault: ['Company default', 'إعداد الشركة'],
  companyDefaultNote: [
    'Company default — opens: {opens}, clicks: {clicks}.',
    'إعداد الشركة — الفتح: {opens}، النقرات: {clicks}.',
  ],
  useCompanyDefault: ['Use the company default', 'استخدام إعداد الشركة'],
} as const;
