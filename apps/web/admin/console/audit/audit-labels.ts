/*
 * Turns stored audit entries into words in the reader's language, English or Arabic. A reason is
 * taken apart at its separators, so that setting changes, built-in roles and rights are each
 * worded, while a part that fits none of these is shown as it stands. Setting changes go first to
 * the tables that know the action, then to the general ones here. Filter keys are beginnings of
 * action names: "guest" without a dot takes in guest.promoted, guest_link.issued and
 * guests.allowed, while "role." stops at its dot. A resource is cut down to its kind, or to its
 * name for a few kinds.
 */
import { DELIVERY_LABELS } from '#admin/console/members/routing-rules.ts';
import { permissionLabel } from '#admin/console/roles/permission-labels.ts';
import { AUTOMATION_TEXTS } from '#admin/settings/automations/automation-texts.ts';
import { SETTINGS_TEXTS, type SettingsKey } from '#admin/settings-texts.ts';
import type { Language } from '#contracts/language.ts';
import type { Delivery } from '#contracts/notifications/notification-preferences.ts';
import { isBuiltInRole, ROLE_LABELS } from '#core/session/role-labels.ts';
import { WORLD_TEXTS } from '#core/texts/dictionary.ts';
import { LANGUAGE_OPTIONS } from '#core/texts/language-options.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { countryName, joinWords } from '#rules/texts/formats.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { changedSettingInWords } from './changed-settings.ts';

/** An action that is not listed is shown as the service names it. */
export const AUDIT_ACTIONS = defineTexts({
  'address.changed': ['Company address changed', 'تغيير عنوان الشركة'],
  'address.default_world_changed': ['Default office changed', 'تغيير المكتب الافتراضي'],
  'address.world_changed': ['Office address changed', 'تغيير عنوان مكتب'],
  'ai.settings.updated': ['Ailune settings changed', 'تغيير إعدادات Ailune'],
  'ai.checkins.updated': ['Daily update settings changed', 'تغيير إعدادات التحديثات اليومية'],
  'ai.employee.hired': ['AI employee hired', 'تعيين موظف ذكاء اصطناعي'],
  'ai.employee.updated': ['AI employee changed', 'تعديل موظف ذكاء اصطناعي'],
  'ai.employee.paused': ['AI employee paused', 'إيقاف موظف ذكاء اصطناعي مؤقتًا'],
  'ai.employee.resumed': ['AI employee resumed', 'استئناف عمل موظف ذكاء اصطناعي'],
  'ai.employee.terminated': ['AI employee terminated', 'إنهاء خدمة موظف ذكاء اصطناعي'],
  'ai.memory.forgotten': ['AI employee’s memory erased', 'محو ذاكرة موظف ذكاء اصطناعي'],
  'ai.action.approved': ['AI action approved', 'اعتماد إجراء للذكاء الاصطناعي'],
  'ai.action.rejected': ['AI action rejected', 'رفض إجراء للذكاء الاصطناعي'],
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
  'currencies.updated': ['Currencies changed', 'تغيير العملات'],
  'domain.added': ['Domain added', 'إضافة نطاق'],
  'domain.made_primary': ['Domain made primary', 'جعل نطاق رئيسيًا'],
  'domain.removed': ['Domain removed', 'إزالة نطاق'],
  'domain.verified': ['Domain checked', 'فحص نطاق'],
  'expense.approved': ['Expense approved', 'اعتماد مصروف'],
  'expense.rejected': ['Expense rejected', 'رفض مصروف'],
  'guest.promoted': ['Guest promoted', 'ضمّ ضيف إلى الموظفين'],
  'guest_link.issued': ['Guest link made', 'إنشاء رابط ضيف'],
  'guest_link.revoked': ['Guest link revoked', 'إلغاء رابط ضيف'],
  'guest_link.updated': ['Guest link changed', 'تعديل رابط ضيف'],
  'guests.allowed': ['Guest visits allowed', 'السماح بزيارات الضيوف'],
  'guests.stopped': ['Guest visits stopped', 'إيقاف زيارات الضيوف'],
  'holiday.added': ['Holiday added', 'إضافة عطلة'],
  'holiday.removed': ['Holiday removed', 'إزالة عطلة'],
  'mail.domain_added': ['Sending domain added', 'إضافة نطاق إرسال'],
  'mail.domain_removed': ['Sending domain removed', 'إزالة نطاق إرسال'],
  'mail.domain_verified': ['Sending domain verified', 'التحقق من نطاق إرسال'],
  'mail.key_created': ['Mail API key created', 'إنشاء مفتاح API للبريد'],
  'mail.key_revoked': ['Mail API key revoked', 'إلغاء مفتاح API للبريد'],
  'mail.sender_added': ['Mail sender added', 'إضافة مرسل بريد'],
  'mail.sender_removed': ['Mail sender removed', 'إزالة مرسل بريد'],
  'mail.store_connected': ['Online store connected', 'ربط متجر إلكتروني'],
  'mail.store_disconnected': ['Online store disconnected', 'فصل متجر إلكتروني'],
  'mail.webhook_added': ['Mail webhook added', 'إضافة خطاف ويب للبريد'],
  'mail.webhook_removed': ['Mail webhook removed', 'إزالة خطاف ويب للبريد'],
  'mail.webhook_secret_rotated': ['Mail webhook secret renewed', 'تجديد سر خطاف ويب للبريد'],
  'mail.webhook_updated': ['Mail webhook changed', 'تعديل خطاف ويب للبريد'],
  'mailbox.archived': ['Company mailbox archived', 'أرشفة صندوق بريد للشركة'],
  'mailbox.connected': ['Company mailbox connected', 'ربط صندوق بريد للشركة'],
  'mailbox.created': ['Company mailbox added', 'إضافة صندوق بريد للشركة'],
  'mailbox.disconnected': ['Company mailbox disconnected', 'فصل صندوق بريد للشركة'],
  'mailbox.members_changed': ['Mailbox members changed', 'تعديل أعضاء صندوق بريد'],
  'integration.channel_added': ['Chat channel added', 'إضافة قناة محادثة'],
  'integration.channel_paused': ['Chat channel paused', 'إيقاف قناة محادثة مؤقتًا'],
  'integration.channel_removed': ['Chat channel removed', 'إزالة قناة محادثة'],
  'integration.channel_resumed': ['Chat channel resumed', 'استئناف قناة محادثة'],
  'integration.channel_updated': ['Chat channel changed', 'تعديل قناة محادثة'],
  'integration.connected': ['Outside account connected', 'ربط حساب خارجي'],
  'integration.disconnected': ['Outside account disconnected', 'فصل حساب خارجي'],
  'integration.paused': ['Outside account paused', 'إيقاف حساب خارجي مؤقتًا'],
  'integration.resumed': ['Outside account resumed', 'استئناف حساب خارجي'],
  'invitation.revoked': ['Invitation withdrawn', 'سحب دعوة'],
  'invitation.sent': ['Invitation sent', 'إرسال دعوة'],
  'invoice.cancelled': ['Invoice cancelled', 'إلغاء مسودة فاتورة'],
  'invoice.void': ['Invoice voided', 'إلغاء فاتورة'],
  'member.account_closed': ['Member closed their account', 'إغلاق حساب عضو'],
  'member.joined': ['Member joined', 'انضمام عضو'],
  'member.removed': ['Member removed', 'إزالة عضو'],
  'member.role_changed': ['Member’s role changed', 'تغيير دور عضو'],
  'notifications.rule_changed': ['Notification rule changed', 'تغيير قاعدة إشعارات'],
  'payment_instructions.updated': ['Payment instructions changed', 'تغيير تعليمات الدفع'],
  'profile.updated': ['Job profile changed', 'تعديل ملف وظيفي'],
  'role.created': ['Role created', 'إنشاء دور'],
  'role.deleted': ['Role deleted', 'حذف دور'],
  'role.updated': ['Role changed', 'تعديل دور'],
  'schedule.archived': ['Work schedule archived', 'أرشفة جدول عمل'],
  'schedule.assigned': ['Work schedule assigned', 'إسناد جدول عمل'],
  'schedule.saved': ['Work schedule saved', 'حفظ جدول عمل'],
  'task.approved': ['Task approved', 'اعتماد مهمة'],
  'task.rejected': ['Task rejected', 'رفض مهمة'],
  'support_channel.connected': ['Support channel connected', 'ربط قناة دعم'],
  'support_channel.disconnected': ['Support channel disconnected', 'فصل قناة دعم'],
  'support_setup.archived': ['Support setting archived', 'أرشفة إعداد في الدعم'],
  'support_setup.created': ['Support setting added', 'إضافة إعداد في الدعم'],
  'support_setup.updated': ['Support setting changed', 'تعديل إعداد في الدعم'],
  'office_event.cancelled': ['Event cancelled', 'إلغاء فعالية'],
  'office_event.ended': ['Event ended', 'إنهاء فعالية'],
  'office_event.link_rotated': ['Event link rotated', 'تجديد رابط فعالية'],
  'office_event.started': ['Event started', 'بدء فعالية'],
  'public_office.updated': ['Public office changed', 'تغيير إعدادات المكتب العام'],
  'visitor.banned': ['Visitor banned', 'حظر زائر'],
  'visitor.ban_lifted': ['Visitor’s ban lifted', 'رفع الحظر عن زائر'],
  'visitor.removed': ['Visitor asked to leave', 'إخراج زائر'],
  'visitor_voice.paused': ['Visitor voice paused', 'إيقاف صوت الزوار مؤقتًا'],
  'visitor_voice.resumed': ['Visitor voice resumed', 'استئناف صوت الزوار'],
  'visitor_settings.updated': ['Visitor settings changed', 'تغيير إعدادات الزوار'],
  'visitors.resumed': ['Visitor access resumed', 'استئناف دخول الزوار'],
  'visitors.stopped': ['Visitor access stopped', 'إيقاف دخول الزوار'],
  'world.deleted': ['Office deleted', 'حذف مكتب'],
  'support.identity_blocked': ['Support customer blocked', 'حظر عميل في الدعم'],
  'support.identity_erased': ['Customer’s support data erased', 'محو بيانات الدعم لعميل'],
  'support.tickets_exported': ['Support tickets exported', 'تصدير تذاكر الدعم'],
  'support.identity_exported': ['Customer’s support data exported', 'تصدير بيانات الدعم لعميل'],
  'support.identity_merged': ['Support contacts merged', 'دمج جهتي اتصال في الدعم'],
  'support.identity_unblocked': ['Support customer unblocked', 'رفع الحظر عن عميل في الدعم'],
  'sign.hold_placed': ['Legal hold placed', 'فرض حجز قانوني'],
  'sign.hold_released': ['Legal hold released', 'رفع حجز قانوني'],
  'sign.retention_updated': ['Retention policy changed', 'تغيير سياسة الاحتفاظ'],
  'sign.settings_updated': ['Sign settings changed', 'تغيير إعدادات التوقيع'],
  'sign.webhook_added': ['Sign webhook added', 'إضافة خطاف ويب للتوقيع'],
  'sign.webhook_removed': ['Sign webhook removed', 'إزالة خطاف ويب للتوقيع'],
  'sign.webhook_secret_rotated': ['Sign webhook secret renewed', 'تجديد سر خطاف ويب للتوقيع'],
  'sign.webhook_updated': ['Sign webhook changed', 'تعديل خطاف ويب للتوقيع'],
});

/** What the console calls the fields that a reason may name. */
const FIELDS: Partial<Record<string, SettingsKey>> = {
  name: 'companyName',
  locale: 'language',
  country: 'adCountry',
  timezone: 'timezone',
  displayName: 'displayName',
  logoUrl: 'logoUrl',
  accent: 'accent',
};

/**
 * Fields whose values are stored as codes and need a word for the reader. A function here may
 * answer undefined, and changeInWords then falls back to the raw value. A field without an entry,
 * such as timezone, is shown with its value unchanged, so "timezone=Asia/Dubai" keeps
 * "Asia/Dubai".
 */
const WORDED: Partial<Record<string, (value: string, language: Language) => string | undefined>> = {
  country: countryName,
  // A locale that is missing from LANGUAGE_OPTIONS gives undefined rather than an error, so its
  // entry still shows the code.
  locale: (value) => LANGUAGE_OPTIONS.find((option) => option.value === value)?.label,
};

/**
 * Narrows the free text of an entry to a key of DELIVERY_LABELS, so that the table can be indexed
 * with it. A value that is no key there is worded as tnMemberChooses by the caller.
 */
const isDelivery = (value: string): value is Delivery => value in DELIVERY_LABELS;

/** "timezone=Asia/Dubai", or a rule as "chat=email". Nothing for any other detail. */
function changeInWords(action: string, detail: string, language: Language): string | undefined {
  const [, field = '', value = ''] = detail.match(/^(\w+)=(.*)$/s) ?? [];
  // Asked first because the same field name means different things under different actions.
  // "name=Sara" under ai.employee.updated is the employee's name, known to that action's table;
  // under company.profile_updated, which has no table there, it falls through to FIELDS and is
  // called the company name.
  const setting = changedSettingInWords(action, [field, value], language);
  if (setting) return setting;
  const category = `npCategory_${field}`;
  // Notification rules are recognised by their text key alone: "chat=email" looks for
  // npCategory_chat. A new category therefore needs a text under that prefix, or its changes are
  // shown as the plain detail.
  if (SETTINGS_TEXTS.has(category)) {
    const rule = isDelivery(value) ? DELIVERY_LABELS[value] : 'tnMemberChooses';
    return `${SETTINGS_TEXTS.text(language, category)}: ${SETTINGS_TEXTS.text(language, rule)}`;
  }
  // A field that is not in FIELDS leaves label undefined, and the function then returns undefined,
  // which tells reasonInWords to try its other readings. For a known field an emptied value is
  // shown as a dash: "accent=" gives the accent label followed by "—", so a cleared setting can be
  // told from a missing one.
  const label = FIELDS[field];
  const said = WORDED[field]?.(value, language) ?? value;
  return label && `${SETTINGS_TEXTS.text(language, label)}: ${isolateText(said || '—')}`;
}

/** Rights stand in a reason with their keys, so that each reader gets them in their own words. */
export function reasonInWords(action: string, reason: string, language: Language): string {
  // The first part is the name of the thing concerned and is never interpreted, even if it looks
  // like a role or a right. Only the parts after a " · " are worded. An empty reason gives one
  // empty name and no details.
  const [name = '', ...details] = reason.split(' · ');
  const worded = details.map((detail) => {
    // The readings are tried from the most specific to the loosest, and the first that fits wins.
    // A "field=value" detail can't pass the rights pattern below, as that allows no "=", so an
    // unknown field ends up as plain text.
    const change = changeInWords(action, detail, language);
    if (change) return change;
    // Comes before the rights pattern's fallback, which would otherwise show the bare key of the
    // role instead of its label.
    if (isBuiltInRole(detail)) return WORLD_TEXTS[language][ROLE_LABELS[detail]];
    // The whole detail must be a list of signed keys with single spaces between them; one word
    // that breaks the pattern makes all of it plain text. The minus is the mathematical sign, not
    // the keyboard hyphen, so "−tasks.edit" passes and "-tasks.edit" does not. Code that writes
    // reasons has to use the same character.
    if (!/^[+−][a-z_.]+( [+−][a-z_.]+)*$/.test(detail)) return isolateText(detail);
    // Relies on the pattern above: each piece has a sign of one character followed by a key.
    // "+tasks.view −tasks.edit" becomes "+" with "tasks.view" and "−" with "tasks.edit". Both
    // signs are a single UTF-16 unit, so index 0 and slice(1) cut cleanly.
    const rights = detail.split(' ').map((right) => ({ sign: right[0], key: right.slice(1) }));
    // The sign stays in front of the translated label, since it is what tells a granted right from
    // a withdrawn one.
    return joinWords(
      rights.map(({ sign, key }) => `${sign} ${permissionLabel(key, language)}`),
      language,
    );
  });
  // Put together with the separator it was split at, so the order of the stored reason is kept.
  // The name is free text and is isolated, because a Latin name in an Arabic line, or the reverse,
  // could otherwise reorder what stands around it.
  return [isolateText(name), ...worded].join(' · ');
}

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
  'automation.': ['Automations', 'الأتمتة'],
  visitor: ['Visitors', 'الزوار'],
  support: ['Support', 'الدعم'],
  'ai.': ['Ailune and AI employees', 'Ailune وموظفو الذكاء الاصطناعي'],
  'sign.': ['E-signature', 'التوقيع الإلكتروني'],
});

/** What an entry may be about, by the first half of its resource. */
const RESOURCE_KINDS = defineTexts({
  agreement: ['Agreement', 'اتفاقية'],
  ai_action: ['AI action', 'إجراء للذكاء الاصطناعي'],
  ai_employee: ['AI employee', 'موظف ذكاء اصطناعي'],
  'business-hours': ['Business hours', 'ساعات العمل'],
  channel: ['Channel', 'قناة'],
  communications: ['Meetings', 'الاجتماعات'],
  company: ['Company', 'الشركة'],
  connection: ['Outside account', 'حساب خارجي'],
  conversation: ['Conversation', 'محادثة'],
  department: ['Department', 'قسم'],
  destination: ['Chat channel', 'قناة محادثة'],
  domain: ['Domain', 'نطاق'],
  expense: ['Expense', 'مصروف'],
  file: ['File', 'ملف'],
  guest_link: ['Guest link', 'رابط ضيف'],
  guest_visit: ['Visit', 'زيارة'],
  holiday: ['Holiday', 'عطلة'],
  identity: ['Customer', 'عميل'],
  inbox: ['Inbox', 'صندوق وارد'],
  invitation: ['Invitation', 'دعوة'],
  invoice: ['Invoice', 'فاتورة'],
  mail_domain: ['Sending domain', 'نطاق إرسال'],
  mail_key: ['API key', 'مفتاح API'],
  mail_sender: ['Mail sender', 'مرسل بريد'],
  mail_store: ['Online store', 'متجر إلكتروني'],
  mailbox: ['Mailbox', 'صندوق بريد'],
  member: ['Member', 'عضو'],
  office_event: ['Event', 'فعالية'],
  organization: ['Company', 'الشركة'],
  person: ['Member', 'عضو'],
  queue: ['Queue', 'طابور'],
  role: ['Role', 'دور'],
  schedule: ['Work schedule', 'جدول عمل'],
  settings: ['Settings', 'الإعدادات'],
  sign: ['E-signature', 'التوقيع الإلكتروني'],
  sla: ['SLA policy', 'اتفاقية خدمة'],
  task: ['Task', 'مهمة'],
  webhook: ['Webhook', 'خطاف ويب'],
  widget: ['Widget', 'ودجة'],
  world: ['Office', 'مكتب'],
});

/** These are known by their own name, any other thing by its kind. */
const NAMED_KINDS = ['agreement', 'domain', 'file'];

/**
 * Gives the short form for the table; the audit page keeps the full resource in the tooltip. Three
 * ways lead to a result: the thing's own name, an automation's text, or the word for its kind.
 * "domain:example.com" gives "example.com", while "task:42" gives the word for a task, because the
 * part after the colon would tell a reader little.
 */
export function shortResource(resource: string, language: Language): string {
  // The defaults cover a resource without a colon: "settings" gives the kind "settings" and an
  // empty name, which the lookup by kind doesn't need.
  const [kind = '', name = ''] = resource.split(':');
  // Checked before the kinds table, which also lists these three; in the other order a domain
  // would read as "Domain" and not say which one.
  if (NAMED_KINDS.includes(kind)) return name;
  // Recipes have no entry in RESOURCE_KINDS, so they must be caught here. Their words live with
  // the automation texts under the prefix r_, followed by the name.
  if (kind === 'recipe') return AUTOMATION_TEXTS.word(language, 'r_', name);
  // The prefix is empty because the keys of this table are the kinds themselves. A new kind of
  // resource needs an entry there to get a word of its own.
  return RESOURCE_KINDS.word(language, '', kind);
}
