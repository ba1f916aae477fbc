/*
 * Works out what an answer or a forwarded mail starts with: its recipients, its subject, and the
 * text that introduces the source. The functions keep no state and do not call the service.
 * quoteBlock returns HTML for a reply, while forwardHeader returns plain lines; both take their
 * wording from the mailbox texts and their date from dateOf.
 */
import type { Language } from '#contracts/language.ts';
import type { MailAddress, MailMessage } from '#contracts/mailbox/mail.ts';
import { addressLabel } from '#mailbox/kit/address-rules.ts';
import { escapeHtml, lineHtml } from '#mailbox/kit/text-rules.ts';
import { MAILBOX_TEXTS } from '#mailbox/mailbox-texts.ts';
import { isolateText, withoutDirections } from '#rules/texts/bidi.ts';
import { formatDateTime } from '#rules/texts/formats.ts';

function uniqueRecipients(
  list: readonly MailAddress[],
  excluded: readonly string[],
): MailAddress[] {
  // Holds lower-case addresses, first the excluded and then those already taken, so the first
  // spelling of a repeated address wins.
  const seen = new Set(excluded.map((address) => address.toLowerCase()));
  return list.flatMap(({ address, name }) => {
    if (!address || seen.has(address.toLowerCase())) return [];
    seen.add(address.toLowerCase());
    return [{ address, name: name ?? '' }];
  });
}

export function replyRecipients(
  message: Pick<MailMessage, 'from' | 'to' | 'cc' | 'replyTo' | 'outgoing'>,
  mailboxAddress: string,
  all: boolean,
) {
  const { from, replyTo, outgoing } = message;
  const authors = replyTo.length > 0 ? replyTo : [from];
  // An answer to one's own sent mail goes to those it was sent to, not back to oneself.
  const to = uniqueRecipients(outgoing ? message.to : authors, [mailboxAddress]);
  const others = outgoing ? message.cc : [...message.to, ...message.cc];
  // Whoever stands in "to" is kept out of "cc": with ann as author, "bob, Bob, ann, cy" leaves bob
  // and cy.
  const taken = [mailboxAddress, ...to.map(({ address }) => address)];
  return { to, cc: all ? uniqueRecipients(others, taken) : [] };
}

export function replySubject(subject: string, kind: 'reply' | 'forward'): string {
  // Trimmed first, as the patterns below match only at the very start.
  const line = withoutDirections(subject).trim();
  if (kind === 'reply') return /^re:/i.test(line) ? line : `Re: ${line}`;
  // Both "Fw:" and "Fwd:" count as present, but "Re: Plan" becomes "Fwd: Re: Plan".
  return /^fwd?:/i.test(line) ? line : `Fwd: ${line}`;
}

export function quoteBlock(source: MailMessage, quotedHtml: string, language: Language): string {
  const values = { date: dateOf(source, language), name: addressLabel(source.from) };
  const header = MAILBOX_TEXTS.text(language, 'quoteHeader', values);
  const quote = `<blockquote type="cite" dir="auto">${quotedHtml}</blockquote>`;
  // The header holds a sender's name and is escaped; quotedHtml goes in as it is and must already
  // be markup.
  return lineHtml() + lineHtml(escapeHtml(header)) + quote;
}

export function forwardHeader(source: MailMessage, language: Language): string {
  const { from, to, subject } = source;
  // Each by itself: an Arabic name would turn its address in front of it.
  const sender = from.name
    ? `${isolateText(from.name)} ${isolateText(`<${from.address}>`)}`
    : from.address;
  const word = (key: 'forwardHeader' | 'from' | 'subject' | 'to') =>
    MAILBOX_TEXTS.text(language, key);
  return [
    word('forwardHeader'),
    `${word('from')}: ${sender}`,
    `${word('subject')}: ${isolateText(withoutDirections(subject))}`,
    `${word('to')}: ${to.map(({ address }) => address).join(', ')}`,
    dateOf(source, language),
  ].join('\n');
}

function dateOf({ sentAt, receivedAt }: MailMessage, language: Language): string {
  return formatDateTime(sentAt ?? receivedAt, language);
}
