/*
 * Feeds each rule one input that breaks it in a single way, and checks the message that comes
 * back.
 */
import { expect, test } from 'vitest';
import { hostNameRule, ImapSettings, mailAddressRule } from './mailbox-fields.ts';
import { DraftRequest, MailActionRequest } from './requests.ts';

/**
 * Valid as it stands, so that changing one port breaks exactly one of the two pairings.
 */
const SERVERS = {
  imapHost: 'a.example',
  imapPort: 993,
  imapSecurity: 'tls',
  smtpHost: 'a.example',
  smtpPort: 465,
  smtpSecurity: 'tls',
};
/**
 * Sixty and 41 people each stay within the limit of 100 for one list, but their sum of 101 does
 * not.
 */
const people = (count: number) => Array(count).fill({ address: 'a@b.example' });

test.each([
  ['Enter a valid email address', mailAddressRule, 'a@localhost'],
  ['Enter a host name', hostNameRule, 'mail.example.'],
  ['IMAP port 993 uses TLS, 143 uses STARTTLS', ImapSettings, { ...SERVERS, imapPort: 143 }],
  ['SMTP port 465 uses TLS, 587 uses STARTTLS', ImapSettings, { ...SERVERS, smtpPort: 587 }],
  ['Line breaks are not allowed', DraftRequest, { subject: 'Hello\nBcc: spy@spy.example' }],
  ['Too many recipients', DraftRequest, { to: people(60), cc: people(41) }],
  ['Replies and forwards need the original message', DraftRequest, { kind: 'reply' }],
  ['Select at least one message', MailActionRequest, { action: 'read' }],
  ['Choose a folder', MailActionRequest, { action: 'move', threadIds: [crypto.randomUUID()] }],
])('%s', (message, rule, input) => {
  // Comparing the whole list also catches extra issues, and an input that passes gives undefined
  // and fails the test.
  expect(rule.safeParse(input).error?.issues.map((issue) => issue.message)).toEqual([message]);
});
