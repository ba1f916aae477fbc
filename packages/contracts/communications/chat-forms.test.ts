/*
 * Tries samples on the chat and meeting schemas and checks what is refused, and with which words.
 * Helpers supply the rest of each form, and the table parses its samples while it is being built:
 * safeParse returns an outcome instead of throwing, so a refused sample does not stop the others.
 */
import { expect, test } from 'vitest';
import {
  ChannelInput,
  ChatMessageInput,
  ConversationPreferencesInput,
  GroupConversationInput,
  PollVoteInput,
  ReactionInput,
} from './chat-forms.ts';
import { MeetingInput } from './meeting-forms.ts';

/**
 * The blank body is trimmed to nothing, so a sample passes only by what it adds. 'client-1' has
 * eight characters, the fewest allowed.
 */
const message = (more: object) =>
  ChatMessageInput.safeParse({ clientId: 'client-1', body: ' ', ...more });
const voice = (more: object) => message({ attachments: [{ fileId: 'f', ...more }] });
const poll = (...options: string[]) => message({ poll: { question: 'When?', options } });
const meeting = (more: object) => MeetingInput.safeParse({ title: 'Review', ...more });
const NOON = '2026-05-01T12:00:00Z';
/**
 * For refusals whose exact words do not matter here. An accepted sample has no message, so it
 * fails against this.
 */
const REFUSED = expect.any(String);

test.each([
  ['a blank message', message({}), 'A message needs text, a file or a poll.'],
  ['a file alone', voice({}), undefined],
  ['a client id with a dot', message({ body: 'Hi', clientId: 'client.1' }), REFUSED],
  ['a voice message above an hour', voice({ durationMs: 3_600_001 }), REFUSED],
  ['a poll alone', poll(' a ', 'b'), undefined],
  ['a poll with a blank option', poll('a', ' '), REFUSED],
  ['a withdrawn vote', PollVoteInput.safeParse({ options: [] }), undefined],
  ['a key too many', ChannelInput.safeParse({ title: 'Art', color: 'red' }), REFUSED],
  [
    'a group of nobody',
    GroupConversationInput.safeParse({ title: 'Art' }),
    'Choose at least one member.',
  ],
  ['no preference', ConversationPreferencesInput.safeParse({}), 'Nothing to change.'],
  ['unarchiving', ConversationPreferencesInput.safeParse({ archived: false }), undefined],
  ['a meeting without length', meeting({ startsAt: NOON, endsAt: NOON }), 'End must follow start'],
  ['an end without a start', meeting({ type: 'scheduled', endsAt: NOON }), 'End must follow start'],
  [
    'a schedule without a time',
    meeting({ type: 'scheduled' }),
    'Scheduled meetings need a start time',
  ],
  ['a room without a world', meeting({ roomId: 'r' }), 'Rooms belong to a world'],
  [
    'a call to two',
    meeting({ type: 'direct_call', invitees: ['a', 'b'] }),
    'Direct calls need one recipient',
  ],
  ['a zone on Mars', meeting({ timezone: 'Mars/Base' }), REFUSED],
])('%s', (_, outcome, refusal) => {
  // Only the first issue counts, and an accepted sample gives undefined. The end without a start
  // breaks two rules, so it also pins the order of MeetingInput's refinements.
  expect(outcome.error?.issues[0]?.message).toEqual(refusal);
});

test('a reaction is one emoji, however it is put together', () => {
  const isTaken = (emoji: string) => ReactionInput.safeParse({ emoji }).success;
  // Each filter keeps the wrongly judged samples, so a failure shows which they were.
  expect(['❤️', '👍🏽', '👨‍👩‍👧', '🇦🇪', '1️⃣'].filter((emoji) => !isTaken(emoji))).toEqual([]);
  expect(['', 'a', '1', '👍👍', '👍<b>'].filter(isTaken)).toEqual([]);
});
