/*
 * Replaces the details of a recipient who has not finished, and issues signing links for the
 * sender to pass on. A correction builds the new recipient, ends the old links, records the change
 * and empties the old entries before the envelope is stored. If it was that recipient's turn, a
 * new invitation and reminder follow. Both ways end the earlier links before a new one can go out,
 * so an old link does not stay open beside it.
 */
import type { z } from 'zod';
import type { CorrectRecipientRequest } from '#contracts/sign/requests/envelope-requests.ts';
import { isDeliveryProblem } from '#rules/sign/delivery-problems.ts';
import { phoneOwnerFor, withoutEntriesOf } from '#service/areas/sign/envelope/entries.ts';
import { recordEvent } from '#service/areas/sign/envelope/history.ts';
import { demandOtherWitness, demandTurn } from '#service/areas/sign/envelope/status-and-turns.ts';
import {
  recipientIn,
  type StoredEnvelope,
  type StoredRecipient,
  saveEnvelope,
  withRecipient,
} from '#service/areas/sign/envelopes.ts';
import { hasLeft, invite } from '#service/areas/sign/sending/invitations-and-endings.ts';
import { scheduleReminder } from '#service/areas/sign/sending/reminders.ts';
import { endLinks, signingLinkFor } from '#service/areas/sign/sending/signing-links.ts';
import { signSettings } from '#service/areas/sign/sign-settings.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';

type Correction = z.output<typeof CorrectRecipientRequest>;

/** The earlier links end, and nothing that was entered through them is kept. */
export function correctRecipient(
  caller: MemberContext,
  envelope: StoredEnvelope,
  correction: Correction,
): StoredEnvelope {
  const { recipientId, reason } = correction;
  const before = recipientIn(envelope, recipientId);
  if (before.status === 'completed')
    throw conflict('SIGN_RECIPIENT_DONE', 'This recipient has already finished.');
  const recipient = corrected(before, correction, !hasLeft(caller, before));
  // Turning a member into somebody from outside needs the company's permission. A recipient who
  // was outside already passes, even if the setting has since been switched off.
  if (before.userId && !recipient.userId && !signSettings.of(caller).externalSigningEnabled)
    throw conflict('SIGN_EXTERNAL_DISABLED', 'Signers from outside are not allowed.');

  endLinks(caller, recipientId, 'replaced');
  // The old name and address go into the summary, because the recipient recorded here already
  // carries the new ones.
  recordEvent(caller, envelope.id, 'recipient.corrected', {
    recipient,
    summary: { reason, previousName: before.name, previousEmail: before.email },
  });
  const emptied = withoutEntriesOf(caller, envelope, before, recipient);
  const title = titleFor(envelope, before.name, recipient.name);
  // Built on the emptied envelope, not the one passed in, or the old entries would come back.
  const next = withRecipient({ ...emptied, title }, recipientId, recipient);
  demandOtherWitness(next);
  // Where it is not this recipient's turn, the change is saved and nobody is written to.
  if (before.status !== 'active') return saveEnvelope(caller, next);
  const invited = invite(caller, next, recipientId);
  scheduleReminder(caller, invited, recipientId);
  return invited;
}

/** One that was sent to a list is called after its person. */
function titleFor({ title, originId }: StoredEnvelope, name: string, newName: string): string {
  // The title must end in a colon, a space and the old name. "Lease: Ann" then loses three
  // characters and becomes "Lease: Bo"; any other title stays.
  const isCalledAfter = originId !== null && title.endsWith(`: ${name}`);
  return isCalledAfter ? title.slice(0, -name.length) + newName : title;
}

/** For the sender to pass on by hand. It replaces the earlier ones. */
export function issueFreshLink(
  caller: MemberContext,
  envelope: StoredEnvelope,
  recipientId: string,
): string {
  const recipient = demandTurn(envelope, recipientId);
  // Members and those who sign in person are refused here, before their links are touched.
  if (recipient.userId || recipient.inPerson)
    throw conflict('SIGN_NO_LINK', 'This recipient does not sign through a link.');
  endLinks(caller, recipientId, 'replaced');
  recordEvent(caller, envelope.id, 'invitation.link_copied', { recipient });
  const { delivery } = recipient;
  // A failed delivery is settled once a link is handed over: the state stays, but the reason
  // changes and it can no longer be retried.
  if (isDeliveryProblem(delivery.state, delivery.reason)) {
    const settled = { ...delivery, reason: 'superseded', retryable: false };
    saveEnvelope(caller, withRecipient(envelope, recipientId, { delivery: settled }));
  }
  return signingLinkFor(caller, envelope.id, recipient);
}

function corrected(
  before: StoredRecipient,
  { name, email, locale }: Correction,
  isMember: boolean,
): StoredRecipient {
  // A current member whose address is unchanged keeps name and account, so a new name in the
  // correction is dropped. In all other cases the new name and address are taken and the account
  // is removed.
  const keepsAddress = email === before.email.toLowerCase();
  const recipient: StoredRecipient = {
    ...before,
    // A member signs under the name of their account. Who has left is now asked as anybody outside.
    ...(!(before.userId && isMember && keepsAddress) && { name, email, userId: null }),
    locale: locale ?? before.locale,
    delivery: { state: 'not_sent', reason: null, at: null, retryable: false },
    phoneDelivery: null,
    viewedAt: null,
    adopted: {},
  };
  const phoneOwner = phoneOwnerFor(before, { name, email });
  if (phoneOwner) return { ...recipient, phoneOwner };
  // Without an owner the phone number is cleared, so a code by SMS or WhatsApp could not arrive.
  // Those two methods become a code by email; others stay.
  const usedPhone = before.authMethod === 'sms_otp' || before.authMethod === 'whatsapp_otp';
  const authMethod = usedPhone ? 'email_otp' : before.authMethod;
  return { ...recipient, phoneOwner, phone: null, linkChannel: null, authMethod };
}
