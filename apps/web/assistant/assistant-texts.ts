/*
 * Holds the wording of the assistant's chat, voice, briefing and approval views in English and
 * Arabic, and hands it out in the language of the reader. One table is the source for both the
 * texts and the type of their keys, so a key that does not exist is caught by the type checker.
 * Components read it through the hook, which takes the language from the preferences; code outside
 * React binds a language itself. Both ways use the same table and therefore give the same wording.
 */
import type { Language } from '#contracts/language.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts, type TextKey, type TextValues } from '#rules/texts/text-table.ts';

/**
 * Each pair is English first, Arabic second. A placeholder such as {name} or {count} must be
 * spelled alike in both, because one set of values fills either text. Some keys are put together
 * at run time: the approvals page builds risk_ plus the risk, so each risk needs its entry here.
 * The text failedAction is followed by a colon and a reason in useDecisions, so it has no full
 * stop. In Arabic, prompts address the assistant in the feminine form, and arrows in menu paths
 * point left.
 */
const WORDS = {
  ailune: ['Ailune', 'Ailune'],
  ailuneLead: [
    'Your company-aware AI. It sees only what you can see and shows its sources.',
    'مساعِدة ذكية تعرف شركتك. لا ترى إلا ما تراه أنت، وتعرض مصادرها.',
  ],
  newChat: ['New conversation', 'محادثة جديدة'],
  conversations: ['Conversations', 'المحادثات'],
  welcomeTitle: ['How can I help, {name}?', 'كيف أساعدك يا {name}؟'],
  menu: ['Ailune menu', 'قائمة Ailune'],
  noConversations: ['No conversations yet.', 'لا محادثات بعد.'],
  askPlaceholder: ['Ask Ailune about your company…', 'اسأل Ailune عن شركتك…'],
  askEmployeePlaceholder: ['Message {name}…', 'راسل {name}…'],
  send: ['Send', 'إرسال'],
  stop: ['Stop', 'إيقاف'],
  retry: ['Retry', 'إعادة المحاولة'],
  copy: ['Copy', 'نسخ'],
  copied: ['Copied', 'تم النسخ'],
  helpful: ['Helpful', 'مفيد'],
  notHelpful: ['Not helpful', 'غير مفيد'],
  sources: ['Sources', 'المصادر'],
  actions: ['Actions', 'الإجراءات'],
  pendingApproval: ['Waiting for your approval', 'بانتظار موافقتك'],
  approve: ['Approve', 'موافقة'],
  reject: ['Reject', 'رفض'],
  approved: ['Done', 'تم'],
  rejected: ['Rejected', 'مرفوض'],
  failedAction: ['Could not be applied', 'تعذّر التنفيذ'],
  thinking: ['Thinking…', 'جارٍ التفكير…'],
  working: ['Looking at {tool}…', 'جارٍ الاطلاع على {tool}…'],
  stopped: ['Stopped', 'تم الإيقاف'],
  you: ['You', 'أنت'],
  aiBadge: ['AI', 'ذكاء اصطناعي'],
  ailuneRole: ['Your company assistant', 'المساعِدة في شركتك'],
  unavailableTitle: ['Ailune is not available yet', 'Ailune غير متاحة بعد'],
  unavailableNotConfigured: [
    'Velkari is finishing the AI provider setup for this platform. Nothing is simulated in the meantime.',
    'تستكمل فيلكاري إعداد مزوّد الذكاء الاصطناعي لهذه المنصة. لا تُعرض أي محاكاة في هذه الأثناء.',
  ],
  unavailableDisabled: [
    'Ailune is turned off for your company. An owner or admin can turn it on in Company Admin → AI & Ailune.',
    'Ailune متوقفة في شركتك. يستطيع المالك أو المسؤول تشغيلها من إدارة الشركة ← الذكاء الاصطناعي وAilune.',
  ],
  unavailablePaused: [
    'Ailune is paused for a moment. Try again shortly.',
    'Ailune متوقفة مؤقتًا. حاول مجددًا بعد قليل.',
  ],
  notPermitted: [
    'Your role does not include Ailune. Ask a company admin.',
    'دورك لا يشمل Ailune. راجع مسؤول الشركة.',
  ],
  suggestionsTitle: ['Try', 'جرّب'],
  s1: ['What are my overdue tasks?', 'ما مهامي المتأخرة؟'],
  s2: ['Summarize the status of my projects', 'لخّصي حالة مشاريعي'],
  s3: ['Which support tickets need a human today?', 'أي تذاكر الدعم تحتاج إلى موظف اليوم؟'],
  s4: ['Draft a follow-up task for tomorrow', 'جهّزي مهمة متابعة للغد'],
  approvals: ['Approvals', 'الموافقات'],
  briefingTitle: ['Daily briefing', 'الموجز اليومي'],
  briefingHint: [
    'Once a day Ailune reads your tasks, meetings and what waits for you, and writes a short briefing. Any change it suggests waits for your approval.',
    'تقرأ Ailune مرة كل يوم مهامك واجتماعاتك وما ينتظرك، وتكتب موجزًا قصيرًا. أي تغيير تقترحه ينتظر موافقتك.',
  ],
  briefingOwnerOff: [
    'The company owner has not turned on proactive Ailune.',
    'لم يفعّل مالك الشركة مبادرات Ailune.',
  ],
  briefingAt: ['Every day at', 'كل يوم عند'],
  briefingLast: ['Latest briefing:', 'آخر موجز:'],
  briefingPreparing: ['Preparing today’s briefing…', 'جارٍ إعداد موجز اليوم…'],
  briefingWhyNotConfigured: [
    'Ailune is not available on this platform yet.',
    'Ailune غير متاحة على هذه المنصة بعد.',
  ],
  briefingWhyNotAllowed: [
    'No briefing: Ailune is not available to your account.',
    'لا موجز: Ailune غير متاحة لحسابك.',
  ],
  briefingWhyPaused: ['No briefing: Ailune is paused.', 'لا موجز: Ailune متوقفة مؤقتًا.'],
  briefingWhyFailed: ['The briefing could not be prepared.', 'تعذّر إعداد الموجز.'],
  approvalsLead: [
    'Actions Ailune or an AI Employee proposed that wait for a person.',
    'إجراءات اقترحتها Ailune أو موظف ذكاء اصطناعي وتنتظر قرار شخص.',
  ],
  noApprovals: ['Nothing is waiting for approval.', 'لا شيء بانتظار الموافقة.'],
  delete: ['Delete conversation', 'حذف المحادثة'],
  deleteConfirm: [
    'Delete this conversation? It is removed from your list.',
    'هل تريد حذف هذه المحادثة؟ ستُزال من قائمتك.',
  ],
  talkingTo: ['Talking with {name}', 'محادثة مع {name}'],
  employeeChat: ['AI Employee', 'من موظفي الذكاء الاصطناعي'],
  errorGeneric: ['Ailune could not answer right now.', 'تعذّر على Ailune الرد الآن.'],
  privacyNote: [
    'Ailune answers from company data you are allowed to see. It can make mistakes; check important facts in the source.',
    'تجيب Ailune من بيانات الشركة المسموح لك برؤيتها. قد تخطئ، فتحقّق من المعلومات المهمة في مصدرها.',
  ],
  askAbout: ['Ask Ailune', 'اسأل Ailune'],
  promptCustomer: [
    'Summarize this customer: recent activity, open tickets and deals.',
    'لخّصي ملف العميل: آخر النشاطات والتذاكر المفتوحة والصفقات.',
  ],
  promptTicket: ['Summarize this ticket and suggest a reply.', 'لخّصي هذه التذكرة واقترحي ردًا.'],
  promptProject: [
    'Summarize this project and list blockers and overdue tasks.',
    'لخّصي هذا المشروع واذكري العوائق والمهام المتأخرة.',
  ],
  promptTask: [
    'Summarize this task and what is needed to finish it.',
    'لخّصي هذه المهمة وما يلزم لإنهائها.',
  ],
  promptFile: ['Summarize this document.', 'لخّصي هذا المستند.'],
  promptMeeting: [
    'Summarize this meeting: decisions, action items and open questions.',
    'لخّصي هذا الاجتماع: القرارات والمهام والأسئلة المفتوحة.',
  ],
  promptSign: [
    'Explain the status of this agreement and who still needs to sign.',
    'اشرحي حالة هذه الاتفاقية ومن بقي عليه التوقيع.',
  ],
  risk_read: ['Read', 'قراءة'],
  risk_low: ['Low risk', 'خطورة منخفضة'],
  risk_medium: ['Medium risk', 'خطورة متوسطة'],
  risk_high: ['High risk', 'خطورة عالية'],
  risk_critical: ['Critical', 'حرج'],
  voiceTalk: ['Talk', 'تحدّث'],
  comeHere: ['Come here', 'استدعاء'],
  comingOver: ['{name} is coming over', '{name} في الطريق إليك'],
  voiceEnd: ['End', 'إنهاء'],
  voiceMute: ['Mute', 'كتم'],
  voiceUnmute: ['Unmute', 'إلغاء الكتم'],
  voiceListening: ['Listening', 'جارٍ الاستماع'],
  voiceSpeaking: ['Speaking', 'جارٍ التحدث'],
  voiceConnecting: ['Connecting…', 'جارٍ الاتصال…'],
  voiceEnded: ['Voice conversation ended.', 'انتهت المحادثة الصوتية.'],
  voiceLimit: [
    'This voice session reached its time limit.',
    'بلغت هذه الجلسة الصوتية حدّها الزمني.',
  ],
  chatWith: ['Chat', 'محادثة'],
  closeBubble: ['Close', 'إغلاق'],
  viewRole: ['Role', 'الدور'],
  aiOnline: ['Available', 'في الخدمة'],
  aiPaused: ['Paused', 'إيقاف مؤقت'],
  aiOffline: ['Off duty', 'خارج الدوام'],
  aiDisclosure: [
    '{name} is an AI Employee. Conversations follow your company rules.',
    '{name} من موظفي الذكاء الاصطناعي. تخضع المحادثات لقواعد شركتك.',
  ],
  voiceSwitchToText: ['Switch to chat', 'الانتقال إلى الكتابة'],
  voiceThinking: ['Thinking', 'جارٍ التفكير'],
  voiceErr_MIC_DENIED: [
    'Microphone access was denied. Allow it in your browser to talk.',
    'رُفض الوصول إلى الميكروفون. اسمح به في متصفحك لتتحدث.',
  ],
  voiceErr_AGENT_BUSY: [
    'Already in another voice conversation. Try chat or call back shortly.',
    'الخط مشغول بمحادثة صوتية أخرى. جرّب الكتابة أو عاود الاتصال بعد قليل.',
  ],
  voiceErr_AI_VOICE_DISABLED: [
    'Voice is not turned on for this AI Employee.',
    'الصوت غير مفعّل لموظف الذكاء الاصطناعي هذا.',
  ],
  voiceErr_AI_NOT_CONFIGURED: [
    'Voice is not available on Velkari yet.',
    'الصوت غير متاح في فيلكاري بعد.',
  ],
  voiceErr_generic: [
    'The voice conversation could not start. Try again or use chat.',
    'تعذّر بدء المحادثة الصوتية. حاول مجددًا أو استخدم الكتابة.',
  ],
  voiceErr_VOICE_CONNECT_FAILED: [
    'The voice connection could not be opened from this network. Try again, or use chat.',
    'تعذّر فتح الاتصال الصوتي من هذه الشبكة. حاول مجددًا أو استخدم الكتابة.',
  ],
  voiceHearsYou: ['Hears you', 'صوتك مسموع'],
  voiceErr_AUDIO_BLOCKED: [
    'The browser blocked Ailune’s audio. Click the page once, then try again.',
    'حجب المتصفح صوت Ailune. انقر على الصفحة مرة ثم حاول مجددًا.',
  ],
  voiceMicPicksUp: [
    'Listening · your microphone picks up sound',
    'جارٍ الاستماع · الميكروفون يلتقط صوتًا',
  ],
  voiceHeard: ['Heard: “{text}”', 'سُمع: «{text}»'],
  voiceReplied: ['{name}: “{text}”', '{name}: «{text}»'],
  voiceErr_MIC_MISSING: [
    'No microphone was found. Connect one or choose it in Settings → Audio & devices.',
    'لم يُعثر على ميكروفون. صِل واحدًا أو اختره من الإعدادات ← الصوت والأجهزة.',
  ],
  voiceErr_MIC_BUSY: [
    'Another app is using the microphone. Close it and try again.',
    'تطبيق آخر يستخدم الميكروفون. أغلقه وحاول مجددًا.',
  ],
  voiceErr_MIC_LOST: ['The microphone was disconnected.', 'انقطع اتصال الميكروفون.'],
  voiceErr_MIC_SILENT: [
    'No sound arrives from this microphone. Check it is not muted, or choose another in Settings → Audio & devices.',
    'لا يصل صوت من هذا الميكروفون. تأكد أنه غير مكتوم، أو اختر غيره من الإعدادات ← الصوت والأجهزة.',
  ],
  voiceErr_VOICE_PROVIDER_ERROR: [
    'Ailune could not answer that. Please say it again.',
    'تعذّر على Ailune الرد على ذلك. أعد قوله من فضلك.',
  ],
  threadMissing: ['This conversation is no longer available.', 'لم تعد هذه المحادثة متاحة.'],
  threadMissingBody: [
    'It may have been deleted, or it belongs to someone else.',
    'ربما حُذفت، أو أنها تخص شخصًا آخر.',
  ],
  threadLoadFailed: ['The conversation could not be loaded.', 'تعذّر تحميل المحادثة.'],
  loadOlder: ['Show older conversations', 'عرض المحادثات الأقدم'],
  searchConversations: ['Search conversations', 'البحث في المحادثات'],
  noMatches: ['No conversation matches.', 'لا محادثة مطابقة.'],
  conversationsFailed: ['Could not load conversations.', 'تعذّر تحميل المحادثات.'],
  approveAll: ['Approve all ({count})', 'الموافقة على الكل ({count})'],
  rejectAll: ['Reject all', 'رفض الكل'],
  retryAction: ['Run it again', 'إعادة التنفيذ'],
  actionStuck: ['Approved, but the change was interrupted.', 'تمت الموافقة، لكن التغيير انقطع.'],
  rename: ['Rename', 'إعادة تسمية'],
  renameSave: ['Save', 'حفظ'],
  cancel: ['Cancel', 'إلغاء'],
  pinned: ['Pinned', 'مثبّتة'],
  dailyBriefingThread: ['Daily briefing', 'الموجز اليومي'],
  loading: ['Loading…', 'جارٍ التحميل…'],
} as const;

/**
 * Built once when the module loads, so each component and each outside caller shares one table
 * instead of making its own. The option for missing values belongs to the table and not to a
 * single call, so changing it affects every text with a placeholder, in both languages, inside and
 * outside React.
 */
const ASSISTANT_TEXTS = defineTexts(WORDS, { missingValue: 'keep' });

/**
 * Derived from the table, so it needs no upkeep: a new entry in WORDS becomes a valid key at once,
 * and removing or renaming one makes its typed users fail to compile. The prompt keys of the ask
 * button depend on this: without promptSign in the table, its entry for envelopes would no longer
 * type-check. The "as const" on WORDS keeps the keys and wording literal.
 */
export type AssistantTextKey = TextKey<typeof ASSISTANT_TEXTS>;
/**
 * A lookup whose language is already settled, so the code that receives it needs only a key. The
 * values are optional because most texts have no placeholder. The type does not tie values to
 * keys: asking for askEmployeePlaceholder without a name compiles, so the caller has to know which
 * texts expect one.
 */
export type AssistantText = (key: AssistantTextKey, values?: TextValues) => string;

/** Outside of React. */
export function assistantText(language: Language): AssistantText {
  // The language is fixed when the function is made. A later change of the preference does not
  // reach a lookup that is kept around, so make a new one when the language may have changed. For
  // English, the key approveAll with a count of 3 gives "Approve all (3)".
  return (key, values) => ASSISTANT_TEXTS.text(language, key, values);
}

/**
 * For components, which follow the preferred language without having to pass it along. It is
 * returned beside the lookup because some callers need it for things outside this table: the
 * approvals page formats dates with it, and useDecisions picks the message for an error code.
 * Taking it from here spares them a second hook. As a hook it must be called before any early
 * return, as the ask button does.
 */
export function useAssistantText() {
  const language = useLanguage();
  // The wrapping object is new on every render. Take z and language out of it, as the callers do,
  // and do not use the object itself as a dependency, or an effect that depends on it would run
  // after each render.
  return { z: useTexts(ASSISTANT_TEXTS), language };
}
