/*
 * Holds the English and Arabic wording of these dialogs and gives it out through one hook and one
 * error describer. Each key maps to a pair, English first and Arabic second, and the groups are
 * merged with the general mail words into a single table. A name in curly braces is a slot filled
 * from the object passed to t, so both languages of a pair must use the same slot name. All groups
 * share one flat set of keys, so a new key has to differ from those in the other groups.
 */
import { errorDescriber } from '#core/texts/error-describer.ts';
import { MAIL_WORDS, useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';

/**
 * bMediaTitle serves both as the dialog's title and as the label of the upload area. bImageUrl is
 * likewise both the placeholder and the accessible name of the address field.
 */
const MEDIA_WORDS = {
  bMediaTitle: ['Media library', 'مكتبة الوسائط'],
  bMediaEmpty: [
    'No images yet. Upload images from Mail settings, or paste an image URL.',
    'لا توجد صور بعد. ارفع الصور من إعدادات البريد، أو ألصق رابط صورة.',
  ],
  bImageUrl: ['Image URL', 'رابط الصورة'],
  bMediaUse: ['Use', 'استخدام'],
} as const;

/**
 * The limit of 5 is written out in bTestLead and bTestTooMany, in both languages, so a changed
 * limit means editing four texts. err_NO_SENDER carries the code that the test dialog also looks
 * for when it offers the link to the senders. The three sample contact texts are used by the
 * design preview as well, through the picker both share.
 */
const TEST_WORDS = {
  bTestTitle: ['Send a test email', 'إرسال رسالة تجريبية'],
  bTestLead: [
    'Up to 5 addresses. It comes from your default sender and shows the design as last saved.',
    'حتى 5 عناوين. تصل من مرسلك الافتراضي وتعرض التصميم كما حُفظ آخر مرة.',
  ],
  bTestRecipients: ['Recipients', 'المستلمون'],
  bTestRecipientsHint: ['One address per line', 'عنوان واحد في كل سطر'],
  bTestSend: ['Send test', 'إرسال تجريبي'],
  bTestSending: ['Sending…', 'جارٍ الإرسال…'],
  bTestInvalidEmails: [
    'Check the addresses: each line must be one valid email.',
    'راجع العناوين: يجب أن يحوي كل سطر بريدًا إلكترونيًا واحدًا صالحًا.',
  ],
  bTestTooMany: [
    'A test can go to at most 5 addresses.',
    'لا يمكن إرسال التجربة إلى أكثر من 5 عناوين.',
  ],
  err_NO_SENDER: [
    'A test needs a verified sender, and there is none yet.',
    'تحتاج الرسالة التجريبية إلى مرسل موثّق، ولا يوجد أي مرسل بعد.',
  ],
  bTestAddSender: ['Add a sender', 'أضف مرسلًا'],
  bTestResult: ['Result', 'النتيجة'],
  bTestReason: ['Reason', 'السبب'],
  bPreviewSampleContact: ['Sample contact', 'جهة اتصال للمعاينة'],
  bPreviewSearchContacts: ['Search contacts', 'ابحث في جهات الاتصال'],
  bPreviewNoContact: [
    'No contact (variables stay as tokens)',
    'بلا جهة اتصال (تبقى المتغيرات رموزًا)',
  ],
} as const;

/**
 * bImportClean speaks of removals alone, so it can appear together with warnings.
 * bImportNotConvertible shows when the check answers that the HTML is not convertible.
 */
const IMPORT_WORDS = {
  bImportHtml: ['Import HTML', 'استيراد HTML'],
  bImportLead: [
    'Paste a full HTML email or a fragment. Unsafe parts are removed before import.',
    'ألصق رسالة HTML كاملة أو جزءًا منها. تُزال الأجزاء غير الآمنة قبل الاستيراد.',
  ],
  bImportPaste: ['HTML', 'HTML'],
  bImportCheck: ['Check', 'فحص'],
  bImportApply: ['Apply', 'تطبيق'],
  bImportWarnings: ['Warnings', 'تنبيهات'],
  bImportRemoved: ['Removed', 'أُزيل'],
  bImportClean: ['Nothing had to be removed.', 'لم تلزم إزالة شيء.'],
  bImportNotConvertible: [
    'Back in the builder, this HTML becomes sections and blocks; what the builder cannot read becomes custom HTML blocks.',
    'عند العودة إلى المحرّر تتحول هذه الشيفرة إلى أقسام وكتل، وما لا يستطيع المحرّر قراءته يصبح كتل HTML مخصصة.',
  ],
} as const;

/**
 * bPreviewRemoved takes a list that is already joined: items of "script × 2" gives "Removed for
 * safety: script × 2". bPreviewLoading is also shown while an old revision is being drawn.
 */
const PREVIEW_WORDS = {
  bPreviewTitle: ['Preview', 'معاينة'],
  bPreviewWithoutImages: ['Show without images', 'العرض بلا صور'],
  bPreviewDark: [
    'Dark mode (as phone mail apps show it)',
    'الوضع الداكن (كما تعرضه تطبيقات البريد على الهاتف)',
  ],
  bPreviewLoading: ['Rendering…', 'جارٍ إعداد المعاينة…'],
  bPreviewFailed: ['The preview could not be rendered.', 'تعذّر إعداد المعاينة.'],
  bPreviewMissing: ['Variables without a value', 'متغيرات بلا قيمة'],
  bPreviewRemoved: ['Removed for safety: {items}', 'أُزيل حرصًا على الأمان: {items}'],
} as const;

/**
 * The slot n is the revision number, so stRevision with n of 7 reads "Revision 7". stSavedBySystem
 * stands in when a revision has no name of whoever saved it.
 */
const HISTORY_WORDS = {
  stHistoryTitle: ['Version history', 'سجل النسخ'],
  stHistoryLead: [
    'A revision is saved on every explicit save and at most every five minutes while autosaving. Restoring creates a new revision; nothing is lost.',
    'تُحفظ نسخة عند كل حفظ صريح، وكل خمس دقائق على الأكثر أثناء الحفظ التلقائي. الاستعادة تنشئ نسخة جديدة، فلا يضيع شيء.',
  ],
  stHistoryEmpty: ['No revisions yet.', 'لا توجد نسخ بعد.'],
  stHistoryPreview: ['Preview', 'معاينة'],
  stRevision: ['Revision {n}', 'النسخة {n}'],
  stCurrent: ['Current', 'الحالية'],
  stSavedBy: ['Saved by {name}', 'الحفظ: {name}'],
  stSavedBySystem: ['Saved automatically', 'حُفظت تلقائيًا'],
  stCodeRevision: ['HTML (code mode)', 'HTML (وضع الشيفرة)'],
  bSubject: ['Subject', 'الموضوع'],
  stRestore: ['Restore', 'استعادة'],
  stRestoreConfirm: [
    'Restore revision {n}? The current content is kept as its own revision.',
    'هل تريد استعادة النسخة {n}؟ يبقى المحتوى الحالي محفوظًا في نسخة خاصة به.',
  ],
} as const;

/**
 * The stBrand_ keys join a prefix to a field name, as in stBrand_logo, and the part after the
 * underscore must keep its exact spelling. stBrandFrom and stCurrent are both "Current" in English
 * but differ in Arabic, so one cannot replace the other.
 */
const BRAND_WORDS = {
  stApplyBrandTitle: ['Apply the company brand', 'تطبيق هوية الشركة'],
  stApplyBrandLead: [
    'Colours, font, button style, logo and social links from Settings → Brand. Review the changes first; one undo reverts them all.',
    'الألوان والخط ونمط الأزرار والشعار وروابط التواصل من الإعدادات ← الهوية. راجع التغييرات أولًا، وتراجع واحد يلغيها كلها.',
  ],
  stBrandNoChanges: [
    'The design already matches the brand kit.',
    'التصميم مطابق لهوية العلامة بالفعل.',
  ],
  stBrandField: ['Field', 'العنصر'],
  stBrandFrom: ['Current', 'الحالي'],
  stBrandTo: ['Brand', 'الهوية'],
  stApply: ['Apply', 'تطبيق'],
  stBrand_headingColor: ['Heading colour', 'لون العناوين'],
  stBrand_linkColor: ['Link colour', 'لون الروابط'],
  stBrand_buttonBackground: ['Button background', 'خلفية الزر'],
  stBrand_buttonColor: ['Button text colour', 'لون نص الزر'],
  stBrand_buttonRadius: ['Button radius', 'استدارة الزر'],
  stBrand_fontFamily: ['Font', 'الخط'],
  stBrand_logo: ['Logo', 'الشعار'],
  stBrand_social: ['Social links', 'روابط التواصل'],
} as const;

/**
 * The labels of the dialog's button, save and saving, are not in this group; the dialog asks for
 * them through the same t.
 */
const SECTION_WORDS = {
  stSaveSection: ['Save section', 'حفظ القسم'],
  stSaveSectionLead: [
    'Give this section a name; you can insert it into any template later as an independent copy.',
    'سمِّ هذا القسم، ويمكنك لاحقًا إدراجه في أي قالب نسخةً مستقلة.',
  ],
  stSectionName: ['Section name', 'اسم القسم'],
} as const;

/**
 * A group reaches the dialogs only once it is chained in here. Starting from the mail words lets
 * one t serve both the shared keys and the ones above.
 */
const DIALOG_TEXTS = defineTexts(
  gatherWords(MAIL_WORDS)
    .and(MEDIA_WORDS)
    .and(TEST_WORDS)
    .and(IMPORT_WORDS)
    .and(PREVIEW_WORDS)
    .and(HISTORY_WORDS)
    .and(BRAND_WORDS)
    .and(SECTION_WORDS).words,
);

/**
 * Made once for the module and not a hook, so it can be handed on as a plain function, as the test
 * dialog does.
 */
export const describeDialogError = errorDescriber(DIALOG_TEXTS);
export const useDialogText = () => useMailText(DIALOG_TEXTS);
