import { z } from 'zod';

const MAX_DOMAIN_LENGTH = 253;
const LABEL = '[a-z0-9]([a-z0-9-]{0,61}[a-z0-9])?';
const DOMAIN = new RegExp(`^((\\*\\.)?(${LABEL}\\.)+[a-z]{2,63}|localhost)(:\\d{2,5})?$`);

/** What people paste is often a whole address. */
export function normalizeDomain(text: string): string {
  return text
    .trim()
    .toLowerCase()
    .replace(/^https?:\/\//, '')
    .replace(/\/.*$/s, '');
}

/** A website that may show our pages: a host name, "*." before one, or localhost, with any port. */
export function isDomain(text: string): boolean {
  const domain = text.trim().toLowerCase();
  return domain.length <= MAX_DOMAIN_LENGTH && DOMAIN.test(domain);
}

/** Gives the form in which it is stored. */
export const domainSchema = z.string().transform(normalizeDomain).refine(isDomain, 'Not a domain');
