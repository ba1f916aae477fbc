/*
 * Keeps one mail brand per company. Reading lays the stored fields over defaults worked out at
 * that moment, so a company that has saved nothing still gets a complete brand. Changing checks
 * the version and stores the whole result, after which the saved company name no longer follows
 * the public one.
 */
import { USUAL_MAIL_FONT } from '#contracts/mail/mail-fonts.ts';
import type { MailBrand } from '#contracts/mail/settings/brand.ts';
import { publicNameOf } from '#service/areas/companies/brand.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { revise } from '#service/frame/versions.ts';
import { companyCollection } from '#service/store/collection.ts';

const BRAND_ID = 'brand';

interface VersionedMailBrand extends MailBrand {
  version: number;
}

const storedOf = companyCollection<Partial<VersionedMailBrand> & { id: string }>('mail/brand');

export function mailBrandOf(company: CompanyContext): VersionedMailBrand {
  // The id belongs to storage and is dropped. With no record, nothing is left to lay over the
  // defaults.
  const { id: _, ...stored } = storedOf(company).find(BRAND_ID) ?? { id: BRAND_ID };
  return { ...brandAtFirst(company), ...stored };
}

/** What is left out stays as it is. */
export function changeMailBrand(
  company: CompanyContext,
  changes: Partial<MailBrand>,
  seenVersion = mailBrandOf(company).version,
): VersionedMailBrand {
  // Without a seenVersion the current one is used and the check passes, as when a deleted logo is
  // cleared. A stale one throws before anything is saved.
  const revised = revise(mailBrandOf(company), seenVersion, changes);
  storedOf(company).save({ ...revised, id: BRAND_ID });
  return revised;
}

function brandAtFirst(company: CompanyContext): VersionedMailBrand {
  return {
    companyName: publicNameOf(companiesIn(company).get(company.organizationId)),
    logoMediaId: null,
    logoUrl: null,
    primaryColor: '#14161c',
    secondaryColor: '#5559f0', // white text on it can be read
    buttonStyle: { textColor: '#ffffff', radius: 8 },
    fontStack: USUAL_MAIL_FONT,
    website: null,
    address: '',
    socialLinks: [],
    version: 1,
  };
}
