/**
 * Words that several main screens share, in English and then Arabic, and the first list gathered
 * into `SIGN_TEXTS`. The enterprise texts import another constant of the same name, so an entry
 * added here does not reach them. Prefixes keep families of keys apart: `dl_sent` is the state of
 * a delivery, `tl_signed` a step that was taken, and `ft_email` a kind of field. `{n}` in
 * `pdfPage` is filled in by the caller: 3 gives “Page 3”, and without a value the placeholder
 * stays visible. The `err_` entries mostly say what must be put right before a request can go out.
 */
export const SHARED_WORDS = {
  sign: ['Sign', 'التوقيع'],
  routingOrder: ['Signing order', 'ترتيب التوقيع'],
  c_choose: ['Choose…', 'اختر…'],

  viewAll: ['View all', 'عرض الكل'],
  f_sendForSignature: ['Send for signature', 'إرسال للتوقيع'],

  cl_confidential: ['Confidential', 'سري'],
  cl_restricted: ['Restricted', 'مقيّد'],
  dl_not_sent: ['Not sent', 'لم تُرسل'],
  dl_queued: ['Queued', 'في الانتظار'],
  dl_sending: ['Sending', 'جارٍ الإرسال'],
  dl_sent: ['Sent', 'أُرسلت'],
  dl_delivered: ['Delivered', 'وصلت'],
  dl_failed: ['Failed', 'تعذّر الإرسال'],
  dl_suppressed: ['Blocked', 'محظورة'],
  dl_unavailable: ['Email unavailable', 'البريد غير متاح'],
  ft_signature: ['Signature', 'التوقيع'],
  ft_initials: ['Initials', 'الأحرف الأولى'],
  ft_full_name: ['Full name', 'الاسم الكامل'],
  ft_email: ['Email', 'البريد الإلكتروني'],
  ft_date_signed: ['Date signed', 'تاريخ التوقيع'],
  ft_text: ['Text', 'نص'],
  ft_checkbox: ['Checkbox', 'خانة اختيار'],
  ft_radio: ['Radio button', 'زر اختيار'],
  ft_dropdown: ['Dropdown', 'قائمة منسدلة'],
  ft_number: ['Number', 'رقم'],
  ft_company: ['Company', 'الشركة'],
  ft_title: ['Job title', 'المسمى الوظيفي'],
  tl_viewed: ['Viewed', 'فُتحت'],
  tl_signed: ['Signed', 'وُقّعت'],
  tl_declined: ['Declined', 'رُفضت'],

  a_evidence: ['Evidence seal', 'ختم الأدلة'],
  a_evidenceReady: [
    'Evidence is sealed with a key held in AWS KMS.',
    'تُختم الأدلة بمفتاح محفوظ في AWS KMS.',
  ],
  a_evidenceMissing: [
    'No sealing key is set up, so agreements cannot be sealed.',
    'لم يُعدّ مفتاح للختم، فلا يمكن ختم الاتفاقيات.',
  ],
  trustedTimestamp: ['Trusted time-stamp', 'الختم الزمني الموثوق'],
  notConfigured: ['Not configured', 'غير مُعدّ'],
  pdfPage: ['Page {n}', 'الصفحة {n}'],
  pdfPageFailed: ['This page could not be shown.', 'تعذّر عرض هذه الصفحة.'],

  err_SIGN_NOT_DRAFT: [
    'This request was already sent, so it can no longer be changed.',
    'أُرسل هذا الطلب، فلم يعد تعديله ممكنًا.',
  ],
  err_SIGN_NO_DOCUMENTS: ['Add at least one document.', 'أضف مستندًا واحدًا على الأقل.'],
  err_SIGN_NO_RECIPIENTS: [
    'Add at least one person who signs, approves or reads.',
    'أضف شخصًا واحدًا على الأقل يوقّع أو يعتمد أو يطّلع.',
  ],
  err_SIGN_SIGNER_WITHOUT_SIGNATURE: [
    'Every signer needs a signature field.',
    'يحتاج كل موقّع إلى حقل توقيع.',
  ],
  err_SIGN_EXTERNAL_DISABLED: [
    'Your company does not allow signers from outside.',
    'لا تسمح شركتك بموقّعين من خارجها.',
  ],
  err_SIGN_MEMBER_UNKNOWN: [
    'This person is no longer a member of the company.',
    'لم يعد هذا الشخص من أعضاء الشركة.',
  ],
  err_SIGN_RESEND_TOO_SOON: [
    'An invitation went out less than a minute ago. Wait a moment.',
    'أُرسلت دعوة قبل أقل من دقيقة. انتظر قليلًا.',
  ],
  err_SIGN_TEMPLATE_ROLES: [
    'Choose a recipient for every role of the template.',
    'اختر مستلمًا لكل دور في القالب.',
  ],
} as const;
