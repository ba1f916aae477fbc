/*
 * Holds the words of the campaign pages in English and Arabic, and the ways to read them.
 * CAMPAIGN_WORDS builds on the general mail words and those of the campaign journey, and is
 * exported for other tables to extend. CAMPAIGN_TEXTS adds to it what the hook below serves, and
 * is reached from outside only through that hook and deferredReasonKey. Each entry is a pair with
 * the English text first and the Arabic second, so the order within a pair matters.
 */
import { MAIL_WORDS, useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';
import { CAMPAIGN_JOURNEY_WORDS } from './readiness/readiness-words.ts';

/** What the campaign's pages share, for their own tables to stand on. */
export const CAMPAIGN_WORDS = gatherWords(MAIL_WORDS)
  .and(CAMPAIGN_JOURNEY_WORDS)
  .and({
    campaignName: ['Campaign name', 'اسم الحملة'],
    fromSender: ['From', 'من'],
    cancelCampaign: ['Cancel campaign', 'إلغاء الحملة'],
    cancelCampaignConfirm: [
      'Cancel this campaign? Messages the mail provider already accepted cannot be recalled.',
      'هل تريد إلغاء هذه الحملة؟ لا يمكن استرجاع الرسائل التي قبلها مزوّد البريد.',
    ],
    keepCampaign: ['Keep it', 'إبقاؤها'],
    timing_smart: ['Smart Send Time', 'وقت الإرسال الذكي'],
    smartNoInvent: [
      'No preference is ever invented: without data the default window applies and the report says so.',
      'لا يُخترع أي تفضيل: من دون بيانات تُستخدم النافذة الافتراضية ويذكر التقرير ذلك.',
    ],
    recipientsTitle: ['Recipients', 'المستلمون'],
    audienceTitle: ['Audience', 'الجمهور'],
  }).words;

/**
 * Names in braces, such as {name}, {until}, {reason} and {count}, are places for values and must
 * be spelt alike in both languages and by the caller. The keys that start with deferred_ end in a
 * reason code of the service, so they are found by putting the two together and a search for the
 * whole key may find no use of it. Renaming one makes its reason fall back to the bare code.
 */
const CAMPAIGN_TEXTS = defineTexts(
  gatherWords(CAMPAIGN_WORDS).and({
    campaignsLead: [
      'Plan, send and follow every marketing email.',
      'خطّط لكل رسالة تسويقية وأرسلها وتابعها.',
    ],
    newCampaign: ['New campaign', 'حملة جديدة'],
    newCampaignLead: [
      'Give the campaign a name; you can change everything else in the next steps.',
      'اكتب اسمًا للحملة، ويمكنك تغيير كل ما عداه في الخطوات التالية.',
    ],
    searchCampaigns: ['Search campaigns', 'ابحث في الحملات'],
    allStatuses: ['All statuses', 'كل الحالات'],
    showArchived: ['Show archived', 'إظهار المؤرشفة'],
    abBadge: ['A/B', 'A/B'],
    whenColumn: ['Scheduled / sent', 'الجدولة / الإرسال'],
    progressColumn: ['Progress', 'التقدم'],
    archiveCampaignConfirm: [
      'Archive the campaign "{name}"? Its report stays available.',
      'هل تريد أرشفة الحملة «{name}»؟ يبقى تقريرها متاحًا.',
    ],
    noCampaigns: ['No campaigns yet', 'لا حملات بعد'],
    noCampaignsLead: [
      'Create your first campaign: pick an audience, a sender, a subject and a design.',
      'أنشئ حملتك الأولى: اختر الجمهور والمرسل والموضوع والتصميم.',
    ],
    startFromTemplate: ['Start from a template', 'ابدأ من قالب'],

    pause: ['Pause', 'إيقاف مؤقت'],
    resume: ['Resume', 'استئناف'],
    exportMenu: ['Export', 'تصدير'],
    exportReport: ['Export report CSV', 'تصدير التقرير CSV'],
    exportAnalytics: ['Export analytics CSV', 'تصدير التحليلات CSV'],
    sentAtLabel: ['Sent', 'وقت الإرسال'],
    startedAt: ['Started', 'بدأ الإرسال'],
    lastError: ['Last error', 'آخر خطأ'],
    deferredTitle: ['Waiting', 'في الانتظار'],
    deferredUntilAt: ['until {until}', 'حتى {until}'],
    deferredOtherReason: ['Waiting: {reason}', 'في الانتظار: {reason}'],
    deferred_SMART_SEND_WAITING: [
      'Waiting for the recipients’ best send hours',
      'بانتظار أفضل ساعات الإرسال للمستلمين',
    ],
    deferred_PROVIDER_QUOTA_DEFERRED: ['Waiting for provider capacity', 'بانتظار سعة لدى المزوّد'],
    deferred_PROVIDER_SENDING_PAUSED: ['The provider paused sending', 'أوقف المزوّد الإرسال مؤقتًا'],
    deferred_DAILY_CAP_REACHED: [
      'Daily sending cap reached; resumes tomorrow',
      'بلغ الإرسال حده اليومي، ويُستأنف غدًا',
    ],
    deferred_TENANT_NOT_READY: [
      'Waiting for the company’s provider tenant',
      'بانتظار تجهيز حساب الشركة لدى المزوّد',
    ],
    unknownOutcomeTitle: ['Outcome unknown, being reconciled', 'النتيجة غير معروفة وتجري مطابقتها'],
    unknownOutcomeLead: [
      '{count} messages were handed to the provider without a confirmed outcome (crash or time-out). They are settled from the provider’s events, are never sent again blindly, and count as failed after 24 hours.',
      'سُلّمت {count} من الرسائل إلى المزوّد دون نتيجة مؤكدة (عطل أو انتهاء مهلة). تُحسم من أحداث المزوّد، ولا يُعاد إرسالها دون تحقق، وتُعد فاشلة بعد 24 ساعة.',
    ],
  }).words,
);

/**
 * Binds the table to useMailText, so that components get t and language without touching the table
 * itself.
 */
export const useCampaignText = () => useMailText(CAMPAIGN_TEXTS);

/** A reason that the service learnt since is shown by its code. */
export function deferredReasonKey(reason: string) {
  // DAILY_CAP_REACHED becomes deferred_DAILY_CAP_REACHED, which the table has, so that key is
  // returned. For a code without a text the answer is null, and the caller can put the code into
  // deferredOtherReason. The underscore keeps the codes apart from plain words such as
  // deferredTitle.
  const key = `deferred_${reason}`;
  return CAMPAIGN_TEXTS.has(key) ? key : null;
}
