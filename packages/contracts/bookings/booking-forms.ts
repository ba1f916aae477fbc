/*
 * Checks and normalises what members and visitors send about bookings, and gives the shape of the
 * overview that is answered. Small pieces such as Timestamp, Color and Day are shared by the
 * larger forms, so a change to one reaches each form built on it. The `refine` rules then compare
 * members with one another, which no single member's schema could do. Types made with `z.output`
 * are what code holds after parsing, defaults filled in; those made with `z.input` are what a
 * caller may send.
 */
import { z } from 'zod';
import { daysBetween, isDay, WEEKDAYS } from '#contracts/calendar-days.ts';
import { COLOUR_PATTERN } from '#contracts/colours.ts';
import { domainSchema } from '#contracts/domain-names.ts';
import { text, timeOfDay, whole } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import { END_TIME_PATTERN } from '#contracts/times-of-day.ts';
import { MAX_INTERVALS_A_DAY, timeZoneSchema } from '#contracts/weekly-hours.ts';
import {
  BOOKING_GUEST_LENGTHS,
  BOOKING_TYPE_LENGTHS,
  MAX_ALLOWED_DOMAINS,
  MAX_DAYS_AHEAD,
  MAX_LOCATION_LENGTH,
  MAX_REMINDER_MINUTES,
  USUAL_DAYS_AHEAD,
} from './booking-limits.ts';
import {
  APPROVALS,
  ASSIGNMENTS,
  BOOKING_STATUSES,
  type BookingHost,
  DEFAULT_BOOKING_COLOR,
  FIELD_MODES,
  LEAD_POLICIES,
  LOCATION_KINDS,
  PAGE_LANGUAGES,
  SLOT_STEPS,
  TYPE_ICONS,
  TYPE_STATUSES,
  WIDGET_LAYOUTS,
} from './bookings.ts';

/**
 * Compared with the difference between the two days, so both ends count: 2025-01-01 to 2025-02-15
 * differs by 45 and passes, although it covers 46 days.
 */
const MAX_SLOT_RANGE_DAYS = 45;

/**
 * The form alone is not enough: 2025-02-30 has the right digits but is refused, since `isDay`
 * wants the parsed date to give back the same text.
 */
export const Day = z.string().refine(isDay, 'Expected a day as YYYY-MM-DD');
/** In one written form, so that text order is time order. */
const Timestamp = z.iso
  .datetime({ offset: true })
  .transform((time) => new Date(time).toISOString());
/**
 * Looser than `z.uuid()`: the grouping of hexadecimal digits counts, not the version and variant
 * bits.
 */
const Id = z.guid();
const Color = z.string().regex(COLOUR_PATTERN);
const Locale = z.enum(['en', 'ar']).default('en');
const Version = z.number().int().positive().optional();
/**
 * Minutes in steps of five: 15 passes, 12 does not, and an absent pause becomes 0.
 */
const Pause = whole(0, 120).multipleOf(5).default(0);
/**
 * In minutes, so the upper bound is 30 days (30 × 24 × 60).
 */
const Notice = whole(0, 43_200);
const FieldMode = z.enum(FIELD_MODES);

/**
 * The slug is lowercased before its pattern is tested, so "Intro-Call" is kept as "intro-call",
 * while "-call" fails because a dash may not stand at either end. Unknown members are refused. Two
 * rules span members: 'single' needs exactly one host, whereas the other assignments accept one or
 * more, and 'in_person' and 'custom' need a location text, for which the default empty text does
 * not count.
 */
export const BookingType = z
  .strictObject({
    name: visibleName({ min: 2, max: BOOKING_TYPE_LENGTHS.name }),
    slug: text(BOOKING_TYPE_LENGTHS.slug)
      .toLowerCase()
      .regex(/^[a-z0-9]([a-z0-9-]*[a-z0-9])?$/, 'Use letters, numbers and dashes'),
    description: text(BOOKING_TYPE_LENGTHS.description).default(''),
    durationMinutes: whole(5, 480).multipleOf(5, 'Use steps of five minutes'),
    slotStepMinutes: z.number().pipe(z.literal(SLOT_STEPS)).default(30),
    assignment: z.enum(ASSIGNMENTS).default('single'),
    approval: z.enum(APPROVALS).default('automatic'),
    hostUserIds: z.array(Id).min(1).max(50),
    locationKind: z.enum(LOCATION_KINDS).default('velkari_meeting'),
    locationText: text(MAX_LOCATION_LENGTH).default(''),
    worldId: Id.nullable().default(null),
    roomId: z.string().max(160).nullable().default(null),
    capacity: whole(1, 50).default(1),
    bufferBeforeMinutes: Pause,
    bufferAfterMinutes: Pause,
    minNoticeMinutes: Notice.default(120),
    maxAdvanceDays: whole(1, MAX_DAYS_AHEAD).default(USUAL_DAYS_AHEAD),
    allowCancel: z.boolean().default(true),
    cancelNoticeMinutes: Notice.default(0),
    allowReschedule: z.boolean().default(true),
    rescheduleNoticeMinutes: Notice.default(0),
    linkExpiresAt: Timestamp.nullable().default(null),
    fields: z
      .strictObject({ phone: FieldMode, company: FieldMode, notes: FieldMode })
      .default({ phone: 'hidden', company: 'hidden', notes: 'optional' }),
    status: z.enum(TYPE_STATUSES).default('draft'),
    color: Color.default(DEFAULT_BOOKING_COLOR),
    icon: z.enum(TYPE_ICONS).default('calendar'),
    version: Version,
  })
  .refine((type) => type.assignment !== 'single' || type.hostUserIds.length === 1, {
    path: ['hostUserIds'],
    error: 'A single-host booking type has exactly one host',
  })
  .refine((type) => !['in_person', 'custom'].includes(type.locationKind) || type.locationText, {
    path: ['locationText'],
    error: 'Say where the appointment takes place',
  });
export type BookingType = z.output<typeof BookingType>;

/**
 * There are no defaults here, so a save has to send the settings whole; only `version` may be left
 * out.
 */
export const BookingPageSettings = z.strictObject({
  pageEnabled: z.boolean(),
  widgetEnabled: z.boolean(),
  allowedDomains: z.array(domainSchema).max(MAX_ALLOWED_DOMAINS),
  accentColor: Color,
  showLogo: z.boolean(),
  widgetLayout: z.enum(WIDGET_LAYOUTS),
  defaultLocale: z.enum(PAGE_LANGUAGES),
  intro: text(500),
  leadPolicy: z.enum(LEAD_POLICIES),
  reminderMinutes: whole(0, MAX_REMINDER_MINUTES),
  version: Version,
});
export type BookingPageSettings = z.output<typeof BookingPageSettings>;

/**
 * The address is lowercased before it is checked, so one typed in capitals is stored in the same
 * form. Phone, company and notes stay optional even where a booking type's `fields` say
 * 'required', because this schema does not see the type.
 */
const BookingGuest = z.strictObject({
  name: visibleName({ max: BOOKING_GUEST_LENGTHS.name }),
  email: text(BOOKING_GUEST_LENGTHS.email).toLowerCase().pipe(z.email()),
  phone: text(BOOKING_GUEST_LENGTHS.phone).optional(),
  company: text(BOOKING_GUEST_LENGTHS.company).optional(),
  notes: text(BOOKING_GUEST_LENGTHS.notes).optional(),
});

/**
 * Spread into both kinds of NewBooking, so that they agree on these members.
 */
const OfEveryBooking = {
  startsAt: Timestamp,
  customerId: Id.optional(),
  locale: Locale,
  timezone: timeZoneSchema.optional(),
};

/**
 * `kind` picks the form. Comparing the ends as text works only because Timestamp has already
 * turned both into UTC: 10:00+02:00 becomes 08:00Z and 09:30+01:00 becomes 08:30Z, so that end is
 * rightly later, though its raw text sorts earlier. Equal times are refused. The world needs a
 * guest, while a meeting or a plain appointment does without.
 */
export const NewBooking = z.discriminatedUnion('kind', [
  z.strictObject({
    kind: z.literal('booking'),
    typeId: Id,
    hostUserId: Id.optional(),
    guest: BookingGuest,
    ...OfEveryBooking,
  }),
  z
    .strictObject({
      kind: z.literal('appointment'),
      title: visibleName({ max: 160 }),
      endsAt: Timestamp,
      locationText: text(MAX_LOCATION_LENGTH).default(''),
      withMeeting: z.boolean().default(false),
      withWorld: z.boolean().default(false),
      worldId: Id.optional(),
      guest: BookingGuest.pick({ name: true, email: true }).optional(),
      ...OfEveryBooking,
    })
    .refine((body) => body.endsAt > body.startsAt, {
      path: ['endsAt'],
      error: 'End precedes start',
    })
    .refine((body) => !(body.withMeeting && body.withWorld), {
      path: ['withWorld'],
      error: 'Choose a meeting or the world, not both',
    })
    .refine((body) => !body.withWorld || body.guest, {
      path: ['guest'],
      error: 'Say who is invited',
    }),
]);
/**
 * The input side, so a caller may leave out `locale`, `locationText` and the other members with
 * defaults.
 */
export type NewBooking = z.input<typeof NewBooking>;

export const VisitorCancelRequest = z.strictObject({ reason: text(500).default('') });
export const VisitorRescheduleRequest = z.strictObject({ startsAt: Timestamp });

/**
 * Cancel and reschedule grow out of the visitor's own forms, so a change to those changes what
 * members may send as well. `customerId` may be null but not absent.
 */
export const BookingAction = z.discriminatedUnion('action', [
  z.strictObject({ action: z.literal('confirm') }),
  VisitorCancelRequest.extend({ action: z.literal('cancel') }),
  VisitorRescheduleRequest.extend({ action: z.literal('reschedule'), hostUserId: Id.optional() }),
  z.strictObject({ action: z.literal('attendance'), attended: z.boolean() }),
  z.strictObject({ action: z.literal('link_customer'), customerId: Id.nullable() }),
  z.strictObject({ action: z.literal('retry_meeting') }),
]);
export type BookingAction = z.output<typeof BookingAction>;

/** Unlike opening hours, these may overlap: the service joins them when it looks for slots. */
const Intervals = z
  .array(
    z
      .tuple([timeOfDay, z.string().regex(END_TIME_PATTERN)])
      .refine(([start, end]) => start < end, 'Interval end precedes start'),
  )
  .max(MAX_INTERVALS_A_DAY);

/**
 * `partialRecord` lets weekdays be missing, where `record` would ask for all seven. There is no
 * version among the members: `PUT bookings/availability` takes it through `seeing`, and this
 * strict form would refuse it in the body.
 */
export const WeeklyAvailability = z.strictObject({
  timezone: timeZoneSchema,
  weekly: z.partialRecord(z.enum(WEEKDAYS), Intervals),
});
export type WeeklyAvailability = z.output<typeof WeeklyAvailability>;

/**
 * Absent intervals become an empty list, not an error.
 */
export const AvailabilityException = z.strictObject({
  day: Day,
  intervals: Intervals.default([]),
  note: text(200).default(''),
});
export type AvailabilityException = z.input<typeof AvailabilityException>;

/**
 * Query values arrive as text, hence the coercion: "50" becomes 50. The default stands outermost,
 * so an absent limit gives 100 before any coercion could make NaN of it.
 */
export const BookingListQuery = z.strictObject({
  from: Day.optional(),
  to: Day.optional(),
  status: z.enum(BOOKING_STATUSES).optional(),
  hostUserId: Id.optional(),
  typeId: Id.optional(),
  q: text(120).optional(),
  scope: z.enum(['mine', 'all']).default('mine'),
  limit: z.coerce.number().pipe(whole(1, 200)).default(100),
});
export type BookingListQuery = z.output<typeof BookingListQuery>;

/**
 * Days in the form YYYY-MM-DD sort as text in the order of time, so `<=` suffices. A range of a
 * single day is allowed.
 */
export const DayRange = z
  .object({ from: Day, to: Day })
  .refine(({ from, to }) => from <= to, 'Range end precedes start')
  .refine(({ from, to }) => daysBetween(from, to) <= MAX_SLOT_RANGE_DAYS, 'Range is too long');

const HostToken = z
  .string()
  .regex(/^[\w-]{6,40}$/)
  .optional();

export const PublicSlotQuery = DayRange.safeExtend({ host: HostToken });

/**
 * The guest's details lie flat here, not under `guest` as in NewBooking, and `timezone` is
 * required. The strictness of BookingGuest carries over, so `website` has to be declared:
 * otherwise a form that fills it in would fail as having an unknown member.
 */
export const PublicBookingRequest = BookingGuest.extend({
  startsAt: Timestamp,
  host: HostToken,
  timezone: timeZoneSchema,
  locale: Locale,
  requestKey: z.string().regex(/^[\w-]{16,80}$/),
  hostOrigin: z.string().max(300).optional(),
  /** People never see this field; programs that fill in every form do. */
  website: z.string().max(200).optional(),
});
export type PublicBookingRequest = z.output<typeof PublicBookingRequest>;

/**
 * Narrows the optional `version` of the form to a required one, as a stored type has it.
 */
export interface BookingTypeRecord extends BookingType {
  id: string;
  hosts: BookingHost[];
  upcoming: number;
  publicUrl: string;
  version: number;
}

export interface BookingsOverview {
  can: { create: boolean; update: boolean; manage: boolean };
  members: BookingHost[];
  types: BookingTypeRecord[];
  /** Their version is 0 until they are saved. */
  settings: BookingPageSettings & { version: number; embed: { script: string } };
  publicPageUrl: string;
  /** Codes of what still keeps bookings from working. */
  readiness: string[];
}
