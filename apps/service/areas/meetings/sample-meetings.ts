/*
 * Fills a company with sample meetings: some to come, some past, and one missed call. The stories
 * hold only what sets a meeting apart; `addSampleMeetings` adds times, seats and defaults, and
 * saves each as a stored meeting. It first saves a meeting policy that lets external guests in.
 */
import { DEFAULT_MEETING_POLICY } from '#contracts/communications/meeting-policy.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { saveMeetingPolicy } from './meeting-policy.ts';
import { meetingsOf, newSeat, type StoredMeeting } from './meetings.ts';

/**
 * Whatever a story gives of a stored meeting replaces the default for that field. `key`, `inHours`
 * and `people` are not stored as such but turned into the id, the times and the seats.
 */
interface Story extends Partial<StoredMeeting> {
  key: string;
  title: string;
  /**
   * Counted from the start of the current hour; a negative number lies in the past.
   */
  inHours: number;
  /** The host first. */
  people: [SampleKey, ...SampleKey[]];
}

const STORIES: Story[] = [
  {
    key: 'weekly',
    title: 'Weekly studio meeting',
    type: 'team',
    inHours: 2,
    people: ['manager', 'owner', 'admin', 'employee', 'sales', 'finance', 'hr', 'support'],
    agenda: '1. Numbers for next quarter\n2. Marina Bay lobby: marble delivery\n3. Holidays',
  },
  {
    key: 'marina',
    title: 'Marina Bay lobby: lighting review',
    type: 'customer',
    inHours: 24,
    people: ['owner', 'manager', 'employee', 'sales'],
    description: 'We show the customer both lighting plans and agree on one.',
  },
  {
    key: 'saffron',
    title: 'التحضير لافتتاح مقهى الزعفران',
    inHours: 72,
    people: ['sales', 'owner', 'manager', 'support'],
  },
  {
    key: 'budget',
    title: 'Budget for next quarter',
    inHours: -26,
    people: ['owner', 'finance', 'manager'],
  },
  { key: 'oasis', title: 'Oasis kick-off', inHours: -96, people: ['manager', 'owner', 'employee'] },
  {
    key: 'missed call',
    title: samplePerson('owner').name,
    type: 'direct_call',
    callStatus: 'missed',
    recipientId: samplePerson('owner').accountId,
    inHours: -3,
    people: ['finance', 'owner'],
  },
];

export function addSampleMeetings(company: CompanyContext): void {
  saveMeetingPolicy(company, { ...DEFAULT_MEETING_POLICY, externalGuests: true });
  // Rounded down to the full hour, so that the meetings start on the hour. At 10:40 UTC, `inHours:
  // 2` gives 12:00 to 13:00, and `-3` gives 07:00 to 08:00.
  const thisHour = Math.floor(company.clock.now() / HOUR_MS);
  const at = (hours: number) => new Date((thisHour + hours) * HOUR_MS).toISOString();
  for (const { key, inHours, people, ...details } of STORIES) {
    const seats = people
      .map(samplePerson)
      .map(({ accountId: id, name }, index) =>
        newSeat({ id, name, role: index === 0 ? 'host' : 'participant' }),
      );
    // `details` is spread last so that it wins: the weekly meeting becomes `team` instead of
    // `scheduled`, while the budget meeting, which names no type, keeps the default. Status
    // follows from the sign of `inHours`, so a story of 0 hours would count as ended.
    meetingsOf(company).save({
      id: sampleId(`meeting ${key}`),
      type: 'scheduled',
      status: inHours > 0 ? 'scheduled' : 'ended',
      startsAt: at(inHours),
      endsAt: at(inHours + 1),
      timezone: 'UTC',
      description: '',
      agenda: '',
      links: [],
      waitingRoom: true,
      locked: false,
      hostId: samplePerson(people[0]).accountId,
      invitees: seats.slice(1).map(({ id }) => id),
      seats,
      ...details,
    });
  }
}
