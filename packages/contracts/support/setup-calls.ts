/*
 * Checks changes to the desk's settings, inboxes, queues, SLA policies and business hours, and
 * names the answer of each call. Limits come from support-limits.ts through small shared schemas,
 * so a bound is changed there and not in a body. Each body serves the create call as it is and the
 * update call with `version` added. Archiving takes no body, only the id in the path.
 */
import { z } from 'zod';
import { isDay } from '#contracts/calendar-days.ts';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { daysInAddress } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import { memberOf } from '#contracts/open-set.ts';
import { timeZoneSchema, weeklyHoursSchema } from '#contracts/weekly-hours.ts';
import { ROUTING_MODES, type SupportSettings } from './desk-setup.ts';
import { SETUP_LENGTHS, SETUP_RANGES } from './support-limits.ts';
import { TICKET_PRIORITIES } from './tickets.ts';

const name = visibleName({ max: SETUP_LENGTHS.name });
const description = z.string().max(SETUP_LENGTHS.description);
/**
 * The key must be sent, with null for no reference. Whether the record exists cannot be seen here.
 */
const reference = z.string().nullable();
const version = z.int();

/**
 * Both ends count: `warningPercent` takes 10 and 99 but refuses 9, 100 and 50.5. The `keyof` type
 * makes a field without a range fail to compile.
 */
function whole(field: keyof typeof SETUP_RANGES) {
  return z.int().min(SETUP_RANGES[field].min).max(SETUP_RANGES[field].max);
}

/**
 * `brand` is trimmed and may end up empty, as may the description, so neither needs null.
 */
const InboxBody = z.object({
  name,
  description,
  brand: z.string().trim().max(SETUP_LENGTHS.brand),
  defaultQueueId: reference,
  isDefault: z.boolean(),
  memberUserIds: z.array(z.string()),
});

const QueueBody = z.object({
  name,
  description,
  inboxId: reference,
  teamId: reference,
  defaultSlaId: reference,
  businessHoursId: reference,
  routingMode: memberOf(ROUTING_MODES),
  capacityPerAgent: whole('capacityPerAgent'),
  routingPriority: whole('routingPriority'),
  isDefault: z.boolean(),
  members: z.array(z.object({ userId: z.string(), role: z.enum(['agent', 'manager']) })),
});

/**
 * Equal times pass the first refinement. The second lets hours stay chosen while
 * `useBusinessHours` is false, but needs an id once it is true. Because of these refinements the
 * update uses `safeExtend`, which keeps them for the larger body.
 */
const SlaBody = z
  .object({
    name,
    description,
    responseMinutes: whole('responseMinutes'),
    resolutionMinutes: whole('resolutionMinutes'),
    priority: z.enum(TICKET_PRIORITIES).nullable(),
    useBusinessHours: z.boolean(),
    businessHoursId: reference,
    pauseWhenWaiting: z.boolean(),
    warningPercent: whole('warningPercent'),
    isDefault: z.boolean(),
  })
  .refine((sla) => sla.resolutionMinutes >= sla.responseMinutes, 'Resolved before it is answered')
  .refine((sla) => !sla.useBusinessHours || sla.businessHoursId, 'Business hours are missing');

const HoursBody = z.object({
  name,
  timezone: timeZoneSchema,
  schedule: weeklyHoursSchema,
  closedDates: z.array(z.string().refine(isDay, 'Not a date')),
});

/**
 * Holds `version` itself because settings are only updated, never created. `messageRetentionDays`
 * is null or 30 to 3650, while `visitorRetentionDays` must be a number.
 */
const SettingsBody = z.object({
  version,
  defaultInboxId: reference,
  defaultQueueId: reference,
  defaultSlaId: reference,
  autoCloseDays: whole('autoCloseDays'),
  csatEnabled: z.boolean(),
  messageRetentionDays: whole('messageRetentionDays').nullable(),
  visitorRetentionDays: whole('visitorRetentionDays'),
});

export type InboxValues = z.output<typeof InboxBody>;
/**
 * The input side, unlike its neighbours: the values as they are before parsing, which may differ
 * in type where a field's schema converts.
 */
export type QueueValues = z.input<typeof QueueBody>;
export type SlaValues = z.output<typeof SlaBody>;
export type HoursValues = z.output<typeof HoursBody>;

/** Changes to what the desk is made of. Its lists stand in `SUPPORT_CALLS`. */
export const SUPPORT_SETUP_CALLS = {
  'GET support/settings': gives<SupportSettings>(),
  'PUT support/settings': takes(SettingsBody).gives<Unread>(),
  /** @ours How many messages and visits shorter keeping times would delete. */
  'GET support/settings/older': takes(
    z.object({ messageDays: daysInAddress.optional(), visitDays: daysInAddress }),
  ).gives<{ count: number }>(),

  'POST support/inboxes': takes(InboxBody).gives<Unread>(),
  'PUT support/inboxes/:id': takes(InboxBody.extend({ version })).gives<Unread>(),
  'POST support/inboxes/:id/archive': gives<Unread>(),

  'POST support/queues': takes(QueueBody).gives<Unread>(),
  'PUT support/queues/:id': takes(QueueBody.extend({ version })).gives<Unread>(),
  'POST support/queues/:id/archive': gives<Unread>(),

  'POST support/slas': takes(SlaBody).gives<Unread>(),
  'PUT support/slas/:id': takes(SlaBody.safeExtend({ version })).gives<Unread>(),
  'POST support/slas/:id/archive': gives<Unread>(),

  'POST support/business-hours': takes(HoursBody).gives<Unread>(),
  'PUT support/business-hours/:id': takes(HoursBody.extend({ version })).gives<Unread>(),
  'POST support/business-hours/:id/archive': gives<Unread>(),
};

export type SupportSetupCalls = typeof SUPPORT_SETUP_CALLS;
