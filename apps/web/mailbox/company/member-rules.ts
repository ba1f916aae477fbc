import type { MailboxMember } from '#contracts/mailbox/mailboxes.ts';

/**
 * What was changed from `before` to `mine`, made to the newest list: a mailbox has no version, and an
 * old page must not give back access that a colleague withdrew.
 */
export function membersOverNewest(
  newest: readonly MailboxMember[],
  before: readonly MailboxMember[],
  mine: readonly MailboxMember[],
): MailboxMember[] {
  const find = (list: readonly MailboxMember[], { userId }: MailboxMember) =>
    list.find((one) => one.userId === userId);
  const changed = mine.filter((one) => {
    const was = find(before, one);
    return was?.role !== one.role || was.notify !== one.notify;
  });
  const untouched = newest.filter(
    (one) => !find(changed, one) && (find(mine, one) || !find(before, one)),
  );
  return [...untouched, ...changed].map(({ userId, role, notify }) => ({ userId, role, notify }));
}
