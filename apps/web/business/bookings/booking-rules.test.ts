/*
 * Pins down the pure rules behind the bookings screens: slugs, type drafts, host choice,
 * appointment times, availability intervals, slot ranges, embed snippets and list views. Most
 * tests are tables in which a row holds the input and the exact result. The type tests spread a
 * row's changes over one shared draft, so a result shows the effect of those changes alone.
 */
import { expect, test } from 'vitest';
import { nextInterval } from '#business/bookings/availability/interval-rules.ts';
import {
  appointmentBody,
  appointmentError,
  startAppointmentDraft,
} from '#business/bookings/creating/draft-rules.ts';
import { BOOKING_VIEWS, isInView } from '#business/bookings/list/list-rules.ts';
import { keptHostId, mayChooseHost } from '#business/bookings/parts/host-rules.ts';
import {
  type BookingTypeDraft,
  slugify,
  startTypeDraft,
  toTypePayload,
  typeProblems,
} from '#business/bookings/types/type-rules.ts';
import {
  companySlugFromPageUrl,
  embedFrameSnippet,
  widgetScriptSnippet,
} from '#business/bookings/widget/embed-rules.ts';
import { PublicSlotQuery } from '#contracts/bookings/booking-forms.ts';

/**
 * The name and slug are filled in so that this base draft has no problems of its own. The
 * comparisons below are exact, so a new required field without a default would show up in every
 * row of the problems table.
 */
const type = { ...startTypeDraft(undefined, crypto.randomUUID()), name: 'Intro', slug: 'intro' };

// Accents are reduced to plain letters, and a name with only Arabic letters gives an empty slug.
// In the last row the hyphen would be character 60, and the slug must end on the 59th letter
// instead of on a hyphen.
test.each([
  ['Café Booking!', 'cafe-booking'],
  ['مكالمة', ''],
  [`${'a'.repeat(59)} bcd`, 'a'.repeat(59)],
])('the slug of %s', (name, slug) => expect(slugify(name)).toBe(slug));

// A lone space counts as no capacity. The last row must pass: Arabic digits are accepted as a
// number, and an unreadable cancel notice does not matter while cancelling is turned off.
test.each<[Partial<BookingTypeDraft>, object]>([
  [
    { capacity: ' ', durationMinutes: '7' },
    { capacity: 'errCapacity', durationMinutes: 'errDuration' },
  ],
  [{ bufferAfterMinutes: '' }, { bufferAfterMinutes: 'errBuffer' }],
  [{ hostUserIds: [] }, { hostUserIds: 'errSingleHost' }],
  [{ locationKind: 'custom' }, { locationText: 'errLocationText' }],
  [{ locationKind: 'phone', capacity: '١٢', allowCancel: false, cancelNoticeMinutes: 'x' }, {}],
])('a type with %j has the problems %j', (changes, problems) => {
  expect(typeProblems({ ...type, ...changes })).toEqual(problems);
});

// Known hosts get their index as id, so a kept '1' is the second name. A host with an id keeps it,
// and one with only a name is matched by name. Two hosts called Noor leave the match open, so
// nothing is kept.
test.each([
  { host: { userId: 'n', name: 'Noor' }, hosts: ['Noor'], may: false, kept: 'n' },
  { host: { name: 'Noor' }, hosts: ['Noor'], may: false, kept: '0' },
  { host: { name: 'Noor' }, hosts: ['Rana'], may: true, kept: undefined },
  { host: { name: 'Noor' }, hosts: ['Rana', 'Noor'], may: true, kept: '1' },
  { host: { name: 'Noor' }, hosts: ['Noor', 'Noor'], may: true, kept: undefined },
])('a booking of $host moves among $hosts', ({ host, hosts, may, kept }) => {
  const known = hosts.map((name, index) => ({ userId: String(index), name }));
  expect(mayChooseHost({ host }, known)).toBe(may);
  expect(keptHostId({ host }, known)).toBe(kept);
});

// The stored office and room survive only where the location kind uses them: the second kind drops
// the room and in_person drops both. The version is carried over in each case.
test.each([
  ['velkari_meeting', 'w', 'r'],
  ['velkari_world', 'w', null],
  ['in_person', null, null],
] as const)('a type at %s keeps office %s and room %s', (locationKind, worldId, roomId) => {
  const stored = { worldId: 'w', roomId: 'r', version: 3 };
  expect(toTypePayload({ ...type, locationKind }, stored)).toMatchObject({
    worldId,
    roomId,
    version: 3,
  });
});

// The upper limit is inclusive: 08:00 to 20:00 is exactly twelve hours and passes, and five
// minutes more fails. The body must be null exactly when there is an error, and also when a world
// visit has a name but no email.
test.each([
  ['10:00', '10:00', 'errEndBeforeStart'],
  ['08:00', '20:00', null],
  ['08:00', '20:05', 'errTooLong'],
  ['10:02', '11:00', 'errFiveMinutes'],
])('an appointment from %s to %s: %s', (start, end, error) => {
  const draft = { ...startAppointmentDraft('en', '2099-01-05'), title: 'T', start, end };
  expect(appointmentError(draft)).toBe(error);
  expect(appointmentBody(draft) === null).toBe(error !== null);
  expect(appointmentBody({ ...draft, place: 'world', name: 'No address' })).toBeNull();
});

// After 17:00 the next interval starts an hour later and lasts two hours. After 22:30 both steps
// are shortened to fit before 24:00, and after 23:00 there is no room left.
test.each([
  ['17:00', ['18:00', '20:00']],
  ['22:30', ['23:00', '24:00']],
  ['23:00', null],
])('after %s comes %j', (end, next) => expect(nextInterval(end)).toEqual(next));

// February 15 is 45 days after January 1 and is still allowed, while one day more is refused.
test.each([
  ['2030-02-15', undefined],
  ['2030-02-16', 'Range is too long'],
  ['2029-12-31', 'Range end precedes start'],
])('slots from New Year to %s: %s', (to, message) => {
  expect(PublicSlotQuery.safeParse({ from: '2030-01-01', to }).error?.issues[0]?.message).toBe(
    message,
  );
});

// The company slug is decoded from the address, so a%20b becomes "a b". An empty type, the
// automatic language and the label of an inline widget are left out of the script tag. The
// button's label is trimmed before it is escaped.
test('snippets keep their order, and nothing typed gets out of its attribute', () => {
  const companySlug = companySlugFromPageUrl('https://book/local/book/a%20b?x');
  const plain = { script: '/w.js', companySlug, typeSlug: '', color: '#000000', label: ' "<&> ' };
  expect(widgetScriptSnippet({ ...plain, layout: 'inline', language: 'auto' })).toBe(
    '<script async src="/w.js" data-company="a b" data-mode="inline" data-color="#000000"></script>',
  );
  expect(
    widgetScriptSnippet({ ...plain, typeSlug: 't', layout: 'button', language: 'ar' }),
  ).toContain(
    'data-type="t" data-mode="button" data-lang="ar" data-color="#000000" data-label="&quot;&lt;&amp;&gt;">',
  );
  expect(embedFrameSnippet('/b"', 'en', 'A"')).toBe(
    '<iframe src="/b%22?embed=1&lang=en" style="width:100%;height:640px;border:0" title="A&quot;"></iframe>',
  );
});

// The cancelled view lets a confirmed booking through, and pending lets a cancelled one through,
// so these rows show that isInView does not judge status for those two views. The expected names
// follow the order of BOOKING_VIEWS.
test.each([
  [5, 'confirmed', ['past', 'cancelled']],
  [6, 'confirmed', ['upcoming', 'pending', 'cancelled']],
  [6, 'cancelled', ['pending', 'cancelled']],
] as const)('on the 6th, a booking of the %ith that is %s stands in %j', (day, status, views) => {
  const booking = { startsAt: new Date(2026, 0, day, 16).toISOString(), status };
  const shown = BOOKING_VIEWS.filter((view) => isInView(booking, view, '2026-01-06'));
  expect(shown).toEqual(views);
});
