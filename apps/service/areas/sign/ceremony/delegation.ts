/*
 * Hands a signer's place in an envelope to somebody else. The old links end and the current
 * session is marked as handed on, then the successor is written over the recipient under the same
 * id, invited and given a reminder. Throughout, the signer still holds the old recipient, which
 * the history entry and the closing messages rely on.
 */
import { IDENTITY_LIMITS } from '#contracts/sign/sign-limits.ts';
import { mailText } from '#rules/texts/bidi.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { newRecipient } from '#service/areas/sign/envelope/drafts.ts';
import { withoutEntriesOf } from '#service/areas/sign/envelope/entries.ts';
import { demandOtherWitness } from '#service/areas/sign/envelope/status-and-turns.ts';
import { withRecipient } from '#service/areas/sign/envelopes.ts';
import { invite, replyAddressOf } from '#service/areas/sign/sending/invitations-and-endings.ts';
import { MAIL_TEXTS } from '#service/areas/sign/sending/mail-texts.ts';
import { scheduleReminder } from '#service/areas/sign/sending/reminders.ts';
import { endLinks, signingSessionsIn } from '#service/areas/sign/sending/signing-links.ts';
import { signSettings } from '#service/areas/sign/sign-settings.ts';
import { findMember } from '#service/directory/members.ts';
import { conflict } from '#service/frame/refusals.ts';
import { recordDeed, type Signer } from './signer.ts';

interface Successor {
  name: string;
  email: string;
  reason: string;
}

/**
 * One name is added to delegatedFrom at each hand-over, so its length is the number made so far.
 * With a maximum of 2, a place with one earlier name can be handed on once more, and one with two
 * cannot.
 */
export function mayDelegate(signer: Signer): boolean {
  const { envelope, recipient } = signer;
  return (
    envelope.allowDelegation &&
    !recipient.inPerson &&
    recipient.delegatedFrom.length < IDENTITY_LIMITS.maxDelegations &&
    signSettings.of(signer).externalSigningEnabled
  );
}

/** The new person takes the same place, and is asked for no less proof than the old one. */
export function delegate(signer: Signer, successor: Successor): void {
  const { recipient, session } = signer;
  const { name, email, reason } = successor;
  if (!mayDelegate(signer)) throw conflict('SIGN_DELEGATION_DISABLED', 'It cannot be assigned.');
  // Only the stored address is lowered here, so the new one is expected in lower case.
  if (email === recipient.email.toLowerCase())
    throw conflict('SIGN_DELEGATION_SELF', 'Enter the other person’s email address.');

  recordDeed(signer, 'recipient.delegated', { to: name, reason });
  endLinks(signer, recipient.id, 'handed_on');
  const handedOnBy = { name: recipient.name, email: recipient.email };
  // The session still points to this recipient id, which from now on is the successor's. With
  // handedOnBy set, stepOf answers 'delegated' before it looks at the recipient, and sessionView
  // shows the old name and address.
  signingSessionsIn(signer).save({ ...session, handedOnBy });

  const { id, role, routingOrder, locale, authMethod, accessCodeHash, witnessFor } = recipient;
  // Built from newRecipient, so what is not listed, such as adopted signatures, is not carried
  // over. The kept id leaves fields and file requests assigned to this place. A method of
  // 'whatsapp_otp' becomes 'email_otp', while null stays null and methodOf goes on using the
  // envelope's method.
  const assigned = withRecipient(
    withoutEntriesOf(signer, signer.envelope, recipient, successor),
    id,
    {
      ...newRecipient(signer, { name, email, role, routingOrder, locale }),
      id,
      status: 'active',
      // Their phone is not known.
      authMethod: authMethod && authMethod !== 'standard' ? 'email_otp' : authMethod,
      accessCodeHash,
      witnessFor,
      delegatedFrom: [...recipient.delegatedFrom, recipient.name],
    },
  );
  // Checked on the changed envelope, because the successor has no place in the old one.
  demandOtherWitness(assigned);
  scheduleReminder(signer, invite(signer, assigned, id), id);
  announce(signer, successor);
}

/**
 * The mail goes to the person who handed the place on, with their reason as its text and the
 * sender as reply address. The sender is notified only while still a member.
 */
function announce(signer: Signer, { name, reason }: Successor): void {
  const { id, title, senderId, senderLocale } = signer.envelope;
  const { email, locale } = signer.recipient;
  const subject = mailText(MAIL_TEXTS, locale, 'delegated', { title, name });
  const replyTo = replyAddressOf(signer, senderId);
  sendOut(signer, { channel: 'mail', to: email, replyTo, subject, text: reason });
  if (!findMember(signer, senderId)) return;
  notify(signer, [senderId], {
    kind: 'sign.delegated',
    title: mailText(MAIL_TEXTS, senderLocale, 'delegated', { title, name }),
    link: `sign/envelopes/${id}`,
  });
}
