/*
 * Holds the English and Arabic words for the segment pages and joins them with the shared mail
 * words in one table, which components read through a hook.
 */
import { MAIL_WORDS, useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';

/**
 * English stands first and Arabic second in each pair. Names in braces, such as {count} and {at},
 * mark places for values and must be spelled alike in both languages.
 */
const SEGMENT_WORDS = {
  searchSegments: ['Search segments', 'ابحث في الشرائح'],
  noSegmentsTitle: ['No segments yet', 'لا شرائح بعد'],
  noSegmentsLead: [
    'Build a segment from contact fields, lists, tags and campaign activity.',
    'أنشئ شريحة من حقول جهات الاتصال والقوائم والوسوم والتفاعل مع الحملات.',
  ],
  newSegment: ['New segment', 'شريحة جديدة'],
  description: ['Description', 'الوصف'],
  contactsCount: ['contacts', 'جهات الاتصال'],
  segmentCount: ['Contacts', 'جهات الاتصال'],
  segmentNotCounted: ['Not counted yet', 'لم تُحتسب بعد'],
  segmentNotFound: ['This segment is not available.', 'هذه الشريحة غير متاحة.'],
  segmentForm: ['Segment details', 'تفاصيل الشريحة'],
  segmentIncomplete: [
    'Fill in a value for every rule to preview or save.',
    'أدخل قيمة لكل قاعدة لتتمكن من المعاينة أو الحفظ.',
  ],
  previewCount: ['Preview count', 'معاينة العدد'],
  segmentPreview: ['Preview', 'معاينة'],
  segmentPreviewLead: [
    'Run a preview to see how many contacts match and a few examples.',
    'شغّل المعاينة لترى عدد جهات الاتصال المطابقة وبعض الأمثلة.',
  ],
  segmentContacts: ['Matching contacts', 'جهات الاتصال المطابقة'],
  segmentCachedCount: [
    '{count} contacts at last count ({at}).',
    '{count} من جهات الاتصال عند آخر احتساب ({at}).',
  ],
  noContactsFound: ['No contacts match.', 'لا جهات اتصال مطابقة.'],
  archiveSegmentConfirm: ['Archive the segment "{name}"?', 'هل تريد أرشفة الشريحة «{name}»؟'],
} as const;

/**
 * Words that the segment pages use but the list above lacks, such as navSegments, come from
 * MAIL_WORDS. The table is built once, when the module loads.
 */
const SEGMENT_TEXTS = defineTexts(gatherWords(MAIL_WORDS).and(SEGMENT_WORDS).words);

/**
 * Gives the t function and also the language, which the list page needs for its numbers and dates.
 */
export const useSegmentText = () => useMailText(SEGMENT_TEXTS);
