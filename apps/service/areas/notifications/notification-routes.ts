import { Hono } from 'hono';
import { z } from 'zod';
import {
  type BadgeCounts,
  type NotificationList,
  type NotificationRecord,
  sectionKeyOf,
} from '#contracts/notifications.ts';
import { timestamp } from '#service/frame/clock.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { forEveryMember, type ServiceEnv } from '#service/frame/route.ts';
import { isUnread, notificationsFor, notificationsOf } from './notifications.ts';

// Strict, because a misspelt field would otherwise read as "all".
const ReadBody = z.strictObject({
  id: z.string().optional(),
  path: z.string().optional(),
  sections: z.array(z.string()).optional(),
});

export function notificationRoutes() {
  const routes = new Hono<ServiceEnv>();

  routes.get('/', forEveryMember, (c) => {
    const own = notificationsFor(c.var, c.var.account.id);
    const unread = own.filter(isUnread);
    return c.json<NotificationList>({
      ...pageOf(own, c.req.query()),
      unread: unread.length,
      sections: c.req.query('sections') ? countBySection(unread) : undefined,
    });
  });

  routes.post('/read', forEveryMember, async (c) => {
    const target = ReadBody.parse(await c.req.json());
    const unread = notificationsFor(c.var, c.var.account.id).filter(isUnread);
    const meant = unread.filter((notification) => isMeant(notification, target));
    const readAt = timestamp(c.var.clock);
    for (const { id } of meant) notificationsOf(c.var).update(id, { read_at: readAt });
    return c.json({ updated: meant.length });
  });

  return routes;
}

function countBySection(notifications: readonly NotificationRecord[]): BadgeCounts {
  const counts = new Map<string, number>();
  for (const { link } of notifications) {
    const section = sectionKeyOf(link ?? '');
    if (section) counts.set(section, (counts.get(section) ?? 0) + 1);
  }
  return Object.fromEntries(counts);
}

function isMeant(
  notification: NotificationRecord,
  { id, path, sections }: z.infer<typeof ReadBody>,
): boolean {
  const link = notification.link ?? '';
  if (id !== undefined) return notification.id === id;
  if (path !== undefined) return `${bare(link)}/`.startsWith(`${bare(path)}/`);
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
