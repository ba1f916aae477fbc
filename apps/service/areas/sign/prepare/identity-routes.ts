/*
 * Sets how a recipient proves who they are, and starts a signing in person at the host's device. A
 * change is merged into the stored recipient first and then judged as a whole by
 * `demandSoundIdentity`, so new options are also checked against earlier ones. The start in person
 * does not touch the draft: it checks the turn, the host and the host's password, in that order,
 * and then opens a session.
 */
import type { Hono } from 'hono';
import { DRAFT_CALLS } from '#contracts/sign/draft-calls.ts';
import { LINK_CHANNELS } from '#contracts/sign/identity.ts';
import { demandProof } from '#service/areas/accounts/password-again.ts';
import { openEnvelope } from '#service/areas/sign/envelope/access.ts';
import { recordEvent } from '#service/areas/sign/envelope/history.ts';
import { demandTurn } from '#service/areas/sign/envelope/status-and-turns.ts';
import {
  recipientIn,
  type StoredEnvelope,
  type StoredRecipient,
  withRecipient,
} from '#service/areas/sign/envelopes.ts';
import { phoneAvailabilityOf } from '#service/areas/sign/sending/phone-availability.ts';
import { openSigningSession } from '#service/areas/sign/sending/signing-links.ts';
import { findMember } from '#service/directory/members.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict, forbidden, Refusal } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { hashPassword } from '#service/frame/secrets.ts';
import { serving } from '#service/frame/serving.ts';
import { demandAllowedMethod, edits, openDraft, saveDraft } from './draft-changes.ts';
import { fitToRecipients } from './recipient-routes.ts';

export function serveIdentity(company: Hono<ServiceEnv>): void {
  const serve = serving(company, DRAFT_CALLS);
  const reads = requires('sign.read');

  serve('GET sign/phone-availability', reads, (c) => phoneAvailabilityOf(c.var));

  serve('PUT sign/envelopes/:id/recipients/:recipientId/identity', edits, (c, given) => {
    const { id, recipientId, input } = given;
    // Taken out of the options, so that the plain code is not spread into the recipient and
    // stored.
    const { accessCode, ...options } = input;
    const draft = openDraft(c.var, id);
    const before = recipientIn(draft, recipientId);
    const recipient = { ...before, ...options };
    // The dialog sends the phone along whatever was changed.
    if (recipient.phone !== before.phone) recipient.phoneOwner = null;
    // Three cases: left out keeps the stored hash, null clears it, and a code is hashed. Treating
    // the first like the second would drop the code whenever another option is saved.
    if (accessCode !== undefined) recipient.accessCodeHash = accessCode && hashPassword(accessCode);
    // Without a named host the sender is the host. Once the signing is no longer in person the
    // host goes, so no stale one is checked or allowed to start it.
    recipient.hostUserId = recipient.inPerson ? (recipient.hostUserId ?? draft.senderId) : null;
    demandAllowedMethod(c.var, recipient.authMethod);
    demandSoundIdentity(c.var, draft, recipient);
    // Comes after both checks, so that the history holds no change that was refused.
    recordEvent(c.var, id, 'recipient.identity_set', { recipient });
    return saveDraft(c.var, fitToRecipients(withRecipient(draft, recipientId, recipient)));
  });

  // Reading rights are enough for the route, as the host need not be someone who edits requests.
  // The stricter part is the check that the caller is the host named for this recipient.
  serve('POST sign/envelopes/:id/recipients/:recipientId/in-person', reads, (c, given) => {
    const { id, recipientId, input } = given;
    const recipient = demandTurn(openEnvelope(c.var, id, 'host_in_person'), recipientId);
    if (!recipient.inPerson || recipient.hostUserId !== c.var.account.id) throw forbidden();
    demandHostProof(c.var, input.password);
    recordEvent(c.var, id, 'recipient.host_started', { recipient });
    return {
      sessionToken: openSigningSession(c.var, { envelopeId: id, recipientId }, 'in_person'),
    };
  });
}

/**
 * `recipient` is the merged state, while `draft` still holds the one before. The signer of a
 * witness is therefore looked up among the stored recipients.
 */
function demandSoundIdentity(
  company: CompanyContext,
  draft: StoredEnvelope,
  recipient: StoredRecipient,
): void {
  const { userId, role, authMethod, accessCodeHash, phone, linkChannel } = recipient;
  const { inPerson, hostUserId, witnessFor } = recipient;
  const availability = phoneAvailabilityOf(company);
  // Gathers the channels in use from both settings: the link channel `whatsapp` with the method
  // `sms_otp` gives both, and each must then be available.
  const channels = LINK_CHANNELS.filter(
    (channel) => linkChannel === channel || authMethod === `${channel}_otp`,
  );
  const hasSigner = draft.recipients.some((one) => one.id === witnessFor && one.role === 'signer');

  // The order matters, as the first fault that is met is the one reported. A member with an access
  // code and no phone for `sms_otp` hears about the account, not about the number.
  const faults: [isMet: unknown, code: string, message: string][] = [
    [
      userId && (authMethod || accessCodeHash || phone || linkChannel || inPerson),
      'SIGN_IDENTITY_MEMBER',
      'Members sign with their account.',
    ],
    [
      inPerson && (accessCodeHash || linkChannel),
      'SIGN_IN_PERSON_CONFLICT',
      'An in-person signer is verified by the host.',
    ],
    [
      hostUserId && !findMember(company, hostUserId),
      'SIGN_MEMBER_UNKNOWN',
      'The host is not a member of the company.',
    ],
    [channels.length > 0 && !phone, 'SIGN_PHONE_MISSING', 'Add the mobile number first.'],
    [
      channels.some((channel) => !availability[channel].available),
      'SIGN_PHONE_UNAVAILABLE',
      'Phone delivery is not available.',
    ],
    [witnessFor && role !== 'witness', 'SIGN_WITNESS_ROLE', 'Only a witness can witness a signer.'],
    [witnessFor && !hasSigner, 'SIGN_WITNESS_WITHOUT_SIGNER', 'Choose a signer of this request.'],
  ];
  // Conditions may hold an id or a hash, so they are tested for truth and not compared with
  // `true`.
  for (const [isMet, code, message] of faults) if (isMet) throw conflict(code, message);
}

/**
 * An empty password gets an answer of its own, before the proof is tried.
 */
function demandHostProof(host: MemberContext, password: string): void {
  if (!password) throw new Refusal(400, 'SIGN_HOST_VERIFY', 'Enter your password.');
  try {
    demandProof(host, password);
  } catch (cause) {
    // Only a wrong password is renamed for the host. Another refusal or an unexpected error passes
    // through with its own code, so it is not mistaken for a typing error.
    if (!(cause instanceof Refusal) || cause.code !== 'INVALID_CREDENTIALS') throw cause;
    throw new Refusal(403, 'SIGN_HOST_VERIFY_FAILED', 'The password is not correct.', { cause });
  }
}
