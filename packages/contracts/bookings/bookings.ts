/*
 * Holds the words that booking data may use, and the shapes in which bookings and availability are
 * answered. The lists exist at run time, so booking-forms.ts builds its enums from them, and the
 * types derived by `[number]` follow each list without further change. Instants and days are plain
 * strings in these shapes; they are checked on the way in, by the forms.
 */
import type { LooselyVersioned } from '#contracts/fields.ts';
import type { Language } from '#contracts/language.ts';
import type { Open } from '#contracts/open-set.ts';
import type { HoursInterval, WeeklyHours } from '#contracts/weekly-hours.ts';

export const ASSIGNMENTS = ['single', 'round_robin', 'visitor_choice'] as const;
export const APPROVALS = ['automatic', 'manual'] as const;
/**
 * 'in_person' and 'custom' are also named in a rule of BookingType that asks for a location text,
 * so renaming either means changing it there.
 */
export const LOCATION_KINDS = [
  'velkari_meeting',
  'velkari_world',
  'in_person',
  'phone',
  'custom',
] as const;
export const BOOKING_STATUSES = [
  'pending',
  'confirmed',
  'cancelled',
  'completed',
  'no_show',
] as const;
export const TYPE_STATUSES = ['draft', 'published', 'disabled'] as const;
export const TYPE_ICONS = [
  'calendar',
  'video',
  'phone',
  'briefcase',
  'users',
  'home',
  'star',
  'chat',
] as const;
/**
 * The same names are written out in `fields` of BookingType and in BookingGuest, so a new one has
 * to be added there too.
 */
export const VISITOR_FIELDS = ['phone', 'company', 'notes'] as const;
export const FIELD_MODES = ['hidden', 'optional', 'required'] as const;
/**
 * Numbers, so the form checks them with `z.literal` instead of `z.enum`. Each divides the hour
 * evenly.
 */
export const SLOT_STEPS = [5, 10, 15, 20, 30, 60] as const;
export const WIDGET_LAYOUTS = ['inline', 'button'] as const;
export const PAGE_LANGUAGES = ['auto', 'en', 'ar'] as const;
export const LEAD_POLICIES = ['none', 'lead'] as const;

/**
 * Zod hands out a default without parsing it, so this value has to fit COLOUR_PATTERN by itself.
 */
export const DEFAULT_BOOKING_COLOR = '#2f6bff';

export type LocationKind = (typeof LOCATION_KINDS)[number];
export type BookingStatus = (typeof BOOKING_STATUSES)[number];
export type BookingTypeStatus = (typeof TYPE_STATUSES)[number];
export type WidgetLayout = (typeof WIDGET_LAYOUTS)[number];
/**
 * Built on Language and not on PAGE_LANGUAGES, so a new language has to reach both.
 */
export type PageLanguage = 'auto' | Language;

export interface BookingHost {
  userId: string;
  name: string;
}

export interface BookingGuestView {
  name?: string | undefined;
  email?: string | undefined;
  phone?: string | undefined;
  company?: string | undefined;
  notes?: string | undefined;
  timezone?: string | undefined;
}

export interface Booking {
  id: string;
  /**
   * The same two words choose the form in NewBooking.
   */
  kind: 'booking' | 'appointment';
  reference: string;
  status: BookingStatus;
  title: string;
  startsAt: string;
  endsAt: string;
  typeId?: string;
  typeName?: string;
  color: string | null;
  host: {
    name: string;
    /** @ours */
    userId?: string;
  };
  /** @ours Leave, a holiday or a day off came after the booking. */
  hostIsAway?: boolean;
  /** Null where the visitor's details are withheld from the viewer. */
  guest: BookingGuestView | null;
  source: Open<'page' | 'widget' | 'member'>;
  createdAt: string;
  rescheduleCount: number;
  locationKind: LocationKind;
  locationText: string;
  meetingState: Open<'pending' | 'ready' | 'failed' | 'cancelled'> | null;
  meetingId: string | null;
  meetingError: string | null;
  cancelledBy: Open<'system' | 'visitor' | 'member'> | null;
  cancelReason: string | null;
  customer: { id: string; name: string } | null;
  suggestedCustomers: { id: string; name: string }[];
}

export interface AvailabilityOverride {
  id: string;
  day: string;
  intervals: HoursInterval[];
  note: string;
}

export interface AvailabilityView extends BookingHost, LooselyVersioned {
  timezone: string;
  weekly: WeeklyHours;
  /** The member has no hours of their own, and the company's apply. */
  inherited: boolean;
  overrides: AvailabilityOverride[];
}
