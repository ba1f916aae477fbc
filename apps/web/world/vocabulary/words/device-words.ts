/*
 * Holds a second set of English and Arabic wording for the device settings, typed against the text
 * table in #core, not the one in #rules. It shares its export name and nearly all its keys with
 * the table under texts/, but many of the sentences differ. world-texts.ts imports the one under
 * texts/, so an edit here does not reach WORLD_WORDS. Check the import path before changing a
 * sentence.
 */
import type { Words } from '#core/texts/text-table.ts';

/**
 * Unlike the table under texts/, this one has no mediaAllSettings key, so code that asks for that
 * key cannot simply switch from one to the other. The Arabic also uses another word for the
 * speaker, the same in speaker and speakerUnsupported; keep those two alike. The label of
 * systemDefault is quoted inside deviceReconnectHint in both languages and has to change with it.
 * The promise in videoCameraLead, that only the person sees the preview, binds whatever code shows
 * it.
 */
export const DEVICE_WORDS = {
  worldSoundsHeading: ['Office sounds', 'أصوات المكتب'],
  volume: ['Volume', 'مستوى الصوت'],
  audioHint: ['Footsteps and other sounds of the office.', 'وقع الخطوات وبقية أصوات المكتب.'],
  microphone: ['Microphone', 'الميكروفون'],
  speaker: ['Speaker', 'السماعة'],
  videoCamera: ['Camera', 'الكاميرا'],
  videoCameraLead: ['Only you see this preview.', 'لا يرى هذه المعاينة غيرك.'],
  systemDefault: ['System default', 'الافتراضي للنظام'],
  deviceUnnamed: ['Unnamed device', 'جهاز بلا اسم'],
  deviceLabelsHidden: [
    'Device names appear once you allow access.',
    'تظهر أسماء الأجهزة بعد أن تسمح بالوصول إليها.',
  ],
  deviceSavedUnavailable: ['Saved device · unavailable', 'الجهاز المحفوظ · غير متاح'],
  deviceReconnectHint: [
    'Your saved device is not visible. Connect it or choose System default. Device access may need browser permission.',
    'لم نجد جهازك المحفوظ. صِله أو اختر «الافتراضي للنظام». قد يتطلب الوصول إلى الأجهزة إذنًا من المتصفح.',
  ],
  testMicrophone: ['Test microphone', 'تجربة الميكروفون'],
  stopTest: ['Stop test', 'إيقاف التجربة'],
  micLevel: ['Microphone level', 'مستوى الميكروفون'],
  micLevelHint: ['Say something: the bar should move.', 'تحدّث، وسيتحرك المؤشر.'],
  playTestSound: ['Play test sound', 'تشغيل صوت تجريبي'],
  testSoundFailed: ['The test sound could not be played.', 'تعذّر تشغيل الصوت التجريبي.'],
  speakerUnsupported: [
    'This browser always uses your system’s default speaker. Change it in your computer’s sound settings.',
    'يستخدم هذا المتصفح سماعة النظام الافتراضية دائمًا. غيّرها من إعدادات الصوت في حاسوبك.',
  ],
  previewCamera: ['Preview camera', 'معاينة الكاميرا'],
  stopPreview: ['Stop preview', 'إيقاف المعاينة'],
  cameraPreviewLabel: ['Camera preview', 'معاينة الكاميرا'],
  deviceDenied: [
    'Access is blocked. Allow the microphone and camera for this site from your browser’s address bar, then try again.',
    'الوصول محظور. اسمح لهذا الموقع باستخدام الميكروفون والكاميرا من شريط العنوان في المتصفح، ثم حاول مجددًا.',
  ],
  deviceMissing: [
    'That device was not found. Connect it or choose another.',
    'لم نجد هذا الجهاز. صِله أو اختر غيره.',
  ],
  deviceBusy: [
    'Another app is using that device. Close it and try again.',
    'يستخدم تطبيق آخر هذا الجهاز. أغلقه ثم حاول مجددًا.',
  ],
  deviceUnsupported: [
    'Devices are not available here. Velkari needs a secure (HTTPS) connection and a browser that supports microphones and cameras.',
    'الأجهزة غير متاحة هنا. يحتاج فيلكاري إلى اتصال آمن (HTTPS) ومتصفح يدعم الميكروفون والكاميرا.',
  ],
  devicesSavedHint: [
    'Your choices are used in the office and in meetings.',
    'تُستخدم اختياراتك في المكتب وفي الاجتماعات.',
  ],
  refreshDevices: ['Refresh devices', 'تحديث قائمة الأجهزة'],
} as const satisfies Words;
