/*
 * Checks the input for a new meeting and for a company's meeting policy. MeetingInput checks
 * single fields and fills in defaults, then applies the rules that tie fields together, such as
 * times to each other and a room to its world. MeetingPolicyInput draws its ranges and defaults
 * from the neighbouring modules, so those are changed there.
 */
import { z } from 'zod';
import { wholeIn } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import { isValidTimeZone } from '#contracts/time-zones.ts';
import {
  MAX_MEETING_AGENDA,
  MAX_MEETING_DESCRIPTION,
  MAX_MEETING_TITLE,
  MOST_INVITEES,
  MEETING_POLICY_RANGES as RANGES,
} from './meeting-limits.ts';
import { DEFAULT_MEETING_POLICY as DEFAULTS } from './meeting-policy.ts';
import { MEETING_TYPES } from './meetings.ts';

const Id = z.string().min(1).max(200);
/**
 * Shared by both keeping times, so a new range moves both; only the chat's may also be null.
 */
const Days = wholeIn(RANGES.retentionDays);

/**
 * Times must end in Z here; offsets are refused. Start and end are compared as parsed moments,
 * since texts may differ in precision, and equal ones are refused. An end without a start fails
 * too, because no comparison with NaN holds. The refinements report in the order written, which
 * decides the message shown first.
 */
export const MeetingInput = z
  .strictObject({
    title: visibleName({ max: MAX_MEETING_TITLE }),
    description: z.string().max(MAX_MEETING_DESCRIPTION).default(''),
    type: z.enum(MEETING_TYPES).default('instant'),
    startsAt: z.iso.datetime().optional(),
    endsAt: z.iso.datetime().optional(),
    timezone: z.string().max(80).refine(isValidTimeZone).default('UTC'),
    worldId: Id.optional(),
    roomId: z.string().min(1).max(160).optional(),
    invitees: z.array(Id).max(MOST_INVITEES).default([]),
    agenda: z.string().max(MAX_MEETING_AGENDA).default(''),
    links: z.array(Id).max(12).default([]),
    waitingRoom: z.boolean().default(true),
  })
  .refine(
    ({ startsAt = '', endsAt }) => !endsAt || Date.parse(endsAt) > Date.parse(startsAt),
    'End must follow start',
  )
  .refine(
    ({ type, startsAt }) => type !== 'scheduled' || startsAt,
    'Scheduled meetings need a start time',
  )
  .refine(({ worldId, roomId }) => worldId || !roomId, 'Rooms belong to a world')
  .refine(
    ({ type, invitees }) => type !== 'direct_call' || invitees.length === 1,
    'Direct calls need one recipient',
  );
export type MeetingInput = z.input<typeof MeetingInput>;

/** The policy travels whole: a field that is left out goes back to its default. */
export const MeetingPolicyInput = z.strictObject({
  externalGuests: z.boolean().default(DEFAULTS.externalGuests),
  screenSharing: z.boolean().default(DEFAULTS.screenSharing),
  video: z.boolean().default(DEFAULTS.video),
  waitingRoom: z.boolean().default(DEFAULTS.waitingRoom),
  maxParticipants: wholeIn(RANGES.maxParticipants).default(DEFAULTS.maxParticipants),
  recording: z.enum(['disabled', 'host_only']).default(DEFAULTS.recording),
  guestUpload: z.boolean().default(DEFAULTS.guestUpload),
  guestRestrictedFiles: z.boolean().default(DEFAULTS.guestRestrictedFiles),
  transcription: z.boolean().default(DEFAULTS.transcription),
  encryption: z.enum(['transport', 'e2ee_required']).default(DEFAULTS.encryption),
  retentionDays: Days.default(DEFAULTS.retentionDays),
  chatRetentionDays: Days.nullable().default(DEFAULTS.chatRetentionDays),
  chatReadReceipts: z.boolean().default(DEFAULTS.chatReadReceipts),
});
