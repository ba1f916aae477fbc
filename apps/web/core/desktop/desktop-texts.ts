/*
 * Holds the wording of the desktop window in English and Arabic and gives components a hook to
 * read it. A component calls the hook, takes t from it and asks for a text by its key, passing the
 * values that the text leaves open. The toasts, the share dialog and the start screen all draw on
 * this one table, so a changed entry changes every place that names its key. The texts are plain
 * data: which one is shown is decided by the component that asks.
 */
import { useTextsAndLanguage } from '#core/texts/use-texts.ts';
import { defineTexts, type TextKey } from '#rules/texts/text-table.ts';

/**
 * Each entry is a pair, English first and Arabic second, and the order carries the meaning because
 * nothing else marks the language. A name in braces is a gap for the caller's value and has to be
 * spelled alike in both halves. With p as 42, desktopUpdateDownloading reads "Downloading the
 * update… 42%"; the percent sign belongs to the text, so callers pass the bare number. Gaps sit
 * inside the sentence because their place differs by language: desktopVersion has {v} in the
 * middle in English and at the end in Arabic.
 */
const DESKTOP_TEXTS = defineTexts({
  desktopStarting: ['Starting Velkari…', 'جارٍ تشغيل فيلكاري…'],
  desktopChecking: ['Checking for updates…', 'جارٍ البحث عن تحديثات…'],
  desktopUpdateRequired: [
    'Velkari needs an update before it can open.',
    'يحتاج فيلكاري إلى تحديث قبل تشغيله.',
  ],
  desktopUpdateDownloading: ['Downloading the update… {p}%', 'جارٍ تنزيل التحديث… {p}%'],
  desktopUpdateReady: ['Version {v} is ready to install', 'الإصدار {v} جاهز للتثبيت'],
  desktopUpdateBlocked: [
    'The required update could not be installed. Check your connection and try again.',
    'تعذّر تثبيت التحديث المطلوب. تحقّق من اتصالك وحاول مرة أخرى.',
  ],
  desktopRetry: ['Try again', 'حاول مرة أخرى'],
  desktopRestartUpdate: ['Restart and update', 'أعد التشغيل وحدّث'],
  desktopUpdateAvailable: ['Version {v} is available', 'الإصدار {v} متاح'],
  desktopUpdateAfterMeeting: [
    'You can install it after your meeting.',
    'يمكنك تثبيته بعد انتهاء اجتماعك.',
  ],
  desktopReleaseNotes: ['What’s new', 'ما الجديد'],
  desktopDownload: ['Download', 'تنزيل'],
  desktopLater: ['Later', 'لاحقًا'],

  desktopCloseBehavior: ['When you close the window', 'عند إغلاق النافذة'],
  desktopCloseBackground: ['Keep running in the background', 'متابعة العمل في الخلفية'],
  desktopCloseQuit: ['Quit Velkari', 'إغلاق فيلكاري'],
  desktopLaunchAtLogin: ['Start with the computer', 'التشغيل مع بدء الحاسوب'],
  desktopChannel: ['Updates', 'التحديثات'],
  desktopVersion: ['Version {v} is installed.', 'الإصدار المثبّت: {v}'],
  desktopAutoDownload: ['Download updates automatically', 'تنزيل التحديثات تلقائيًا'],
  desktopChannelStable: ['Stable', 'المستقر'],
  desktopChannelBeta: ['Beta', 'التجريبي'],
  desktopCheckNow: ['Check now', 'تحقّق الآن'],
  desktopUpToDate: ['Velkari is up to date.', 'لديك أحدث إصدار من فيلكاري.'],
  desktopUpdateFailed: [
    'The update did not work. Try again later.',
    'لم ينجح التحديث. حاول لاحقًا.',
  ],
  desktopUpdatesUnsignedMac: [
    'This macOS build is not signed, so it cannot update itself.',
    'نسخة macOS هذه غير موقّعة، فلا يمكنها تحديث نفسها.',
  ],
  desktopDevicesTitle: ['Signed-in computers', 'الحواسيب المسجَّل الدخول منها'],
  desktopDeviceThis: ['This computer', 'هذا الحاسوب'],
  desktopDeviceLastActive: ['Last active {t}', 'آخر نشاط: {t}'],
  desktopDeviceSignOut: ['Sign out', 'تسجيل الخروج'],

  desktopShareTitle: ['Share your screen', 'مشاركة الشاشة'],
  desktopShareScreens: ['Screens', 'الشاشات'],
  desktopShareWindows: ['Windows', 'النوافذ'],
  desktopShareAudio: ['Share system sound', 'مشاركة صوت الجهاز'],
  desktopShareAction: ['Share', 'مشاركة'],
  desktopScreen: ['Screen {n}', 'الشاشة {n}'],
  desktopShareDenied: [
    'Velkari may not record your screen. Allow it in your system’s privacy settings, then try again.',
    'لا يملك فيلكاري إذن تسجيل الشاشة. اسمح به من إعدادات الخصوصية في جهازك ثم حاول مرة أخرى.',
  ],
  desktopOpenSystemSettings: ['Open system settings', 'فتح إعدادات النظام'],
  desktopCancel: ['Cancel', 'إلغاء'],

  desktopQuitTitle: ['Quit Velkari?', 'هل تريد إغلاق فيلكاري؟'],
  desktopQuitBody: [
    'You are in a meeting. If you quit now, you leave it.',
    'أنت في اجتماع الآن، وستغادره إذا أغلقت التطبيق.',
  ],
  desktopQuitAction: ['Leave and quit', 'غادر وأغلق'],
  desktopQuitUnsaved: [
    'Some of what you typed is not saved yet and would be lost.',
    'بعض ما كتبته لم يُحفظ بعد، وستفقده.',
  ],
  desktopQuitAnyway: ['Quit without saving', 'أغلق دون حفظ'],
  desktopRestartTitle: ['Restart and update?', 'هل تريد إعادة التشغيل والتحديث؟'],
  desktopRestartAnyway: ['Restart without saving', 'أعد التشغيل دون حفظ'],
  desktopStay: ['Stay', 'البقاء'],
  desktopOpenLink: ['Open link', 'فتح الرابط'],
  desktopLinkInMeeting: [
    'You are in a meeting. Opening this link may take you out of it.',
    'أنت في اجتماع الآن، وقد يخرجك فتح هذا الرابط منه.',
  ],

  desktopGoogleWaiting: [
    'Finish signing in with Google in your browser.',
    'أكمل تسجيل الدخول عبر Google في متصفحك.',
  ],
  desktopGoogleFailed: [
    'Signing in with Google did not work. Please try again.',
    'لم ينجح تسجيل الدخول عبر Google. حاول مرة أخرى.',
  ],

  desktopContinueTitle: ['Continue in this browser', 'المتابعة في هذا المتصفح'],
  desktopContinueLead: [
    'The Velkari desktop app wants to sign you in here with this account.',
    'يريد تطبيق فيلكاري لسطح المكتب تسجيل دخولك هنا بهذا الحساب.',
  ],
  desktopContinueExpired: [
    'This link has expired or was already used. Open it again from the desktop app.',
    'انتهت صلاحية هذا الرابط أو سبق استخدامه. افتحه مرة أخرى من تطبيق سطح المكتب.',
  ],
  desktopContinueAction: ['Continue', 'متابعة'],
  desktopContinueCancel: ['Cancel', 'إلغاء'],
});

/**
 * Derived from the table, so adding or renaming an entry changes this type too, and the type check
 * can find code that still uses an old key.
 */
export type DesktopTextKey = TextKey<typeof DESKTOP_TEXTS>;

/**
 * Being a hook, it must be called at the top level of a component or another hook, not in an event
 * handler. Handlers use the t that was taken during render. The table is bound here, so callers
 * name only a key and its values.
 */
export function useDesktopText() {
  return useTextsAndLanguage(DESKTOP_TEXTS);
}
