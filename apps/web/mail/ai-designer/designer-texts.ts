/*
 * Holds the designer's wording in English and Arabic and turns names and codes from the service
 * into that wording. Four tables of word pairs are joined with the general mail words into
 * DESIGNER_TEXTS, from which both the key type and the t of useDesignerText come. BLOCK_WORDS,
 * propertyWord and ERROR_TEXTS lead from block types, property names and error codes to keys of
 * that table. Unknown property names and error codes have a fallback, whereas the block types must
 * be complete to compile.
 */
import type { Language } from '#contracts/language.ts';
import type { BlockType } from '#contracts/mail/design/email-blocks.ts';
import { type DisplayableError, describeApiError } from '#core/errors/errors.tsx';
import { ApiError } from '#core/service/api-error.ts';
import { MAIL_WORDS, useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';

/**
 * Each entry is a pair, English first and Arabic second. The names in braces are filled in by
 * whoever calls t, so {reason} and {score} have to be spelled the same in both languages.
 * lndNotConfiguredLead serves twice: in the panel, and as the message for the code
 * AI_NOT_CONFIGURED.
 */
const PANEL_WORDS = {
  lndTitle: ['Ailune designer', 'المصممة Ailune'],
  lndNotConfigured: [
    'Ailune is not configured on this platform.',
    'Ailune غير مهيأة على هذه المنصة.',
  ],
  lndNotConfiguredLead: [
    'An operator has to connect an AI provider in the Zivarud Uduzaz.',
    'على فريق فيلكاري ربط مزوّد للذكاء الاصطناعي في Zivarud Uduzaz.',
  ],
  lndNoSend: [
    'Ailune only designs. Sending, scheduling, audiences and settings stay with you.',
    'Ailune تصمم فقط. الإرسال والجدولة والجمهور والإعدادات تبقى بيدك.',
  ],
  lndLead: [
    'Describe a change or a new email. Ailune proposes; nothing changes until you apply.',
    'صف تعديلًا أو رسالة جديدة. Ailune تقترح، ولا يتغير شيء حتى تطبّق.',
  ],
  lndImagesAvailable: ['Image generation is available on request.', 'توليد الصور متاح عند الطلب.'],
  lndImagesUnavailable: [
    'Image generation is not available: {reason}',
    'توليد الصور غير متاح: {reason}',
  ],
  lndHistoryEmpty: ['Your conversation with Ailune appears here.', 'تظهر هنا محادثتك مع Ailune.'],
  lndYou: ['You', 'أنت'],
  lndAilune: ['Ailune', 'Ailune'],
  lndApplied: ['Applied. Undo reverts it in one step.', 'طُبّق. يلغيه تراجع واحد.'],
  lndRejected: ['Rejected. Nothing was changed.', 'رُفض. لم يتغير شيء.'],
  lndReplayed: [
    'You asked for the same before, so this is the earlier proposal.',
    'طلبت الشيء نفسه من قبل، وهذا هو الاقتراح السابق.',
  ],
  lndReadOnly: [
    'You can view proposals but this email is read-only for you.',
    'يمكنك عرض الاقتراحات، لكن هذه الرسالة للقراءة فقط بالنسبة إليك.',
  ],
  lndInCode: [
    'Ailune works with blocks. Go back to the builder to ask her.',
    'تعمل Ailune على الكتل. عُد إلى المحرّر لتسألها.',
  ],
  lndSelected: ['Working on the selected block', 'العمل على الكتلة المحددة'],
  lndSelectedNone: [
    'Working on the whole email (select a block to focus Ailune on it)',
    'العمل على الرسالة كلها (حدد كتلة لتركّز Ailune عليها)',
  ],
  lndInputLabel: ['Ask Ailune', 'اسأل Ailune'],
  lndInputPlaceholder: [
    'Make the button green · Add a divider below the text · Use our brand colours',
    'اجعلي الزر أخضر · أضيفي فاصلًا تحت النص · استخدمي ألوان علامتنا',
  ],
  lndProposal: ['Proposal', 'الاقتراح'],
  lndModeEdit: ['Edit this email', 'تعديل هذه الرسالة'],
  lndModeCreate: ['Create a new email', 'إنشاء رسالة جديدة'],
  lndModeVariations: ['Design variations', 'تصاميم بديلة'],
  lndLanguage: ['Language', 'اللغة'],
  lndLanguageAuto: ['Auto', 'تلقائي'],
  lndLanguageEn: ['English', 'الإنجليزية'],
  lndLanguageAr: ['Arabic', 'العربية'],
  lndSend: ['Propose', 'اقترحي'],
  lndWorking: ['Ailune is designing…', 'Ailune تصمم…'],
  lndVariations: ['Variations', 'البدائل'],
  lndVariationScore: ['Guidance score {score}/100', 'درجة إرشادية {score}/100'],
  lndUseVariation: ['Preview this one', 'عاين هذا'],
  lndVariationNote: [
    'Scores come from simple checks (call to action, contrast, density). They are guidance, not a conversion prediction.',
    'تأتي الدرجات من فحوص بسيطة (الدعوة إلى الإجراء والتباين والكثافة). هي إرشاد، لا توقع لمعدل التحويل.',
  ],
  lndSummary: ['Summary:', 'الملخص:'],
  lndChanges: ['Changes', 'التغييرات'],
  lndNoChanges: ['Ailune proposed no change.', 'لم تقترح Ailune أي تغيير.'],
  lndWarnings: ['Notes', 'ملاحظات'],
  lndView: ['View', 'العرض'],
  lndBefore: ['Before', 'قبل'],
  lndAfter: ['After', 'بعد'],
  lndDevice: ['Device', 'الجهاز'],
  lndDesktop: ['Desktop', 'الحاسوب'],
  lndMobile: ['Mobile', 'الجوال'],
  lndApply: ['Apply', 'تطبيق'],
  lndReject: ['Reject', 'رفض'],
} as const;

/**
 * Chosen by error code through ERROR_TEXTS. The message stands alone beside the form, so each says
 * what happened and what the user can do next.
 */
const ERROR_WORDS = {
  lndProviderError: [
    'The AI provider did not answer. Try again in a moment.',
    'لم يستجب مزوّد الذكاء الاصطناعي. حاول مجددًا بعد لحظة.',
  ],
  lndBusy: ['Ailune is busy right now. Try again shortly.', 'Ailune مشغولة الآن. حاول بعد قليل.'],
  lndInvalidOutput: [
    'Ailune proposed a change that is not allowed, so nothing was applied. Try rewording.',
    'اقترحت Ailune تغييرًا غير مسموح به، فلم يُطبّق شيء. جرّب صياغة أخرى.',
  ],
  lndStale: [
    'The email changed since this proposal was made. Ask Ailune again on the current version.',
    'تغيّرت الرسالة منذ إعداد هذا الاقتراح. اطلب من Ailune اقتراحًا جديدًا للنسخة الحالية.',
  ],
  lndExpired: [
    'This proposal expired. Ask Ailune again.',
    'انتهت صلاحية هذا الاقتراح. اطلب من Ailune مجددًا.',
  ],
} as const;

/**
 * Sentences and fragments that describeProposalOperation puts together. {type} takes a word from
 * the lndBlock entries, and {what} a list of property words joined with lndBetween, whose trailing
 * space and Arabic comma are part of the separator. For example, a changed colour and padding of a
 * button read "Change the colour, spacing of a button block".
 */
const OPERATION_WORDS = {
  lndOpSetBlockProps: ['Change the {what} of a {type} block', 'تغيير {what} في كتلة {type}'],
  lndOpSetSectionProps: ['Change a section ({what})', 'تغيير قسم ({what})'],
  lndOpInsertBlock: ['Add a {type} block', 'إضافة كتلة {type}'],
  lndOpRemoveBlock: ['Remove a {type} block', 'حذف كتلة {type}'],
  lndOpMoveBlock: ['Move a {type} block', 'نقل كتلة {type}'],
  lndOpInsertSection: ['Add a section', 'إضافة قسم'],
  lndOpRemoveSection: ['Remove a section', 'حذف قسم'],
  lndOpReorderSections: ['Reorder the sections', 'إعادة ترتيب الأقسام'],
  lndOpReplaceImage: ['Replace an image', 'استبدال صورة'],
  lndOpSetDocumentStyle: ['Change the email style ({what})', 'تغيير نمط الرسالة ({what})'],
  lndOpSetResponsiveOverride: ['Phone-only change ({what})', 'تغيير على الجوال فقط ({what})'],
  lndOpRewriteText: ['Rewrite the text of a {type} block', 'إعادة كتابة نص كتلة {type}'],
  lndBetween: [', ', '، '],
  lndOpColumnWidths: ['column widths', 'عرض الأعمدة'],
  lndOpUnknownNode: ['block', 'محتوى'],
  lndBlockHeading: ['heading', 'عنوان'],
  lndBlockText: ['text', 'نص'],
  lndBlockImage: ['image', 'صورة'],
  lndBlockButton: ['button', 'زر'],
  lndBlockDivider: ['divider', 'فاصل'],
  lndBlockSpacer: ['spacer', 'مسافة'],
  lndBlockSocial: ['social links', 'روابط التواصل'],
  lndBlockLogo: ['logo', 'شعار'],
  lndBlockMenu: ['menu', 'قائمة'],
  lndBlockHtml: ['HTML', 'HTML'],
  lndBlockFooter: ['footer', 'تذييل'],
  lndBlockUnsubscribe: ['unsubscribe', 'إلغاء الاشتراك'],
} as const;

/** What Ailune can change of a block, a section or the whole mail. */
const PROPERTY_WORDS = {
  lndProp_align: ['alignment', 'المحاذاة'],
  lndProp_alt: ['alt text', 'النص البديل'],
  lndProp_background: ['background', 'الخلفية'],
  lndProp_button: ['buttons', 'الأزرار'],
  lndProp_color: ['colour', 'اللون'],
  lndProp_contentBackground: ['content background', 'خلفية المحتوى'],
  lndProp_contentWidth: ['width', 'العرض'],
  lndProp_direction: ['direction', 'الاتجاه'],
  lndProp_fontFamily: ['font', 'الخط'],
  lndProp_fontSize: ['text size', 'حجم النص'],
  lndProp_headingColor: ['heading colour', 'لون العناوين'],
  lndProp_hidden: ['visibility', 'الظهور'],
  lndProp_language: ['language', 'اللغة'],
  lndProp_lineHeight: ['line height', 'ارتفاع السطر'],
  lndProp_linkColor: ['link colour', 'لون الروابط'],
  lndProp_links: ['links', 'الروابط'],
  lndProp_padding: ['spacing', 'التباعد'],
  lndProp_pageBackground: ['page background', 'خلفية الصفحة'],
  lndProp_src: ['picture', 'الصورة'],
  lndProp_textColor: ['text colour', 'لون النص'],
  lndProp_width: ['width', 'العرض'],
} as const;

/**
 * Joining the tables lets one t serve the panel's own words, the errors and the descriptions of
 * operations. A word table that is not added here gives no keys to DesignerTextKey, so using its
 * words fails to compile.
 */
const DESIGNER_TEXTS = defineTexts(
  gatherWords(MAIL_WORDS).and(PANEL_WORDS).and(ERROR_WORDS).and(OPERATION_WORDS).and(PROPERTY_WORDS)
    .words,
);
/**
 * Derived from the joined table, so a key that is misspelled or removed shows up as a type error
 * at each place that uses it.
 */
export type DesignerTextKey = TextKey<typeof DESIGNER_TEXTS>;

/**
 * The mail words are part of the table, which is why the same t also knows keys such as 'close'
 * that have no entry in this module.
 */
export const useDesignerText = () => useMailText(DESIGNER_TEXTS);

/**
 * The Record over BlockType demands an entry for each type: a block type added to the contract
 * does not compile until it has a word here. That is why describeProposalOperation can look up a
 * known type without a fallback.
 */
export const BLOCK_WORDS: Record<BlockType, DesignerTextKey> = {
  heading: 'lndBlockHeading',
  text: 'lndBlockText',
  image: 'lndBlockImage',
  button: 'lndBlockButton',
  divider: 'lndBlockDivider',
  spacer: 'lndBlockSpacer',
  social: 'lndBlockSocial',
  logo: 'lndBlockLogo',
  menu: 'lndBlockMenu',
  html: 'lndBlockHtml',
  footer: 'lndBlockFooter',
  unsubscribe: 'lndBlockUnsubscribe',
};

/** As it stands when a newer service names something that has no word here. */
export function propertyWord(name: string, t: (key: DesignerTextKey) => string): string {
  // The prefix keeps property names apart from other keys, and also keeps names that objects
  // inherit, such as toString, from matching in the lookup below.
  const key = `lndProp_${name}`;
  // 'align' becomes lndProp_align and reads "alignment"; a name without an entry, say
  // 'borderRadius', is returned as it is. The cast holds because the lookup has just found the
  // key.
  return key in PROPERTY_WORDS ? t(key as keyof typeof PROPERTY_WORDS) : name;
}

/**
 * Partial, because the service can answer with codes that are not listed; the lookup then gives
 * undefined and the caller must handle it. Being rate limited and being busy share one text, as
 * the advice to the user is the same.
 */
const ERROR_TEXTS: Partial<Record<string, DesignerTextKey>> = {
  AI_NOT_CONFIGURED: 'lndNotConfiguredLead',
  AI_PROVIDER_ERROR: 'lndProviderError',
  AI_RATE_LIMITED: 'lndBusy',
  AI_BUSY: 'lndBusy',
  AI_INVALID_OUTPUT: 'lndInvalidOutput',
  PROPOSAL_STALE: 'lndStale',
  PROPOSAL_EXPIRED: 'lndExpired',
};

/**
 * A plain function that takes the language as an argument, since useConversation hands it to
 * useAction as the way to describe failures, where no hook can be called.
 */
export function designerErrorMessage(failure: unknown, language: Language): DisplayableError {
  // False for anything that is not an ApiError, undefined for a code without a text here; both
  // count as no key.
  const key = failure instanceof ApiError && ERROR_TEXTS[failure.code];
  // Everything without wording of its own gets the general description, so the listed codes are
  // exceptions and need not be complete.
  if (!key) return describeApiError(failure, language);
  // The request id goes along as the reference, so the friendlier wording does not lose the link
  // to the failed request.
  return { message: DESIGNER_TEXTS.text(language, key), reference: failure.requestId };
}
