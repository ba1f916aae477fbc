/*
 * Looks up the context's own company and gives its public name, logo address and accent, taking
 * the first two from the helpers of the companies area.
 */
import type { SignBrand } from '#contracts/sign/sign.ts';
import { logoUrlOf, publicNameOf } from '#service/areas/companies/brand.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** How the company appears to people outside. */
export function signBrandOf(context: CompanyContext): SignBrand & { name: string } {
  const company = companiesIn(context).get(context.organizationId);
  return { name: publicNameOf(company), logoUrl: logoUrlOf(company), accent: company.accent };
}
