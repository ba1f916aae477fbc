/*
 * Compares mail addresses regardless of case and outer spaces, and labels one by name, or by
 * address if the name is empty.
 */
import type { MailAddress } from '#contracts/mailbox/mail.ts';
import { withoutDirections } from '#rules/texts/bidi.ts';

export function sameAddress(a: string, b: string): boolean {
  return a.trim().toLowerCase() === b.trim().toLowerCase();
}

export function addressLabel({ name, address }: MailAddress): string {
  return withoutDirections(name || address);
}
