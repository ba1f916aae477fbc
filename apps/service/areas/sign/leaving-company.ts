import { heirOf, tellHeirs } from '#service/areas/hr/heirs.ts';
import type { Member } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { batchesOf } from './distribution/batches.ts';
import {
  actingRecipients,
  envelopesOf,
  isOpen,
  type StoredEnvelope,
  saveEnvelope,
} from './envelopes.ts';
import { publicLinksIn } from './public-links.ts';
import { leaveToSender } from './sending/invitations-and-endings.ts';

/** What they sent has another sender, who hears how it ends. What awaits them awaits the sender. */
export function passOnAgreements(company: CompanyContext, leaver: Member): void {
  const heirId = heirOf(company, leaver, 'sign.read', 'sign.create', 'sign.update');
  if (!heirId) return;
  const underWay = envelopesOf(company)
    .all()
    .filter((envelope) => isOpen(envelope) || envelope.status === 'finalizing');
  const inherited = underWay.filter(({ senderId }) => senderId === leaver.accountId);
  for (const envelope of underWay.filter((one) => concerns(one, leaver.accountId))) {
    const senderId = envelope.senderId === leaver.accountId ? heirId : envelope.senderId;
    const recipients = envelope.recipients.map((one) =>
      one.hostUserId === leaver.accountId ? { ...one, hostUserId: senderId } : one,
    );
    const kept = saveEnvelope(company, { ...envelope, senderId, recipients });
    actingRecipients(kept)
      .filter((one) => one.userId === leaver.accountId && !one.completedAt && isOpen(kept))
      .reduce((next, one) => leaveToSender(company, next, one), kept);
  }

  const links = publicLinksIn(company)
    .where({ organizationId: company.organizationId })
    .filter(({ createdBy, archivedAt }) => createdBy === leaver.accountId && !archivedAt);
  for (const { id } of links) publicLinksIn(company).update(id, { createdBy: heirId });
  const batches = batchesOf(company)
    .all()
    .filter(
      ({ createdBy, status }) =>
        createdBy === leaver.accountId && (status === 'queued' || status === 'running'),
    );
  for (const { id } of batches) batchesOf(company).update(id, { createdBy: heirId });

  const things = [
    ...inherited.map(({ id, title }) => ({ name: title, link: `sign/envelopes/${id}` })),
    ...[...links, ...batches].map(({ name }) => ({ name, link: 'sign' })),
  ];
  tellHeirs(company, leaver, [heirId], things, 'sign');
}

function concerns({ senderId, recipients }: StoredEnvelope, accountId: string): boolean {
  const taking = recipients.flatMap(({ userId, hostUserId }) => [userId, hostUserId]);
  return [senderId, ...taking].includes(accountId);
}
