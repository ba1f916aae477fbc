import { z } from 'zod';

const MAX_LENGTH = 253;
const LABEL = '[a-z0-9]([a-z0-9-]{0,61}[a-z0-9])?';
/** International ones are written like "xn--mgberp4a5d4ar". */
const ENDING = '([a-z]{2,63}|xn--[a-z0-9-]{0,58}[a-z0-9])';
const NAME = `(${LABEL}\\.)+${ENDING}`;
const DOMAIN_NAME = new RegExp(`^${NAME}$`);
const SITE = new RegExp(`^((\\*\\.)?${NAME}|localhost)(:\\d{2,5})?$`);

/** One that people own, such as "mail.example.com", in lower case. */
export function isDomainName(name: string): boolean {
  return name.length <= MAX_LENGTH && DOMAIN_NAME.test(name);
}

/** What people paste is often a whole address. */
export function normalizeDomain(text: string): string {
  return text
    .trim()
    .toLowerCase()
    .replace(/^https?:\/\//, '')
    .replace(/\/.*$/s, '');
}

/** A website that may show our pages: a domain name, "*." before one, or localhost, with any port. */
export function isDomain(text: string): boolean {
  const domain = text.trim().toLowerCase();
  return domain.length <= MAX_LENGTH && SITE.test(domain);
}

/** Gives the form in which it is stored. */
export const domainSchema = z.string().transform(normalizeDomain).refine(isDomain, 'Not a domain');
