/*
 * Lists the contracts that concern one person and starts new ones from a template. A new contract
 * passes the permission check and the role check, becomes a draft, gains the sender as last signer
 * if that was asked for, and is then saved once. The list and the creation share the same
 * permission check, so the canCreate flag agrees with what the creation will refuse. The helpers
 * return new values and save nothing themselves.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { AGREEMENT_CALLS } from '#contracts/sign/agreement-calls.ts';
import type { PersonContract } from '#contracts/sign/sign-enterprise.ts';
import { SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import { mainRolesOf } from '#rules/sign/role-rules.ts';
import { mayCreate } from '#service/areas/sign/envelope/access.ts';
import { emptyField, identify, newRecipient } from '#service/areas/sign/envelope/drafts.ts';
import { signedCopiesOf } from '#service/areas/sign/envelope/signed-copies.ts';
import { envelopeAnswer } from '#service/areas/sign/envelope/views.ts';
import {
  inRoutingOrder,
  type StoredEnvelope,
  type StoredRecipient,
  saveEnvelope,
} from '#service/areas/sign/envelopes.ts';
import { draftFromTemplate, templatesOf } from '#service/areas/sign/templates.ts';
import { findMember } from '#service/directory/members.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, forbidden, invalid } from '#service/frame/refusals.ts';
import { may, requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { visibleEnvelopes } from './listing.ts';

/** At the foot of the last page, from where the sender moves it while reviewing the draft. */
const SENDER_SIGNATURE = { x: 0.62, y: 0.9, width: 0.28, height: 0.06 };

export function serveContracts(company: Hono<ServiceEnv>): void {
  const serve = serving(company, AGREEMENT_CALLS);

  serve('GET sign/people/:userId/contracts', requires('sign.read'), (c, { userId }) => ({
    canCreate: mayStartContract(c.var, userId),
    items: visibleEnvelopes(c.var).flatMap((envelope) => contractsIn(c.var, envelope, userId)),
  }));

  serve('POST sign/people/:userId/contracts', requires('sign.create'), (c, { userId, input }) => {
    if (!mayStartContract(c.var, userId)) throw forbidden();
    const template = templatesOf(c.var).get(input.templateId);
    // The chosen role has to be among the main roles of this template, and this is settled before
    // a draft is made.
    if (!mainRolesOf(template).some(({ id }) => id === input.roleId))
      throw invalid('This person must sign or approve.');
    // The id is written after the spread, so the person from the path stays on the recipient
    // whatever identify gives back.
    const person = { ...identify(c.var, { name: '', email: '', userId }), userId };
    // The person comes before the fixed recipients. Setting originId to the person is what lets
    // contractsIn list the envelope under them later, even if they are not the first signer.
    const draft = draftFromTemplate(c.var, template, {
      senderId: c.var.account.id,
      people: [{ ...person, roleId: input.roleId }, ...input.fixedRecipients],
      title: input.title,
      originId: userId,
      classification: 'restricted',
    });
    const contract = input.senderSigns ? withSenderLast(c.var, draft) : draft;
    return envelopeAnswer(c.var, saveEnvelope(c.var, contract));
  });
}

/**
 * Three things must hold: the caller may create envelopes, may read people, and the person is
 * found as a member.
 */
function mayStartContract(caller: MemberContext, userId: string): boolean {
  return mayCreate(caller) && may(caller, 'people.read') && !!findMember(caller, userId);
}

/** About a person is what was made for them, and what somebody else asks them to sign first. */
function contractsIn(
  caller: MemberContext,
  envelope: StoredEnvelope,
  userId: string,
): PersonContract[] {
  const recipients = inRoutingOrder(envelope.recipients);
  const person = recipients.find((one) => one.userId === userId);
  const firstSigner = recipients.find(({ role }) => role === 'signer');
  // With no such person and no signer, both sides are undefined and count as equal. The test for a
  // missing person on the next line therefore has to stay.
  const isAsked = person === firstSigner && envelope.senderId !== userId;
  if (!person || (envelope.originId !== userId && !isAsked)) return [];
  const { id: envelopeId, title, reference, status, completedAt, sentAt, updatedAt } = envelope;
  // A person still at 'created' is shown as 'waiting' once the envelope is no longer a draft; any
  // other status is passed on unchanged.
  return [
    {
      ...{ envelopeId, title, reference, status, completedAt, sentAt, updatedAt },
      personStatus: person.status === 'created' && status !== 'draft' ? 'waiting' : person.status,
      signedFileIds: signedCopiesOf(caller, envelopeId).map(({ id }) => id),
    },
  ];
}

/** A sender who already signs in one of the template's roles is not asked twice. */
function withSenderLast(caller: MemberContext, draft: StoredEnvelope): StoredEnvelope {
  const { id: userId, name, email } = caller.account;
  const isMine = (one: StoredRecipient) => one.userId === userId && one.role === 'signer';
  const document = draft.documents.at(-1);
  // Without a document there is no page for a signature, so the draft comes back as it was.
  if (!document || draft.recipients.some(isMine)) return draft;
  // One step after the highest order in use: orders 1, 1 and 2 give 3, so nobody shares the
  // sender's turn.
  const routingOrder = Math.max(...draft.recipients.map((one) => one.routingOrder)) + 1;
  // Both numbers are held to the limit, since orders may have gaps: two recipients at 1 and 7 put
  // the sender at 8, though they are only three people.
  if (Math.max(routingOrder, draft.recipients.length + 1) > SIGN_LIMITS.maxRecipients)
    throw conflict('SIGN_TOO_MANY_RECIPIENTS', 'This request cannot have more recipients.');
  const sender = newRecipient(caller, { name, email, userId, role: 'signer', routingOrder });
  // The field needs the new recipient's id, so the recipient is made first. Pages count from zero:
  // in a document of three pages the field goes on page 2.
  const signature = emptyField({
    ...SENDER_SIGNATURE,
    id: randomUUID(),
    type: 'signature',
    recipientId: sender.id,
    documentId: document.id,
    page: document.pages.length - 1,
    required: true,
    label: '',
    options: [],
    validation: {},
  });
  return {
    ...draft,
    recipients: [...draft.recipients, sender],
    fields: [...draft.fields, signature],
  };
}
