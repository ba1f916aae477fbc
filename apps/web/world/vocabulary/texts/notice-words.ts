/*
 * Holds the short notices that tell a person why an action was refused or how it ended, in English
 * and then Arabic. They fall into two groups, those from the engine and those from the live
 * office, and world-texts.ts merges both into WORLD_WORDS with the other tables. Code outside
 * components gets one through worldText, which picks the language at the moment of the call. A
 * notice that has already been turned into a string therefore stays in the language it was made
 * in.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * Names in braces stand for values handed over with the key: onAnotherFloor needs floor, and
 * officePublishedLocal and officePublishedCompany need version. Both languages must carry the same
 * name, or the value is lost in one of them. Four notices quote the place called My worlds and
 * officeOvertakenInHeadset also quotes the Done button, so those follow the labels on screen. The
 * Arabic is not word for word: the live office notices that say "world" in English speak of the
 * office, while worldImported and worldResetSaved keep the word for world.
 */
export const NOTICE_WORDS = {
  // From the engine
  webglUnavailable: ['WebGL is unavailable.', 'تقنية WebGL غير متاحة.'],
  teleportWhileLive: [
    'Walk to the room entrance while connected to Live.',
    'امشِ إلى مدخل الغرفة أثناء الاتصال بالمكتب المباشر.',
  ],
  spawnWhileLive: [
    'Use a portal or walk while connected to Live.',
    'استخدم بوابة أو امشِ أثناء الاتصال بالمكتب المباشر.',
  ],
  roomNotFound: ['Room not found.', 'لم يُعثر على الغرفة.'],
  teleportToOtherFloor: [
    'Use teleport to reach another floor.',
    'استخدم الانتقال الفوري للوصول إلى طابق آخر.',
  ],
  onAnotherFloor: [
    'That is on another floor ({floor}). Take the lift there first.',
    'هذا المكان في طابق آخر ({floor}). انتقل إليه بالمصعد أولًا.',
  ],
  noRouteToRoom: [
    'No clear walking route found. You can teleport to this room.',
    'لا يوجد طريق سالك للمشي. يمكنك الانتقال الفوري إلى هذه الغرفة.',
  ],
  noRouteToPoint: ['No clear route to this point', 'لا يوجد طريق سالك إلى هذا المكان'],
  destinationOffFloor: ['Destination is outside the floor.', 'الوجهة خارج حدود الطابق.'],
  destinationObstructed: [
    'This destination is obstructed. Move nearby furniture first.',
    'هذه الوجهة مسدودة. حرّك الأثاث القريب منها أولًا.',
  ],
  reconnectingShared: [
    'Reconnecting — shared actions are temporarily unavailable.',
    'جارٍ إعادة الاتصال — الإجراءات المشتركة غير متاحة مؤقتًا.',
  ],
  actionFailed: ['Unable to complete this action.', 'تعذّر إتمام هذا الإجراء.'],
  draftSavedLocal: ['Draft saved on this device.', 'حُفظت المسودة على هذا الجهاز.'],
  draftNotKept: [
    'This device has no room for your draft. Publish or export it before you close the page.',
    'لا تتسع ذاكرة هذا الجهاز لمسودتك. يُرجى نشرها أو تصديرها قبل إغلاق الصفحة.',
  ],
  templateDraftSaved: ['Template draft saved.', 'حُفظت مسودة القالب.'],
  templatePublishInStudio: [
    'Publish this template from Zivarud Uduzaz.',
    'انشر هذا القالب من Zivarud Uduzaz.',
  ],
  entryOutsideFloor: [
    'Move the view over the floor first: the entry point must be inside it.',
    'حرّك المشهد فوق الأرضية أولًا، فنقطة الدخول يجب أن تكون داخلها.',
  ],
  worldImported: ['World imported and saved in My worlds.', 'تم استيراد العالم وحفظه في «عوالمي».'],
  copySaved: ['A separate copy was saved in My worlds.', 'حُفظت نسخة مستقلة في «عوالمي».'],
  worldResetSaved: [
    'World reset. The previous layout is saved in My worlds.',
    'أُعيد ضبط العالم، والتصميم السابق محفوظ في «عوالمي».',
  ],
  officeTooSlow: [
    'The office took too long to arrive.',
    'استغرق تحميل المكتب وقتًا أطول من اللازم.',
  ],
  officeSyncFailed: ['Office sync failed.', 'تعذّرت مزامنة المكتب.'],
  officePublishedLocal: [
    'Office published locally · version {version}',
    'نُشر المكتب محليًا · الإصدار {version}',
  ],
  officePublishedCompany: [
    'Office published for the company · version {version}. People entering now see it.',
    'نُشر المكتب للشركة · الإصدار {version}. سيراه كل من يدخل الآن.',
  ],
  officeReplacedOnDesktop: [
    'This layout would replace the company’s office. Publish it from a computer to confirm.',
    'سيحل هذا التصميم محل مكتب الشركة. انشره من حاسوب لتأكيد ذلك.',
  ],
  officeOvertakenInHeadset: [
    'A colleague published this office first. Done shows their version; yours stays in My worlds, on a computer.',
    'سبقك الفريق إلى نشر هذا المكتب. يعرض زر «تم» النسخة المنشورة، وتبقى نسختك في «عوالمي» على الحاسوب.',
  ],
  officeChangesOnDesktop: [
    'This version removes places the Vevozavirez Idavav uses. Publish it from a computer to review and confirm.',
    'يزيل هذا الإصدار أماكن يستخدمها المكتب العام. انشره من حاسوب لتراجعه وتؤكده.',
  ],
  appearanceSaved: ['Your appearance is saved.', 'تم حفظ مظهرك.'],

  // From the live office
  seatTaken: ['Someone is already using this seat.', 'هذا المقعد مشغول.'],
  seatReserved: ['This seat is assigned or reserved.', 'هذا المقعد مخصص لشخص آخر أو محجوز.'],
  roomFull: ['This room is full.', 'الغرفة ممتلئة.'],
  roomAccessRequired: ['Room access is required.', 'دخول هذه الغرفة يتطلب إذنًا.'],
  worldFull: ['The world is full.', 'المكتب ممتلئ.'],
  worldBusy: ['The world is busy. Retry shortly.', 'المكتب مزدحم الآن. حاول بعد قليل.'],
  worldRestricted: ['World access is restricted.', 'الدخول إلى هذا المكتب مقيّد.'],
  worldVersionChanged: ['Reload the published world.', 'أعد تحميل النسخة المنشورة من المكتب.'],
  sessionResumeExpired: [
    'The previous session expired. Join again.',
    'انتهت الجلسة السابقة. ادخل من جديد.',
  ],
  sessionReplaced: ['You have entered this office somewhere else.', 'دخلت هذا المكتب من مكان آخر.'],
  accessRevoked: [
    'Your access to this office has ended.',
    'لم يعد الدخول إلى هذا المكتب متاحًا لك.',
  ],
  sessionEnded: ['Your session has ended.', 'انتهت جلستك.'],
  outOfReach: ['Move closer to use this.', 'اقترب أكثر لتتمكن من استخدامه.'],
  knockEnded: [
    'This knock is no longer waiting for an answer.',
    'لم يعد طلب الدخول هذا بانتظار رد.',
  ],
  agentNotInOffice: ['This agent is not in the office.', 'خارج المكتب الآن.'],
  liveActionFailed: ['That did not work. Try again.', 'لم ينجح ذلك. حاول مرة أخرى.'],
  liveWorldChanged: [
    'Published world changed. Leave and rejoin to load the new version.',
    'نُشرت نسخة جديدة من المكتب. اخرج ثم ادخل من جديد لتحميلها.',
  ],
  liveInterrupted: ['Realtime connection interrupted.', 'انقطع الاتصال المباشر.'],
  liveGivenUp: [
    'Realtime unavailable. Retry or continue in local mode.',
    'الاتصال المباشر غير متاح. أعد المحاولة أو تابع في الوضع المحلي.',
  ],
  roomApproved: ['Room access approved. You can enter.', 'سُمح لك بدخول الغرفة. تفضّل.'],
  roomDeclined: ['Room entry was declined.', 'رُفض طلب دخول الغرفة.'],
} as const satisfies Words;
