/*
 * Checks strictBorder with shapes read once from the project's real contracts, so the expected
 * values follow what those contracts declare. The tests go through the border's four functions:
 * give cuts answers, take cuts or refuses requests, refuse rewrites failures, and tell cuts
 * events. Strictness matters to give alone here, which is why the same meeting is expected back in
 * different forms.
 */
import { expect, test } from 'vitest';
import { MEETING_CALLS } from '#contracts/communications/meeting-calls.ts';
import { PROJECT_ROOT } from '#scripts/settings.ts';
import { conflict } from '#service/frame/refusals.ts';
import { readAnswerShapes } from './answer-shapes.ts';
import { type Strictness, strictBorder } from './strict-border.ts';

const shapes = readAnswerShapes(PROJECT_ROOT);
const LIST = 'GET communications/meetings';
const DETAIL = 'GET communications/meetings/:id';

/**
 * Mixes the kinds of field that get cut: endsAt is null, hostName is known only to ours, and
 * invented is in no contract, both at the top and inside a participant, which shows that cutting
 * goes into lists.
 */
const meeting = {
  id: 'm',
  title: 'Plan',
  startsAt: '2031-03-04T09:30:00Z',
  endsAt: null,
  hostName: 'only ours',
  invented: 'in no contract',
  participants: [{ id: 'i', actorId: 'a', invented: 'in no contract' }],
};

// The last two rows are a call whose answer the contract leaves unread: "specified" gives
// undefined for it and "bare" an empty object, whatever was answered.
test.each<{ strictness: Strictness; call: string; answer: unknown; left: unknown }>([
  {
    strictness: 'specified',
    call: LIST,
    answer: [meeting],
    left: [{ id: 'm', title: 'Plan', startsAt: meeting.startsAt }],
  },
  {
    strictness: 'specified',
    call: DETAIL,
    answer: meeting,
    left: {
      id: 'm',
      title: 'Plan',
      startsAt: meeting.startsAt,
      participants: [{ id: 'i', actorId: 'a' }],
    },
  },
  {
    strictness: 'bare',
    call: DETAIL,
    answer: { ...meeting, agenda: null },
    left: { id: 'm', title: 'Plan' },
  },
  { strictness: 'specified', call: 'POST work/goals', answer: { id: 'g' }, left: undefined },
  { strictness: 'bare', call: 'POST work/goals', answer: { id: 'g' }, left: {} },
])('$strictness answers to $call keep to the contract', ({ strictness, call, answer, left }) => {
  expect(strictBorder(shapes, strictness).give(call, answer)).toEqual(left);
});

test('"nulls" has null for whatever is optional, sent or not', () => {
  const left = strictBorder(shapes, 'nulls').give(DETAIL, meeting);
  // startsAt was sent with a date and recipientId was not sent at all, yet both come out as null.
  expect(left).toMatchObject({ id: 'm', title: 'Plan', startsAt: null, recipientId: null });
  expect(left).not.toHaveProperty('hostName');
});

test('a request loses what only ours knows, and is refused for what no contract has', () => {
  const { take } = strictBorder(shapes, 'specified');
  const { schema } = MEETING_CALLS[LIST];
  // A field with the ours mark is dropped silently, while the unknown "page" below throws and is
  // named in the message.
  expect(take(LIST, schema, { callStatus: 'ringing' })).toEqual({});
  expect(() => take(LIST, schema, { page: '2' })).toThrow('"page"');
  expect(() => take('POST records/tasks/:id/restore', undefined, {})).toThrow('@ours');
});

test('a refusal keeps its code, unless only ours has it', () => {
  const { refuse } = strictBorder(shapes, 'specified');
  // The status 409 survives and only the code is replaced.
  expect(refuse(conflict('BOOKING_STATE', ''))).toMatchObject({ status: 409, code: 'REFUSED' });
  expect(refuse(conflict('VERSION_CONFLICT', ''))).toMatchObject({ code: 'VERSION_CONFLICT' });
});

test.each([
  {
    name: 'player.movements',
    told: { players: [{ sessionId: 's', roomId: null, invented: 1 }], invented: 1 },
    left: { players: [{ sessionId: 's', roomId: null }] },
  },
  {
    name: 'changed',
    told: { conversationId: 'c', messageId: 'only ours', invented: 1 },
    left: { conversationId: 'c' },
  },
  {
    name: 'support.typing',
    told: { type: 'support.typing', conversationId: 'c', name: null, invented: 1 },
    left: { type: 'support.typing', conversationId: 'c', name: null },
  },
])('"$name" tells what is in the contract, and keeps each null', ({ name, told, left }) => {
  // Events are cut without regard to strictness, so one expected value holds for all three, null
  // roomId included.
  for (const strictness of ['specified', 'bare', 'nulls'] as const) {
    expect(strictBorder(shapes, strictness).tell(name, told)).toEqual(left);
  }
});
