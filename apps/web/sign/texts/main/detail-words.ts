/**
 * Words for the page of a single agreement: its actions, the links of its recipients, its history
 * and its evidence, in English and then Arabic. They are merged into `SIGN_TEXTS`, where
 * `copyLink` also exists among the delivery words; this one wins because the gathered words are
 * spread last. `{names}` and `{code}` are filled in by the caller and must keep the same spelling
 * in both languages: a placeholder without a value is shown as written, so a missing code would
 * leave “{code}” in the sentence. The `err_` entries are messages for refused actions on a
 * recipient or on sharing.
 */
export const DETAIL_WORDS = {
  moreActions: ['More actions', 'إجراءات أخرى'],
  share: ['Share', 'مشاركة'],
  shareLead: [
    'They will see this agreement with its documents and history. Sharing cannot be withdrawn.',
    'سيرى هذا الزميل الاتفاقية ومستنداتها وسجلّها. ولا يمكن التراجع عن المشاركة.',
  ],
  duplicate: ['Duplicate', 'إنشاء نسخة'],
  archive: ['Archive', 'أرشفة'],
  void: ['Void', 'إلغاء الطلب'],
  voidTitle: ['Void this request?', 'إلغاء هذا الطلب؟'],
  voidLead: [
    'Nobody can sign it any more. Those who were invited are told your reason.',
    'لن يتمكن أحد من توقيعه، وسيُبلَّغ المدعوون بالسبب.',
  ],
  editDraft: ['Edit draft', 'تعديل المسودة'],
  download: ['Download', 'تنزيل'],
  countersign: ['Countersign', 'إضافة توقيعي'],
  countersignTitle: ['Add your signature?', 'إضافة توقيعك؟'],
  countersignLead: [
    'A new draft is made from the signed documents, for you to sign. A copy then goes to: {names}',
    'تُنشأ مسودة جديدة من المستندات الموقّعة لتوقّعها، ثم تُرسل نسخة إلى: {names}',
  ],
  countersignConfirm: ['Prepare the draft', 'إعداد المسودة'],
  remindNow: ['Remind now', 'تذكير الآن'],
  reminded: ['A reminder was sent.', 'أُرسل التذكير.'],
  finalizingNote: [
    'Everyone has finished. The documents are being sealed.',
    'انتهى الجميع، وجارٍ ختم المستندات.',
  ],
  finalizingFailed: [
    'All signatures are kept, but the documents could not be sealed. Give your administrator this code: {code}',
    'التوقيعات كلها محفوظة، لكن تعذّر ختم المستندات. أبلغ المسؤول بهذا الرمز: {code}',
  ],
  filesTab: ['Files', 'الملفات'],

  resend: ['Send the invitation again', 'إعادة إرسال الدعوة'],
  resendRotate: ['Send again with a new link', 'إعادة الإرسال برابط جديد'],
  copyLink: ['Copy signing link', 'نسخ رابط التوقيع'],
  linkCopied: [
    'The link is copied. Give it to this recipient only.',
    'نُسخ الرابط، وهو مخصص لهذا الشخص وحده.',
  ],
  linkCopiedFallback: [
    'Copy the link from here. Give it to this recipient only.',
    'انسخ الرابط من هنا، وهو مخصص لهذا الشخص وحده.',
  ],
  correctRecipient: ['Correct recipient', 'تصحيح المستلم'],

  chainValid: ['History is unchanged', 'السجل سليم'],
  chainInvalid: ['History was changed', 'جرى تغيير السجل'],

  fingerprints: ['Fingerprints', 'البصمات'],
  downloadCertificate: ['Certificate of completion', 'شهادة الإتمام'],
  downloadEvidence: ['Evidence package', 'حزمة الأدلة'],
  verifyPublic: ['Verify', 'التحقق'],
  verificationId: ['Verification ID', 'معرّف التحقق'],
  relatedRecords: ['Related records', 'السجلات المرتبطة'],
  linkRecord: ['Link a record', 'ربط سجل'],

  err_SIGN_RECIPIENT_LEFT: [
    'This person has left the company. Use “Correct recipient” to say who takes over.',
    'غادر هذا الشخص الشركة. حدّد من يحل محله عبر «تصحيح المستلم».',
  ],
  err_SIGN_RECIPIENT_DONE: ['This recipient has already finished.', 'اكتمل هذا الدور بالفعل.'],
  err_SIGN_NO_LINK: [
    'This recipient does not sign through a link.',
    'لا يُستخدم رابط للتوقيع في هذا الدور.',
  ],
  err_SIGN_SHARE_NO_ACCESS: [
    'This member’s role cannot open agreements.',
    'دور هذا الشخص لا يتيح فتح الاتفاقيات.',
  ],
} as const;
