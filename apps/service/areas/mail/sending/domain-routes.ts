/*
 * Serves the calls by which a company adds, checks, verifies, shares and removes its sending
 * domains. The routes load the stored domain, hand the work to the domain and DNS modules, and
 * answer with `domainView`, so internal fields stay inside. Setup runs in order: add, publish the
 * records, check until they are found, then verify. Adding, removing and a first verification are
 * written to the audit log.
 */
import type { Hono } from 'hono';
import { SENDING_CALLS } from '#contracts/mail/sending/sending-calls.ts';
import { domainOfAddress, type StoredSender, sendersOf } from '#service/areas/mail/senders.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logAudit } from '#service/records/audit.ts';
import { demandUnused } from '#service/records/relying-records.ts';
import { beginDomainConnect, shareRecords } from './dns-pages.ts';
import { detectProvider } from './dns-providers.ts';
import { acceptDomain, checkDomain, domainView, newDomain, sendingDomainsOf } from './domains.ts';

const NEWEST = { orderBy: 'createdAt', descending: true } as const;

export function serveDomains(company: Hono<ServiceEnv>): void {
  const serve = serving(company, SENDING_CALLS);
  const admin = requires('marketing.admin');

  serve('GET mail/domains', requires('marketing.read', 'marketing.admin'), (c) => ({
    items: sendingDomainsOf(c.var).where({}, NEWEST).map(domainView),
  }));

  serve('POST mail/domains', admin, (c, { input: { domain } }) => {
    // Counts within this company's collection, so another company's entry does not stand in the
    // way.
    if (sendingDomainsOf(c.var).count({ domain }) > 0)
      throw conflict('MAIL_DOMAIN_EXISTS', 'This domain has been added already.');
    const added = sendingDomainsOf(c.var).save(newDomain(c.var, domain));
    logAudit(c.var, 'mail.domain_added', `mail_domain:${added.id}`, domain);
    return domainView(added);
  });

  serve('DELETE mail/domains/:id', admin, (c, { id }) => {
    // An unknown id still answers `deleted: true` and logs nothing, so the call can be repeated.
    const removed = sendingDomainsOf(c.var).find(id);
    if (removed) {
      const senders = sendersOn(c.var, removed.domain);
      // All senders are tested before anything is changed, so a refusal for the last of them
      // leaves the domain and the others as they were.
      for (const sender of senders) demandUnused(c.var, { kind: 'mail-sender', id: sender.id });
      sendingDomainsOf(c.var).remove(id);
      // A confirmed address counts as verified even without a domain. Setting it back to `unasked`
      // makes the sender fail until its address is confirmed or its domain proven again.
      for (const sender of senders) sendersOf(c.var).update(sender.id, { address: 'unasked' });
      logAudit(c.var, 'mail.domain_removed', `mail_domain:${id}`, removed.domain);
    }
    return { deleted: true };
  });

  // Works on a name alone; the domain need not have been added, and nothing is stored.
  serve('POST mail/domains/detect', admin, (_c, { input }) => detectProvider(input.domain));

  serve('POST mail/domains/:id/check', admin, (c, { id }) =>
    domainView(checkDomain(c.var, sendingDomainsOf(c.var).get(id))),
  );

  serve('POST mail/domains/:id/verify', admin, (c, { id }) => {
    const before = sendingDomainsOf(c.var).get(id);
    const after = acceptDomain(c.var, before);
    // `acceptDomain` returns the domain unchanged when it is still waiting or already ready, so
    // repeated calls leave no second entry.
    if (after.status !== before.status)
      logAudit(c.var, 'mail.domain_verified', `mail_domain:${id}`, after.domain);
    return domainView(after);
  });

  serve('POST mail/domains/:id/share', admin, (c, { id }) => ({
    url: shareRecords(c.var, sendingDomainsOf(c.var).get(id)),
  }));

  serve('POST mail/domains/:id/dns/authorize', admin, (c, { id }) => ({
    url: beginDomainConnect(c.var, sendingDomainsOf(c.var).get(id)),
  }));
}

/** Those on its subdomains stand on domains of their own. */
function sendersOn(company: CompanyContext, domain: string): StoredSender[] {
  return sendersOf(company)
    .all()
    .filter(({ email }) => domainOfAddress(email) === domain);
}
