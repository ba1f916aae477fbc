/**
 * Words the desk-wide settings: defaults, closing of resolved tickets, ratings and retention, as
 * pairs of English and then Arabic. None of the texts has a placeholder, so they can be shown
 * without values. The closing and retention labels name days as their unit, and the fields under
 * them must hold days too. keepMessages is worded so that switching it off is what allows
 * deletion, which makes an inverted switch destructive. settingsChangedMeanwhile promises that
 * unsaved changes survive loading the saved settings, so the action behind reloadSettings has to
 * keep them.
 */
export const GENERAL_WORDS = {
  pSettings: ['General settings', 'الإعدادات العامة'],
  settingsLead: [
    'Defaults, closing and retention for the whole support desk.',
    'الافتراضيات والإغلاق والاحتفاظ بالبيانات لمكتب الدعم كله.',
  ],
  defaultsTitle: ['Defaults', 'الافتراضيات'],
  defaultsLead: [
    'For conversations that no channel, widget or rule sends elsewhere.',
    'للمحادثات التي لا توجّهها قناة أو ودجة أو قاعدة إلى وجهة أخرى.',
  ],
  defaultInboxLabel: ['Default inbox', 'الصندوق الافتراضي'],
  defaultQueueLabel: ['Default queue', 'الطابور الافتراضي'],
  defaultSlaLabel: ['Default SLA policy', 'اتفاقية الخدمة الافتراضية'],
  notSet: ['Not set', 'غير محدد'],
  lifecycleTitle: ['After a ticket is resolved', 'بعد حل التذكرة'],
  autoCloseDays: ['Close after (days)', 'الإغلاق بعد (أيام)'],
  autoCloseHint: [
    'A resolved ticket closes by itself unless the customer writes again.',
    'تُغلق التذكرة المحلولة تلقائياً ما لم يكتب العميل مجدداً.',
  ],
  csatEnabled: ['Ask for a rating', 'طلب التقييم'],
  csatSettingsHint: [
    'Customers are asked to rate the support they got.',
    'يُطلب من العملاء تقييم الدعم الذي تلقّوه.',
  ],
  retentionTitle: ['Retention', 'الاحتفاظ بالبيانات'],
  retentionLead: ['What is older is deleted for good.', 'ما يتجاوز المدة يُحذف نهائياً.'],
  keepMessages: ['Keep messages', 'الاحتفاظ بالرسائل'],
  keepMessagesHint: [
    'Turn this off to delete old messages of closed conversations.',
    'أوقف هذا الخيار لحذف الرسائل القديمة من المحادثات المغلقة.',
  ],
  messageRetentionDays: ['Keep messages for (days)', 'مدة الاحتفاظ بالرسائل (أيام)'],
  visitorRetentionDays: ['Keep visitor data for (days)', 'مدة الاحتفاظ ببيانات الزوار (أيام)'],
  visitorRetentionHint: [
    'The pages, devices and addresses of website visits.',
    'الصفحات والأجهزة والعناوين المسجّلة لزيارات الموقع.',
  ],
  settingsChangedMeanwhile: [
    'These settings were saved elsewhere meanwhile. Load the saved settings to see them. Your changes are kept.',
    'حُفظت هذه الإعدادات في مكان آخر في الأثناء. حمّل الإعدادات المحفوظة لتظهر هنا، وستبقى تعديلاتك محفوظة.',
  ],
  reloadSettings: ['Load the saved settings', 'تحميل الإعدادات المحفوظة'],
} as const;
