/*
 * Builds the checks for addresses, host names and mail servers that the request schemas share.
 * Small pattern strings are joined into larger ones: labels make a domain, and a local part with a
 * domain makes an address.
 */
import { z } from 'zod';
import { MAILBOX_LENGTHS } from './mailbox-limits.ts';

/**
 * One to 63 characters, 1 + 61 + 1 at the longest, with no hyphen at either end.
 */
const LABEL = '[a-z0-9](?:[a-z0-9-]{0,61}[a-z0-9])?';
const DOMAIN = `${LABEL}(?:\\.${LABEL})+`;
const LOCAL_PART = "[a-z0-9.!#$%&'*+/=?^_`{|}~-]{1,64}";

/** A line break in a header would begin another header. */
export function isSingleLine(text: string): boolean {
  return !/[\r\n\0]/.test(text);
}

export function singleLineText(maxLength: number) {
  return z.string().max(maxLength).refine(isSingleLine, 'Line breaks are not allowed');
}

export const mailAddressRule = z
  .string()
  .trim()
  .min(3)
  .max(MAILBOX_LENGTHS.address)
  .toLowerCase()
  .regex(new RegExp(`^${LOCAL_PART}@${DOMAIN}$`), 'Enter a valid email address');

export const hostNameRule = z
  .string()
  .trim()
  .toLowerCase()
  .min(1)
  .max(253)
  .regex(new RegExp(`^${DOMAIN}$`), 'Enter a host name');

const Security = z.enum(['tls', 'starttls']);

/**
 * Each check compares two booleans, which works because only two ports are possible: 143 with
 * "tls" gives false against true and is refused.
 */
export const ImapSettings = z
  .strictObject({
    imapHost: hostNameRule,
    imapPort: z.literal([993, 143]),
    imapSecurity: Security,
    smtpHost: hostNameRule,
    smtpPort: z.literal([465, 587]),
    smtpSecurity: Security,
    username: singleLineText(MAILBOX_LENGTHS.address).min(1).optional(),
  })
  .refine(
    ({ imapPort, imapSecurity }) => (imapPort === 993) === (imapSecurity === 'tls'),
    'IMAP port 993 uses TLS, 143 uses STARTTLS',
  )
  .refine(
    ({ smtpPort, smtpSecurity }) => (smtpPort === 465) === (smtpSecurity === 'tls'),
    'SMTP port 465 uses TLS, 587 uses STARTTLS',
  );
export type ImapSettings = z.output<typeof ImapSettings>;
