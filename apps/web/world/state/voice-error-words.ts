/*
 * Holds the sentences, English first and Arabic second, that tell a person why talking or sharing
 * a camera or screen failed. The tables in voice-tables.ts turn an error code into one of these
 * keys, so a key renamed here has to be renamed there as well.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * Two codes, camera_not_allowed and screen_not_allowed, share huddleErrNotAllowed, so its wording
 * has to fit both. "satisfies" checks the shape, while "as const" keeps the exact keys and texts
 * in the type.
 */
export const VOICE_ERROR_WORDS = {
  voiceErrMicDenied: [
    'Microphone access was denied. Allow it in your browser to talk.',
    'تم رفض الوصول إلى الميكروفون. اسمح به في المتصفح لتتمكن من التحدث.',
  ],
  voiceErrMicMissing: ['No microphone was found.', 'لم يُعثر على ميكروفون.'],
  voiceErrMicBusy: ['Another app is using the microphone.', 'هناك تطبيق آخر يستخدم الميكروفون.'],
  voiceErrInsecure: [
    'Voice needs a secure (HTTPS) connection.',
    'يتطلب الصوت اتصالًا آمنًا (HTTPS).',
  ],
  voiceErrUnavailable: ['Voice is not available right now.', 'الصوت غير متاح حاليًا.'],
  huddleErrRequired: [
    'Walk up to someone to share your camera or screen.',
    'اقترب من أحد لتشارك الكاميرا أو الشاشة.',
  ],
  huddleErrVisitorsOnly: [
    'Camera and screen need a colleague in the conversation.',
    'تتطلب مشاركة الكاميرا والشاشة وجود زميل في المحادثة.',
  ],
  huddleErrCamDenied: [
    'Camera access was denied. Allow it in your browser.',
    'تم رفض الوصول إلى الكاميرا. اسمح به في المتصفح.',
  ],
  huddleErrCamMissing: ['No camera was found.', 'لم يُعثر على كاميرا.'],
  huddleErrCamBusy: ['Another app is using the camera.', 'هناك تطبيق آخر يستخدم الكاميرا.'],
  huddleErrCamera: ['The camera could not be started.', 'تعذّر تشغيل الكاميرا.'],
  huddleErrScreen: ['Your screen could not be shared.', 'تعذّرت مشاركة الشاشة.'],
  huddleErrNotAllowed: [
    'You are not allowed to share this here.',
    'لا تملك صلاحية هذه المشاركة هنا.',
  ],
} as const satisfies Words;
