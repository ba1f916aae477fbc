import { LOOPBACK_HOSTS } from '#contracts/loopback-hosts.ts';
import { findActiveDomain } from '#service/areas/companies/domains.ts';
import type { ServiceContext } from '#service/frame/context.ts';

/**
 * Anybody can point a name of theirs at this machine, and a page of that name could then read
 * every answer, the outbox with its reset links included.
 */
export function isOwnHost(context: ServiceContext, hostHeader = ''): boolean {
  const name = hostHeader.toLowerCase().replace(/:\d+$/, '');
  return LOOPBACK_HOSTS.includes(name) || findActiveDomain(context, name) !== undefined;
}
