/*
 * Holds the zod forms for what visitors meet: the office itself, the desks of staff and AI, the
 * areas with their voice rules, and the profile a visitor gives. The office and both kinds of desk
 * share OpeningHours, so a change to it reaches all three. The objects are strict, so a misspelt
 * key fails the parse instead of being dropped. A plain boolean has to be sent, while a `flag`
 * falls back to the default written beside it.
 */
import { z } from 'zod';
import { WEEKDAYS } from '#contracts/calendar-days.ts';
import {
  emailAddress,
  flag,
  id,
  key,
  listOf,
  orNull,
  text,
  timeOfDay,
  timeZone,
  version,
  visitLength,
  whole,
} from '#contracts/fields.ts';
import {
  AI_DESK_SERVICES,
  DEFAULT_INTERACTION_METERS,
  VISIT_PURPOSES,
  VISITOR_AREA_KINDS,
  VISITOR_PROFILE_FIELDS,
  VISITOR_TO_VISITOR_RULES,
  VOICE_MODES,
  VOICE_TRIGGERS,
} from './vocabulary.ts';

/**
 * One window gives the same times to all its days. An end of "24:00" is refused here, unlike in
 * the weekly hours, so the latest end is "23:59".
 */
const OpeningWindow = z.strictObject({
  days: z.array(z.enum(WEEKDAYS)).min(1).max(7),
  start: timeOfDay,
  end: timeOfDay,
});

export type OpeningHours = z.output<typeof OpeningHours>;
/**
 * Hours without a window are refused, so an empty list can't stand for "closed". Fourteen windows
 * leave room for two on each weekday, even when every window names a single day.
 */
export const OpeningHours = z.strictObject({
  timezone: timeZone,
  windows: z.array(OpeningWindow).min(1).max(14),
});

/** A sales or booking page that visitors may open from the office. */
export type OfficeLink = z.output<typeof OfficeLink>;
export const OfficeLink = z.strictObject({
  label: text(40).min(1),
  url: text(500).refine(
    (url) => URL.canParse(url) && new URL(url).protocol === 'https:',
    'Use a full https:// address.',
  ),
});

export type OfficeVisitorSettings = z.output<typeof OfficeVisitorSettings>;
/**
 * `worldId` is nullable but not optional: without a world the key must still be sent, as null.
 */
export const OfficeVisitorSettings = z.strictObject({
  enabled: z.boolean(),
  worldId: id.nullable(),
  welcomeTitle: text(120).default(''),
  welcomeMessage: text(500).default(''),
  maxConcurrent: orNull(whole(1, 1000)),
  /** Null is always open. */
  hours: orNull(OpeningHours),
  allowFloors: flag(true),
  zoneIds: listOf(key, 50),
  roomIds: listOf(key, 50),
  visitorsVisibleTo: z.enum(['designated', 'all_members']).default('all_members'),
  staffVisibilityScope: z.enum(['walk_in', 'all_visitors']).default('walk_in'),
  visitorStaffVoice: flag(true),
  visitorToVisitorVoice: flag(false),
  aiInteraction: flag(true),
  /** Holds outside the listed areas. */
  defaultVoiceMode: z.enum(VOICE_MODES).default('silent'),
  arrivalNotifications: flag(true),
  supportWidgetId: orNull(id),
  bookingTypeId: orNull(id),
  links: listOf(OfficeLink, 3),
  version,
});

export type StaffDeskSettings = z.output<typeof StaffDeskSettings>;
/**
 * A field left out comes out of the parse as its default, with nothing to tell it from one that
 * was sent: without `availability` the member is "available". Visibility, support and voice have
 * no default, so leaving them out is an error.
 */
export const StaffDeskSettings = z.strictObject({
  userId: id,
  visibleToVisitors: z.boolean(),
  seesVisitors: z.boolean(),
  takesSupport: z.boolean(),
  voice: z.boolean(),
  text: flag(true),
  autoAccept: flag(false),
  worldId: orNull(id),
  deskEntityId: orNull(key),
  displayName: orNull(text(80)),
  showTitle: flag(true),
  showAvailability: flag(true),
  hours: orNull(OpeningHours),
  maxConcurrent: whole(1, 10).default(1),
  /** AI receptionists may send visitors to this member. */
  aiHandoff: flag(true),
  supportQueueId: orNull(id),
  availability: z.enum(['available', 'busy', 'do_not_disturb', 'offline']).default('available'),
  version,
});

export type AiDeskSettings = z.output<typeof AiDeskSettings>;
/**
 * Voice is on unless it is sent as false, whereas the staff form demands an answer. The daily
 * minutes start at 1, so zero can't be used to switch voice off.
 */
export const AiDeskSettings = z.strictObject({
  agentId: id,
  visible: z.boolean(),
  voice: flag(true),
  text: flag(true),
  service: z.enum(AI_DESK_SERVICES).default('reception'),
  /** Null is at its desk, in any service area. */
  areaId: orNull(key),
  hours: orNull(OpeningHours),
  greeting: text(300).default(''),
  escalationQueueId: orNull(id),
  dailyVoiceMinutes: orNull(whole(1, 10_000)),
  version,
});

export type VoiceRule = z.output<typeof VoiceRule>;
/**
 * Only `voiceMode` must be sent. The distance may be a fraction, as its default is, while the
 * priority is a whole number.
 */
export const VoiceRule = z.strictObject({
  voiceMode: z.enum(VOICE_MODES),
  trigger: z.enum(VOICE_TRIGGERS).default('seat'),
  interactionMeters: z.number().min(1).max(8).default(DEFAULT_INTERACTION_METERS),
  visitorToVisitor: z.enum(VISITOR_TO_VISITOR_RULES).default('inherit'),
  priority: whole(0, 100).default(0),
  eventId: orNull(id),
});

/** A floor, room or zone of the published world where visitors may go. */
export type VisitorArea = z.output<typeof VisitorArea>;
/**
 * An area without `voice` has no rule of its own, which differs from a rule whose mode is
 * "silent".
 */
export const VisitorArea = z.strictObject({
  worldId: id,
  areaType: z.enum(['floor', 'room', 'zone']),
  areaId: key,
  kind: z.enum(VISITOR_AREA_KINDS),
  label: text(120).default(''),
  seatIds: listOf(key, 500),
  enabled: flag(true),
  voice: VoiceRule.optional(),
});

/** What visitors tell about themselves at the door. */
export type VisitorProfile = z.output<typeof VisitorProfile>;
/**
 * Every field may be missing, but one that is sent must still pass its own check. `jobTitle` here
 * is `job_title` in the list of profile fields, so the two can't be matched by name alone.
 */
export const VisitorProfile = z
  .strictObject({
    email: emailAddress,
    company: text(160),
    phone: text(40),
    jobTitle: text(160),
    purpose: z.enum(VISIT_PURPOSES),
    locale: z.enum(['en', 'ar']),
  })
  .partial();

export type VisitorSettings = z.output<typeof VisitorSettings>;
/**
 * The limit of five profile fields equals the number of known ones, so a sixth in the vocabulary
 * needs a higher limit before all can be chosen.
 */
export const VisitorSettings = z.strictObject({
  officeVisitorsEnabled: z.boolean(),
  defaultVisitMinutes: visitLength,
  defaultApproval: z.enum(['automatic', 'host']),
  defaultZoneIds: z.array(key).max(50),
  profileFields: z.array(z.enum(VISITOR_PROFILE_FIELDS)).max(5),
  allowFileUploads: z.boolean(),
  showMemberTitles: z.boolean(),
  showMemberDepartments: z.boolean(),
  version,
});
