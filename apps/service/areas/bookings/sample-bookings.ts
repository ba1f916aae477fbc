/*
 * Fills a company with booking types, page settings, bookings in several statuses, one booking
 * without a type and a day off for the owner. addSampleBookings saves the types first, because the
 * stories then fetch them by an id made from the same slug. No date is fixed: workday counts
 * working days from the company's clock, and times become instants in the company's time zone. Ids
 * are made from fixed words, so records can refer to one another without a search.
 */
import type { input } from 'zod';
import { BookingType } from '#contracts/bookings/booking-forms.ts';
import { addDays, WEEKDAYS, weekdayOf } from '#contracts/calendar-days.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { instantIn } from '#contracts/weekly-hours.ts';
import { companyWeekOf } from '#service/areas/hr/company-week.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import {
  bookingsOf,
  overridesOf,
  pageSettingsOf,
  type StoredBooking,
  savePageSettings,
  typesOf,
} from './booking-records.ts';
import { withMeeting } from './life/booking-places.ts';
import { draftBooking, draftOnType } from './life/new-bookings.ts';

const idOf = (key: SampleKey) => samplePerson(key).accountId;

/**
 * These are inputs to the schema, so a type may leave out what BookingType.parse lets it: the last
 * one names no assignment, status or slot step. The host of each story below is among the hosts of
 * its type; keep it so when either list changes.
 */
const TYPES: input<typeof BookingType>[] = [
  {
    name: 'First call',
    slug: 'first-call',
    description: 'Tell us about your space, and hear how we would go about it.',
    durationMinutes: 30,
    assignment: 'round_robin',
    hostUserIds: [idOf('sales'), idOf('manager')],
    fields: { phone: 'hidden', company: 'optional', notes: 'optional' },
    status: 'published',
    icon: 'video',
  },
  {
    name: 'Design consultation',
    slug: 'design-consultation',
    description: 'An hour over plans and material samples. Bring what you have.',
    durationMinutes: 60,
    slotStepMinutes: 60,
    assignment: 'visitor_choice',
    approval: 'manual',
    hostUserIds: [idOf('owner'), idOf('manager'), idOf('employee')],
    locationKind: 'in_person',
    locationText: 'Our studio, second floor',
    bufferAfterMinutes: 15,
    fields: { phone: 'required', company: 'optional', notes: 'optional' },
    status: 'published',
    color: '#0f9d8a',
    icon: 'briefcase',
  },
  {
    name: 'متابعة بعد التسليم',
    slug: 'after-handover',
    description: 'مكالمة قصيرة للاطمئنان على المشروع بعد تسليمه.',
    durationMinutes: 15,
    hostUserIds: [idOf('sales')],
    locationKind: 'phone',
    color: '#d97706',
    icon: 'phone',
  },
];

interface Story {
  /**
   * The slug of one of TYPES. Another word would give an id under which no type was saved.
   */
  type: string;
  host: SampleKey;
  /** Working days from today, and the time on the company's clock. */
  when: [days: number, time: string];
  guest: StoredBooking['guest'];
  /**
   * The last word of the customer's sample id. Without it the booking gets a null customer, as in
   * the first story.
   */
  customer?: string;
  /**
   * Spread last over the draft's fields, so it can replace the status, the source or whatever else
   * was set before it.
   */
  more?: Partial<StoredBooking>;
}

const ROSSI = { name: 'Elena Rossi', email: 'elena.rossi@mail.example', phone: '+39 333 555 0142' };
const RASHID = {
  name: 'أحمد الراشد',
  email: 'ahmad.rashid@mail.example',
  phone: '+966 50 555 0177',
};
const MARINA = {
  name: 'James Whitfield',
  email: 'james@marina.example',
  company: 'Marina Bay Hotels',
};
const SAFFRON = { name: 'Farah Qasim', email: 'farah@saffron.example', company: 'Saffron Café' };
const NORTHLIGHT = {
  name: 'Dr. Anna Lindqvist',
  email: 'anna@northlight.example',
  company: 'Northlight Clinics',
};

/**
 * The position in this list becomes part of the booking's id, so a story put in the middle shifts
 * the ids of those after it.
 */
const STORIES: Story[] = [
  {
    type: 'design-consultation',
    host: 'owner',
    when: [1, '10:00'],
    guest: {
      ...ROSSI,
      timezone: 'Europe/Rome',
      notes: 'A flat of 90 m², with a kitchen to open up.',
    },
    more: { status: 'pending' },
  },
  {
    type: 'first-call',
    host: 'sales',
    when: [1, '13:30'],
    guest: NORTHLIGHT,
    customer: 'northlight',
    more: { source: 'widget' },
  },
  {
    type: 'design-consultation',
    host: 'employee',
    when: [2, '11:00'],
    guest: RASHID,
    customer: 'rashid',
    more: { locale: 'ar', rescheduleCount: 1 },
  },
  {
    type: 'design-consultation',
    host: 'manager',
    when: [4, '14:00'],
    guest: MARINA,
    customer: 'marina',
    more: { source: 'member' },
  },
  {
    type: 'design-consultation',
    host: 'owner',
    when: [3, '09:00'],
    guest: SAFFRON,
    customer: 'saffron',
    more: { status: 'cancelled', cancelledBy: 'visitor', cancelReason: 'We open late that week.' },
  },
  {
    type: 'design-consultation',
    host: 'owner',
    when: [-3, '10:00'],
    guest: MARINA,
    customer: 'marina',
    more: { status: 'completed' },
  },
  {
    type: 'after-handover',
    host: 'sales',
    when: [-2, '12:00'],
    guest: SAFFRON,
    customer: 'saffron',
    more: { status: 'no_show', source: 'member' },
  },
  {
    type: 'design-consultation',
    host: 'manager',
    when: [-1, '15:00'],
    guest: RASHID,
    customer: 'rashid',
  },
];

export function addSampleBookings(company: CompanyContext): void {
  for (const type of TYPES) {
    typesOf(company).save({
      ...BookingType.parse(type),
      id: sampleId(`booking type ${type.slug}`),
      version: 1,
      isArchived: false,
    });
  }
  // The current settings are spread first, so those not named here stay as they are.
  savePageSettings(company, {
    ...pageSettingsOf(company),
    widgetEnabled: true,
    allowedDomains: ['www.sample.example', 'localhost'],
    intro: 'Pick what suits you, and a time. We look forward to meeting you.',
    leadPolicy: 'lead',
    version: 1,
  });
  const { timezone } = companyWeekOf(company);
  // The time is read on the company's clock, not the guest's: 10:00 for a guest in Rome is 10:00
  // where the company is, then written as a UTC instant.
  const at = (days: number, time: string) =>
    new Date(instantIn(timezone, workday(company, days), time)).toISOString();
  for (const [index, { type, host, when, guest, customer, more }] of STORIES.entries()) {
    // The creation time counts calendar days, while the story counts working days, so doubling
    // leaves room for weekends. A story at -3 is created 3 × 2 + 2 = 8 days ago, one at -1 is
    // created 4 days ago, and one still to come 2 days ago.
    const draft = draftOnType(company, typesOf(company).get(sampleId(`booking type ${type}`)), {
      id: sampleId(`booking ${index}`),
      startsAt: at(...when),
      hostUserId: idOf(host),
      guest,
      source: 'page',
      createdAt: timestamp(company.clock, (Math.min(when[0], 0) * 2 - 2) * DAY_MS),
      customerId: customer ? sampleId(`customer ${customer}`) : null,
      ...more,
    });
    bookingsOf(company).save(withMeeting(company, draft));
  }
  // No type stands behind this one, so its title and its end are given here.
  bookingsOf(company).save(
    draftBooking(company, {
      title: 'Stone supplier',
      startsAt: at(2, '14:00'),
      endsAt: at(2, '15:30'),
      hostUserId: idOf('owner'),
      locationText: 'Their showroom',
    }),
  );
  // An empty list of intervals replaces the weekly hours and leaves the day without any, whereas a
  // day without an override keeps them.
  overridesOf(company).save({
    id: sampleId('booking exception'),
    userId: idOf('owner'),
    day: workday(company, 7),
    intervals: [],
    note: 'Design fair',
  });
}

/**
 * Looks at the weekly hours only, not at overrides. With Friday and Saturday off, 2 from a
 * Thursday passes both, counts Sunday and ends on Monday. A count of 0 gives today, even on a day
 * off.
 */
function workday(company: CompanyContext, count: number): string {
  const { timezone, weekly } = companyWeekOf(company);
  let day = dayInZone(company.clock.now(), timezone);
  for (let left = Math.abs(count); left > 0; ) {
    day = addDays(day, Math.sign(count));
    // Days off move the date but use up none of the count.
    if (weekly[WEEKDAYS[weekdayOf(day)] ?? 'sun']) left--;
  }
  return day;
}
