import type { HealthCode } from '#mail/editor/health/health-rules.ts';

/** One for each finding, named by its code. */
export const HEALTH_WORDS = {
  bHealthOk: ['Nothing to fix. The email is ready.', 'لا شيء يحتاج إلى إصلاح. الرسالة جاهزة.'],
  bHealthShow: ['Show', 'عرض'],
  bHealth_image_missing: ['An image block has no image', 'كتلة صورة بلا صورة'],
  bHealth_image_not_uploaded: [
    'A picture points to a file on a computer, not the web. It shows broken for everyone: replace it from the library',
    'تشير صورة إلى ملف على جهاز لا على الويب، فتظهر معطوبة للجميع. استبدلها من المكتبة',
  ],
  bHealth_image_no_alt: [
    'Image without alt text (shown when images are off)',
    'صورة بلا نص بديل (يظهر عند إيقاف الصور)',
  ],
  bHealth_button_no_text: ['A button has no text', 'زر بلا نص'],
  bHealth_button_no_link: ['A button has no link', 'زر بلا رابط'],
  bHealth_link_placeholder: [
    'A link still points to an example address',
    'لا يزال رابط يشير إلى عنوان تجريبي',
  ],
  bHealth_link_invalid: ['A link has no valid address', 'رابط بلا عنوان صالح'],
  bHealth_text_empty: ['An empty text block', 'كتلة نص فارغة'],
  bHealth_text_placeholder: [
    'A text block still has its example text',
    'لا تزال كتلة نص تحمل نصها التجريبي',
  ],
  bHealth_variable_no_fallback: [
    'A name variable has no fallback (e.g. default:"there")',
    'متغيّر اسم بلا قيمة بديلة (مثل default:"there")',
  ],
  bHealth_too_wide: [
    'The email is wider than 640 px; phones will shrink it',
    'الرسالة أعرض من 640 بكسل، وستصغّرها الجوالات',
  ],
  bHealth_no_text: [
    'Mostly images, little text: risk of spam and an empty look with images off',
    'صور كثيرة ونص قليل: قد تُعدّ الرسالة مزعجة وتبدو فارغة عند إيقاف الصور',
  ],
} as const satisfies Record<`bHealth_${HealthCode}`, unknown> & Record<string, unknown>;
