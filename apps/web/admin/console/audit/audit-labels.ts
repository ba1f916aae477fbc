import { defineTexts } from '#core/texts/text-table.ts';

/** An action that is not listed is shown as the service names it. */
export const AUDIT_ACTIONS = defineTexts({
  'address.changed': ['Company address changed', 'تغيير عنوان الشركة'],
  'address.default_world_changed': ['Default office changed', 'تغيير المكتب الافتراضي'],
  'address.world_changed': ['Office address changed', 'تغيير عنوان مكتب'],
  'attendance.settings_changed': ['Attendance settings changed', 'تغيير إعدادات الحضور'],
  'automation.disabled': ['Automation turned off', 'إيقاف أتمتة'],
  'automation.enabled': ['Automation turned on', 'تفعيل أتمتة'],
  'branding.logo_removed': ['Logo removed', 'إزالة الشعار'],
  'branding.logo_uploaded': ['Logo uploaded', 'رفع الشعار'],
  'branding.updated': ['Branding changed', 'تغيير الهوية البصرية'],
  'chat.archived': ['Conversation archived', 'أرشفة محادثة'],
  'chat.exported': ['Conversation exported', 'تصدير محادثة'],
  'communications.policy.updated': ['Meeting policy changed', 'تغيير سياسة الاجتماعات'],
  'company.profile_updated': ['Company profile changed', 'تعديل ملف الشركة'],
  'domain.added': ['Domain added', 'إضافة نطاق'],
  'domain.made_primary': ['Domain made primary', 'جعل نطاق رئيسيًا'],
  'domain.removed': ['Domain removed', 'إزالة نطاق'],
  'domain.verified': ['Domain checked', 'فحص نطاق'],
  'guest.promoted': ['Guest promoted', 'ضمّ ضيف موظفًا'],
  'guest_link.issued': ['Guest link made', 'إنشاء رابط ضيف'],
  'guest_link.revoked': ['Guest link revoked', 'إلغاء رابط ضيف'],
  'guest_link.updated': ['Guest link changed', 'تعديل رابط ضيف'],
  'integration.connected': ['Outside account connected', 'ربط حساب خارجي'],
  'integration.disconnected': ['Outside account disconnected', 'قطع الاتصال بحساب خارجي'],
  'integration.paused': ['Outside account paused', 'إيقاف حساب خارجي مؤقتًا'],
  'integration.resumed': ['Outside account resumed', 'استئناف حساب خارجي'],
  'guests.allowed': ['Guest visits allowed', 'السماح بزيارات الضيوف'],
  'guests.stopped': ['Guest visits stopped', 'إيقاف زيارات الضيوف'],
  'visitor_settings.updated': ['Visitor settings changed', 'تغيير إعدادات الزوار'],
  'visitors.resumed': ['Visitor access resumed', 'استئناف دخول الزوار'],
  'visitors.stopped': ['Visitor access stopped', 'إيقاف دخول الزوار'],
  'holiday.added': ['Holiday added', 'إضافة عطلة'],
  'holiday.removed': ['Holiday removed', 'إزالة عطلة'],
  'invitation.revoked': ['Invitation withdrawn', 'سحب دعوة'],
  'invitation.sent': ['Invitation sent', 'إرسال دعوة'],
  'member.account_closed': ['Member closed their account', 'إغلاق عضو لحسابه'],
  'member.removed': ['Member removed', 'إزالة عضو'],
  'member.role_changed': ['Member’s role changed', 'تغيير دور عضو'],
  'notifications.rule_changed': ['Notification rule changed', 'تغيير قاعدة إشعارات'],
  'profile.updated': ['Job profile changed', 'تعديل ملف وظيفي'],
  'role.created': ['Role created', 'إنشاء دور'],
  'role.deleted': ['Role deleted', 'حذف دور'],
  'role.updated': ['Role changed', 'تعديل دور'],
  'schedule.archived': ['Work schedule archived', 'أرشفة جدول عمل'],
  'schedule.assigned': ['Work schedule assigned', 'إسناد جدول عمل'],
  'schedule.saved': ['Work schedule saved', 'حفظ جدول عمل'],
  'task.approved': ['Task approved', 'اعتماد مهمة'],
  'task.rejected': ['Task rejected', 'رفض مهمة'],
  'world.deleted': ['Office deleted', 'حذف مكتب'],
});

/** By what their actions begin with. */
export const AUDIT_FILTERS = defineTexts({
  'member.': ['Members', 'الأعضاء'],
  'invitation.': ['Invitations', 'الدعوات'],
  'role.': ['Roles', 'الأدوار'],
  guest: ['Guests', 'الضيوف'],
  'world.': ['Offices', 'المكاتب'],
  'company.': ['Company profile', 'ملف الشركة'],
  'branding.': ['Branding', 'الهوية البصرية'],
  'address.': ['Addresses', 'العناوين'],
  'domain.': ['Domains', 'النطاقات'],
  'notifications.': ['Notifications', 'الإشعارات'],
  'schedule.': ['Work schedules', 'جداول العمل'],
  integration: ['Integrations', 'التكاملات'],
});

/** The first eight characters of an id are enough to tell entries apart. */
export function shortResource(resource: string): string {
  return resource.replace(/\b([0-9a-f]{8})(-[0-9a-f]{4}){3}-[0-9a-f]{12}\b/gi, '$1');
}
