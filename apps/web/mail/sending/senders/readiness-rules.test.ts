/*
 * Runs table cases through readinessItems and hands the result to isReadyToSend, so both rules are
 * tested on the same items. A row names the keys expected to be unmet and the verdict expected
 * from them. Together the rows show that missing DMARC never blocks sending, while a missing
 * domain or sender does.
 */
import { expect, test } from 'vitest';
import type { Sender, SendingDomain } from '#contracts/mail/sending/sending.ts';
import { isReadyToSend, readinessItems } from './readiness-rules.ts';

/**
 * The cast lets a case hold just the fields the rules read; a rule that reads another field needs
 * it added here.
 */
const domain = (setupPhase: string, hasDmarc: boolean, kind = 'sending') =>
  ({ setupPhase, kind, dmarc: { present: hasDmarc } }) as SendingDomain;
/**
 * Stands in for senders in the rows that leave them out.
 */
const VERIFIED = [{ status: 'verified' }] as Sender[];

test.each([
  { when: 'all is there', domains: [domain('ready', true)], unmet: [], ready: true },
  { when: 'DMARC alone lacks', domains: [domain('ready', false)], unmet: ['dmarc'], ready: true },
  {
    when: 'only a domain that is not ready has DMARC',
    domains: [domain('ready', false), domain('conflict', true)],
    unmet: ['dmarc'],
    ready: true,
  },
  {
    when: 'no domain is ready, one has DMARC',
    domains: [domain('conflict', true)],
    unmet: ['domain'],
    ready: false,
  },
  {
    when: 'there are tracking domains only',
    domains: [domain('ready', true, 'tracking')],
    unmet: ['domain', 'dmarc'],
    ready: false,
  },
  {
    when: 'no sender is verified',
    domains: [domain('ready', true)],
    senders: [{ status: 'pending' }] as Sender[],
    unmet: ['sender'],
    ready: false,
  },
])('when $when, $unmet is missing', ({ domains, senders = VERIFIED, unmet, ready }) => {
  const items = readinessItems(domains, senders);
  // The order counts: unmet keys must come in the order in which readinessItems lists them.
  expect(items.filter(({ met }) => !met).map(({ key }) => key)).toEqual(unmet);
  expect(isReadyToSend(items)).toBe(ready);
});
