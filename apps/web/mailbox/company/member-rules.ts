import type { MailboxMember } from '#contracts/mailbox/mailboxes.ts';
import { differences } from '#core/kit/forms/edits.ts';

/**
 * What was changed from `before` to `mine`, made to the newest list: an old page must not give back
 * access that a colleague withdrew.
 */
export function membersOverNewest(
  newest: readonly MailboxMember[],
  before: readonly MailboxMember[],
  mine: readonly MailboxMember[],
): MailboxMember[] {
  const find = (list: readonly MailboxMember[], { userId }: MailboxMember) =>
    list.find((one) => one.userId === userId);
  const added = mine.filter((one) => !find(before, one));
  const kept = newest.filter((one) => !find(added, one) && (find(mine, one) || !find(before, one)));
  const changed = kept.map((one): MailboxMember => {
    const [was, wanted] = [find(before, one), find(mine, one)];
    return was && wanted ? { ...one, ...differences(wanted, was) } : one;
  });
  return [...changed, ...added].map(({ userId, role, notify }) => ({ userId, role, notify }));
}
