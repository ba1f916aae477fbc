/*
 * Holds the wording that the form controls share, in English and Arabic, and hands it to
 * components through a hook. A component calls `useFormText` while it draws and asks the result
 * for a text by its key, as `FormProblem` does with `t('conflict')`. The table is built once, when
 * the module loads.
 */
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

/**
 * Each entry gives the English first and the Arabic second, so the order within a pair matters. A
 * placeholder such as `{count}` or `{n}` has to stand under the same name in both. Several of the
 * browser tests find controls by the English words, such as "Save and delete", and fail when those
 * change.
 */
export const FORM_TEXTS = defineTexts({
  cancel: ['Cancel', 'إلغاء'],
  close: ['Close', 'إغلاق'],
  confirm: ['Confirm', 'تأكيد'],
  reason: ['Reason', 'السبب'],
  atLeast: ['At least {count} characters.', 'الحد الأدنى لعدد الأحرف: {count}.'],
  noNumber: ['Enter a number, such as 12.5.', 'أدخل رقمًا، مثل 12.5.'],
  noWholeNumber: ['Enter a whole number, such as 12.', 'أدخل رقمًا صحيحًا، مثل 12.'],
  noAmount: [
    'Enter a positive amount with at most {n} decimals.',
    'أدخل مبلغًا موجبًا لا تزيد خاناته العشرية على {n}.',
  ],
  filter: ['Filter', 'تصفية'],
  noMatch: ['Nothing matches.', 'لا توجد نتائج مطابقة.'],
  nothingToChoose: ['There is nothing to choose from yet.', 'لا توجد خيارات بعد.'],
  choose: ['Choose…', 'اختر…'],
  choices: ['Choices', 'الخيارات'],
  moreToFind: [
    'There are more. Type part of a name to find them.',
    'هناك المزيد. اكتب جزءًا من الاسم للعثور عليها.',
  ],
  unavailable: ['Not available', 'غير متاح'],
  chooseMember: ['Choose a member', 'اختر عضوًا'],
  formerMember: ['Former member', 'عضوية سابقة'],
  membersHidden: [
    'You may not see the list of members.',
    'ليست لديك صلاحية الاطلاع على قائمة الأعضاء.',
  ],
  loading: ['Loading…', 'جارٍ التحميل…'],
  conflict: [
    'The same thing was changed elsewhere in the meantime. Reload to see it. Your changes are kept.',
    'تغيّر الشيء نفسه في مكان آخر في الأثناء. يظهر التغيير بعد إعادة التحميل، وتبقى تعديلاتك محفوظة.',
  ],
  showsTheirs: [
    'This was saved elsewhere in the meantime. Your own changes are set aside.',
    'هذا ما حُفظ في مكان آخر في الأثناء. تعديلاتك محفوظة جانبًا.',
  ],
  putBack: ['Use my changes', 'استخدام تعديلاتي'],
  keepTheirs: ['Keep this', 'الإبقاء على هذا'],
  reload: ['Reload', 'إعادة التحميل'],
  keepShorter: ['Keep it for a shorter time?', 'هل تريد تقصير مدة الاحتفاظ؟'],
  keepShorterLead: ['What is older is deleted for good.', 'سيُحذف كل ما هو أقدم نهائيًا.'],
  keepShorterCount: [
    'What is older is deleted for good: {count}',
    'سيُحذف كل ما هو أقدم نهائيًا، وعدده: {count}',
  ],
  keepShorterYes: ['Save and delete', 'حفظ وحذف'],
});

/**
 * As a hook it has to be called before any early return, as `AsideNote` does before it looks at
 * `aside`.
 */
export function useFormText() {
  return useTexts(FORM_TEXTS);
}
