import { ENVELOPE_ACTIONS, type EnvelopeAction } from '#contracts/sign/sign.ts';
import {
  activeRecipients,
  envelopesOf,
  isOpen,
  type StoredEnvelope,
} from '#service/areas/sign/envelopes.ts';
import { signSettings } from '#service/areas/sign/sign-settings.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { forbidden, notFound } from '#service/frame/refusals.ts';
import { may } from '#service/frame/route.ts';
import { demandDraft, demandOpen } from './status-and-turns.ts';

const WHILE_OPEN: readonly EnvelopeAction[] = [
  'void',
  'resend',
  'copy_link',
  'correct_recipient',
  'host_in_person',
];

export function isSenderOrAdmin(caller: MemberContext, { senderId }: StoredEnvelope): boolean {
  return senderId === caller.account.id || may(caller, 'sign.admin');
}

/** Recipients and hosts learn of a request when it is sent, not while it is a draft. */
export function maySee(caller: MemberContext, envelope: StoredEnvelope): boolean {
  const me = caller.account.id;
  if (envelope.sharedWith.includes(me) || isSenderOrAdmin(caller, envelope)) return true;
  const takesPart = envelope.recipients.some(
    ({ userId, hostUserId }) => userId === me || hostUserId === me,
  );
  return takesPart && envelope.status !== 'draft';
}

export function mayCreate(caller: MemberContext): boolean {
  const isForAdmins = signSettings.of(caller).creationPolicy === 'admins_only';
  return may(caller, 'sign.create') && (!isForAdmins || may(caller, 'sign.admin'));
}

/** What the caller may not see is refused like what does not exist. With `action`, that must be theirs now. */
export function openEnvelope(
  caller: MemberContext,
  id: string,
  action?: EnvelopeAction,
): StoredEnvelope {
  const envelope = envelopesOf(caller).get(id);
  if (!maySee(caller, envelope)) throw notFound();
  if (!action || actionsFor(caller, envelope).includes(action)) return envelope;
  // Somebody whom a colleague overtook is told so, not that they lack a right.
  if (action === 'edit') demandDraft(envelope);
  if (WHILE_OPEN.includes(action)) demandOpen(envelope);
  throw forbidden();
}

export function actionsFor(caller: MemberContext, envelope: StoredEnvelope): EnvelopeAction[] {
  const me = caller.account.id;
  const settings = signSettings.of(caller);
  const isOwn = isSenderOrAdmin(caller, envelope);
  const manages = isOwn && may(caller, 'sign.create', 'sign.update');
  const steers = manages && isOpen(envelope);
  const isCompleted = envelope.status === 'completed';
  const hasContent = envelope.contentDeletedAt === null;
  const getsCopies = isCompleted && (isOwn || settings.completedDownload === 'all_parties');
  const copies = isOwn && hasContent && mayCreate(caller);
  const isUnderWay = isOpen(envelope) || envelope.status === 'finalizing';
  const isDraft = envelope.status === 'draft';
  const hasSigned = envelope.recipients.some(
    ({ userId, status }) => userId === me && status === 'completed',
  );
  // Once it is completed, the company decides who gets copies.
  const readsAlong = !isCompleted && (hasSigned || envelope.sharedWith.includes(me));
  const allowed: Record<EnvelopeAction, boolean> = {
    share: manages,
    link: manages,
    edit: manages && isDraft,
    archive: manages && !isUnderWay && envelope.archivedAt === null,
    save_template: copies && envelope.documents.length > 0,
    duplicate: copies,
    void: steers,
    resend: steers,
    correct_recipient: steers,
    copy_link: steers && settings.manualLinkEnabled,
    host_in_person: activeRecipients(envelope).some(
      ({ inPerson, hostUserId }) => inPerson && hostUserId === me,
    ),
    // The sender reads along while others sign, and also what somebody declined to sign.
    download: (getsCopies || ((isOwn || readsAlong) && !isDraft)) && hasContent,
    countersign: getsCopies && hasContent && mayCreate(caller),
    download_certificate: getsCopies,
    download_evidence: getsCopies && may(caller, 'sign.export'),
    verify: isCompleted,
  };
  return ENVELOPE_ACTIONS.filter((action) => allowed[action]);
}
