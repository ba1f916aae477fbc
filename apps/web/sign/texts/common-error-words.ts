/** Met in the ceremony as well as on the enterprise screens, so both tables take them. */
export const COMMON_ERROR_WORDS = {
  err_SIGN_OTP_INVALID: ['The code is not correct.', 'الرمز غير صحيح.'],
  err_SIGN_OTP_EXPIRED: [
    'The code expired or was replaced. Ask for a new one.',
    'انتهت صلاحية الرمز أو استُبدل. اطلب رمزًا جديدًا.',
  ],
  err_SIGN_OTP_LOCKED: [
    'Too many wrong codes. Ask for a new one.',
    'أُدخلت رموز خاطئة كثيرة. اطلب رمزًا جديدًا.',
  ],
  err_SIGN_OTP_NOT_SENT: [
    'The code is still being sent. Wait a moment.',
    'ما زال الرمز قيد الإرسال. انتظر قليلًا.',
  ],
  err_SIGN_CONTENT_DELETED: [
    'The documents were deleted under the retention policy. The evidence and certificate are kept.',
    'حُذفت المستندات وفق سياسة الاحتفاظ. الأدلة والشهادة محفوظة.',
  ],
  err_SIGN_FILE_CHANGED: [
    'The stored file is damaged or was changed, so it is not shown.',
    'الملف المحفوظ تالف أو جرى تغييره، لذلك لا يُعرض.',
  ],
  err_SIGN_FIELD_LOCKED: [
    'The sender filled in this field; it cannot be changed.',
    'عُبّئ هذا الحقل قبل الإرسال، ولا يمكن تغييره.',
  ],
} as const;
