/**
 * Turns error codes into sentences that tell the user what to do next, as pairs of English and
 * then Arabic. A key is err_ followed by the code in its exact spelling, while errUnknownCode has
 * no underscore and so stands apart from the codes as the general message. Limits such as 1 MB,
 * 2048 × 2048 pixels and 200 articles are written into the sentences, not filled in, so a changed
 * limit must be edited here in both languages. The text for err_INVALID_REFERENCE quotes the label
 * “No longer available” and has to match it, or users will search for words that are not there.
 */
export const SETTINGS_ERROR_WORDS = {
  err_VERSION_UNUSABLE: [
    'This version was saved in an older format and cannot be restored.',
    'حُفظت هذه النسخة بصيغة أقدم ولا يمكن استعادتها.',
  ],
  err_ARTICLE_NOT_LIVE: [
    'Choose a published article whose review date has not passed.',
    'اختر مقالة منشورة لم يمضِ تاريخ مراجعتها.',
  ],
  err_USE_WIDGET: [
    'Website chat is stopped by turning off or archiving its widget.',
    'تُوقف دردشة الموقع بتعطيل ودجتها أو أرشفتها.',
  ],
  err_META_GRANT_EXPIRED: [
    'The Meta grant is no longer available. Connect through Meta again.',
    'تفويض Meta لم يعد متاحاً. اربط عبر Meta مجدداً.',
  ],
  err_META_ASSET_UNKNOWN: [
    'This account is not part of this Meta grant.',
    'هذا الحساب ليس ضمن تفويض Meta هذا.',
  ],
  err_META_ASSET_INELIGIBLE: [
    'Your role on this page does not allow messaging.',
    'دورك في هذه الصفحة لا يسمح بالمراسلة.',
  ],
  err_OAUTH_STATE_INVALID: [
    'The Meta connection link has expired. Start again.',
    'انتهت صلاحية رابط الربط عبر Meta. ابدأ من جديد.',
  ],
  err_CHANNEL_CREDENTIAL_MISSING: [
    'This channel’s access token is missing. Connect it again.',
    'رمز الوصول لهذه القناة مفقود. أعد ربطها.',
  ],
  err_META_CALLBACK_FAILED: [
    'Meta returned an error. Try again shortly.',
    'أعادت Meta خطأً. حاول مجدداً بعد قليل.',
  ],
  err_META_EXCHANGE: [
    'Meta did not accept the authorisation. Try again.',
    'لم تقبل Meta التفويض. حاول مجدداً.',
  ],
  err_NOT_FOUND: [
    'This item no longer exists. Reload the page.',
    'هذا العنصر لم يعد موجوداً. أعد تحميل الصفحة.',
  ],
  err_INVALID_REFERENCE: [
    'A referenced item no longer exists. Choose another where it says “No longer available”.',
    'عنصر مرتبط لم يعد موجوداً. اختر غيره حيث ترى «لم يعد متاحًا».',
  ],
  err_VERSION_CONFLICT: [
    'Someone else changed this item meanwhile. The list was reloaded; open it again to edit the latest version.',
    'غيّر شخص آخر هذا العنصر في الأثناء. أعدنا تحميل القائمة؛ افتحه مجدداً لتعديل أحدث نسخة.',
  ],
  err_INVALID_REQUEST: [
    'Some values are not valid. Check the form and try again.',
    'بعض القيم غير صالحة. راجع النموذج وحاول مجدداً.',
  ],
  err_INVALID_FILE_SIZE: [
    'The image is larger than 1 MB. Choose a smaller one.',
    'الصورة أكبر من 1 ميغابايت. اختر صورة أصغر.',
  ],
  err_FILE_CONTENT_MISMATCH: [
    'This file is not a PNG, JPEG or WebP image.',
    'هذا الملف ليس صورة بصيغة PNG أو JPEG أو WebP.',
  ],
  err_IMAGE_TOO_LARGE: [
    'The image is larger than 2048 × 2048 pixels. Choose a smaller one.',
    'الصورة أكبر من 2048 × 2048 بكسل. اختر صورة أصغر.',
  ],
  err_TOO_MANY_ARTICLES: [
    'A company can have at most 200 published articles. Archive or unpublish one first.',
    'الحد 200 مقالة منشورة لكل شركة. أرشف مقالة أو ألغِ نشرها أولاً.',
  ],
  err_DOMAIN_IS_VELKARI: [
    'This address belongs to Velkari itself. Enter your own website’s address.',
    'هذا العنوان يخص Velkari نفسها. أدخل عنوان موقعك أنت.',
  ],
  errUnknownCode: ['Something went wrong.', 'حدث خطأ ما.'],
} as const;
