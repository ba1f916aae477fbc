/*
 * Checks the order of the calendar list with one cancelled meeting and input that is out of order.
 * Days are cut from the text of the time, so the result does not depend on the time zone of the
 * machine.
 */
import { expect, test } from 'vitest';
import { calendarItems } from './calendar-items.ts';

const meeting = (id: string, startsAt: string, status = 'scheduled') => ({
  id,
  title: id,
  status,
  startsAt,
  host: false,
});

test('meetings stand under their days in order, then who is away', () => {
  const leave = [{ name: 'Hana', startsOn: '2027-01-04', endsOn: '2027-01-05' }];
  const meetings = [
    meeting('early', '2027-01-05T00:30'),
    meeting('off', '2027-01-04T10:00', 'cancelled'),
    meeting('late', '2027-01-04T23:30'),
    meeting('noon', '2027-01-05T12:00'),
  ];
  // 'late' comes after 'early' in the input but starts on the day before, so it must move up;
  // 'early' and 'noon' share one heading.
  const items = calendarItems({ meetings, leave }, (time) => time.slice(0, 10));
  const shown = items.map((item) => {
    if (item.kind === 'day') return item.day;
    return item.kind === 'meeting' ? item.meeting.id : item.leave.name;
  });
  expect(shown).toEqual(['2027-01-04', 'late', '2027-01-05', 'early', 'noon', 'Hana']);
});
