/*
 * Registers the calls that add, change and remove the recipients of a draft envelope. Each handler
 * opens the draft, derives a changed copy and hands it to saveDraft as its last step, so a refusal
 * thrown on the way saves nothing. Both adding calls pass through withAnother, which holds the
 * size limit; changing and removing pass through fitToRecipients, which brings witnesses, fields
 * and requested files back in line with the people who remain.
 */
import type { Hono } from 'hono';
import { DRAFT_CALLS } from '#contracts/sign/draft-calls.ts';
import { SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import { nextRoutingOrder, signsOrApproves, takesFields } from '#rules/sign/ready-to-send-rules.ts';
import { identify, newRecipient } from '#service/areas/sign/envelope/drafts.ts';
import { phoneOwnerFor } from '#service/areas/sign/envelope/entries.ts';
import {
  recipientIn,
  type StoredEnvelope,
  type StoredRecipient,
  withRecipient,
} from '#service/areas/sign/envelopes.ts';
import { conflict } from '#service/frame/refusals.ts';
import type { ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { edits, openDraft, saveDraft } from './draft-changes.ts';

/** A member proves who they are by their account. */
const WITHOUT_IDENTITY_OPTIONS = {
  authMethod: null,
  accessCodeHash: null,
  phone: null,
  linkChannel: null,
  inPerson: false,
  hostUserId: null,
} satisfies Partial<StoredRecipient>;

export function serveRecipients(company: Hono<ServiceEnv>): void {
  const serve = serving(company, DRAFT_CALLS);

  serve('POST sign/envelopes/:id/recipients', edits, (c, { id, input }) => {
    const draft = openDraft(c.var, id);
    // The input is spread last, so a locale given there wins over the draft's.
    const recipient = newRecipient(c.var, { locale: draft.locale, ...input });
    return saveDraft(c.var, withAnother(draft, recipient));
  });

  serve('POST sign/envelopes/:id/recipients/self', edits, (c, { id, input: { order } }) => {
    const draft = openDraft(c.var, id);
    const { id: userId, name, email } = c.var.account;
    // A place blocks this call only if signsOrApproves accepts it; a member listed in another role
    // can still add themselves as signer.
    if (draft.recipients.some((one) => one.userId === userId && signsOrApproves(one)))
      throw conflict('SIGN_ALREADY_SIGNER', 'You are already among those who sign.');
    // With 'first' the caller takes step 1 and the others are moved on below to make room;
    // otherwise the caller goes behind those present and nobody moves.
    const routingOrder = order === 'first' ? 1 : nextRoutingOrder(draft.recipients);
    const locale = draft.senderLocale;
    const me = newRecipient(c.var, { role: 'signer', userId, name, email, locale, routingOrder });
    const others = order === 'first' ? draft.recipients.map(oneStepLater) : draft.recipients;
    return saveDraft(c.var, withAnother({ ...draft, recipients: others }, me));
  });

  serve('PATCH sign/envelopes/:id/recipients/:recipientId', edits, (c, given) => {
    const { id, recipientId, input } = given;
    const draft = openDraft(c.var, id);
    const before = recipientIn(draft, recipientId);
    const wanted = { ...before, ...input };
    // Tests the role after the edit: a witness who is given another role in the same call may
    // change step, because fitToRecipients then clears witnessFor.
    if (
      wanted.role === 'witness' &&
      before.witnessFor &&
      wanted.routingOrder !== before.routingOrder
    )
      throw conflict('SIGN_WITNESS_ROUTING', 'A witness signs in the same step as their signer.');
    const phoneOwner = phoneOwnerFor(before, wanted);
    // Later spreads win, so the order counts: identify overrides the wishes, a missing phone owner
    // clears phone and channel, and for a member the identity options are reset last, whatever the
    // input held.
    const changes = {
      ...wanted,
      ...identify(c.var, wanted),
      phoneOwner,
      ...(!phoneOwner && { phone: null, linkChannel: null }),
      ...(wanted.userId && WITHOUT_IDENTITY_OPTIONS),
    };
    return saveDraft(c.var, fitToRecipients(withRecipient(draft, recipientId, changes)));
  });

  serve('DELETE sign/envelopes/:id/recipients/:recipientId', edits, (c, { id, recipientId }) => {
    const draft = openDraft(c.var, id);
    const leaving = recipientIn(draft, recipientId);
    // Compares by object identity, so leaving must be the very object held in the draft, not a
    // copy.
    const recipients = draft.recipients.filter((recipient) => recipient !== leaving);
    return saveDraft(c.var, fitToRecipients({ ...draft, recipients }));
  });
}

/** Witnesses follow their signers; fields and requested files go with whoever can no longer fill them. */
export function fitToRecipients(draft: StoredEnvelope): StoredEnvelope {
  const recipients = draft.recipients.map((recipient) => {
    // A signer moved from step 1 to 3 takes the witness along to 3. If the signer is gone or has
    // another role, the witness keeps the step but loses witnessFor.
    const signer = draft.recipients.find(
      ({ id, role }) => id === recipient.witnessFor && role === 'signer',
    );
    return signer && recipient.role === 'witness'
      ? { ...recipient, routingOrder: signer.routingOrder }
      : { ...recipient, witnessFor: null };
  });
  // Built from the adjusted list, so takesFields judges the values about to be saved.
  const fillers = new Set(recipients.filter(takesFields).map(({ id }) => id));
  const hasFiller = ({ recipientId }: { recipientId: string }) => fillers.has(recipientId);
  return {
    ...draft,
    recipients,
    fields: draft.fields.filter(hasFiller),
    attachmentRequests: draft.attachmentRequests.filter(hasFiller),
  };
}

function withAnother(draft: StoredEnvelope, recipient: StoredRecipient): StoredEnvelope {
  // Checked before adding: a draft that already holds exactly the maximum is refused.
  if (draft.recipients.length >= SIGN_LIMITS.maxRecipients)
    throw conflict('SIGN_TOO_MANY_RECIPIENTS', 'This request cannot hold more recipients.');
  return { ...draft, recipients: [...draft.recipients, recipient] };
}

function oneStepLater(recipient: StoredRecipient): StoredRecipient {
  // The list holds this recipient alone, so nobody else's step affects the result.
  return { ...recipient, routingOrder: nextRoutingOrder([recipient]) };
}
