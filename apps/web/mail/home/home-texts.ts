/*
 * Holds the words of the mail home page in English and Arabic and joins them with the shared words
 * of the mail area. The components of the page pass the resulting table to useMailText, and the
 * `t` they get back looks up shared keys such as navCampaigns as well as the ones added here. Most
 * keys are written out where they are used, but some are put together at run time from a step's
 * key or a recommendation's code, so a search for the full key may not find its use.
 */
import { MAIL_WORDS } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';

/**
 * Each entry is a pair, English first and Arabic second; both must carry the same placeholders.
 * {reason}, {done} and {total} are filled from the object passed to `t`, so renaming one here
 * means renaming it at the call. The setupStep keys follow SetupStep['key']: "Write" needs both
 * setupStepWrite and setupStepWriteHint. The recommendation keys end in the service's code, and
 * adding such a pair is enough for the attention card to show it, since wordsFor asks this table
 * whether the key exists. Keep recommendation_other, because that is the text for codes without
 * their own.
 */
export const HOME_TEXTS = defineTexts(
  gatherWords(MAIL_WORDS).and({
    overviewTitle: ['Mail overview', 'نظرة عامة على البريد'],
    newCampaign: ['New campaign', 'حملة جديدة'],
    sandboxBanner: [
      'External sending is currently limited by the mail provider mode. Messages to unverified addresses will be rejected.',
      'الإرسال الخارجي محدود حاليًا بحسب وضع مزوّد البريد، وستُرفض الرسائل المرسلة إلى عناوين غير موثّقة.',
    ],
    suspendedBanner: [
      'Sending is paused for your company by Velkari. Reason: {reason}',
      'أوقفت فيلكاري الإرسال لشركتك مؤقتًا. السبب: {reason}',
    ],
    setupTitle: ['Set up Vel Mail', 'إعداد Vel Mail'],
    setupProgress: ['{done} of {total} done', 'اكتمل {done} من {total}'],
    setupStepSender: ['Choose who emails come from', 'اختر من تصدر عنه الرسائل'],
    setupStepSenderHint: [
      'A sender name and address, on your own domain or a Velkari address.',
      'اسم المرسل وعنوانه، على نطاقك أو على عنوان من فيلكاري.',
    ],
    setupStepContacts: ['Add your contacts', 'أضف جهات اتصالك'],
    setupStepContactsHint: [
      'Import a file, paste addresses or add people one by one.',
      'استورد ملفًا أو ألصق العناوين أو أضف الأشخاص واحدًا واحدًا.',
    ],
    setupStepWrite: ['Write your first email', 'اكتب رسالتك الأولى'],
    setupStepWriteHint: [
      'Start from a template; the unsubscribe link is already in place.',
      'ابدأ من قالب؛ رابط إلغاء الاشتراك موجود فيه.',
    ],
    setupStepSend: ['Check and send', 'راجع وأرسل'],
    setupStepSendHint: [
      'Review recipients, sender and subject, then send or schedule.',
      'راجع المستلمين والمرسل والموضوع، ثم أرسل أو حدد موعدًا.',
    ],
    setupStepResults: ['See what happened', 'اطّلع على النتائج'],
    setupStepResultsHint: [
      'Delivered, opened, clicked and unsubscribed, one screen.',
      'ما وصل وما فُتح وما نُقر ومن ألغوا الاشتراك، في شاشة واحدة.',
    ],
    welcomeTitle: ['What would you like to do next?', 'ماذا تود أن تفعل الآن؟'],
    welcomeLead: [
      'Two good ways to get more out of Vel Mail.',
      'طريقان مفيدان للاستفادة أكثر من Vel Mail.',
    ],
    welcomeDesign: ['Design an email', 'صمّم رسالة'],
    welcomeDesignLead: [
      'Make a design once and use it in every campaign.',
      'أنشئ تصميمًا مرة واحدة واستخدمه في كل حملة.',
    ],
    welcomeVisited: ['Visited', 'تمت زيارته'],
    welcomeFromTemplate: ['Start from a template', 'ابدأ من قالب'],
    welcomeBlank: ['Blank design', 'تصميم فارغ'],
    welcomeAilune: ['Design with Ailune', 'صمّم مع Ailune'],
    welcomeSending: ['Get ready to send', 'استعد للإرسال'],
    welcomeSendingLead: [
      'With these three in place, your mail reaches more inboxes.',
      'باكتمال هذه الثلاثة تصل رسائلك إلى عدد أكبر من صناديق البريد.',
    ],
    welcomeStep_domain: ['Verify your domain', 'وثّق نطاقك'],
    welcomeStep_sender: ['Add a sender', 'أضف مرسلًا'],
    welcomeStep_audience: ['Add contacts', 'أضف جهات اتصال'],
    welcomeNoForce: ['In any order, whenever it suits you.', 'بأي ترتيب، ومتى ناسبك.'],
    welcomeDismiss: ['Hide these suggestions', 'إخفاء هذه الاقتراحات'],
    attentionTitle: ['Needs your attention', 'يحتاج إلى انتباهك'],
    attentionFix: ['Fix', 'أصلح'],
    recommendation_dmarc_missing: [
      'Publish a DMARC record for your sending domain.',
      'انشر سجل DMARC لنطاق الإرسال.',
    ],
    recommendation_domain_unverified: [
      'Verify your sending domain so mailbox providers trust your emails.',
      'وثّق نطاق الإرسال كي يثق مزوّدو البريد برسائلك.',
    ],
    recommendation_no_default_sender: [
      'Choose a verified default sender in Settings.',
      'اختر من الإعدادات مرسلًا افتراضيًا موثّقًا.',
    ],
    recommendation_bounce_rate_high: [
      'Your bounce rate is high. Clean your lists and import only addresses that opted in.',
      'نسبة الرسائل المرتدة مرتفعة. نظّف قوائمك ولا تستورد إلا عناوين من وافقوا.',
    ],
    recommendation_complaint_rate_high: [
      'Your complaint rate is high. Send only to people who expect your emails and make unsubscribing easy.',
      'نسبة الشكاوى مرتفعة. أرسل فقط إلى من ينتظرون رسائلك، وسهّل إلغاء الاشتراك.',
    ],
    recommendation_other: ['Review your sending setup.', 'راجع إعدادات الإرسال.'],
    overviewCounts: ['Audience and campaigns', 'الجمهور والحملات'],
    usageContacts: ['Contacts', 'جهات الاتصال'],
    campaignDrafts: ['Campaign drafts', 'مسودات الحملات'],
    sent30d: ['Sent (30 days)', 'المرسلة (30 يومًا)'],
    recentCampaigns: ['Recent campaigns', 'أحدث الحملات'],
    noCampaignsYet: [
      'No campaigns yet. Your first campaign will appear here.',
      'لا حملات بعد. ستظهر حملتك الأولى هنا.',
    ],
  }).words,
);
