/*
 * Pins down the limits of three pure rules: who may change a message and for how long, how a press
 * alters a poll choice, and how file sizes are written.
 */
import { expect, test } from 'vitest';
import { messageWith } from '#communications/messenger/testing/chat-fixtures.ts';
import { allowedChanges } from '#rules/communications/edit-and-delete-rules.ts';
import { choiceAfter, formatAttachmentSize } from './message-rules.ts';

// At exactly 15 minutes the sender can still edit but no longer delete. After a day editing is
// over, while a manager can still delete.
test.each([
  { sender: 'me', minutes: 10, canManage: false, canEdit: true, canDelete: true },
  { sender: 'me', minutes: 15, canManage: false, canEdit: true, canDelete: false },
  { sender: 'me', minutes: 1440, canManage: true, canEdit: false, canDelete: true },
  { sender: 'omar', minutes: 1, canManage: false, canEdit: false, canDelete: false },
])('by $sender, $minutes minutes old', ({ sender, minutes, canManage, ...allowed }) => {
  const message = messageWith({ senderUserId: sender });
  const now = Date.parse(message.sentAt) + minutes * 60_000;
  expect(allowedChanges(message, { isMine: sender === 'me', canManage, now })).toEqual(allowed);
});

// A single choice is replaced or cleared. With several answers the new one is appended, giving [1,
// 0] in order of pressing.
test.each([
  [false, 1, []],
  [false, 0, [0]],
  [true, 0, [1, 0]],
  [true, 1, []],
])('with option 1 chosen and several answers %s, pressing %i', (multiple, pressed, choice) => {
  expect(choiceAfter([1], pressed, { multiple })).toEqual(choice);
});

// 1535 / 1024 is just under 1.5 and gives 1, while 1536 gives exactly 1.5 and so 2. One byte below
// a mebibyte still counts in KB.
test('sizes round half up, and are never nothing', () => {
  expect([0, 1535, 1536, 1_048_575, 1_048_576].map(formatAttachmentSize)).toEqual([
    '1 KB',
    '1 KB',
    '2 KB',
    '1024 KB',
    '1.0 MB',
  ]);
});
