/*
 * Holds the wording for choosing and testing the microphone, speaker and camera, and for the sound
 * volume. Each key has a pair, English first and Arabic second. world-texts.ts gathers this table
 * with the others into WORLD_WORDS, from which the keys accepted by worldText are derived. A key
 * renamed here therefore has to be renamed where it is asked for.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * The "as const" keeps the keys and strings as literal types, while "satisfies" checks the shape
 * without widening them. Some texts lean on others or on behaviour elsewhere: deviceReconnectHint
 * quotes the systemDefault label in both languages, so the two change together, and audioHint says
 * that sound is off by default, which must stay true of the setting. Browsers hold back device
 * names until access is granted, hence deviceLabelsHidden, and offer media devices only in a
 * secure context, hence the mention of HTTPS in deviceUnsupported.
 */
export const DEVICE_WORDS = {
  worldSoundsHeading: ['World sounds', 'أصوات المكتب'],
  volume: ['Sound volume', 'مستوى الصوت'],
  audioHint: [
    'Subtle footsteps. Sound is off by default.',
    'وقع خطوات خافت. الصوت متوقف ما لم تشغّله.',
  ],
  microphone: ['Microphone', 'الميكروفون'],
  speaker: ['Speaker', 'مكبر الصوت'],
  videoCamera: ['Video camera', 'كاميرا الفيديو'],
  videoCameraLead: [
    'The camera others see in calls and meetings.',
    'الكاميرا التي يراك بها الآخرون في المكالمات والاجتماعات.',
  ],
  systemDefault: ['System default', 'الافتراضي للنظام'],
  deviceUnnamed: ['Device', 'جهاز'],
  deviceLabelsHidden: [
    'Device names appear after you allow access by starting a test.',
    'تظهر أسماء الأجهزة بعد أن تبدأ اختبارًا وتسمح بالوصول إليها.',
  ],
  deviceSavedUnavailable: ['Saved device · unavailable', 'الجهاز المحفوظ · غير متاح'],
  deviceReconnectHint: [
    'Your saved device is not visible. Connect it or choose System default. Device access may need browser permission.',
    'لم نجد جهازك المحفوظ. صِله أو اختر «الافتراضي للنظام». قد يتطلب الوصول إلى الأجهزة إذنًا من المتصفح.',
  ],
  testMicrophone: ['Test microphone', 'اختبار الميكروفون'],
  stopTest: ['Stop test', 'إيقاف الاختبار'],
  micLevel: ['Microphone level', 'مستوى الميكروفون'],
  micLevelHint: ['Speak normally. The bar should move.', 'تحدّث، وسيتحرك المؤشر.'],
  playTestSound: ['Play test sound', 'تشغيل صوت تجريبي'],
  testSoundFailed: [
    'The test sound could not play on this speaker.',
    'تعذّر تشغيل الصوت التجريبي على مكبر الصوت هذا.',
  ],
  speakerUnsupported: [
    'This browser always uses your system’s default speaker. Change it in your computer’s sound settings.',
    'يستخدم هذا المتصفح مكبر الصوت الافتراضي للنظام دائمًا. غيّره من إعدادات الصوت في حاسوبك.',
  ],
  previewCamera: ['Preview camera', 'معاينة الكاميرا'],
  stopPreview: ['Stop preview', 'إيقاف المعاينة'],
  cameraPreviewLabel: ['Your camera preview', 'معاينة كاميرتك'],
  deviceDenied: [
    'Access is blocked. Allow the microphone and camera for this site from your browser’s address bar, then try again.',
    'الوصول محظور. اسمح لهذا الموقع باستخدام الميكروفون والكاميرا من شريط العنوان في المتصفح، ثم حاول مجددًا.',
  ],
  deviceMissing: [
    'No device of this kind was found. Connect one and try again.',
    'لم نجد جهازًا من هذا النوع. صِل جهازًا ثم حاول مجددًا.',
  ],
  deviceBusy: [
    'This device is in use by another app or could not start.',
    'يستخدم تطبيق آخر هذا الجهاز، أو تعذّر تشغيله.',
  ],
  deviceUnsupported: [
    'Devices are not available here. Velkari needs a secure (HTTPS) connection and a browser that supports microphones and cameras.',
    'الأجهزة غير متاحة هنا. يحتاج فيلكاري إلى اتصال آمن (HTTPS) ومتصفح يدعم الميكروفون والكاميرا.',
  ],
  devicesSavedHint: [
    'Your choices are saved on this device. During a call you can also switch devices from the call controls.',
    'تُحفظ اختياراتك على هذا الجهاز. ويمكنك تبديل الأجهزة أثناء المكالمة من أزرارها.',
  ],
  mediaAllSettings: ['All settings', 'كل الإعدادات'],
  refreshDevices: ['Refresh devices', 'تحديث قائمة الأجهزة'],
} as const satisfies Words;
