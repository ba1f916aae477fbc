import type { MailAddress, MailMessage } from '#contracts/mailbox/mail.ts';
import { escapeHtml, lineHtml, textToHtml } from '#mailbox/kit/text-rules.ts';
import { withoutDirections } from '#rules/texts/bidi.ts';

function uniqueRecipients(
  list: readonly MailAddress[],
  excluded: readonly string[],
): MailAddress[] {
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
  const to = uniqueRecipients(outgoing ? message.to : authors, [mailboxAddress]);
  const others = outgoing ? message.cc : [...message.to, ...message.cc];
  const taken = [mailboxAddress, ...to.map(({ address }) => address)];
  return { to, cc: all ? uniqueRecipients(others, taken) : [] };
}

export function replySubject(subject: string, kind: 'reply' | 'forward'): string {
  const line = withoutDirections(subject).trim();
  if (kind === 'reply') return /^re:/i.test(line) ? line : `Re: ${line}`;
  return /^fwd?:/i.test(line) ? line : `Fwd: ${line}`;
}

export function quoteBlock(header: string, text: string): string {
  const quote = `<blockquote dir="auto">${textToHtml(text)}</blockquote>`;
  return lineHtml() + lineHtml(escapeHtml(header)) + quote;
}
