/*
 * Hands the unfinished sign work of somebody who leaves a company to an heir, and gives back what
 * awaited them if they return. passOnAgreements first ends what was shared with the leaver, then
 * asks heldInSign what they still hold and rewrites those agreements, links and batches in the
 * company's stores. awaitReturned goes through the open agreements later and picks out the places
 * marked as lost. Both rest on isAwaited, and both change an agreement step by step, handing on
 * the newest record.
 */
import { heirOf, tellHeirs } from '#service/areas/hr/heirs.ts';
import { findMember, type Member } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { batchesOf } from './distribution/batches.ts';
import { identify } from './envelope/drafts.ts';
import {
  envelopesOf,
  isOpen,
  NOT_SENT,
  type StoredEnvelope,
  type StoredRecipient,
  saveEnvelope,
  withRecipient,
} from './envelopes.ts';
import { publicLinksIn, type StoredPublicLink } from './public-links.ts';
import { invite, leaveToSender } from './sending/invitations-and-endings.ts';

/** What they sent has another sender, who hears how it ends. What awaits them awaits the sender. */
export function passOnAgreements(company: CompanyContext, leaver: Member): void {
  // Comes before the search for an heir: without one the function returns, and the sharing must
  // have ended all the same.
  endSharingWith(company, leaver);
  const heirId = heirOf(company, leaver, 'sign.read', 'sign.create', 'sign.update');
  if (!heirId) return;
  const { accountId } = leaver;
  const { agreements, links, batches } = heldInSign(company, leaver);
  for (const envelope of agreements) {
    // Where the leaver is only a host in another sender's agreement, that sender becomes the host,
    // not the heir.
    const senderId = envelope.senderId === accountId ? heirId : envelope.senderId;
    const recipients = envelope.recipients.map((one) =>
      one.hostUserId === accountId ? { ...one, hostUserId: senderId } : one,
    );
    const kept = saveEnvelope(company, { ...envelope, senderId, recipients });
    // Somebody may stand in an agreement twice, so each step builds on the record that the last
    // one returned. Starting from `kept` again would lose the earlier change.
    recipients
      .filter((one) => isAwaited(one, accountId))
      .reduce((next, one) => leaveToSender(company, next, one), kept);
  }
  const heir = identify(company, { name: '', email: '', userId: heirId });
  // A link is listed if the leaver made it or signs in it, so the two fields are tested apart.
  for (const { id, createdBy, fixedRecipients } of links)
    publicLinksIn(company).update(id, {
      createdBy: createdBy === accountId ? heirId : createdBy,
      fixedRecipients: fixedRecipients.map((one) =>
        one.userId === accountId ? { ...one, ...heir, userId: heirId } : one,
      ),
    });
  for (const { id } of batches) batchesOf(company).update(id, { createdBy: heirId });

  // An agreement in which the leaver merely took part is passed on above, but not named to the
  // heir.
  const things = [
    ...agreements
      .filter(({ senderId }) => senderId === accountId)
      .map(({ id, title }) => ({ name: title, link: `sign/envelopes/${id}` })),
    ...[...links, ...batches].map(({ name }) => ({ name, link: 'sign' })),
  ];
  tellHeirs(company, leaver, [heirId], things, 'sign');
}

/** What awaited somebody who is back awaits them again, unless the sender has chosen another. */
export function awaitReturned(company: CompanyContext, accountId: string): void {
  if (!findMember(company, accountId)) return;
  const wasLost = (one: StoredRecipient) =>
    isAwaited(one, accountId) && one.delivery.reason === 'left_company';
  for (const envelope of envelopesOf(company).all().filter(isOpen))
    envelope.recipients.filter(wasLost).reduce((next, { id, status }) => {
      // Only an active recipient is invited at once; for any other the delivery just goes back to
      // NOT_SENT.
      if (status === 'active') return invite(company, next, id);
      return saveEnvelope(company, withRecipient(next, id, { delivery: NOT_SENT }));
    }, envelope);
}

/** Whoever comes back reads only what is shared with them anew. */
function endSharingWith(company: CompanyContext, { accountId }: Member): void {
  for (const envelope of envelopesOf(company).all()) {
    if (!envelope.sharedWith.includes(accountId)) continue;
    const sharedWith = envelope.sharedWith.filter((id) => id !== accountId);
    saveEnvelope(company, { ...envelope, sharedWith });
  }
}

export function heldInSign(company: CompanyContext, { accountId }: Member) {
  const isTheirs = ({ createdBy }: { createdBy: string }) => createdBy === accountId;
  const signsFor = ({ fixedRecipients }: StoredPublicLink) =>
    fixedRecipients.some(({ userId }) => userId === accountId);
  const concernsThem = ({ senderId, recipients }: StoredEnvelope) =>
    senderId === accountId ||
    recipients.some((one) => one.hostUserId === accountId || isAwaited(one, accountId));
  // Agreements in 'finalizing' are held too, while archived links and batches neither queued nor
  // running are left out.
  return {
    agreements: envelopesOf(company)
      .all()
      .filter((one) => (isOpen(one) || one.status === 'finalizing') && concernsThem(one)),
    links: publicLinksIn(company)
      .where({ organizationId: company.organizationId })
      .filter((link) => !link.archivedAt && (isTheirs(link) || signsFor(link))),
    batches: batchesOf(company)
      .all()
      .filter((batch) => isTheirs(batch) && ['queued', 'running'].includes(batch.status)),
  };
}

function isAwaited({ userId, role, completedAt }: StoredRecipient, accountId: string): boolean {
  return userId === accountId && role !== 'cc' && completedAt === null;
}
