/**
 * Pairs each error key with an English sentence and its Arabic counterpart, in that order. `as
 * const` keeps keys and texts as readonly literals, and only the position in a pair tells the
 * languages apart.
 */
export const ERROR_WORDS = {
  err_generic: [
    'Something went wrong with this mailbox. Try again in a moment.',
    'حدث خطأ في صندوق البريد. حاول مجددًا بعد قليل.',
  ],
  err_AUTH_REQUIRED: [
    'The mail provider no longer accepts this sign-in. Reconnect the mailbox.',
    'لم يعد مزوّد البريد يقبل تسجيل الدخول هذا. أعد ربط الصندوق.',
  ],
  err_PROVIDER_UNAVAILABLE: ['The mail provider is not answering.', 'مزوّد البريد لا يستجيب.'],
  err_MAILBOX_NOT_CONNECTED: ['This mailbox is not connected.', 'صندوق البريد هذا غير مربوط.'],
  err_FOLDER_MISSING: [
    'This mailbox has no folder for that.',
    'لا يوجد في هذا الصندوق مجلد مخصص لذلك.',
  ],
} as const;
