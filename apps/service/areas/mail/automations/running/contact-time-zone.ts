import type { StoredContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** By whose clock a journey reckons times of day and dates. */
export function timeZoneOf(
  company: CompanyContext,
  { timezone }: Pick<StoredContact, 'timezone'>,
): string {
  return timezone ?? companiesIn(company).get(company.organizationId).timezone;
}
