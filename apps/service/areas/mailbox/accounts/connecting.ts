/*
 * Takes mailboxes into use and out of it again. Password logins, provider flows and personal
 * accounts meet in connect, which checks the address and the room left, queues a sync and saves
 * the mailbox as active. cutOff goes the other way and saves it as disconnected or archived. What
 * lasts is kept in the mailbox records, and callers should go on with the record that is returned,
 * since the one they passed in is out of date.
 */
import type { ImapSettings } from '#contracts/mailbox/mailbox-fields.ts';
import { MAILBOX_LIMITS } from '#contracts/mailbox/mailbox-limits.ts';
import { accessTo, openMailbox } from '#service/areas/mailbox/mailbox-access.ts';
import {
  createMailbox,
  mailboxesOf,
  type StoredMailbox,
} from '#service/areas/mailbox/mailboxes.ts';
import { expectConsentToEnd } from '#service/areas/mailbox/reconnecting.ts';
import { queueSync } from '#service/areas/mailbox/syncing-on-request.ts';
import { findAccountByEmail } from '#service/directory/accounts.ts';
import { findMember } from '#service/directory/members.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, forbidden, invalid, Refusal } from '#service/frame/refusals.ts';
import { demand } from '#service/frame/route.ts';
import { logAudit } from '#service/records/audit.ts';

/** For whoever manages it, or was asked to connect it. */
export function openToConnect(caller: MemberContext, id: string): StoredMailbox {
  const mailbox = openMailbox(caller, id);
  // Having been asked is enough without any right to manage. That permission lasts for one
  // connection, because connect clears connectUserId.
  if (!accessTo(caller, mailbox)?.manage && mailbox.connectUserId !== caller.account.id)
    throw forbidden();
  demandUnarchived(mailbox);
  return mailbox;
}

export function demandUnarchived({ status }: StoredMailbox): void {
  if (status === 'archived') throw conflict('MAILBOX_ARCHIVED', 'This mailbox was archived.');
}

export function demandRoomForPersonal(caller: MemberContext): void {
  // Pending mailboxes and those waiting for new consent keep their place. A disconnected one gives
  // it up, which is why connect asks for room again.
  const inUse = mailboxesOf(caller)
    .where({ ownerId: caller.account.id })
    .filter(({ status }) => status !== 'disconnected' && status !== 'archived');
  if (inUse.length >= MAILBOX_LIMITS.defaultPersonalAccountsPerUser) {
    throw conflict('MAILBOX_LIMIT_REACHED', 'No further mailbox can be added.');
  }
}

/** An address that the member has already is connected again, and keeps its mail. */
export function connectPersonal(
  caller: MemberContext,
  fields: Pick<StoredMailbox, 'address' | 'provider' | 'displayName'>,
): StoredMailbox {
  demand(caller, 'mailbox.create');
  const own = { ownerId: caller.account.id, address: fields.address };
  // An archived mailbox is passed over, so connecting its address again starts a new one.
  const earlier = mailboxesOf(caller)
    .where(own)
    .find(({ status }) => status !== 'archived');
  // Only the provider is taken from the new fields; the display name stays as it was. Saving in
  // connect writes the changed provider.
  if (earlier) return connect(caller, { ...earlier, provider: fields.provider });
  // Has to come before the mailbox is created, or it would count itself: with a cap of 4 and three
  // in use, the fourth would be refused.
  demandRoomForPersonal(caller);
  return connect(caller, createMailbox(caller, { ...fields, ...own }));
}

export function connect(caller: MemberContext, mailbox: StoredMailbox): StoredMailbox {
  const { id, ownerId, status, sync } = mailbox;
  // A mailbox that has synced before is not compared again, so its reconnection does not depend on
  // who has the address now.
  if (!sync.lastSuccessAt) demandOwnAddress(caller, mailbox);
  // Other statuses still hold their place and must not be refused when the member is at the cap.
  if (ownerId && status === 'disconnected') demandRoomForPersonal(caller);
  if (!ownerId) logAudit(caller, 'mailbox.connected', `mailbox:${id}`, mailbox.address);
  queueSync(caller, id);
  expectConsentToEnd(caller, mailbox);
  // The record is saved as it was passed in, with these fields replaced. A first connection starts
  // in the 'initial' phase, one that has synced before in 'idle', and old errors are cleared in
  // both places.
  return mailboxesOf(caller).save({
    ...mailbox,
    status: 'active',
    connection: { state: 'connected', lastErrorCode: null },
    sync: { ...sync, phase: sync.lastSuccessAt ? 'idle' : 'initial', lastErrorCode: null },
    connectUserId: null,
  });
}

/**
 * No provider checks who signs in, and mail goes to every mailbox at its address: whoever connected
 * a colleague's address would read along.
 */
function demandOwnAddress(caller: MemberContext, { id, address }: StoredMailbox): void {
  const account = findAccountByEmail(caller, address);
  // The caller's own address passes, and so does that of an account whose holder is no longer a
  // member of this company.
  const isColleague = account && account.id !== caller.account.id && findMember(caller, account.id);
  // The mailbox itself is left out, and so are pending and archived ones. A disconnected mailbox
  // still holds its address, but not against somebody who manages it.
  const isHeld = mailboxesOf(caller)
    .where({ address })
    .filter((one) => one.id !== id && one.status !== 'pending' && one.status !== 'archived')
    .some((one) => !accessTo(caller, one)?.manage);
  if (isColleague || isHeld)
    throw conflict('ADDRESS_NOT_YOURS', 'This address is somebody else’s to connect.');
}

export function cutOff(
  caller: MemberContext,
  mailbox: StoredMailbox,
  status: 'disconnected' | 'archived',
): StoredMailbox {
  // Archiving twice is refused, while disconnecting twice is not.
  demandUnarchived(mailbox);
  // The status is part of the action's name, giving mailbox.disconnected or mailbox.archived.
  // Personal mailboxes leave no entry, just as in connect.
  if (!mailbox.ownerId)
    logAudit(caller, `mailbox.${status}`, `mailbox:${mailbox.id}`, mailbox.address);
  const connection = { state: 'none', lastErrorCode: null };
  return mailboxesOf(caller).save({ ...mailbox, status, connection, connectUserId: null });
}

interface ImapLogin {
  password: string;
  manual?: ImapSettings | undefined;
}

/** The password is tried and forgotten. */
export function tryImapLogin({ password, manual }: ImapLogin): void {
  // Without manual settings the whole chain gives undefined, and this check is passed over.
  if (manual?.imapHost.endsWith('.invalid'))
    throw new Refusal(422, 'IMAP_UNREACHABLE', 'The mail server could not be reached.');
  if (password === 'wrong')
    throw new Refusal(422, 'IMAP_AUTH_FAILED', 'The mail server refused the password.');
}

export function connectByPassword(
  caller: MemberContext,
  id: string,
  login: ImapLogin,
): StoredMailbox {
  // Access and provider are checked before the login is tried, and a failed login throws before
  // connect, so the mailbox keeps its status.
  const mailbox = openToConnect(caller, id);
  if (mailbox.provider !== 'imap') throw invalid('This mailbox connects through its provider.');
  tryImapLogin(login);
  return connect(caller, mailbox);
}
