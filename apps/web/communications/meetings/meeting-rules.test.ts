/*
 * Checks the meeting rules and the tile layout against small hand-made records. Time, permissions
 * and peers are passed in as arguments, so no clock or service has to be faked.
 */
import { expect, test } from 'vitest';
import { MeetingInput } from '#contracts/communications/meeting-forms.ts';
import {
  demandStartAhead,
  groupMeetings,
  meetingInputOf,
  otherInCall,
  peopleIn,
  rightsIn,
} from './meeting-rules.ts';
import { fitTiles } from './room/tile-layout.ts';

const draft = { title: 'Plan', description: '', agenda: '', invitees: [], startsAt: '' };

test('the form makes a request that the service takes, with a start and a room only if there is one', () => {
  // Parsing with the contract's own schema makes the test fail when the form's output no longer
  // fits it.
  const now = MeetingInput.parse(meetingInputOf(draft, { worldId: 'hq', roomId: null }));
  expect(now).toMatchObject({ type: 'instant', worldId: 'hq' });
  // A null room and an empty start are left out of the request, not sent as they are.
  expect([now.startsAt, now.roomId]).toEqual([undefined, undefined]);
  // A start without a zone is read as local time, and so is new Date(2031, 2, 4, 9, 30), where
  // month 2 is March.
  const later = { ...draft, startsAt: '2031-03-04T09:30' };
  expect(
    MeetingInput.parse(meetingInputOf(later, { worldId: 'hq', roomId: 'olive' })),
  ).toMatchObject({
    type: 'scheduled',
    startsAt: new Date(2031, 2, 4, 9, 30).toISOString(),
    roomId: 'olive',
  });
});

test('a start that has passed is refused, but for the quarter of an hour that has just begun', () => {
  // Gives back a function, as toThrow needs one to call. With the clock at 09:35 the limit is
  // 09:20, so 09:15 is refused and 09:30 passes.
  const plan = (startsAt: string) => () =>
    demandStartAhead({ ...draft, startsAt }, new Date(2031, 2, 4, 9, 35).getTime());
  expect(plan('2031-03-04T09:15')).toThrow('START_PASSED');
  for (const startsAt of ['2031-03-04T09:30', '']) expect(plan(startsAt)).not.toThrow();
});

test('a planned meeting that nobody came to is not coming up for ever', () => {
  const at = (startsAt: string) => ({ status: 'scheduled' as const, startsAt });
  // At 09:30 on the 4th, the meeting due half an hour ago still counts as planned, and the one
  // from the day before is past.
  const [missed, late] = [at('2031-03-03T09:00:00Z'), at('2031-03-04T09:00:00Z')];
  expect(groupMeetings([late, missed], Date.parse('2031-03-04T09:30:00Z'))).toEqual({
    live: [],
    planned: [late],
    past: [missed],
  });
});

test.each([
  { who: 'a host', self: { role: 'host', admission: 'admitted' }, may: 'moderate admit upload' },
  { who: 'a participant', self: { role: 'participant', admission: 'invited' }, may: 'upload' },
  { who: 'a removed host', self: { role: 'host', admission: 'removed' }, may: '' },
  { who: 'a stranger', self: null, may: '' },
] as const)('where the service says nothing of rights, $who is offered "$may"', ({ self, may }) => {
  // The callback denies each permission, so the result rests on role and admission alone. The
  // expected words follow the key order of the rights object.
  const rights = Object.entries(rightsIn({ self }, () => false));
  expect(rights.flatMap(([right, isHeld]) => (isHeld ? [right] : [])).join(' ')).toBe(may);
});

test('people without a name in the record go by that of the media room', () => {
  const participants = [
    { id: 'm1', actorId: 'layla' },
    { id: 'm2', actorId: 'omar', name: 'Omar' },
  ];
  // m1 has no name in the record, so it is dropped there and added back from the peers, which puts
  // Layla after Omar.
  const peers = [{ identity: 'm1', name: 'Layla' }];
  expect(peopleIn({ participants }, peers).map(({ name }) => name)).toEqual(['Omar', 'Layla']);
});

test.each([
  { userId: 'layla', other: 'omar' },
  { userId: 'omar', other: 'layla' },
])('after a call, $userId can call $other again', ({ userId, other }) => {
  const participants = [
    { id: 'm1', actorId: 'layla' },
    { id: 'm2', actorId: 'omar' },
  ];
  // Layla finds Omar as the recipient; Omar is the recipient himself, so Layla is found among the
  // participants.
  const call = { type: 'direct_call', title: 'Call', recipientId: 'omar', participants } as const;
  expect(otherInCall(call, userId)?.id).toBe(other);
});

test.each([
  { count: 1, room: [1400, 760], columns: 1 },
  { count: 2, room: [1400, 760], columns: 2 },
  { count: 5, room: [1400, 760], columns: 3 },
  { count: 12, room: [1400, 760], columns: 4 },
  { count: 2, room: [366, 660], columns: 1 },
  { count: 12, room: [366, 660], columns: 2 },
])('$count tiles fit into $room in $columns columns', ({ count, room, columns }) => {
  const [width = 0, height = 0] = room;
  const tile = fitTiles(count, width, height, 8);
  expect(tile.columns).toBe(columns);
  // The gap is 8, and a row has one gap fewer than tiles, hence the 8 added per tile and taken off
  // once.
  expect(columns * (tile.width + 8) - 8).toBeLessThanOrEqual(width);
  // Five tiles in three columns need ceil(5 / 3) = 2 rows.
  expect(Math.ceil(count / columns) * (tile.height + 8) - 8).toBeLessThanOrEqual(height);
});
