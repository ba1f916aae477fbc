/*
 * Builds the table of words for the display and hands it to components through one hook. Each
 * entry is a pair, English first and Arabic second, under a key that the code uses. The table is
 * put together from the words of this display, a few borrowed from the world, support and presence
 * vocabularies, and those shared by all areas. This happens once, when the module loads; after
 * that a component calls the hook and asks for a text by its key. Every new entry needs both
 * languages, in this order.
 */
import { SHARED_WORDS } from '#core/texts/dictionary.ts';
import { useTextsAndLanguage } from '#core/texts/use-texts.ts';
import { presenceWords } from '#rules/office/presence.ts';
import { defineTexts, gatherWords, type TextKey, type Words } from '#rules/texts/text-table.ts';
import { SUPPORT_WORLD_WORDS } from '#support/texts/world-words.ts';
import { WORLD_WORDS } from '#world/vocabulary/world-texts.ts';

/**
 * Borrowed instead of written again, so that a change of wording in the world's vocabulary reaches
 * the display as well. They enter the table below by shorthand, which makes each local name its
 * key too: renaming one here would rename the key that callers pass to t. The values are read
 * while the module loads, so an import from the world's vocabulary back to this module could find
 * WORLD_WORDS not yet set.
 */
const { centerOnMe, quick, selectMode, isometric, third, first } = WORLD_WORDS;

/** What the heads-up display, its menus and the name plates say. */
const OWN_WORDS = {
  wsOpenMenu: ['Open the menu', 'فتح القائمة'],
  wsCorridor: ['Corridor', 'الممر'],
  wsSearch: ['Search', 'بحث'],
  wsOpenPeople: ['See who is here', 'عرض الموجودين'],
  wsPeopleHereOne: ['1 here', '1 هنا'],
  wsPeopleHere: ['{n} here', '{n} هنا'],
  wsOffice: ['Office', 'المكتب'],
  wsMySettings: ['My settings', 'إعداداتي'],
  wsCompanySettings: ['Company settings', 'إعدادات الشركة'],
  wsDashboard: ['Dashboard', 'لوحة التحكم'],
  buildOffice: ['Build the office', 'تصميم المكتب'],
  visitChatOpen: ['Open the chat', 'فتح المحادثة'],
  spatialNotifications: ['Notifications', 'الإشعارات'],
  spatialCharacter: ['Your character', 'شخصيتك'],
  ...presenceWords('inOffice'),
  presenceOffline: ['Offline', 'بلا اتصال'],

  wsStatusTitle: ['Connection', 'الاتصال'],
  wsOffline: ['No network', 'لا توجد شبكة'],
  offlineBanner: [
    'This device is offline. You rejoin the office as soon as the network is back.',
    'هذا الجهاز غير متصل. ستعود إلى المكتب فور عودة الشبكة.',
  ],
  liveJoining: ['Joining the office…', 'جارٍ الدخول إلى المكتب…'],
  liveReconnecting: ['Reconnecting to the office…', 'جارٍ إعادة الاتصال بالمكتب…'],
  liveStatusFailed: ['Disconnected', 'انقطع الاتصال'],
  wsLiveFailedDetail: [
    'The connection to the office was lost. Your colleagues cannot see you until it is back.',
    'انقطع الاتصال بالمكتب، ولن يراك زملاؤك حتى يعود.',
  ],
  wsVoiceFailedDetail: [
    'You are in the office, but you cannot hear or be heard.',
    'أنت في المكتب، لكن لا يمكنك سماع الآخرين ولا يمكنهم سماعك.',
  ],
  wsOwnLayout: [
    'You are alone in a layout of your own. Your colleagues neither see nor hear you.',
    'أنت وحدك في تصميم خاص بك، ولا يراك زملاؤك ولا يسمعونك.',
  ],
  wsAwayWhileBuilding: [
    'Your colleagues neither see nor hear you until you are back in the office.',
    'لن يراك زملاؤك ولن يسمعوك حتى تعود إلى المكتب.',
  ],
  backToOffice: ['Back to the office', 'العودة إلى المكتب'],
  retryConnection: ['Reconnect', 'إعادة الاتصال'],

  centerOnMe,
  quick,
  selectMode,
  isometric,
  third,
  first,
  micLabel: ['Microphone', 'الميكروفون'],
  audioDevices: ['Audio devices', 'أجهزة الصوت'],
  cameraLabel: ['Camera', 'الكاميرا'],
  videoDevices: ['Video devices', 'أجهزة الفيديو'],
  reactLabel: ['React', 'تفاعل'],
  shareLabel: ['Share', 'مشاركة'],
  moreLabel: ['More', 'المزيد'],
  stopLabel: ['Stop', 'إيقاف'],
  focusMode: ['Focus mode', 'وضع التركيز'],
  liveMeetingDevices: ['Your devices are live in the meeting', 'أجهزتك تعمل الآن في الاجتماع'],
  resetView: ['Reset the view', 'إعادة ضبط العرض'],
  deskWork: ['Open my work', 'فتح أعمالي'],
  roomJoinHereLead: [
    'Start or join the meeting that is held in this room.',
    'ابدأ اجتماع هذه الغرفة أو انضم إليه.',
  ],

  searchLead: ['Find people, rooms and commands.', 'ابحث عن الأشخاص والغرف والأوامر.'],
  searchWorld: ['Search the office', 'ابحث في المكتب'],
  noResultsLead: [
    'Try a shorter word. Only people who are in the office are found here.',
    'جرّب كلمة أقصر. ومن الأشخاص لا يظهر هنا إلا الموجودون في المكتب.',
  ],
  sectionRecent: ['Recent', 'الأخيرة'],
  sectionPeople: ['People here', 'الموجودون الآن'],
  sectionRooms: ['Rooms', 'الغرف'],
  sectionWorlds: ['Other offices', 'مكاتب أخرى'],
  sectionCommands: ['Commands', 'الأوامر'],
  seatCount: ['{n} seats', 'المقاعد: {n}'],
  seatCount_one: ['{n} seat', 'المقاعد: {n}'],
  goThere: ['Go there', 'اذهب إلى هناك'],
  openWorld: ['Open', 'فتح'],
  companyHome: ['Company overview', 'ملخص الشركة'],
  cmdRun: ['Choose', 'اختيار'],
  cmdBuild: ['Build the office', 'تصميم المكتب'],
  cmdCharacter: ['Change my character', 'تغيير شخصيتي'],
  appearance: ['Appearance', 'المظهر'],
  cmdDashboard: ['Go to the dashboard', 'الانتقال إلى لوحة التحكم'],
  swCommand: SUPPORT_WORLD_WORDS.swCommand,
  cmdFocus: ['Switch focus mode', 'تبديل وضع التركيز'],
  cmdReturn: ['Back to the entrance', 'العودة إلى المدخل'],
  cmdSettings: ['Open my settings', 'فتح إعداداتي'],

  yourReaction: ['Your reaction', 'تفاعلك'],
  guestTag: ['Guest', 'من الضيوف'],
  guestLabel: ['Guest', 'من الضيوف'],
  memberLabel: ['Member', 'من الأعضاء'],
  hostBadge: ['Host', 'استضافة'],
  speakingNow: ['Speaking', 'جارٍ التحدث'],
  messagePerson: ['Message', 'مراسلة'],
  meetHere: ['Meet here', 'اجتمع هنا'],
  sitDown: ['Sit down', 'اجلس'],
  useObject: ['Use', 'استخدم'],

  voiceTitle: ['Talk to people near you', 'تحدّث مع من حولك'],
  voiceConsentLead: [
    'You hear the people who stand near you, and they hear you.',
    'تسمع من يقفون بقربك، وهم يسمعونك.',
  ],
  voiceConsentPoints: [
    'Voices fade with distance and stay inside closed rooms. You can mute or leave at any time.',
    'يخفت الصوت مع المسافة ولا يتجاوز الغرف المغلقة. يمكنك كتم صوتك أو المغادرة في أي وقت.',
  ],
  voiceNotNow: ['Not now', 'ليس الآن'],
  voiceJoinWithMic: ['Join with microphone', 'الانضمام بالميكروفون'],
  voiceListenOnly: ['Listen only', 'الاستماع فقط'],
  voiceInviteTitle: ['This office has voice', 'الصوت متاح في هذا المكتب'],
  voiceInviteLead: ['Turn it on to hear the people near you.', 'شغّله لتسمع من حولك.'],
  voiceInviteAction: ['Turn voice on', 'تشغيل الصوت'],
  voicePrivate: ['Nearby voice is paused during your call', 'صوت المكتب متوقف أثناء مكالمتك'],
  voiceConnecting: ['Connecting voice…', 'جارٍ توصيل الصوت…'],
  voiceReconnecting: ['Reconnecting voice…', 'جارٍ إعادة توصيل الصوت…'],
  voiceMuted: ['You are muted', 'صوتك مكتوم'],
  voiceNobody: ['Nobody is near you', 'لا أحد بقربك'],
  voiceHearingOne: ['Hearing 1 person', 'تسمع شخصًا واحدًا'],
  voiceHearingOther: ['Hearing {n} people', 'عدد من تسمعهم: {n}'],
  voiceEnableAudio: ['Turn sound on', 'تشغيل الصوت'],
  voiceLeave: ['Leave voice', 'مغادرة الصوت'],
  huddleVideo: ['Video nearby', 'الفيديو من حولك'],
  huddleYou: ['You', 'أنت'],
  huddleSomeone: ['Someone', 'شخص ما'],
  huddleCamera: ['Camera', 'الكاميرا'],
  huddleScreen: ['Screen', 'الشاشة'],
  huddleExpand: ['Enlarge', 'تكبير'],
  huddleShrink: ['Shrink', 'تصغير'],
  huddleDismiss: ['Dismiss', 'تجاهل'],
  cmFullscreen: ['Full screen', 'ملء الشاشة'],
  chatVoiceNote: ['Voice message', 'رسالة صوتية'],
  huddleSendingBoth: ['Sharing your camera and screen', 'تشارك الكاميرا والشاشة'],
  huddleSendingCamera: ['Sharing your camera', 'تشارك الكاميرا'],
  huddleSendingScreen: ['Sharing your screen', 'تشارك شاشتك'],
  huddleCameraOn: ['Turn the camera on', 'تشغيل الكاميرا'],
  huddleCameraOff: ['Turn the camera off', 'إيقاف الكاميرا'],
  huddleScreenOn: ['Share your screen', 'مشاركة الشاشة'],
  huddleScreenOff: ['Stop sharing your screen', 'إيقاف مشاركة الشاشة'],

  scratchpad: ['Scratchpad', 'لوحة الرسم'],
  scratchpadLead: ['A quick sketch that only you can see.', 'رسم سريع لا يراه غيرك.'],
  penColor: ['Pen colour', 'لون القلم'],
  undoStroke: ['Undo the last stroke', 'التراجع عن آخر خط'],
  exportSketch: ['Save as SVG', 'حفظ بصيغة SVG'],
} as const satisfies Words;

/** With the words that all areas share. */
export const { words: HUD_WORDS } = gatherWords(SHARED_WORDS).and(OWN_WORDS);

/**
 * Defined once at module level, so all components that call the hook work with the same table. An
 * entry with {n} in its words expects the caller to hand over that value, as the meeting room hint
 * does with t('seatCount', { n: room.capacity }). Both languages of such an entry have to carry
 * the placeholder under the same name. Entries like wsPeopleHereOne and voiceHearingOne have the
 * number in their words and take no value.
 */
const HUD_TEXTS = defineTexts(HUD_WORDS, { missingValue: 'keep' });

/**
 * Derived from the finished table, so it follows every key that is added or removed and needs no
 * upkeep of its own. This works because the words are declared "as const satisfies Words":
 * satisfies checks the shape of the entries, while the keys stay literal. A plain annotation as
 * Words could widen them, and a mistyped key might then pass the compiler.
 */
export type HudTextKey = TextKey<typeof HUD_TEXTS>;

/**
 * Gives t for the words of this table, together with the language in use. The language is needed
 * for names that are kept in data and not here: the meeting room hint passes it to roomName, for
 * example. As a hook it has to be called on every render, before any early return. The key may
 * also be chosen at run time, as the device caret does with 'audioDevices' and 'videoDevices'.
 */
export function useHudText() {
  return useTextsAndLanguage(HUD_TEXTS);
}
