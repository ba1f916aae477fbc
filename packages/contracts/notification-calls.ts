/*
 * Describes listing notifications and marking them as read. The list takes its sections as one
 * string in the query, whereas marking takes an array in the body.
 */
import { z } from 'zod';
import { takes } from './calls.ts';
import type { MarkedRead, NotificationList } from './notifications.ts';
import { PageQuery } from './record-calls.ts';

const ListQuery = PageQuery.extend({ sections: z.string().optional() });

// Strict, because a misspelt field would otherwise read as "all".
const ReadBody = z.strictObject({
  id: z.string().optional(),
  path: z.string().optional(),
  sections: z.array(z.string()).optional(),
});

export type ReadTarget = z.infer<typeof ReadBody>;

/**
 * An empty body passes, since each field of ReadBody is optional.
 */
export const NOTIFICATION_CALLS = {
  'GET company/notifications': takes(ListQuery).gives<NotificationList>(),
  'POST company/notifications/read': takes(ReadBody).gives<MarkedRead>(),
};

export type NotificationCalls = typeof NOTIFICATION_CALLS;
