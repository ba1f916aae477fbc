import { inAppPath } from '#contracts/notifications/notifications.ts';

const ID = '[0-9a-fA-F-]{36}';
const SUPPORT_LINK = new RegExp(`^support/(inbox|tickets)/${ID}$`);
const EMAIL_LINK = new RegExp(`^email/(accounts|connect/${ID}|m/${ID}(/t/${ID})?)$`);

/**
 * A path below the company's home, or null. Support and email carry what outsiders wrote, so only
 * their known pages pass; any other link of theirs opens the area.
 */
export function safeNotificationLink(link: string | null | undefined): string | null {
  const path = inAppPath(link);
  if (path?.startsWith('support/') && !SUPPORT_LINK.test(path)) return 'support';
  if (path?.startsWith('email/') && !EMAIL_LINK.test(path)) return 'email';
  return path;
}
