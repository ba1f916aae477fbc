/*
 * Tells people that it is their turn, and later how the envelope ended. Members who can read the
 * area get a notification in the application, while outsiders get mail with a link and, if chosen,
 * a message to their phone. `invite` is the way in for invitations, reminders and expiry warnings;
 * `inviteAgain` puts the checks for a manual repeat before it. The functions that invite return
 * the saved envelope, which the caller must go on with, while `announceEnd` only sends.
 */
import type { Language } from '#contracts/language.ts';
import type { InvitationDelivery } from '#contracts/sign/sign.ts';
import { SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { isRetryableReason } from '#rules/sign/delivery-problems.ts';
import { senderDisplayName, senderLine } from '#rules/sign/sender-names.ts';
import { mailText } from '#rules/texts/bidi.ts';
import { formatDeadline } from '#rules/texts/formats.ts';
import type { TextKey } from '#rules/texts/text-table.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { signBrandOf } from '#service/areas/sign/brand.ts';
import { recordEvent } from '#service/areas/sign/envelope/history.ts';
import { demandTurn } from '#service/areas/sign/envelope/status-and-turns.ts';
import {
  hostOf,
  recipientIn,
  type StoredEnvelope,
  type StoredRecipient,
  saveEnvelope,
  withRecipient,
} from '#service/areas/sign/envelopes.ts';
import { deliverySettings } from '#service/areas/sign/sign-settings.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { findMember, permissionsOf } from '#service/directory/members.ts';
import { SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { conflict, Refusal } from '#service/frame/refusals.ts';
import { effectiveFromOf } from './from-address.ts';
import { MAIL_TEXTS } from './mail-texts.ts';
import { endLinks, signingLinkFor } from './signing-links.ts';
import { sendWhatsapp } from './whatsapp.ts';

/**
 * Any text of the mail table can be news, and its key also gives the kind of the notification.
 */
type News = TextKey<typeof MAIL_TEXTS>;

/**
 * The event that the history gets for each occasion. The keys double as the occasions that
 * `invite` accepts.
 */
export const OCCASION_EVENTS = {
  invitation: 'invitation.sent',
  reminder: 'recipient.reminded',
  expiryWarning: 'recipient.expiry_warned',
};

/** By what stands before the at sign, so that each kind of failure can be tried. */
const UNDELIVERABLE = new Map<string, Pick<InvitationDelivery, 'state' | 'reason'>>([
  ['bounce', { state: 'failed', reason: 'address_not_found' }],
  ['full', { state: 'failed', reason: 'mailbox_full' }],
  ['lost', { state: 'failed', reason: null }],
  ['blocked', { state: 'suppressed', reason: 'blocked' }],
]);

/** Tells a recipient that it is their turn: a member or a host in the application, others by link. */
export function invite(
  actor: ActorContext,
  envelope: StoredEnvelope,
  recipientId: string,
  occasion: keyof typeof OCCASION_EVENTS = 'invitation',
): StoredEnvelope {
  const recipient = recipientIn(envelope, recipientId);
  // Comes before anything is recorded or sent, so somebody who has left gets no event that says
  // they were invited.
  if (hasLeft(actor, recipient)) return leaveToSender(actor, envelope, recipient);
  const host = recipient.inPerson ? hostOf(actor, recipient) : undefined;
  // For signing in person the host is told, not the signer.
  const memberId = recipient.inPerson ? recipient.hostUserId : memberToNotify(actor, recipient);
  recordEvent(actor, envelope.id, OCCASION_EVENTS[occasion], { recipient: host ?? recipient });
  if (memberId) notifyMember(actor, envelope, { id: memberId, locale: recipient.locale }, occasion);
  const invitedAt = timestamp(actor.clock);
  // A notification in the application counts as sent at once. Only the way by link can report a
  // failed delivery.
  const told = { state: 'sent', reason: null, at: invitedAt, retryable: false } as const;
  // Signing in person never sends a link, as the host has the envelope at hand.
  const sent =
    memberId || recipient.inPerson
      ? { delivery: told }
      : sendLink(actor, envelope, recipient, occasion);
  // `invitedAt` is set even if the mail failed, so the pause before another try holds then too.
  return saveEnvelope(actor, withRecipient(envelope, recipientId, { ...sent, invitedAt }));
}

/** No longer a member, and not yet asked as anybody outside. */
export function hasLeft(
  company: CompanyContext,
  { userId }: Pick<StoredRecipient, 'userId'>,
): boolean {
  // Outsiders have no `userId` and so never count as having left.
  return userId !== null && !findMember(company, userId);
}

/** Only the sender knows whether the part was the colleague's, or is the person's own. */
export function leaveToSender(
  actor: ActorContext,
  envelope: StoredEnvelope,
  { id, name, userId }: StoredRecipient,
): StoredEnvelope {
  const { senderId, senderLocale, title } = envelope;
  // Links that are already out stop working before the sender hears of it.
  endLinks(actor, id, 'revoked');
  notify(actor, [senderId], {
    kind: 'sign.recipient_left',
    title: mailText(MAIL_TEXTS, senderLocale, 'recipientLeft', { name, title }),
    link: `sign/envelopes/${envelope.id}`,
    during: userId ? { accountId: userId, rights: [] } : undefined,
  });
  const at = timestamp(actor.clock);
  // Marked as not retryable, and `invitedAt` stays as it was, since nobody was invited.
  const delivery = { state: 'failed', reason: 'left_company', at, retryable: false } as const;
  return saveEnvelope(actor, withRecipient(envelope, id, { delivery }));
}

/** A member's own "remind" or "send again", no sooner than the pause allows. */
export function inviteAgain(
  actor: ActorContext,
  envelope: StoredEnvelope,
  { recipientId, rotate }: { recipientId: string; rotate: boolean },
): StoredEnvelope {
  const recipient = demandTurn(envelope, recipientId);
  // `invite` would quietly pass this on to the sender. Here a member is waiting for an answer, so
  // it is refused aloud.
  if (hasLeft(actor, recipient))
    throw conflict('SIGN_RECIPIENT_LEFT', `${recipient.name} has left the company.`);
  if (wasJustInvited(actor, recipient)) {
    throw new Refusal(
      429,
      'SIGN_RESEND_TOO_SOON',
      'An invitation went out less than a minute ago.',
    );
  }
  // Old links must end before `invite` asks for one, or the recipient could be sent a link that is
  // then revoked. With a new link the mail reads as an invitation, otherwise as a reminder.
  if (rotate) endLinks(actor, recipientId, 'replaced');
  return invite(actor, envelope, recipientId, rotate ? 'invitation' : 'reminder');
}

export function wasJustInvited({ clock }: CompanyContext, { invitedAt }: StoredRecipient): boolean {
  const pauseMs = SIGN_LIMITS.resendCooldownSeconds * SECOND_MS;
  // Somebody never invited is never held back. Once exactly the length of the pause has passed,
  // the next one may go.
  return invitedAt !== null && clock.now() - Date.parse(invitedAt) < pauseMs;
}

export function replyAddressOf(company: CompanyContext, senderId: string): string {
  const { replyTo, companyReplyTo } = deliverySettings.of(company);
  // The company's address needs both the setting and a value. With either missing, answers go to
  // the sender's own account.
  return (replyTo === 'company' && companyReplyTo) || accountsIn(company).get(senderId).email;
}

/** From whom each mail to an outsider comes, and who gets their answer. */
function writerOf(
  company: CompanyContext,
  { senderId, senderName }: StoredEnvelope,
  locale: Language,
) {
  // Only the address falls back to the product's; the name shown stays that of the sender.
  const { address } = effectiveFromOf(company);
  return {
    from: `${senderDisplayName(senderName, locale)} <${address}>`,
    replyTo: replyAddressOf(company, senderId),
  };
}

/** How it ended, to the sender and to all who had been asked. Once completed, to everybody. */
export function announceEnd(
  actor: ActorContext,
  envelope: StoredEnvelope,
  news: 'completed' | 'declined' | 'voided' | 'expired',
): void {
  const { senderId, senderLocale, voidReason } = envelope;
  // The reason for voiding is theirs who gave it.
  const writer = actor.account?.name ?? envelope.senderName;
  // Found only if somebody declined. `reasonIn` then names them, and otherwise gives the reason
  // for voiding, if there is one.
  const name = envelope.recipients.find(({ status }) => status === 'declined')?.name;
  const reasonIn = (locale: Language) =>
    name ? mailText(MAIL_TEXTS, locale, 'declinedBy', { name }) : voidReason;
  const toSender = reasonIn(senderLocale);
  // The sender is told here, once, and skipped in the loop below even when they also sign.
  notifyMember(actor, envelope, { id: senderId, locale: senderLocale }, news, toSender);
  for (const recipient of envelope.recipients) {
    const { email, locale, status, userId } = recipient;
    // Whoever has signed a contract of their own gets it, also after they have left.
    const isTheirs = status === 'completed' && userId === envelope.originId;
    // Those still waiting were never asked, so they hear nothing of the end.
    if (status === 'waiting' || userId === senderId) continue;
    // A former member who signed their own contract passes this check. `memberToNotify` then finds
    // no member, so the news goes out by mail.
    if (hasLeft(actor, recipient) && !isTheirs) continue;
    const rest = news === 'completed' ? null : MAIL_TEXTS.text(locale, 'nothingMore');
    // Missing parts drop out. After voiding with a reason, the body is the reason, an empty line,
    // then the closing sentence; after voiding without one, only the closing sentence.
    const body = [reasonIn(locale), rest].filter(Boolean).join('\n\n');
    const memberId = memberToNotify(actor, recipient);
    if (memberId) notifyMember(actor, envelope, { id: memberId, locale }, news, body);
    else if (deliveryTo(actor, email).state === 'delivered') {
      // Only a completed envelope is worth opening again, so the other endings carry no link.
      const link = news === 'completed' ? signingLinkFor(actor, envelope.id, recipient) : undefined;
      const text = [senderLine(writer, locale), body].filter(Boolean).join('\n\n');
      sendOut(actor, {
        channel: 'mail',
        to: email,
        ...writerOf(actor, envelope, locale),
        subject: headline(envelope, news, locale),
        text,
        link,
      });
    }
  }
}

/**
 * Puts together subject and text, leaving out a message or deadline that is not given. The
 * sender's own subject replaces the headline for an invitation only; reminders and warnings keep
 * theirs.
 */
export function invitationMail(
  envelope: Pick<StoredEnvelope, 'title' | 'senderName' | 'subject' | 'message'>,
  locale: Language,
  occasion: News = 'invitation',
  day?: string,
) {
  const lines = [
    senderLine(envelope.senderName, locale),
    envelope.message,
    day && MAIL_TEXTS.text(locale, 'expiresOn', { day }),
    MAIL_TEXTS.text(locale, 'openLink'),
  ];
  return {
    subject:
      (occasion === 'invitation' && envelope.subject) || headline(envelope, occasion, locale),
    text: lines.filter(Boolean).join('\n\n'),
  };
}

export function deliveryTo({ clock }: CompanyContext, email: string): InvitationDelivery {
  const { state, reason } = UNDELIVERABLE.get(email.split('@')[0] ?? '') ?? {
    state: 'delivered',
    reason: null,
  };
  return { state, reason, at: timestamp(clock), retryable: isRetryableReason(reason) };
}

function sendLink(
  company: CompanyContext,
  envelope: StoredEnvelope,
  recipient: StoredRecipient,
  occasion: News,
): Partial<StoredRecipient> {
  const { email, phone, linkChannel: channel, locale } = recipient;
  // One link serves both the mail and the phone message.
  const link = signingLinkFor(company, envelope.id, recipient);
  const { timezone } = companiesIn(company).get(company.organizationId);
  // The deadline is a moment, and which day it falls on depends on the time zone, so the company's
  // is used.
  const lastDay = envelope.expiresAt && dayInZone(envelope.expiresAt, timezone);
  const day = lastDay ? formatDeadline(lastDay, timezone, locale) : undefined;
  const mail = {
    ...invitationMail(envelope, locale, occasion, day),
    ...writerOf(company, envelope, locale),
  };
  const delivery = deliveryTo(company, email);
  // Nothing goes out to an address that would fail, but the outcome is still recorded below.
  if (delivery.state === 'delivered')
    sendOut(company, { channel: 'mail', to: email, ...mail, link });
  // The history says 'bounced' where the delivery says 'failed'; the other states keep their
  // names.
  const outcome = delivery.state === 'failed' ? 'bounced' : delivery.state;
  // Whoever sent it did not deliver it, and still less send it back.
  const byNobody = { ...company, account: undefined };
  recordEvent(byNobody, envelope.id, `invitation.${outcome}`, { recipient });
  // The phone message does not depend on the mail, so it is still tried when the mail has failed.
  if (!channel || !phone) return { delivery };

  const { title } = envelope;
  const about = { company: signBrandOf(company).name, title, link };
  // For SMS the first half is already true, so WhatsApp is not called. Otherwise its result
  // decides.
  const isSent = channel === 'sms' || sendWhatsapp(company, phone, 'linkTemplate', about);
  if (channel === 'sms')
    sendOut(company, { channel, to: phone, subject: 'SMS', text: mail.subject, link });
  const event = isSent ? 'invitation.phone_sent' : 'invitation.phone_failed';
  recordEvent(company, envelope.id, event, { recipient, summary: { channel } });
  const state = isSent ? 'sent' : 'unavailable';
  // The result keeps no more than the last four digits of the number. `invite` merges both
  // deliveries into the recipient.
  return { delivery, phoneDelivery: { channel, last4: phone.slice(-4), state } };
}

/** A member who cannot open the area is written to like anybody outside. */
function memberToNotify(company: CompanyContext, { userId }: StoredRecipient): string | null {
  const member = userId ? findMember(company, userId) : undefined;
  // Null stands for an outsider, for a former member and for a member without the right to read.
  // Callers treat all three alike and turn to mail.
  return member && permissionsOf(company, member).includes('sign.read') ? userId : null;
}

function notifyMember(
  actor: ActorContext,
  envelope: StoredEnvelope,
  member: { id: string; locale: Language },
  news: News,
  body?: string | null,
): void {
  // The sender may have left as well, and `announceEnd` does not check that before it calls.
  if (!findMember(actor, member.id)) return;
  // The kind is the news itself, as in 'sign.declined', except that 'expiryWarning' becomes
  // 'sign.expiring'.
  const kind = `sign.${news === 'expiryWarning' ? 'expiring' : news}`;
  notify(actor, [member.id], {
    kind,
    title: headline(envelope, news, member.locale),
    body: body || undefined,
    link: `sign/envelopes/${envelope.id}`,
  });
}

/**
 * Serves as the title of a notification and as the subject of a mail, so both name an event in the
 * same words.
 */
function headline(
  { title, senderName }: Pick<StoredEnvelope, 'title' | 'senderName'>,
  news: News,
  locale: Language,
): string {
  return mailText(MAIL_TEXTS, locale, news, { title, sender: senderName });
}
