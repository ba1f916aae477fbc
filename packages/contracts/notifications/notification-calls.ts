/*
 * Lists the notification calls by method and path, each with what it takes and what it answers.
 * Bodies and queries are Zod schemas, which exist at run time, while answers are type arguments
 * only and leave nothing to check against.
 */
import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import { memberOf } from '#contracts/open-set.ts';
import { PageQuery } from '#contracts/records/record-calls.ts';
import { isValidTimeZone } from '#contracts/time-zones.ts';
import {
  NOTIFICATION_CATEGORIES,
  type NotificationPreferences,
  type NotificationRouting,
} from './notification-preferences.ts';
import type { MarkedRead, NotificationList } from './notifications.ts';

/**
 * A single string here, whereas `ReadBody` takes sections as an array.
 */
const ListQuery = PageQuery.extend({ sections: z.string().optional() });

// Strict, because a misspelt field would otherwise read as "all".
const ReadBody = z.strictObject({
  id: z.string().optional(),
  path: z.string().optional(),
  sections: z.array(z.string()).optional(),
});

export type ReadTarget = z.infer<typeof ReadBody>;

const Channels = z.object({ inApp: z.boolean(), email: z.boolean(), push: z.boolean() });

/**
 * `partial` loosens only the outer fields: `digest` may be missing, but `{ enabled: true }`
 * without `hour` fails, and so does a category that lacks one of its three channels. A null
 * `timezone` passes without the time zone check, because `nullable` wraps the refined string.
 */
const PreferencesBody = z
  .strictObject({
    categories: z.partialRecord(memberOf(NOTIFICATION_CATEGORIES), Channels),
    digest: z.object({ enabled: z.boolean(), hour: z.int().min(0).max(23) }),
    timezone: z.string().refine(isValidTimeZone).nullable(),
  })
  .partial();

export type PreferencesChange = z.input<typeof PreferencesBody>;

/**
 * Nullable is not optional: a body without `userId` fails instead of turning into a rule for
 * everyone.
 */
const RuleBody = z.object({
  /** Null for everyone. */
  userId: z.string().nullable(),
  category: memberOf(NOTIFICATION_CATEGORIES),
  /** Null takes the rule away. */
  delivery: z.enum(['email', 'app', 'off']).nullable(),
});

export type RuleChange = z.input<typeof RuleBody>;

export const NOTIFICATION_CALLS = {
  'GET notification-policies': gives<NotificationRouting>(),
  'PUT notification-policies': takes(RuleBody).gives<NotificationRouting>(),
  'GET notification-preferences': gives<NotificationPreferences>(),
  'PUT notification-preferences': takes(PreferencesBody).gives<NotificationPreferences>(),
  'GET company/notifications': takes(ListQuery).gives<NotificationList>(),
  'POST company/notifications/read': takes(ReadBody).gives<MarkedRead>(),
};

export type NotificationCalls = typeof NOTIFICATION_CALLS;
