/**
 * Holds the dock's texts by key, each as a pair of English and Arabic. A slot such as {n} or
 * {name} is spelled the same in both.
 */
export const DOCK_WORDS = {
  launcher: ['Messages', 'الرسائل'],
  launcherUnread: ['Messages, {n} unread', 'الرسائل، {n} غير مقروءة'],
  expand: ['Open as a full page', 'فتح في صفحة كاملة'],
  sound: ['Sound for new messages', 'صوت للرسائل الجديدة'],
  newFrom: ['New message from {name}', 'رسالة جديدة من {name}'],
  unavailable: ['Chat is not turned on for your company.', 'المحادثات غير مفعّلة لشركتك.'],
  pickThread: ['Pick a chat, or start a new one.', 'اختر محادثة أو ابدأ واحدة جديدة.'],
  statusMenu: ['My status', 'حالتي'],
  savedMenu: ['Saved', 'المحفوظات'],
} as const;
