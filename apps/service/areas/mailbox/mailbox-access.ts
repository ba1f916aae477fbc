/*
 * Decides what a caller may do with a mailbox, and shapes the mailbox for them. Role,
 * administrator right and an open request to connect are joined into one set of flags, or into
 * null where the mailbox must seem not to exist. Entering a mailbox, naming it and describing it
 * all build on those flags, so a change to them reaches all three. Mailboxes are only read here,
 * not saved.
 */
import {
  MAILBOX_PROVIDERS,
  type Mailbox,
  type MailboxAccess,
  type MailboxStatus,
  type ProviderAvailability,
} from '#contracts/mailbox/mailboxes.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { forbidden, notFound } from '#service/frame/refusals.ts';
import { may, requires, requiresModule } from '#service/frame/route.ts';
import { withVersion } from '#service/frame/versions.ts';
import { findFolder, mailboxesOf, type StoredMailbox } from './mailboxes.ts';
import { countUnread } from './thread-places.ts';

/** The guards of every route of the area. */
export const usesMail: [ReturnType<typeof requires>, ReturnType<typeof requires>] = [
  requires('mailbox.read'),
  requiresModule('module.mailbox'),
];

export const PROVIDERS: ProviderAvailability[] = MAILBOX_PROVIDERS.map((provider) => ({
  provider,
  available: true,
}));

/**
 * In these states even a manager cannot send. Of them, only `archived` also ends organizing.
 */
const UNCONNECTED: readonly MailboxStatus[] = ['pending', 'disconnected', 'archived'];

/** Null where the mailbox does not exist for the caller, as another's personal one does for all. */
export function accessTo(caller: MemberContext, mailbox: StoredMailbox): MailboxAccess | null {
  const role = roleIn(caller, mailbox);
  // The administrator right counts for company mailboxes alone, so it opens nobody's personal
  // mail.
  const isAdmin = mailbox.ownerId === null && may(caller, 'mailbox.admin');
  if (!role && !isAdmin && mailbox.connectUserId !== caller.account.id) return null;
  const works = role === 'member' || role === 'manager';
  // Somebody who is only asked to connect the mailbox gets an object with every flag false, not
  // null: they may know of it, but not read it. A member of a pending mailbox may read and
  // organize, but not send.
  return {
    read: !!role || isAdmin,
    send: works && !UNCONNECTED.includes(mailbox.status),
    organize: works && mailbox.status !== 'archived',
    manage: role === 'manager' || isAdmin,
    administrative: !role && isAdmin,
  };
}

/**
 * The owner counts as manager without standing in `members`, which is not looked at for a personal
 * mailbox.
 */
function roleIn({ account }: MemberContext, { ownerId, members }: StoredMailbox) {
  if (ownerId) return ownerId === account.id ? 'manager' : undefined;
  return members.find(({ userId }) => userId === account.id)?.role;
}

/** For `Area.names`. */
export function mailboxAddressFor(caller: MemberContext, id: string): string | undefined {
  const mailbox = may(caller, 'mailbox.read') ? mailboxesOf(caller).find(id) : undefined;
  return mailbox && accessTo(caller, mailbox)?.read ? mailbox.address : undefined;
}

/** How every route enters a mailbox. */
export function openMailbox(
  caller: MemberContext,
  id: string,
  needs?: keyof MailboxAccess,
): StoredMailbox {
  const mailbox = mailboxesOf(caller).get(id);
  const access = accessTo(caller, mailbox);
  // Not found rather than forbidden, so the answer does not reveal that the id exists. Whoever has
  // some access is told below that a right is missing.
  if (!access) throw notFound();
  if (needs && !access[needs]) throw forbidden();
  return mailbox;
}

/** Of what is set for it, however its connection fares meanwhile. */
export function settingsVersion(mailbox: StoredMailbox): number {
  // A field that changes without anybody editing the settings has to be blanked here too.
  return withVersion({ ...mailbox, status: null, connection: null, sync: null }).version;
}

/** The caller's own first, then those shared with them or waiting for them to connect. */
export function ownMailboxes(caller: MemberContext): StoredMailbox[] {
  const all = mailboxesOf(caller).all();
  // The sort is stable, so mailboxes of equal rank keep their stored order.
  const rank = (mailbox: StoredMailbox) => (mailbox.ownerId ? 0 : roleIn(caller, mailbox) ? 1 : 2);
  return all
    .filter((mailbox) => roleIn(caller, mailbox) || mailbox.connectUserId === caller.account.id)
    .sort((a, b) => rank(a) - rank(b));
}

export function mailboxFor(caller: MemberContext, mailbox: StoredMailbox): Mailbox {
  // `trustedSenders` is taken out to stay out of the answer. The other three are kept from `shown`
  // because they are reshaped below, for company mailboxes only.
  const { ownerId, members, connectUserId, trustedSenders: _, ...shown } = mailbox;
  const access = accessTo(caller, mailbox);
  if (!access) throw notFound();
  // This is false without the right to read and undefined without an inbox; both count as 0
  // unread.
  const inbox = access.read && findFolder(caller, mailbox.id, 'inbox');
  const unreadCount = inbox ? countUnread(caller, inbox) : 0;
  const version = settingsVersion(mailbox);
  const lastSyncedAt = mailbox.sync.lastSuccessAt;
  const common = { ...shown, version, access, unreadCount, lastSyncedAt };
  // The owner's `notify` came along in `shown`. Below, the caller's own choice as a member
  // replaces it.
  if (ownerId) return { ...common, ownership: 'personal' };

  // An account that is not found gives empty strings, so its member still appears in the list.
  const personOf = (userId: string) => {
    const { name = '', email = '' } = accountsIn(caller).find(userId) ?? {};
    return { name, email };
  };
  return {
    ...common,
    ownership: 'organization',
    notify: members.find(({ userId }) => userId === caller.account.id)?.notify ?? false,
    members: members.map((member) => ({ ...member, ...personOf(member.userId) })),
    connectUser: connectUserId
      ? { userId: connectUserId, name: personOf(connectUserId).name }
      : null,
    connectRequestedFromYou: connectUserId === caller.account.id,
  };
}
