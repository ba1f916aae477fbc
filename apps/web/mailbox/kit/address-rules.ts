import type { MailAddress } from '#contracts/mailbox/mail.ts';

export function sameAddress(a: string, b: string): boolean {
  return a.trim().toLowerCase() === b.trim().toLowerCase();
}

export function addressLabel({ name, address }: MailAddress): string {
  return name || address;
}
