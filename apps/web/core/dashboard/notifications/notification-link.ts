import type { Membership } from '#contracts/accounts/session.ts';
import { linkFor } from '#rules/people/area-permissions.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

const ID = '[0-9a-fA-F-]{36}';
const SUPPORT_LINK = new RegExp(`^support/(inbox|tickets)/${ID}$`);
const EMAIL_LINK = new RegExp(`^email/(accounts|connect/${ID}|m/${ID}(/t/${ID})?)$`);

/**
 * A path below the company's home that its reader may open, or null. Support and email carry what outsiders wrote, so only
 * their known pages pass; any other link of theirs opens the area.
 */
export function safeNotificationLink(
  link: string | null | undefined,
  { permissions }: Pick<Membership, 'permissions'>,
): string | null {
  const path = linkFor(permissions, link);
  if (path?.startsWith('support/') && !SUPPORT_LINK.test(path)) return 'support';
  if (path?.startsWith('email/') && !EMAIL_LINK.test(path)) return 'email';
  return path;
}

/** Whoever waits at an office's door is let in from its own notices, so it opens with them. */
export function openNoticesIn(path: string): void {
  if (/^world(\/|$)/.test(path)) worldUiStore.getState().setModal('notifications');
}
