/*
 * Serves a member's own notifications and marks them as read. Both calls begin with what
 * `notificationsFor` gives for the signed-in account; the first turns it into a page with counts,
 * the second picks from the unread ones those that the request means.
 */
import type { Hono } from 'hono';
import {
  NOTIFICATION_CALLS,
  type ReadTarget,
} from '#contracts/notifications/notification-calls.ts';
import {
  type BadgeCounts,
  type NotificationRecord,
  sectionKeyOf,
} from '#contracts/notifications/notifications.ts';
import { timestamp } from '#service/frame/clock.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { forEveryMember, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { isUnread, notificationsFor, notificationsOf } from './notifications.ts';

export function serveNotifications(company: Hono<ServiceEnv>): void {
  const serve = serving(company, NOTIFICATION_CALLS);

  serve('GET company/notifications', forEveryMember, (c, { input }) => {
    // The counts come from the whole list and not from the page, so they hold whatever limit is
    // asked for.
    const own = notificationsFor(c.var, c.var.account.id);
    const unread = own.filter(isUnread);
    return {
      ...pageOf(own, c.req.query()),
      unread: unread.length,
      sections: input.sections ? countBySection(unread) : undefined,
    };
  });

  serve('POST company/notifications/read', forEveryMember, (c, { input }) => {
    // Someone else's id finds nothing here and gives `updated: 0`, not an error.
    const unread = notificationsFor(c.var, c.var.account.id).filter(isUnread);
    const meant = unread.filter((notification) => isMeant(notification, input));
    const readAt = timestamp(c.var.clock);
    for (const { id } of meant) notificationsOf(c.var).update(id, { read_at: readAt });
    return { updated: meant.length };
  });
}

function countBySection(notifications: readonly NotificationRecord[]): BadgeCounts {
  const counts = new Map<string, number>();
  for (const { link } of notifications) {
    // A link that belongs to no section is left out, so the sections may add up to less than
    // `unread`.
    const section = sectionKeyOf(link ?? '');
    if (section) counts.set(section, (counts.get(section) ?? 0) + 1);
  }
  return Object.fromEntries(counts);
}

function isMeant(notification: NotificationRecord, { id, path, sections }: ReadTarget): boolean {
  const link = notification.link ?? '';
  // An id decides alone, then a path, then sections; a target with none of them means everything.
  if (id !== undefined) return notification.id === id;
  const isVisit = path !== undefined || sections !== undefined;
  // The list of meetings shows nobody who knocks. The notice goes once nobody waits.
  if (isVisit && notification.kind === 'visit_requested' && link.startsWith('meetings'))
    return false;
  // The added slash makes whole segments count: `work/tasks/7` covers `work/tasks/7/x` but not
  // `work/tasks/70`.
  if (path !== undefined) return `${bare(link)}/`.startsWith(`${bare(path)}/`);
  // Sections must be equal, so `work` does not take in `work/tasks`. An empty list marks nothing,
  // unlike no list at all.
  if (sections) return sections.some((section) => section === sectionKeyOf(link));
  return true;
}

/** Without query, fragment and outer slashes. */
function bare(path: string): string {
  return path
    .replace(/[?#].*/, '')
    .split('/')
    .filter(Boolean)
    .join('/');
}
