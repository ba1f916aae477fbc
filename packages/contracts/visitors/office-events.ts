/*
 * Checks the forms for holding an office event, registering for it and inviting people to it. The
 * objects are strict, so an unknown key fails the parse, and the exported types are inferred from
 * the schemas, so fields with a default are present in them. The event form also compares its two
 * dates with each other.
 */
import { z } from 'zod';
import {
  emailAddress,
  flag,
  id,
  key,
  listOf,
  moment,
  orNull,
  text,
  timeZone,
  whole,
} from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import { EVENT_VISIT_MINUTES, LONGEST_EVENT_MS } from './visit-times.ts';
import { OFFICE_EVENT_TYPES } from './vocabulary.ts';

export type OfficeEvent = z.output<typeof OfficeEvent>;
/**
 * Only worldId, name, startsAt and endsAt have to be sent; the lists, flags and nullable fields
 * may be left out.
 */
export const OfficeEvent = z
  .strictObject({
    worldId: id,
    name: text(160).min(2),
    description: text(4000).default(''),
    eventType: z.enum(OFFICE_EVENT_TYPES).default('custom'),
    startsAt: moment,
    endsAt: moment,
    timezone: timeZone.default('UTC'),
    visibility: z.enum(['public', 'invitation']).default('invitation'),
    registrationFields: listOf(z.enum(['email', 'company', 'job_title', 'phone']), 4),
    approvalMode: z.enum(['automatic', 'host']).default('automatic'),
    capacityRegistered: orNull(whole(1, 100_000)),
    capacityAdmitted: orNull(whole(1, 100_000)),
    capacityConcurrent: orNull(whole(1, 10_000)),
    expectedAttendees: orNull(whole(1, 100_000)),
    visitMinutes: whole(EVENT_VISIT_MINUTES.min, EVENT_VISIT_MINUTES.max).default(240),
    hostUserId: orNull(id),
    floorIds: listOf(key, 20),
    zoneIds: listOf(key, 50),
    roomIds: listOf(key, 50),
    seatIds: listOf(key, 1000),
    meetingId: orNull(id),
    allowCamera: flag(false),
    allowMicrophone: flag(false),
    allowChatHost: flag(true),
    autoJoin: flag(false),
    walkIn: flag(false),
    audienceSpeech: z.enum(['off', 'raise_hand']).default('off'),
    presenterUserIds: listOf(id, 20),
    moderatorUserIds: listOf(id, 20),
    allowScreen: flag(true),
    allowChat: flag(true),
    screenEntityId: orNull(key),
    version: z.int().min(1).optional(),
  })
  .superRefine(({ startsAt, endsAt }, context) => {
    // Compares instants, so offsets count: from 2030-01-01T00:00:00Z to 2030-01-08T03:00:00+03:00
    // is exactly 604,800,000 ms. An unreadable date gives NaN, for which both comparisons below
    // are false.
    const lengthMs = Date.parse(endsAt) - Date.parse(startsAt);
    // The issue is put on endsAt, whichever of the two dates was mistyped.
    const report = (message: string) =>
      context.addIssue({ code: 'custom', path: ['endsAt'], message });
    if (lengthMs <= 0) report('The event must end after it starts.');
    // Exactly seven days still pass. The message states the limit in words, so it has to change
    // together with LONGEST_EVENT_MS.
    if (lengthMs > LONGEST_EVENT_MS) report('An event lasts at most 7 days.');
  });

export type EventRegistration = z.output<typeof EventRegistration>;
export const EventRegistration = z.strictObject({
  name: visibleName({ max: 120 }),
  email: emailAddress.optional(),
  company: text(160).optional(),
  jobTitle: text(160).optional(),
  phone: text(40).optional(),
  consent: z.literal(true),
});

const Invitee = z.strictObject({ email: emailAddress, name: text(120).min(1).optional() });

export type EventInvitations = z.output<typeof EventInvitations>;
/**
 * One invitee that fails its check fails the whole request, and so does an empty list.
 */
export const EventInvitations = z.strictObject({ invitees: z.array(Invitee).min(1).max(500) });
