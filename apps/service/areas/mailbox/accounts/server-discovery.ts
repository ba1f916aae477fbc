import type { ImapSettings } from '#contracts/mailbox/mailbox-fields.ts';
import { Refusal } from '#service/frame/refusals.ts';

/** No name is looked up: the servers of every domain under `.example` are known, and no others. */
export function discoverServers(address: string): ImapSettings {
  const domain = address.slice(address.indexOf('@') + 1);
  if (!domain.endsWith('.example'))
    throw new Refusal(422, 'DISCOVERY_FAILED', 'No server settings were found for this address.');
  return {
    imapHost: `imap.${domain}`,
    imapPort: 993,
    imapSecurity: 'tls',
    smtpHost: `smtp.${domain}`,
    smtpPort: 465,
    smtpSecurity: 'tls',
  };
}
