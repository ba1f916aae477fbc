/*
 * Closes an account after a grace period, unless the person takes it back or is the only owner of
 * a company. `scheduleClosure` saves a record and schedules the `closing` job; `cancelClosure`
 * removes both. When the job runs, it checks ownership again, removes the memberships, ends every
 * way in and empties the account. Record and job are both found by the account's id, so they have
 * to be made and removed together.
 */
import type { AccountClosure } from '#contracts/accounts/account.ts';
import { revokeResetLinks } from '#service/areas/accounts/reset-links.ts';
import { subscriptionsIn } from '#service/areas/notifications/push-channel.ts';
import { accountsIn, changeAccount } from '#service/directory/accounts.ts';
import { membershipsOf, saveMember } from '#service/directory/members.ts';
import { holdersOf } from '#service/directory/role-changes.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { endAllSessions } from '#service/frame/sessions.ts';
import { defineJob } from '#service/jobs/job.ts';
import { logAudit } from '#service/records/audit.ts';
import { sharedCollection } from '#service/store/collection.ts';
import { aboveCompanies, tellAccount } from './account-news.ts';
import { expire, exportsIn } from './data-exports.ts';

export const GRACE_DAYS = 14;

/** By account. */
export const closuresIn = sharedCollection<AccountClosure & { id: string }>('account-closures');

export const closing = defineJob({
  name: 'privacy/close',
  run(context, { accountId }: { accountId: string }) {
    // The other owners may have left during the grace period.
    demandNoSoleOwner(context, accountId);
    closeAccount(context, accountId);
    // Comes last, so that a refusal or failure above leaves the record for `giveUp` to mark.
    closuresIn(context).remove(accountId);
  },
  giveUp(context, { accountId }) {
    // A failed closure can no longer be canceled, but it can be asked for again: `scheduleClosure`
    // stops only at the status `scheduled`.
    closuresIn(context).update(accountId, { status: 'failed', cancellable: false });
    tellAccount(context, accountId, 'privacy_closure_blocked');
  },
});

export function soleOwnerOf(context: ServiceContext, accountId: string): { name: string }[] {
  return membershipsOf(context, accountId).flatMap(({ company: { id, name }, member }) => {
    const owners = holdersOf({ ...context, organizationId: id }, 'owner');
    // Names only companies where this person is an owner and the count is one. With two owners,
    // either may go; a plain member never holds a company back.
    return member.role === 'owner' && owners.length === 1 ? [{ name }] : [];
  });
}

/** Asking again does not move the date. */
export function scheduleClosure(context: ServiceContext, accountId: string): void {
  if (closuresIn(context).find(accountId)?.status === 'scheduled') return;
  // Checked before anything is saved, so a refused request leaves neither record nor job.
  demandNoSoleOwner(context, accountId);
  const scheduledAt = timestamp(context.clock, GRACE_DAYS * DAY_MS);
  closuresIn(context).save({
    id: accountId,
    status: 'scheduled',
    scheduledAt,
    onHold: false,
    cancellable: true,
  });
  // The key is what `cancelClosure` passes to find this job again, under the same `aboveCompanies`
  // scope.
  closing.schedule(aboveCompanies(context), { accountId }, { at: scheduledAt, key: accountId });
  tellAccount(context, accountId, 'privacy_closure_scheduled', scheduledAt);
}

export function cancelClosure(context: ServiceContext, accountId: string): void {
  // Covers a missing record as well as a failed one: nothing is removed and no news goes out.
  if (!closuresIn(context).find(accountId)?.cancellable) return;
  closuresIn(context).remove(accountId);
  closing.cancel(aboveCompanies(context), accountId);
  tellAccount(context, accountId, 'privacy_closure_canceled');
}

function demandNoSoleOwner(context: ServiceContext, accountId: string): void {
  if (soleOwnerOf(context, accountId).length > 0) {
    throw conflict('LAST_OWNER', 'The company must keep an owner.');
  }
}

/** The record stays, emptied, because the companies' records name it. */
function closeAccount(context: ServiceContext, accountId: string): void {
  // Read before it is emptied: the company must be able to tell who it was.
  const account = accountsIn(context).get(accountId);
  for (const { company, member } of membershipsOf(context, accountId)) {
    // The account goes into the scope as the actor, so the audit entry carries the name it had
    // before the change below.
    const scope = { ...context, organizationId: company.id, account };
    saveMember(scope, { ...member, status: 'removed' });
    logAudit(scope, 'member.account_closed', `member:${member.id}`, account.name);
  }
  endAllSessions(context, accountId);
  revokeResetLinks(context, accountId);
  // Expiring also cancels the export's next step, which would otherwise go on preparing a file for
  // an emptied account.
  for (const stored of exportsIn(context).where({ accountId })) expire(context, stored);
  const subscriptions = subscriptionsIn(context);
  for (const { id } of subscriptions.where({ accountId })) subscriptions.remove(id);
  // The id keeps the replaced addresses apart, and `.invalid` is a reserved ending to which no
  // mail can be delivered. With both sign-in fields null, neither a password nor a Google address
  // leads back in.
  changeAccount(context, accountId, {
    name: 'Former member',
    email: `${accountId}@closed.invalid`,
    passwordHash: null,
    googleEmail: null,
    appearance: undefined,
  });
}
