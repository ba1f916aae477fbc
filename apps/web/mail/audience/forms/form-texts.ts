/*
 * Holds the words of the signup form pages in English and Arabic and joins them with the shared
 * mail words into one table. Components read that table through the hook at the end, so a single t
 * function serves both groups. Keys that are used with it but not listed here, such as 'saved',
 * come from the mail words.
 */
import { MAIL_WORDS, useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';

/**
 * Each entry is a pair with English first and Arabic second, so the order within a pair matters. A
 * part in single braces is filled in by the caller, as {name} is with the form's name when
 * archiving. The doubled braces around confirm_url belong to the advice given to the user and must
 * read the same in both languages.
 */
const FORM_WORDS = {
  noFormsTitle: ['No forms yet', 'لا نماذج بعد'],
  noFormsLead: [
    'Create a form to collect subscribers with consent.',
    'أنشئ نموذجًا لجمع المشتركين بموافقتهم.',
  ],
  newForm: ['New form', 'نموذج جديد'],
  formNotFound: ['This form was not found.', 'لم يُعثر على هذا النموذج.'],
  formSettings: ['Form settings', 'إعدادات النموذج'],
  formList: ['Add subscribers to list', 'إضافة المشتركين إلى قائمة'],
  formNoList: ['No list (contacts only)', 'بلا قائمة (جهات الاتصال فقط)'],
  formLanguage: ['Default language', 'اللغة الافتراضية'],
  formFields: ['Fields', 'الحقول'],
  formFieldsLead: [
    'Email is always required. Other keys map to contact fields or custom attributes.',
    'البريد الإلكتروني مطلوب دائمًا. ترتبط المفاتيح الأخرى بحقول جهة الاتصال أو بالخصائص المخصصة.',
  ],
  fieldKey: ['Key', 'المفتاح'],
  fieldLabel: ['Label', 'التسمية'],
  fieldType: ['Type', 'النوع'],
  fieldType_email: ['Email', 'بريد إلكتروني'],
  fieldType_text: ['Text', 'نص'],
  fieldType_number: ['Number', 'رقم'],
  fieldType_boolean: ['Yes / No', 'نعم / لا'],
  fieldType_date: ['Date', 'تاريخ'],
  addField: ['Add field', 'إضافة حقل'],
  remove: ['Remove', 'إزالة'],
  consentText: ['Consent text', 'نص الموافقة'],
  consentTextHint: [
    'Shown next to the submit button; saved as the consent record.',
    'يظهر بجوار زر الإرسال ويُحفظ سجلًا للموافقة.',
  ],
  successMessage: ['Success message', 'رسالة النجاح'],
  doubleOptIn: ['Double opt-in', 'تأكيد الاشتراك بالبريد'],
  doubleOptInLead: [
    'Send a confirmation email; contacts stay pending until they confirm.',
    'أرسل رسالة تأكيد؛ تبقى جهات الاتصال قيد الانتظار حتى تؤكد.',
  ],
  confirmationSubject: ['Confirmation subject', 'موضوع رسالة التأكيد'],
  confirmationBody: ['Confirmation body', 'نص رسالة التأكيد'],
  confirmationBodyHint: [
    'Use {{ confirm_url }} where the confirmation link should appear.',
    'ضع {{ confirm_url }} حيث يجب أن يظهر رابط التأكيد.',
  ],
  archiveFormConfirm: [
    'Archive the form "{name}"? Its hosted page stops accepting submissions.',
    'هل تريد أرشفة النموذج «{name}»؟ ستتوقف صفحته المستضافة عن استقبال الاشتراكات.',
  ],
  share: ['Share', 'مشاركة'],
  hostedPage: ['Hosted page', 'الصفحة المستضافة'],
  embedCode: ['Embed code', 'شيفرة التضمين'],
  submissions: ['Submissions', 'الاشتراكات المُرسلة'],
  noSubmissions: ['No submissions yet.', 'لا اشتراكات مُرسلة بعد.'],
  confirmedAt: ['Confirmed', 'تاريخ التأكيد'],
} as const;

/**
 * Built once when the module loads, so each render hands the same table to the hook.
 */
const FORM_TEXTS = defineTexts(gatherWords(MAIL_WORDS).and(FORM_WORDS).words);

export const useSignupFormText = () => useMailText(FORM_TEXTS);
