/*
 * Holds the English and Arabic words of the template pages and offers them through one hook. Each
 * entry is a pair with English first. The two tables here are joined with the general mail words
 * into one set, and the hook adds a lookup for gallery categories, whose keys are put together
 * while the page runs.
 */
import type { GalleryTemplate } from '#contracts/mail/design/templates.ts';
import { MAIL_WORDS, useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';

/**
 * Some keys are a prefix followed by a value, such as kind_marketing for the kind 'marketing', so
 * renaming a value means renaming its key as well. {name} in the archive question marks a place
 * for a value and has to appear in both languages. {{ order_number }} in the transactional hint is
 * part of the sentence itself, as an example of a template variable. `as const` keeps each entry
 * typed as a pair; without it the compiler would see plain string arrays of unknown length.
 */
const TEMPLATE_WORDS = {
  newTemplate: ['New template', 'قالب جديد'],
  searchTemplates: ['Search templates', 'ابحث في القوالب'],
  kind: ['Kind', 'النوع'],
  allKinds: ['All kinds', 'كل الأنواع'],
  kind_marketing: ['Marketing', 'تسويقي'],
  kind_transactional: ['Transactional', 'معاملات'],
  category: ['Category', 'الفئة'],
  allCategories: ['All categories', 'كل الفئات'],
  category_newsletter: ['Newsletter', 'نشرة بريدية'],
  category_announcement: ['Announcement', 'إعلان'],
  category_product: ['Product', 'منتج'],
  category_sale: ['Sale', 'تخفيضات'],
  category_welcome: ['Welcome', 'ترحيب'],
  category_event: ['Event', 'فعالية'],
  category_follow_up: ['Follow-up', 'متابعة'],
  category_transactional: ['Transactional', 'معاملات'],
  category_blank: ['Blank', 'فارغ'],
  bModeBuilder: ['Builder', 'المحرّر'],
  bModeCode: ['Code', 'الشيفرة'],
  bMode: ['Editing mode', 'وضع التحرير'],
  transactionalTemplatesHint: [
    'Transactional templates use variables such as {{ order_number }}; the API fills them per message.',
    'تستخدم قوالب المعاملات متغيرات مثل {{ order_number }}، وتملؤها واجهة API لكل رسالة.',
  ],
  noTemplatesTitle: ['No templates yet', 'لا توجد قوالب بعد'],
  noTemplatesLead: [
    'Create a template or start from Vel Mail templates.',
    'أنشئ قالبًا أو ابدأ من قوالب Vel Mail.',
  ],
  archiveTemplateConfirm: [
    'Archive the template "{name}"? Campaigns already sent keep their copy.',
    'أرشفة القالب «{name}»؟ تحتفظ الحملات المرسلة بنسختها.',
  ],
  startFrom: ['Start from', 'البدء من'],
  startBlank: ['Blank', 'فارغ'],
  startGallery: ['Gallery template', 'قالب من المعرض'],
  startHtml: ['Paste HTML (code mode)', 'لصق HTML (وضع الشيفرة)'],
  pasteHtml: ['HTML', 'HTML'],
} as const;

/**
 * The galleryCategory_ entries are found by a built key, so a search for the whole key does not
 * lead to the place that reads it. What follows the prefix has to equal the category's value,
 * letter for letter: real_estate, not real-estate. The Arabic count puts the number after a colon,
 * which is why it reads the same for one design as for many.
 */
const GALLERY_WORDS = {
  galleryKindFilter: ['Type', 'النوع'],
  galleryAllKinds: ['Marketing and transactional', 'تسويقي ومعاملات'],
  favouritesOnly: ['Favourites only', 'المفضلة فقط'],
  addFavourite: ['Add to favourites', 'إضافة إلى المفضلة'],
  removeFavourite: ['Remove from favourites', 'إزالة من المفضلة'],
  galleryEmpty: ['The gallery is empty right now.', 'المعرض فارغ الآن.'],
  galleryCount: ['{count} designs', 'عدد التصاميم: {count}'],
  galleryCount_one: ['{count} design', 'عدد التصاميم: {count}'],
  clearFilters: ['Clear filters', 'مسح عوامل التصفية'],
  galleryNoMatch: ['No template matches these filters.', 'لا يوجد قالب يطابق عوامل التصفية.'],
  useTemplate: ['Use this template', 'استخدام هذا القالب'],
  preview: ['Preview', 'معاينة'],
  galleryPreviewTitle: ['Preview: {name}', 'معاينة: {name}'],
  language: ['Language', 'اللغة'],
  english: ['English', 'الإنجليزية'],
  arabic: ['Arabic', 'العربية'],
  emailPreview: ['Email preview', 'معاينة الرسالة'],
  desktop: ['Desktop', 'الحاسوب'],
  mobile: ['Mobile', 'الجوال'],
  serviceNote: [
    'Service message: no marketing unsubscribe link.',
    'رسالة خدمة: بلا رابط إلغاء اشتراك تسويقي.',
  ],
  marketingNote: [
    'Includes the compliance footer and unsubscribe link.',
    'يتضمن التذييل الإلزامي ورابط إلغاء الاشتراك.',
  ],
  renderingPreview: ['Rendering the preview…', 'جارٍ إعداد المعاينة…'],
  galleryUseIn: ['Use in {language}', 'الاستخدام باللغة {language}'],
  galleryCategory_ecommerce: ['E-commerce', 'التجارة الإلكترونية'],
  galleryCategory_saas: ['Technology & SaaS', 'التقنية والبرمجيات'],
  galleryCategory_corporate: ['Corporate', 'الشركات'],
  galleryCategory_real_estate: ['Real estate', 'العقارات'],
  galleryCategory_hospitality: ['Restaurants & hospitality', 'المطاعم والضيافة'],
  galleryCategory_travel: ['Travel', 'السفر'],
  galleryCategory_education: ['Education', 'التعليم'],
  galleryCategory_healthcare: ['Healthcare', 'الرعاية الصحية'],
  galleryCategory_beauty_fashion: ['Beauty & fashion', 'الجمال والأزياء'],
  galleryCategory_events: ['Events', 'الفعاليات'],
  galleryCategory_newsletter: ['Newsletters', 'النشرات البريدية'],
  galleryCategory_product_launch: ['Product launches', 'إطلاق المنتجات'],
  galleryCategory_seasonal: ['Seasonal promotions', 'العروض الموسمية'],
  galleryCategory_welcome: ['Welcome emails', 'رسائل الترحيب'],
  galleryCategory_reengagement: ['Re-engagement', 'إعادة التفاعل'],
  galleryCategory_service: ['Service announcements', 'إعلانات الخدمة'],
  galleryCategory_transactional: ['Transactional', 'معاملات'],
} as const;

/**
 * Built once when the module loads, so each use of the hook hands the same table to `useMailText`.
 */
export const TEMPLATE_TEXTS = defineTexts(
  gatherWords(MAIL_WORDS).and(TEMPLATE_WORDS).and(GALLERY_WORDS).words,
);
/**
 * Passes on what `useMailText` returns and adds `galleryCategory` to it, so a component takes `t`,
 * `language` and the category lookup from one object. That object and the added function are new
 * on each render, which makes them unfit as dependencies of an effect or a memo.
 */
export function useTemplateText() {
  const text = useMailText(TEMPLATE_TEXTS);
  return {
    ...text,
    /** A category that this page does not know reads as it comes. */
    galleryCategory({ category }: Pick<GalleryTemplate, 'category'>): string {
      // In English, 'saas' becomes galleryCategory_saas and reads "Technology & SaaS". For a
      // category such as 'pets' the table has no key, so 'pets' itself is returned. The check
      // comes before `t`, which is thus not asked for a key that the table lacks.
      const key = `galleryCategory_${category}`;
      return TEMPLATE_TEXTS.has(key) ? text.t(key) : category;
    },
  };
}
