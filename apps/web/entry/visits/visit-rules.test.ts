/*
 * Checks rules around a visit that need no browser: meeting ids in pasted text, the phases of an
 * event's door, the places a visit may lead to, and what the visitor store keeps. Most cases are
 * table rows, with the expected result at the end of each.
 */
import { expect, test } from 'vitest';
import type { WorldRoom } from '#rules/office/world-document.ts';
import { eventPhase, mustRegisterFirst } from '#rules/visitors/event-door-rules.ts';
import { meetingIdFromText } from '#rules/visitors/visit-chat-rules.ts';
import { visitDestinations } from './inside/panel-rules.ts';
import { addVisitorNotice, resetVisitorWorld, visitorWorldStore } from './visitor-world-store.ts';

const ID = '0b1f6c1e-8a57-4c0e-9d3b-2f4a5e6d7c8b';

// An id in capitals comes back in small letters. The name before it must fit exactly: "meeting="
// counts, while "meetingId=" and "premeeting/" do not.
test.each([
  [`https://velkari.example/meetings/${ID}`, ID],
  [`Meeting ID: ${ID.toUpperCase()}`, ID],
  [`/meetings?org=x&meeting=${ID}`, ID],
  [`?meetingId=${ID}`, null],
  [`premeeting/${ID}`, null],
])('%s names the meeting %s', (text, id) => expect(meetingIdFromText(text)).toBe(id));

// The door opens half an hour before the start, so 09:29 is still "before" and 09:30 is "open".
// The end is exclusive: 11:00 already counts as "ended". Only an unregistered guest before the
// opening must register.
test.each([
  ['09:29', false, 'before', true],
  ['09:29', true, 'before', false],
  ['09:30', false, 'open', false],
  ['11:00', false, 'ended', false],
])(
  'at %s, registered %s, an event from ten to eleven is %s',
  (time, viaRegistration, ...expected) => {
    const at = (clock: string) => `2030-01-01T${clock}:00Z`;
    const event = {
      name: '',
      startsAt: at('10:00'),
      endsAt: at('11:00'),
      visibility: 'public',
    } as const;
    // The time is passed in, so the result does not depend on the clock of the machine.
    const [entrance, now] = [{ event, viaRegistration }, Date.parse(at(time))];
    expect([eventPhase(entrance, now), mustRegisterFirst(entrance, now)]).toEqual(expected);
  },
);

const ROOMS = [
  ['front', 'lobby', 'ground'],
  ['back', 'lobby', 'ground'],
  ['board', 'meeting', 'ground'],
  ['private', 'showroom', 'ground'],
  ['school', 'training', 'upper'],
].map(([id, type, floorId]) => ({ id, type, floorId, permissions: { public: id !== 'private' } }));

// Without a room, only the first lobby is offered, and an event adds the training room unless the
// floor rules it out. A named room is the sole destination for either kind, and an unknown one
// leads nowhere.
test.each([
  [{}, 'guest', ['reception front']],
  [{}, 'event', ['reception front', 'event_hall school']],
  [{ floorId: 'ground' }, 'event', ['reception front']],
  [{ roomId: 'board' }, 'event', ['meeting_room board']],
  [{ roomId: 'school' }, 'guest', ['meeting_room school']],
  [{ roomId: 'gone' }, 'guest', []],
] as const)('the scope %j on a visit of kind %s leads to %j', (scope, kind, expected) => {
  const places = visitDestinations(scope, ROOMS as WorldRoom[], kind);
  expect(places.map((place) => `${place.kind} ${place.roomId}`)).toEqual(expected);
});

test('four notices are kept, and only the chat outlives the office', () => {
  const lastChat = { chatOrigin: 'https://chat.example', widgetPublicId: 'w' };
  visitorWorldStore.setState({ lastChat });
  // Spreads into five notices, one more than the store keeps, so the oldest, "a", is dropped.
  for (const text of 'abcde') addVisitorNotice(text);
  expect(visitorWorldStore.getState().notices.map(({ text }) => text)).toEqual([...'bcde']);
  resetVisitorWorld();
  expect(visitorWorldStore.getState()).toMatchObject({ notices: [], lastChat });
});
