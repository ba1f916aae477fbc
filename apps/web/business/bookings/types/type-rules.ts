/*
 * Turns a stored booking type into an editable draft, and a draft into the payload that the
 * BookingType schema checks. typeProblems uses the same conversion as toTypePayload's other
 * callers, so trimming and number reading cannot differ between the two. Its result holds one text
 * key for each faulty field. slugify stands apart and proposes a slug from a name.
 */
import type { BookingsKey } from '#business/bookings/booking-texts.ts';
import { BookingType, type BookingTypeRecord } from '#contracts/bookings/booking-forms.ts';
import { BOOKING_TYPE_LENGTHS, USUAL_DAYS_AHEAD } from '#contracts/bookings/booking-limits.ts';
import { DEFAULT_BOOKING_COLOR } from '#contracts/bookings/bookings.ts';
import { dayOfIso, isVelkariLocation, localIso, timeOfIso } from '#rules/bookings/booking-rules.ts';
import { typedNumber } from '#rules/reading/numbers.ts';

/**
 * A field that is not listed, such as slotStepMinutes, gets errValue from typeProblems.
 */
const TYPE_FIELD_ERROR_KEYS: Readonly<Record<string, BookingsKey>> = {
  name: 'errName',
  slug: 'errSlug',
  durationMinutes: 'errDuration',
  hostUserIds: 'errHosts',
  locationText: 'errLocationText',
  capacity: 'errCapacity',
  bufferBeforeMinutes: 'errBuffer',
  bufferAfterMinutes: 'errBuffer',
  minNoticeMinutes: 'errNotice',
  cancelNoticeMinutes: 'errNotice',
  rescheduleNoticeMinutes: 'errNotice',
  maxAdvanceDays: 'errAdvance',
  linkExpiresAt: 'errExpiry',
  color: 'errColor',
};

export type TypeProblems = Partial<Record<string, BookingsKey>>;

/** Numbers are held as they were typed. */
export type BookingTypeDraft = ReturnType<typeof startTypeDraft>;

/**
 * BookingTypeDraft is inferred from this object and toTypePayload spreads it, so a field added
 * here reaches both. firstHostId counts only without a record: a stored type with no hosts keeps
 * its empty list. slugTouched starts true for a stored type, so renaming it leaves its slug alone.
 */
export function startTypeDraft(type: BookingTypeRecord | undefined, firstHostId?: string) {
  return {
    name: type?.name ?? '',
    slug: type?.slug ?? '',
    slugTouched: type !== undefined,
    description: type?.description ?? '',
    durationMinutes: String(type?.durationMinutes ?? 30),
    slotStepMinutes: String(type?.slotStepMinutes ?? 30),
    assignment: type?.assignment ?? 'single',
    approval: type?.approval ?? 'automatic',
    hostUserIds: type?.hosts.map(({ userId }) => userId) ?? (firstHostId ? [firstHostId] : []),
    locationKind: type?.locationKind ?? 'velkari_meeting',
    locationText: type?.locationText ?? '',
    capacity: String(type?.capacity ?? 1),
    bufferBeforeMinutes: String(type?.bufferBeforeMinutes ?? 0),
    bufferAfterMinutes: String(type?.bufferAfterMinutes ?? 0),
    minNoticeMinutes: String(type?.minNoticeMinutes ?? 120),
    maxAdvanceDays: String(type?.maxAdvanceDays ?? USUAL_DAYS_AHEAD),
    allowCancel: type?.allowCancel ?? true,
    cancelNoticeMinutes: String(type?.cancelNoticeMinutes ?? 0),
    allowReschedule: type?.allowReschedule ?? true,
    rescheduleNoticeMinutes: String(type?.rescheduleNoticeMinutes ?? 0),
    linkExpiresAt: toLocalInput(type?.linkExpiresAt),
    fields: type?.fields ?? ({ phone: 'hidden', company: 'hidden', notes: 'optional' } as const),
    status: type?.status ?? 'draft',
    color: type?.color ?? DEFAULT_BOOKING_COLOR,
    icon: type?.icon ?? 'calendar',
  };
}

/** The editor never chooses an office or a room: it keeps what the service stored. */
export function toTypePayload(
  { slugTouched: _, ...draft }: BookingTypeDraft,
  type?: Partial<Pick<BookingTypeRecord, 'worldId' | 'roomId'>> & { version: number },
) {
  // For our own kinds of location the text is dropped and worldId kept; for others it is the
  // reverse. roomId is kept for velkari_meeting alone.
  const isOurs = isVelkariLocation(draft.locationKind);
  // The spread comes first so that the cleaned values replace the typed ones. A notice counts only
  // while its permission is on: with allowCancel false, a typed 90 becomes 0.
  return {
    ...draft,
    name: draft.name.trim(),
    slug: draft.slug.trim().toLowerCase(),
    description: draft.description.trim(),
    durationMinutes: typedNumber(draft.durationMinutes),
    slotStepMinutes: typedNumber(draft.slotStepMinutes),
    locationText: isOurs ? '' : draft.locationText.trim(),
    worldId: isOurs ? (type?.worldId ?? null) : null,
    roomId: draft.locationKind === 'velkari_meeting' ? (type?.roomId ?? null) : null,
    capacity: typedNumber(draft.capacity),
    bufferBeforeMinutes: typedNumber(draft.bufferBeforeMinutes),
    bufferAfterMinutes: typedNumber(draft.bufferAfterMinutes),
    minNoticeMinutes: typedNumber(draft.minNoticeMinutes),
    maxAdvanceDays: typedNumber(draft.maxAdvanceDays),
    cancelNoticeMinutes: draft.allowCancel ? typedNumber(draft.cancelNoticeMinutes) : 0,
    rescheduleNoticeMinutes: draft.allowReschedule ? typedNumber(draft.rescheduleNoticeMinutes) : 0,
    linkExpiresAt: fromLocalInput(draft.linkExpiresAt),
    ...(type && { version: type.version }),
  };
}

export function typeProblems(draft: BookingTypeDraft): TypeProblems {
  // No stored record is passed, so the schema sees null for worldId and roomId, and no version.
  const issues = BookingType.safeParse(toTypePayload(draft)).error?.issues ?? [];
  const textOf = (field: string) =>
    field === 'hostUserIds' && draft.assignment === 'single'
      ? 'errSingleHost'
      : (TYPE_FIELD_ERROR_KEYS[field] ?? 'errValue');
  // Only the first part of a path counts, so an issue at fields.phone is filed under fields.
  // Several issues for one field end up as one entry.
  return Object.fromEntries(issues.map(({ path }) => [path[0], textOf(String(path[0]))]));
}

/** Empty for a name without Latin letters or digits. */
export function slugify(text: string): string {
  // NFKD splits é into e and a mark; with the mark removed, the letter survives the next step
  // instead of becoming a hyphen.
  const plain = text
    .normalize('NFKD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase();
  // The trailing hyphen goes last, because the cut to the length limit can leave one. "Café &
  // Bar!" is cafe-bar- after the first replacement and cafe-bar at the end.
  return plain
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-/, '')
    .slice(0, BOOKING_TYPE_LENGTHS.slug)
    .replace(/-$/, '');
}

function toLocalInput(timestamp: string | null | undefined): string {
  return timestamp ? `${dayOfIso(timestamp)}T${timeOfIso(timestamp)}` : '';
}

function fromLocalInput(local: string): string | null {
  // Index 10 is the T that toLocalInput writes between day and time, so the time starts at 11.
  return localIso(local.slice(0, 10), local.slice(11));
}
