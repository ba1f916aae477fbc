/*
 * Holds the words for the campaign figures and the hook that reads them. The table joins the
 * campaign words and the attribution words with the entries written here, so a component in this
 * folder can reach all three groups through one t. Each entry gives the English text first and the
 * Arabic second. Components name most entries directly, but some keys are put together at run time
 * from codes in the analytics, which ties the spelling of those keys to the codes.
 */
import { CAMPAIGN_WORDS } from '#mail/campaigns/campaign-texts.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { ATTRIBUTION_WORDS } from '#mail/reports/attribution-words.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';

/**
 * Keys with an underscore are built from a prefix and a code: the reason "tie" becomes
 * abDecision_tie, the metric "click" becomes abMetric_click, and the zone "utc_tz" becomes
 * sendReasonZone_utc_tz. Searching for the full key will not find its use, so look for the prefix
 * before renaming or removing one. A smart-send code without an entry is shown raw, because
 * SmartSendReasons checks for the key first; the A/B decision makes no such check. The {count} in
 * smartSendWaiting is filled by the caller, which passes a number that is already formatted, and
 * both languages must keep the placeholder.
 */
export const FIGURE_TEXTS = defineTexts(
  gatherWords(CAMPAIGN_WORDS)
    .and(ATTRIBUTION_WORDS)
    .and({
      navAnalytics: ['Analytics', 'التحليلات'],
      countsTitle: ['Counts', 'الأعداد'],
      notTracked: ['Not tracked', 'غير متتبَّع'],
      delivered: ['Delivered', 'تم تسليمها'],
      uniqueOpens: ['Unique opens', 'مرات الفتح الفريدة'],
      uniqueClicks: ['Unique clicks', 'النقرات الفريدة'],
      bounced: ['Bounced', 'المرتدة'],
      conversionsLabel: ['Conversions (attributed)', 'التحويلات (المنسوبة)'],
      rateDelivery: ['Delivery rate', 'نسبة التسليم'],
      rateOpen: ['Open rate', 'نسبة الفتح'],
      rateClick: ['Click rate', 'نسبة النقر'],
      rateBounce: ['Bounce rate', 'نسبة الارتداد'],
      rateConversion: ['Conversion rate', 'نسبة التحويل'],
      rateConversionDelivered: [
        'Conversion rate (per delivered)',
        'نسبة التحويل (إلى الرسائل المسلّمة)',
      ],
      openRateNote: [
        'Open rate is an estimate and may be affected by mail providers’ privacy features.',
        'نسبة الفتح تقديرية، وقد تتأثر بميزات الخصوصية لدى مزوّدي البريد.',
      ],

      timelineTitle: ['Activity by hour', 'النشاط بالساعة'],
      timelineEmpty: ['No activity recorded yet.', 'لم يُسجَّل نشاط بعد.'],
      timelineHour: ['Hour', 'الساعة'],
      opensLabel: ['Opens', 'مرات الفتح'],
      clicksLabel: ['Clicks', 'النقرات'],

      abVariants: ['A/B variants', 'نسختا A/B'],
      abVariant: ['Variant', 'النسخة'],
      abWinner: ['Winner', 'الفائزة'],
      abDecisionTitle: ['How the winner was chosen', 'كيف اختيرت الفائزة'],
      abDecisionPending: ['The winner is not decided yet.', 'لم تُحدَّد الفائزة بعد.'],
      abDecision_metric: ['Decided by the chosen metric.', 'حُددت بالمقياس المختار.'],
      abDecision_insufficient_sample: [
        'Not enough sends in a variant: variant A was used by default.',
        'لم تُرسل من إحدى النسختين رسائل كافية، فاستُخدمت النسخة A تلقائيًا.',
      ],
      abDecision_tie: [
        'Both variants tied: variant A was used by default.',
        'تعادلت النسختان، فاستُخدمت النسخة A تلقائيًا.',
      ],
      abDecision_no_holdout: [
        'Every recipient was in the test sample, so nobody was left to receive a winner. Compare the two variants in the table.',
        'كان كل المستلمين ضمن عينة الاختبار، فلم يبقَ من يتلقى النسخة الفائزة. قارن النسختين في الجدول.',
      ],
      abMetric_click: ['Clicks', 'النقرات'],
      abMetric_open: ['Opens', 'مرات الفتح'],
      abMetric_conversion: ['Verified conversions', 'التحويلات المؤكدة'],
      abMinSample: ['Minimum sample per variant', 'أقل عينة لكل نسخة'],

      smartSendWaiting: ['{count} still waiting for their hour', 'بانتظار ساعة الإرسال: {count}'],
      sendReason_contact_history: ['Contact’s own history', 'سجل جهة الاتصال نفسها'],
      sendReason_campaign_history: ['Company campaign history', 'سجل حملات الشركة'],
      sendReason_default_window: ['Default window', 'النافذة الافتراضية'],
      sendReason_immediate: ['Immediate', 'فوري'],
      sendReasonZone_campaign_tz: ['campaign time zone', 'المنطقة الزمنية للحملة'],
      sendReasonZone_utc_tz: ['UTC', 'UTC'],

      linksTitle: ['Links', 'الروابط'],
      linksEmpty: ['No tracked links in this campaign.', 'لا روابط متتبَّعة في هذه الحملة.'],
      linkUrl: ['Link', 'الرابط'],
      totalClicks: ['Total clicks', 'إجمالي النقرات'],
      ctr: ['CTR', 'نسبة النقر'],

      figuresAll: ['All figures', 'كل الأرقام'],
      figuresDelivery: ['Delivery', 'التسليم'],
      figuresEngagement: ['Engagement', 'التفاعل'],
      figuresConversions: ['Conversions', 'التحويلات'],
      selected: ['Selected', 'المختارون'],
      eligible: ['Eligible recipients', 'المستلمون المؤهلون'],
      submitted: ['Submitted', 'المسلَّمة إلى المزوّد'],
      rejected: ['Rejected', 'المرفوضة'],
      softBounced: ['Soft bounces', 'ارتدادات مؤقتة'],
      complaints: ['Complaints', 'الشكاوى'],
      rateComplaint: ['Complaint rate', 'نسبة الشكاوى'],
      totalOpens: ['Total opens', 'إجمالي مرات الفتح'],
      opensEstimated: ['Estimated opens', 'مرات الفتح المقدّرة'],
      opensNote: [
        'Opens cannot be verified as human; this number excludes flagged proxy and scanner fetches.',
        'لا يمكن التحقق من أن الفتح بشري؛ ولا يشمل هذا الرقم ما عُرف أنه من الوسطاء وبرامج الفحص.',
      ],
      opensSuspect: ['Suspect opens (proxies, scanners)', 'مرات فتح مشتبه بها (وسطاء وبرامج فحص)'],
      rateClickToOpen: ['Click-to-open rate', 'نسبة النقر إلى الفتح'],
      unsubscribes: ['Unsubscribes', 'إلغاءات الاشتراك'],
      rateUnsubscribe: ['Unsubscribe rate', 'نسبة إلغاء الاشتراك'],
      uniqueConverters: ['Unique converters', 'أشخاص أتمّوا تحويلًا'],
      rateConversionClicker: [
        'Conversion rate (per verified clicker)',
        'نسبة التحويل (إلى من تأكد نقرهم)',
      ],
      revenueAttributed: ['Attributed revenue', 'الإيراد المنسوب'],
      revenueRefunded: [
        'Refunds and cancellations (already subtracted)',
        'المبالغ المستردة والإلغاءات (مخصومة مسبقًا)',
      ],
      assistedConversions: ['Assisted conversions', 'التحويلات المساعَدة'],
      revenueAssisted: ['Assisted revenue', 'الإيراد المساعَد'],
      assistedNote: [
        'Assisted figures are reported on their own and never added to the attributed ones.',
        'تُعرض الأرقام المساعَدة على حدة ولا تُضاف إلى المنسوبة.',
      ],
    }).words,
);

/**
 * Gives the components t for the words and the language for number, percent and hour formats.
 * Taking both from one call keeps the words and the figures beside them in the same language. As a
 * hook it must be called at the top of a component or of another hook, before any early return.
 */
export const useFigureText = () => useMailText(FIGURE_TEXTS);
/**
 * Derived from the first parameter of t, so it follows the table without a second list to
 * maintain. SmartSendReasons needs it to cast a key that it has built from a code, after checking
 * with has that the table knows that key.
 */
export type FigureTextKey = Parameters<ReturnType<typeof useFigureText>['t']>[0];
