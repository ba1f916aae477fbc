import type { MailBrand } from '#contracts/mail/settings/brand.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

const BRAND_ID = 'brand';

const storedOf = companyCollection<MailBrand & { id: string }>('mail/brand');

export function mailBrandOf(company: CompanyContext): MailBrand {
  const stored = storedOf(company).find(BRAND_ID);
  if (!stored) return brandAtFirst(company);
  const { id: _, ...brand } = stored;
  return brand;
}

/** What is left out stays as it is. */
export function changeMailBrand(company: CompanyContext, changes: Partial<MailBrand>): void {
  storedOf(company).save({ ...mailBrandOf(company), ...changes, id: BRAND_ID });
}

function brandAtFirst(company: CompanyContext): MailBrand {
  const { name, displayName } = companiesIn(company).get(company.organizationId);
  return {
    companyName: displayName || name,
    logoMediaId: null,
    logoUrl: null,
    primaryColor: '#14161c',
    secondaryColor: '#5559f0', // white text on it can be read
    buttonStyle: { textColor: '#ffffff', radius: 8 },
    fontStack: 'Helvetica, Arial, sans-serif',
    website: null,
    address: '',
    socialLinks: [],
  };
}
