/*
 * Takes a departing member out of the company's shared mailboxes. One selection finds the
 * mailboxes that list them or wait for them to connect; each is saved without them, and then the
 * people who have to take over are told.
 */
import { tellHeirs } from '#service/areas/hr/heirs.ts';
import { findMember, type Member, membersWith } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { mailboxesOf, type StoredMailbox } from './mailboxes.ts';

const ADMIN_PAGE = 'admin/email/mailboxes';

/** Their place in the company's mailboxes ends. A personal one stays theirs, and closed to others. */
export function leaveMailboxes(company: CompanyContext, leaver: Member): void {
  for (const mailbox of sharedWith(company, leaver)) {
    const { address: name, members, connectUserId } = mailbox;
    const wasToConnect = connectUserId === leaver.accountId;
    const place = members.find(({ userId }) => userId === leaver.accountId);
    // Goes by the directory and not by the leaver's id, so they drop out only if `findMember` no
    // longer finds them by now.
    const staying = members.filter(({ userId }) => findMember(company, userId));
    const [heir] = staying;
    // Also true when the leaver was no manager, so a role passes on only with the last one:
    // manager leaver, member A, member B becomes manager A, member B.
    const isManaged = place?.role !== 'manager' || staying.some(({ role }) => role === 'manager');
    mailboxesOf(company).save({
      ...mailbox,
      members: staying.map((one) =>
        one === heir && !isManaged ? { ...one, role: 'manager' } : one,
      ),
      connectUserId: wasToConnect ? null : connectUserId,
    });
    if (heir && !isManaged)
      tellHeirs(company, leaver, [heir.userId], [{ name, link: 'email' }], 'email');
    // With an heir and an open request to connect, both notices can go out.
    if (heir && !wasToConnect) continue;
    // Nobody reads it, or nobody will connect it, until an administrator chooses somebody.
    const admins = membersWith(company, 'mailbox.admin').map(({ accountId }) => accountId);
    tellHeirs(company, leaver, admins, [{ name, link: ADMIN_PAGE }], ADMIN_PAGE);
  }
}

export function sharedWith(company: CompanyContext, { accountId }: Member): StoredMailbox[] {
  return mailboxesOf(company)
    .all()
    .filter(
      ({ ownerId, members, connectUserId }) =>
        ownerId === null &&
        (connectUserId === accountId || members.some(({ userId }) => userId === accountId)),
    );
}
