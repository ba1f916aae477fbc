/*
 * Describes the requests for setting up who mail comes from: domains with their DNS records, then
 * senders. The schemas clean and check what is typed in, and the map binds them to method, path
 * and answer. Calls on one existing domain or sender name it in the path.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { isDomainName } from '#contracts/domain-names.ts';
import { MAX_EMAIL_LENGTH } from '#contracts/email-address.ts';
import { visibleName } from '#contracts/names.ts';
import { DNS_PROVIDERS, type DnsDetection, type Sender, type SendingDomain } from './sending.ts';

const MAX_SENDER_NAME_LENGTH = 120;

/**
 * Trimming and lower-casing come before the check, so ` Example.COM ` is judged and passed on as
 * `example.com`.
 */
const DomainRequest = z.object({
  domain: z.string().trim().toLowerCase().refine(isDomainName, 'Not a domain name'),
});
/**
 * The length counts after trimming. `pipe` then gives the cleaned text to `z.email()`, which would
 * refuse surrounding spaces if it saw them.
 */
const SenderRequest = z.object({
  name: visibleName({ max: MAX_SENDER_NAME_LENGTH }),
  email: z.string().trim().toLowerCase().max(MAX_EMAIL_LENGTH).pipe(z.email()),
});
/**
 * `provider` may be any listed value, `unknown` included, but `method` has just this one.
 */
const AuthorizeRequest = z.object({
  provider: z.enum(DNS_PROVIDERS),
  method: z.literal('domain_connect'),
});

export const SENDING_CALLS = {
  'GET mail/domains': gives<{ items: SendingDomain[] }>(),
  'POST mail/domains': takes(DomainRequest).gives<SendingDomain>(),
  'DELETE mail/domains/:id': gives<Unread>(),
  'POST mail/domains/detect': takes(DomainRequest).gives<DnsDetection>(),
  /** Looks the records up; `verify` then asks for the domain to be accepted. */
  'POST mail/domains/:id/check': gives<SendingDomain>(),
  'POST mail/domains/:id/verify': gives<SendingDomain>(),
  /** A page with the records, for somebody who has no account here. */
  'POST mail/domains/:id/share': gives<{ url: string }>(),
  'POST mail/domains/:id/dns/authorize': takes(AuthorizeRequest).gives<{ url: string }>(),

  'GET mail/senders': gives<{ items: Sender[] }>(),
  'POST mail/senders': takes(SenderRequest).gives<Sender>(),
  'DELETE mail/senders/:id': gives<Unread>(),
  'POST mail/senders/:id/verify': gives<Unread>(),
  'POST mail/senders/:id/default': gives<Unread>(),
};
export type SendingCalls = typeof SENDING_CALLS;
