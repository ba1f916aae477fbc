/*
 * Deals with mailboxes whose provider no longer accepts their consent. A job, scheduled for
 * certain addresses, marks the mailbox as needing a new sign-in and then asks the right people to
 * reconnect it. Asking only notifies and changes no mailbox, so it also serves callers that have
 * set the status themselves.
 */
import { notify } from '#service/areas/notifications/notifications.ts';
import { activeMembers, permissionsOf } from '#service/directory/members.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { mailboxesOf, type StoredMailbox } from './mailboxes.ts';
import { canSync } from './syncing-on-request.ts';

/** No provider takes its consent back here, so one is played for the addresses `expires@…`. */
export const consentEnding = defineJob({
  name: 'mailbox/consent-end',
  // Gets just the id and reads the mailbox afresh, since it may have gone or stopped syncing
  // during the wait; then nothing happens.
  run(company, { id }: { id: string }) {
    const mailbox = mailboxesOf(company).find(id);
    if (!mailbox || !canSync(mailbox)) return;
    const connection = { state: 'revoked', lastErrorCode: 'AUTH_REQUIRED' };
    mailboxesOf(company).save({ ...mailbox, status: 'auth_required', connection });
    askToReconnect(company, mailbox);
  },
});

export function expectConsentToEnd(company: CompanyContext, { id, address }: StoredMailbox): void {
  if (address.startsWith('expires@'))
    consentEnding.schedule(company, { id }, { inMs: MINUTE_MS, key: id });
}

/** Its owner; for a company mailbox its managers, or the administrators where it has none. */
export function askToReconnect(
  company: CompanyContext,
  { id, address, ownerId, members }: StoredMailbox,
): void {
  const managers = members.filter(({ role }) => role === 'manager').map(({ userId }) => userId);
  const keepers = ownerId ? [ownerId] : managers;
  const colleagues = activeMembers(company);
  // Managers who are no longer active do not count, so a company mailbox left with none of them
  // goes to the administrators.
  const present = colleagues.filter(({ accountId }) => keepers.includes(accountId));
  // A personal mailbox never falls back to them: if its owner is not active, nobody is asked.
  const asked =
    ownerId || present.length > 0
      ? present
      : colleagues.filter((one) => permissionsOf(company, one).includes('mailbox.admin'));
  notify(
    company,
    asked.map(({ accountId }) => accountId),
    { kind: 'mailbox_reconnect', title: address, link: `email/connect/${id}` },
  );
}
