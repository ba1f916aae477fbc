/*
 * Mounts the domain, sender and DNS page routes; the domain routes receive only the host's company
 * part.
 */
import type { AreaHost } from '#service/frame/area.ts';
import { serveDnsPages } from './dns-pages.ts';
import { serveDomains } from './domain-routes.ts';
import { serveSenders } from './sender-routes.ts';

export function serveSending(host: AreaHost): void {
  serveDomains(host.company);
  serveSenders(host);
  serveDnsPages(host);
}
