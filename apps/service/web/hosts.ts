import { findActiveDomain } from '#service/areas/companies/domains.ts';
import type { ServiceContext } from '#service/frame/context.ts';

const LOOPBACK_NAMES = ['localhost', '127.0.0.1', '[::1]'];

/**
 * Anybody can point a name of theirs at this machine, and a page of that name could then read
 * every answer, the outbox with its reset links included.
 */
export function isOwnHost(context: ServiceContext, hostHeader = ''): boolean {
  const name = hostHeader.toLowerCase().replace(/:\d+$/, '');
  return LOOPBACK_NAMES.includes(name) || findActiveDomain(context, name) !== undefined;
}
