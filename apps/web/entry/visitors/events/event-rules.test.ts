/*
 * Checks the form rules for events and the reading of pasted invitee addresses. One complete form
 * serves as the base, and the cases alter a few fields of it. Dates and the current time are
 * fixed, so results do not depend on when or where the tests run.
 */
import { expect, test } from 'vitest';
import { OfficeEvent } from '#contracts/visitors/office-events.ts';
import {
  canSaveEvent,
  eventFormToBody,
  eventToForm,
  nextHour,
  timesProblem,
  withStart,
} from './event-form-rules.ts';
import { readInvitees } from './invitation-rules.ts';

/**
 * Valid as it stands, so a refusal comes from the field a case changes. The padded name shows
 * trimming, and the two days lie around Berlin's change to summer time.
 */
const form = {
  ...eventToForm(undefined, 'Asia/Dubai'),
  worldId: crypto.randomUUID(),
  name: ' Hi ',
  start: '2027-03-27T10:00',
  end: '2027-03-28T10:00',
};

test.each([
  [{}, { name: 'Hi', startsAt: '2027-03-27T06:00:00.000Z', expectedAttendees: null }],
  [
    { timezone: 'Europe/Berlin' },
    { startsAt: '2027-03-27T09:00:00.000Z', endsAt: '2027-03-28T08:00:00.000Z' },
  ],
  [{ walkIn: true }, { walkIn: false }],
  [{ walkIn: true, visibility: 'public' as const }, { walkIn: true }],
  [
    { visitMinutes: 60, capacityAdmitted: 12 },
    { visitMinutes: 60, capacityAdmitted: 12 },
  ],
])('a form with %o is sent as %o, and is read back unchanged', (changes, sent) => {
  // Parsing with the contract proves that the body has the shape the service's schema expects,
  // beyond the few fields each case names.
  const body = OfficeEvent.parse(eventFormToBody({ ...form, ...changes }));
  expect(body).toMatchObject(sent);
  // 'UTC' is handed in as the default zone on purpose: the round trip succeeds because the event's
  // own zone is used instead.
  expect(eventFormToBody(eventToForm(body, 'UTC'))).toEqual(body);
});

test('a new event fills the next hour, and its end follows the start', () => {
  const times = nextHour('Asia/Kolkata', Date.parse('2027-03-27T18:05Z'));
  expect(times).toEqual({ start: '2027-03-28T00:00', end: '2027-03-28T01:00' });
  const moved = { ...form, ...times };
  expect(withStart(moved, '2027-03-31T23:30')).toMatchObject({ end: '2027-04-01T00:30' });
  // An emptied start changes nothing else, so the end is not even mentioned.
  expect(withStart(moved, '')).toEqual({ start: '' });
});

test.each([
  [{}, true],
  [{ end: '' }, false],
  [{ name: ' a ' }, false],
  [{ worldId: '' }, false],
  [{ timezone: 'Mars/Olympus' }, false],
])('with %o, saving is possible: %s', (changes, isPossible) => {
  expect(canSaveEvent({ ...form, ...changes })).toBe(isPossible);
});

test.each([
  [
    ' a@b.co\r\n\na@b.co\nAnn <A@b.co>',
    { invitees: [{ email: 'a@b.co' }, { email: 'A@b.co', name: 'Ann' }], invalid: '' },
  ],
  ['1\n2\n3\n4\n5\n6\n7', { invalid: '1, 2, 3, 4, 5…' }],
  [Array.from({ length: 501 }, (_, n) => `${n}@b.co`).join('\n'), { isTooMany: true }],
])('pasted addresses are read (%#)', (text, read) => {
  expect(readInvitees(text)).toMatchObject(read);
});

// The start is 10:00 in Dubai, 06:00Z. An end at 11:00 is 07:00Z, before the 12:00Z taken as now.
// Exactly seven days pass, and a quarter of an hour more does not.
test.each([
  ['2027-03-27T10:00', 'endsTooEarly'],
  ['2027-03-27T11:00', 'endsInPast'],
  ['2027-04-03T10:00', null],
  ['2027-04-03T10:15', 'lastsTooLong'],
])('an end at %s is told as %s', (end, problem) => {
  expect(timesProblem({ ...form, end }, Date.parse('2027-03-27T12:00Z'))).toBe(problem);
});
