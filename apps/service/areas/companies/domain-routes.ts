/*
 * Serves a company's own host names over HTTP: listing, claiming, verifying, choosing the primary
 * one and removing. Each route passes the same settings guard, and the ones that take an id load
 * the record through ownDomain before changing it. A claim starts as pending, becomes verified at
 * the first verify call and active at the second; it can be made primary once it has left pending.
 * The records live in the shared domains collection, and each change is followed by an audit
 * entry.
 */
import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { z } from 'zod';
import { isDomainName } from '#contracts/domain-names.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, notFound, Refusal } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { logAudit } from '#service/records/audit.ts';
import { domainsIn, domainsOf, pendingDomain } from './domains.ts';

/**
 * Pending claims count too, because demandAddable measures the company's whole list. With five
 * stored, a sixth is refused until one is removed.
 */
const MOST_DOMAINS = 5;

/**
 * Trimmed and lower-cased before the checks, since demandFree compares names exactly: "
 * Shop.Example " and "shop.example" have to be one name.
 */
const DomainBody = z.object({ hostname: z.string().trim().toLowerCase() });

export function domainRoutes() {
  const routes = new Hono<ServiceEnv>();
  const managesSettings = requires('people.admin', 'company.settings.manage');

  routes.get('/', managesSettings, (c) => c.json({ domains: domainsOf(c.var) }));

  routes.post('/', managesSettings, async (c) => {
    const { hostname } = DomainBody.parse(await c.req.json());
    demandAddable(c.var, hostname);
    const domain = domainsIn(c.var).save(pendingDomain(c.var, randomUUID(), hostname));
    logAudit(c.var, 'domain.added', `domain:${hostname}`);
    return c.json(domain);
  });

  // No name is looked up. The first check finds the TXT record, the second the CNAME too.
  routes.post('/:id/verify', managesSettings, (c) => {
    const domain = ownDomain(c.var, c.req.param('id'));
    // Another company may have verified the same name since this claim was made, so it is asked
    // again here. Passing the own id keeps the record from blocking itself.
    demandFree(c.var, domain.hostname, domain.id);
    // Pending gives verified, while verified and active both give active, so a repeated call never
    // lowers the status.
    const status = domain.status === 'pending' ? 'verified' : 'active';
    domainsIn(c.var).update(domain.id, { status, lastCheckedAt: timestamp(c.var.clock) });
    logAudit(c.var, 'domain.verified', `domain:${domain.hostname}`);
    return c.json({ status, cname: status === 'active' ? 'found' : 'missing' });
  });

  routes.post('/:id/primary', managesSettings, (c) => {
    const domain = ownDomain(c.var, c.req.param('id'));
    if (domain.status === 'pending') throw conflict('DOMAIN_NOT_VERIFIED', 'Verify it first.');
    // All of the company's domains are rewritten, so the former primary loses its mark in the same
    // pass that sets the new one.
    for (const { id } of domainsOf(c.var))
      domainsIn(c.var).update(id, { isPrimary: id === domain.id });
    logAudit(c.var, 'domain.made_primary', `domain:${domain.hostname}`);
    return c.json({ isPrimary: true });
  });

  routes.delete('/:id', managesSettings, (c) => {
    // Removed by a colleague, or by a first try whose answer was lost.
    if (!domainsIn(c.var).find(c.req.param('id'))) return c.json({ removed: true });
    // A record that exists but belongs to another company gets past the check above and ends here
    // as not found.
    const { id, hostname } = ownDomain(c.var, c.req.param('id'));
    domainsIn(c.var).remove(id);
    logAudit(c.var, 'domain.removed', `domain:${hostname}`);
    return c.json({ removed: true });
  });

  return routes;
}

/**
 * Checks the form, then whether the name is free, then the number. A company with five domains
 * that asks for a taken name therefore hears DOMAIN_TAKEN, not DOMAIN_LIMIT.
 */
function demandAddable(caller: MemberContext, hostname: string): void {
  if (!isDomainName(hostname) || hostname.endsWith('.localhost')) {
    throw new Refusal(400, 'DOMAIN_INVALID', 'This is no public host name.');
  }
  demandFree(caller, hostname);
  if (domainsOf(caller).length >= MOST_DOMAINS) throw conflict('DOMAIN_LIMIT', 'Remove one first.');
}

/** Whoever proves it first has it: a mere claim keeps nobody out but the company that made it. */
function demandFree(caller: MemberContext, hostname: string, ownId?: string): void {
  // Say A and B both hold a pending claim to shop.example. Neither blocks the other, but once A's
  // is verified, B's verify call is refused. A second claim by A is refused even while its first
  // is pending.
  const isTaken = domainsIn(caller)
    .where({ hostname })
    .some(
      ({ id, organizationId, status }) =>
        id !== ownId && (status !== 'pending' || organizationId === caller.organizationId),
    );
  if (isTaken) throw conflict('DOMAIN_TAKEN', 'It is in use.');
}

/**
 * Searches only the caller's list, so an unknown id and another company's id get the same answer.
 */
function ownDomain(caller: MemberContext, id: string) {
  const domain = domainsOf(caller).find((one) => one.id === id);
  if (!domain) throw notFound();
  return domain;
}
