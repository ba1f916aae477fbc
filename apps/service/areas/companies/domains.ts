/*
 * Keeps the host names of all companies in one shared collection and answers two questions from
 * it: which names a company has, and which company a visited host leads to. The second path runs
 * from host to active domain to company, and fails as not found when no active domain matches. New
 * claims and the sample are built by the same function; the sample is then saved as active at
 * once.
 */
import type { CompanyDomain, HostResolution } from '#contracts/company/addresses.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { sampleId } from '#service/sample/ids.ts';
import { sharedCollection } from '#service/store/collection.ts';

export const SAMPLE_DOMAIN = 'office.sample.example';

/** Above the companies, since a host name is all that a visitor brings. */
export const domainsIn = sharedCollection<CompanyDomain & { organizationId: string }>('domains');

/**
 * The collection holds every company's records, so this filter is what keeps them apart.
 */
export function domainsOf(company: CompanyContext): CompanyDomain[] {
  return domainsIn(company).where({ organizationId: company.organizationId });
}

/**
 * Pending and verified domains are passed over, so a name leads nowhere until it is active. Gives
 * undefined when nothing matches.
 */
export function findActiveDomain(context: ServiceContext, host: string) {
  return domainsIn(context).where({ hostname: host.toLowerCase(), status: 'active' })[0];
}

export function resolveHost(context: ServiceContext, host: string): HostResolution {
  const domain = findActiveDomain(context, host);
  if (!domain) throw notFound();
  const { id, name, defaultWorldId } = companiesIn(context).get(domain.organizationId);
  return { organizationId: id, organizationName: name, worldId: defaultWorldId };
}

/** A domain whose records nobody has looked for yet. */
export function pendingDomain(company: CompanyContext, id: string, hostname: string) {
  return {
    id,
    organizationId: company.organizationId,
    hostname,
    status: 'pending',
    isPrimary: false,
    lastCheckedAt: null,
    txtRecordName: `_velkari.${hostname}`,
    txtRecordValue: id,
    cnameTarget: new URL(company.origin).hostname,
  };
}

export function addSampleDomain(company: CompanyContext): void {
  const domain = pendingDomain(company, sampleId('domain office'), SAMPLE_DOMAIN);
  // The later keys override the pending status and the empty check time that the spread brings.
  domainsIn(company).save({ ...domain, status: 'active', lastCheckedAt: timestamp(company.clock) });
}
