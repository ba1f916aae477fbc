/*
 * Holds the drafts behind the two booking forms and turns them into request bodies. A draft begins
 * with text in every field, is edited by the form, and becomes a body only once it is complete;
 * until then the result is null. The form and the body builder share appointmentError, so what is
 * shown as wrong cannot be sent.
 */
import type { NewBooking } from '#contracts/bookings/booking-forms.ts';
import { MAX_APPOINTMENT_MS } from '#contracts/bookings/booking-limits.ts';
import { EMAIL_FORM } from '#contracts/email-address.ts';
import type { Language } from '#contracts/language.ts';
import {
  browserTimeZone,
  dayFromToday,
  isFiveMinuteTime,
  localIso,
} from '#rules/bookings/booking-rules.ts';

interface GuestDraft {
  name: string;
  email: string;
  locale: Language;
}

export type VisitorDraft = GuestDraft &
  Record<'typeId' | 'hostUserId' | 'day' | 'slot' | 'phone' | 'company' | 'notes', string>;

export type AppointmentDraft = GuestDraft &
  Record<'title' | 'day' | 'start' | 'end' | 'locationText', string> & {
    /**
     * One field for both options, so an appointment cannot have a meeting and a world visit at
     * once.
     */
    place: 'meeting' | 'world' | null;
  };

export function startVisitorDraft(
  typeId: string,
  locale: Language,
  defaultDay?: string,
): VisitorDraft {
  const day = dayFromToday(defaultDay, 1);
  return {
    typeId,
    hostUserId: '',
    day,
    slot: '',
    name: '',
    email: '',
    phone: '',
    company: '',
    notes: '',
    locale,
  };
}

export function startAppointmentDraft(locale: Language, defaultDay?: string): AppointmentDraft {
  const day = dayFromToday(defaultDay, 0);
  return {
    title: '',
    day,
    start: '10:00',
    end: '10:30',
    locationText: '',
    place: null,
    name: '',
    email: '',
    locale,
  };
}

/** Nothing is held against a form that has no title yet. */
export function appointmentError({ title, day, start, end }: AppointmentDraft) {
  if (!title.trim()) return null;
  if (!isFiveMinuteTime(start) || !isFiveMinuteTime(end)) return 'errFiveMinutes';
  // A day or time that localIso cannot turn into a timestamp becomes an empty string here, which
  // parses to NaN. From 10:00 to 10:30 the length is 1,800,000 milliseconds.
  const length = Date.parse(localIso(day, end) ?? '') - Date.parse(localIso(day, start) ?? '');
  // Written as a negation because NaN fails every comparison: "length <= 0" would let an
  // unreadable time through.
  if (!(length > 0)) return 'errEndBeforeStart';
  return length > MAX_APPOINTMENT_MS ? 'errTooLong' : null;
}

/** Null until the draft is ready to be sent. */
export function visitorBody(draft: VisitorDraft): NewBooking | null {
  const guest = guestOf(draft);
  if (!draft.typeId || !draft.slot || !guest) return null;
  // Optional fields holding nothing but spaces are sent as undefined, not as empty text.
  const given = (text: string) => text.trim() || undefined;
  return {
    kind: 'booking',
    typeId: draft.typeId,
    startsAt: draft.slot,
    hostUserId: given(draft.hostUserId),
    guest: {
      ...guest,
      phone: given(draft.phone),
      company: given(draft.company),
      notes: given(draft.notes),
    },
    locale: draft.locale,
  };
}

/** Null until the draft is ready to be sent. */
export function appointmentBody(draft: AppointmentDraft): NewBooking | null {
  const { place, locale } = draft;
  const [title, startsAt, endsAt] = [
    draft.title.trim(),
    localIso(draft.day, draft.start),
    localIso(draft.day, draft.end),
  ];
  // Undefined means no guest is needed; null means one is needed but incomplete. The check below
  // must compare with null exactly, or every appointment without a world visit would be refused.
  const guest = place === 'world' ? guestOf(draft) : undefined;
  // The title is tested here as well, because appointmentError reports nothing for a blank one.
  if (!title || !startsAt || !endsAt || guest === null || appointmentError(draft)) return null;
  // Text typed as a location before a place was chosen is dropped here, and the language is sent
  // only along with a guest.
  return {
    kind: 'appointment',
    ...{ title, startsAt, endsAt },
    locationText: place ? '' : draft.locationText.trim(),
    withMeeting: place === 'meeting',
    ...(guest && { withWorld: true, guest, locale }),
    timezone: browserTimeZone(),
  };
}

function guestOf(draft: GuestDraft) {
  const [name, email] = [draft.name.trim(), draft.email.trim()];
  // The trimmed values are both tested and returned, so stray spaces around an address neither
  // fail it nor get sent.
  return name && EMAIL_FORM.test(email) ? { name, email } : null;
}
