/*
 * Builds the one text table that the report components read from, and looks up texts for codes
 * that come from the service. The table joins the shared mail words, the attribution words and the
 * reports' own. Each entry is a pair, English first and Arabic second.
 */
import { MAIL_WORDS } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';
import { ATTRIBUTION_WORDS } from './attribution-words.ts';

/**
 * Keys that begin with `conversionType_` or `conversionSource_` are put together at run time from
 * a service code, so a search for their full name finds no use of them. The part after the prefix
 * must match the code to the letter, underscores included, as in `conversionType_order_confirmed`.
 */
export const REPORT_TEXTS = defineTexts(
  gatherWords(MAIL_WORDS)
    .and(ATTRIBUTION_WORDS)
    .and({
      last30Days: ['Last 30 days', 'آخر 30 يومًا'],
      delivered: ['Delivered', 'تم تسليمها'],
      bounced: ['Bounced', 'المرتدة'],
      complaints: ['Complaints', 'الشكاوى'],
      bounceRate: ['Bounce rate', 'نسبة الارتداد'],
      complaintRate: ['Complaint rate', 'نسبة الشكاوى'],
      newContacts30d: ['New contacts (30 days)', 'جهات اتصال جديدة (30 يومًا)'],
      sent30d: ['Sent (30 days)', 'المرسلة (30 يومًا)'],
      sentCampaigns: ['Sent campaigns', 'الحملات المرسلة'],
      noCampaignsYet: [
        'No campaigns yet. Your first campaign will appear here.',
        'لا حملات بعد. ستظهر حملتك الأولى هنا.',
      ],
      sentAtLabel: ['Sent', 'وقت الإرسال'],
      rateOpen: ['Open rate', 'نسبة الفتح'],
      rateClick: ['Click rate', 'نسبة النقر'],
      conversionsLabel: ['Conversions (attributed)', 'التحويلات (المنسوبة)'],
      notTracked: ['Not tracked', 'غير متتبَّع'],
      attributionModelLabel: ['Model', 'النموذج'],
      conversionsTitle: ['Recent conversions', 'أحدث التحويلات'],
      conversionsEmpty: [
        'No conversions recorded yet. Connect a store, use the API, or let Forms and Bookings report them.',
        'لم تُسجَّل تحويلات بعد. اربط متجرًا، أو استخدم API، أو دع النماذج والحجوزات تبلّغ عنها.',
      ],
      conversionType: ['Type', 'النوع'],
      conversionSource: ['Source', 'المصدر'],
      conversionRevenue: ['Revenue', 'الإيراد'],
      conversionAttributedTo: ['Attributed to', 'منسوب إلى'],
      conversionUnattributed: ['No verified click in the window', 'لا نقرة مؤكدة خلال المدة'],
      conversionType_purchase: ['Purchase', 'شراء'],
      conversionType_order_confirmed: ['Order confirmed', 'تأكيد طلب'],
      conversionType_registration: ['Registration', 'تسجيل'],
      conversionType_lead: ['Inquiry', 'استفسار'],
      conversionType_booking: ['Booking', 'حجز'],
      conversionSource_api_key: ['API', 'API'],
      conversionSource_woocommerce: ['WooCommerce', 'WooCommerce'],
      conversionSource_shopify: ['Shopify', 'Shopify'],
      conversionSource_forms: ['Forms', 'النماذج'],
      conversionSource_bookings: ['Bookings', 'الحجوزات'],
    }).words,
);

/** A type or source that the service learnt since is shown by its code. */
export function textOrCode(
  t: (key: Parameters<typeof REPORT_TEXTS.text>[1]) => string,
  prefix: 'conversionType_' | 'conversionSource_',
  code: string,
): string {
  // `conversionSource_` and `forms` make `conversionSource_forms`, which reads "Forms" in English.
  const key = prefix + code;
  // The check comes before `t`, which takes only keys of this table. It also narrows the joined
  // string to such a key for the compiler.
  return REPORT_TEXTS.has(key) ? t(key) : code;
}
