/*
 * Checks that two people's edits of a mailbox's members are merged rather than one overwriting the
 * other. Each case gives the newest list and one's own list, both starting from Lena and Omar, and
 * names the list to be saved.
 */
import { expect, test } from 'vitest';
import type { MailboxMember } from '#contracts/mailbox/mailboxes.ts';
import { membersOverNewest } from './member-rules.ts';

const person = (userId: string, role: MailboxMember['role'] = 'member') => ({
  userId,
  role,
  notify: true,
});
const [lena, omar, sara] = [person('lena'), person('omar'), person('sara')];

test.each([
  {
    when: 'a colleague took one off',
    newest: [lena],
    mine: [lena, omar, sara],
    saved: [lena, sara],
  },
  { when: 'a colleague added one', newest: [lena, omar, sara], mine: [lena], saved: [lena, sara] },
  {
    when: 'each changed another',
    newest: [person('lena', 'manager'), omar],
    mine: [lena, person('omar', 'manager')],
    saved: [person('lena', 'manager'), person('omar', 'manager')],
  },
  {
    when: 'a colleague withdrew access from those whose notices I stopped',
    newest: [person('lena', 'viewer')],
    mine: [
      { ...lena, notify: false },
      { ...omar, notify: false },
    ],
    saved: [{ ...person('lena', 'viewer'), notify: false }],
  },
])('when $when, both changes to a mailbox stay', ({ newest, mine, saved }) => {
  // The middle argument is the common start. In the first case Omar was in it and is missing from
  // the newest list, so he stays out, while Sara is new in mine and is added.
  expect(membersOverNewest(newest, [lena, omar], mine)).toEqual(saved);
});
