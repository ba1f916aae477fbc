/*
 * Holds the wording of the mail settings and brand screens in English and Arabic, and offers it
 * through one hook. Two local groups of words are joined with the words shared by all of mail into
 * a single table when the module loads. Components then ask the hook for a text by its key, in the
 * way the settings form does for its read-only note.
 */
import { MAIL_WORDS, useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';

/**
 * Each entry is a pair whose order carries the meaning: English first, Arabic second. Swapping the
 * two would show each reader the other language. `as const` keeps the keys and the texts as
 * literal types instead of widening them to plain strings.
 */
const GENERAL_WORDS = {
  settingsReadOnly: [
    'You can view these settings; an administrator can change them.',
    'يمكنك عرض هذه الإعدادات، ويستطيع المسؤول تغييرها.',
  ],
  sendingDefaults: ['Sending defaults', 'إعدادات الإرسال الافتراضية'],
  defaultSender: ['Default sender', 'المرسل الافتراضي'],
  defaultSenderHint: [
    'Only verified senders can be the default.',
    'لا يكون افتراضيًا إلا مرسل موثّق.',
  ],
  replyTo: ['Reply-to address', 'عنوان الرد'],
  companyAddress: ['Company physical address', 'عنوان الشركة الفعلي'],
  companyAddressHint: [
    'Required in every marketing email; it appears in the footer.',
    'إلزامي في كل رسالة تسويقية، ويظهر في التذييل.',
  ],
  defaultLanguage: ['Default language', 'اللغة الافتراضية'],
  footerText: ['Footer text', 'نص التذييل'],
  stBadge: ['"Powered by Velkari" badge', 'شارة «بدعم من فيلكاري»'],
  tracking: ['Tracking', 'التتبع'],
  trackingNote: [
    'When tracking is off, analytics show "not tracked" for that metric.',
    'عند إيقاف التتبع تعرض التحليلات «غير متتبع» لذلك المقياس.',
  ],
  trackOpens: ['Track opens', 'تتبع الفتح'],
  trackClicks: ['Track clicks', 'تتبع النقر'],
  unsubscribeBehavior: ['Unsubscribe link', 'رابط إلغاء الاشتراك'],
  unsubscribeAll: ['Unsubscribe from everything', 'إلغاء الاشتراك من كل شيء'],
  unsubscribePreferences: ['Open the preference centre', 'فتح مركز التفضيلات'],
  unsubscribeAllNote: [
    'One click removes the contact from all marketing email.',
    'نقرة واحدة تزيل جهة الاتصال من كل الرسائل التسويقية.',
  ],
  unsubscribePreferencesNote: [
    'The contact chooses which lists to leave.',
    'تختار جهة الاتصال القوائم التي تغادرها.',
  ],
} as const;

/**
 * Same pair order as above. The entries that begin with `network_` name the choices of a social
 * link; brand names stay in Latin letters in both languages, while the general ones, such as
 * "Website" and "Other", are translated.
 */
const BRAND_WORDS = {
  brandIdentity: ['Identity', 'الهوية'],
  companyName: ['Company name', 'اسم الشركة'],
  logo: ['Logo', 'الشعار'],
  chooseFromLibrary: ['Choose from media library', 'اختر من مكتبة الوسائط'],
  useLogoUrl: ['Use an image URL instead', 'استخدام رابط صورة بدلًا من ذلك'],
  logoUrl: ['Logo URL', 'رابط الشعار'],
  primaryColor: ['Primary colour', 'اللون الأساسي'],
  secondaryColor: ['Secondary colour', 'اللون الثانوي'],
  buttonTextColor: ['Button text colour', 'لون نص الزر'],
  buttonRadius: ['Button corner radius (px)', 'استدارة زوايا الزر (بكسل)'],
  font: ['Font', 'الخط'],
  sampleButton: ['Button', 'زر'],
  brandDetails: ['Details', 'التفاصيل'],
  website: ['Website', 'الموقع الإلكتروني'],
  socialLinks: ['Social links', 'روابط التواصل'],
  network: ['Network', 'الشبكة'],
  link: ['Link', 'الرابط'],
  remove: ['Remove', 'إزالة'],
  addLink: ['Add link', 'إضافة رابط'],
  network_website: ['Website', 'الموقع الإلكتروني'],
  network_x: ['X', 'X'],
  network_instagram: ['Instagram', 'Instagram'],
  network_linkedin: ['LinkedIn', 'LinkedIn'],
  network_facebook: ['Facebook', 'Facebook'],
  network_youtube: ['YouTube', 'YouTube'],
  network_tiktok: ['TikTok', 'TikTok'],
  network_snapchat: ['Snapchat', 'Snapchat'],
  network_whatsapp: ['WhatsApp', 'WhatsApp'],
  network_other: ['Other', 'أخرى'],
} as const;

/**
 * Built once at module level, so each use of the hook passes the same table and no render has to
 * join the groups again.
 */
const SETTINGS_TEXTS = defineTexts(
  gatherWords(MAIL_WORDS).and(GENERAL_WORDS).and(BRAND_WORDS).words,
);

/**
 * One hook serves both groups and the shared words, so a settings component needs a single `t` for
 * all its labels.
 */
export const useSettingsText = () => useMailText(SETTINGS_TEXTS);
