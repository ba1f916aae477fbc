/*
 * Reads one typed address, with or without a name, and gives null where the address breaks the
 * shared rule or the name is not a single line.
 */
import type { MailAddress } from '#contracts/mailbox/mail.ts';
import { isSingleLine, mailAddressRule } from '#contracts/mailbox/mailbox-fields.ts';
import { MAILBOX_LENGTHS } from '#contracts/mailbox/mailbox-limits.ts';
import { withoutMarks } from '#rules/reading/typed-digits.ts';

/** Reads `a@b.example` and `"A name" <a@b.example>`. */
export function parseAddress(typed: string): MailAddress | null {
  const text = typed
    .trim()
    .replace(/[,;]+$/, '')
    .trim();
  // Without angle brackets nothing matches, so the name stays empty and the whole text is tried as
  // the address.
  const [, before = '', bracketed = text] = /^(.*)<([^<>]*)>\p{Cf}*$/su.exec(text) ?? [];
  const name = before.trim().replace(/^"|"$/g, '').trim();
  const address = mailAddressRule.safeParse(withoutMarks(bracketed)).data;
  return address && isSingleLine(name)
    ? { address, name: name.slice(0, MAILBOX_LENGTHS.displayName) }
    : null;
}
