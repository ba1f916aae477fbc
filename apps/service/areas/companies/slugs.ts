import { z } from 'zod';
import { isAddressWord, RESERVED_SLUGS } from '#rules/accounts/company-addresses.ts';
import { type Company, companiesIn } from '#service/directory/companies.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { freeSlug } from '#service/frame/slugs.ts';

/** The page lets these pass, but a route of ours would hide the company. */
const ALSO_RESERVED = [
  'billing',
  'pricing',
  'xr',
  'invoice',
  'forgot-password',
  'reset-password',
  'desktop',
  'local',
  'bundle',
];
/** For names without a Latin letter or digit. */
const FALLBACK_SLUG = 'team';

export const Slug = z
  .string()
  .max(63)
  .refine(isAddressWord, 'Expected lower-case letters and digits, joined by single hyphens');

/** By its present address or a former one. */
export function findCompanyBySlug(context: ServiceContext, slug: string): Company | undefined {
  const companies = companiesIn(context).all();
  return companies.find((company) => company.slug === slug || company.formerSlugs.includes(slug));
}

export function freeSlugFor(context: ServiceContext, companyName: string): string {
  const isTaken = (slug: string) => isReserved(slug) || !!findCompanyBySlug(context, slug);
  return freeSlug(companyName, FALLBACK_SLUG, isTaken);
}

/** The old address goes on leading to the company, which alone may take it back. */
export function changeSlug(context: ServiceContext, company: Company, slug: string): Company {
  if (slug === company.slug) return company;
  if (isReserved(slug)) throw conflict('SLUG_RESERVED', 'This address is reserved.');
  const holder = findCompanyBySlug(context, slug);
  if (holder && holder.id !== company.id) throw conflict('SLUG_TAKEN', 'This address is taken.');
  return companiesIn(context).update(company.id, {
    slug,
    formerSlugs: [...company.formerSlugs.filter((former) => former !== slug), company.slug],
    slugUpdatedAt: timestamp(context.clock),
  });
}

function isReserved(slug: string): boolean {
  return RESERVED_SLUGS.has(slug) || ALSO_RESERVED.includes(slug);
}
