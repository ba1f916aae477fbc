/*
 * Holds the words that the progress, content and recipient cards share, joined to the campaign
 * words, and gives them out through one hook. Each entry is a pair, English first and Arabic
 * second.
 */
import { CAMPAIGN_WORDS } from '#mail/campaigns/campaign-texts.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';

/**
 * Placeholders such as `{done}` must have the same name in both languages and in the caller's
 * values. The `activity_` keys are built at run time from a recipient activity, so a new activity
 * needs an entry here.
 */
const DETAIL_TEXTS = defineTexts(
  gatherWords(CAMPAIGN_WORDS).and({
    sendingPanel: ['Sending', 'الإرسال'],
    sendingLive: ['Updating every few seconds', 'تُحدَّث كل بضع ثوانٍ'],
    sendingProgress: ['{done} of {total} processed', 'عولج {done} من {total}'],

    plannedMessageTitle: ['Message to be sent', 'الرسالة التي ستُرسل'],
    sentMessageTitle: ['Sent message', 'الرسالة المرسلة'],
    sentMessageNote: [
      'Shown for a sample contact; links to unsubscribe are turned off here.',
      'معروضة كما تصل إلى جهة اتصال نموذجية، وروابط إلغاء الاشتراك معطلة هنا.',
    ],
    abVariant: ['Variant', 'النسخة'],

    allStatuses: ['All statuses', 'كل الحالات'],
    searchEmail: ['Search by email', 'ابحث بالبريد الإلكتروني'],
    activity: ['Activity', 'النشاط'],
    lastActivity: ['Last activity', 'آخر نشاط'],
    recipientsAll: ['All', 'الكل'],
    recipientsEmpty: ['No recipients match these filters.', 'لا مستلمين يطابقون هذه التصفية.'],
    activity_delivered: ['Delivered', 'وصلت'],
    activity_opened: ['Opened', 'فُتحت'],
    activity_clicked: ['Clicked', 'نُقر فيها'],
    activity_bounced: ['Bounced', 'ارتدت'],
    activity_complained: ['Complained', 'شكوى'],
    activity_unsubscribed: ['Unsubscribed', 'أُلغي الاشتراك'],
    pageRange: ['{from}–{to} of {total}', '{from}–{to} من {total}'],
    previousPage: ['Previous page', 'الصفحة السابقة'],
    nextPage: ['Next page', 'الصفحة التالية'],
  }).words,
);

/**
 * The table is built once at module level, so every component calling this hook passes the same
 * one.
 */
export const useDetailText = () => useMailText(DETAIL_TEXTS);
