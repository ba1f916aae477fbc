/**
 * Keeps the wording of the notifications panel as English and Arabic pairs in that order, with as
 * const preserving the keys and the literal texts as types.
 */
export const NOTIFICATION_WORDS = {
  notifications: ['Notifications', 'الإشعارات'],
  notificationSound: ['Play a sound', 'تشغيل صوت التنبيه'],
  markAllRead: ['Mark all read', 'تحديد الكل كمقروء'],
  noNotificationsYet: ['No notifications yet', 'لا إشعارات بعد'],
  noNotificationsLead: [
    'What needs your attention will show up here.',
    'سيظهر هنا كل ما يحتاج إلى انتباهك.',
  ],
  notificationsFailed: ['Your notifications could not be loaded', 'تعذّر تحميل إشعاراتك'],
  unread: ['Unread', 'غير مقروء'],
} as const;
