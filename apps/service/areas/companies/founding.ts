/*
 * Checks the details of a new company and founds it for an account that exists already. The
 * company is saved first, because the steps after it need its id: the owner's membership, an
 * office for a founder from the trial, the account's last place, and the provisions. Nothing here
 * counts tries; signUpTries is exported for the caller to do so.
 */
import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import { LANGUAGES } from '#contracts/language.ts';
import { visibleName } from '#contracts/names.ts';
import { isValidTimeZone } from '#contracts/time-zones.ts';
import { sanitizeAttribution } from '#rules/accounts/attribution-rules.ts';
import { addFirstOffice } from '#service/areas/worlds/first-offices.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { ALL_MODULES, companiesIn } from '#service/directory/companies.ts';
import { addMember } from '#service/directory/members.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { defineTryLimit } from '#service/frame/try-limit.ts';
import { provideCompany } from '#service/sample/provisions.ts';
import { freeSlugFor } from './slugs.ts';

/**
 * Country and currency are checked for their form alone: "ZZ" passes, "de" fails the whole body. A
 * time zone that is absent or invalid becomes UTC instead of failing.
 */
export const CompanyBody = z.object({
  companyName: visibleName({ min: 2, max: 120 }),
  locale: z.enum(LANGUAGES),
  country: z.string().regex(/^[A-Z]{2}$/),
  baseCurrency: z.string().regex(/^[A-Z]{3}$/),
  // Some browsers cannot tell theirs, which is no reason to turn a company away.
  timezone: z.string().refine(isValidTimeZone).catch('UTC'),
  attribution: z.unknown().transform(sanitizeAttribution).optional(),
});

export const signUpTries = defineTryLimit({ tries: 10, withinMs: HOUR_MS });

/** Gives the company's id. A founder who comes from the trial has had a welcome, and an office. */
export function foundCompany(
  context: ServiceContext,
  ownerId: string,
  { companyName, ...region }: z.infer<typeof CompanyBody>,
  trial?: { templateKey: string },
): string {
  // The slug is sought among the companies stored so far, before this one joins them. The list of
  // former slugs starts empty but must exist, since findCompanyBySlug searches it for every
  // company. The modules are copied so that the record does not hold the shared constant itself.
  const { id: organizationId } = companiesIn(context).save({
    ...region,
    id: randomUUID(),
    name: companyName,
    slug: freeSlugFor(context, companyName),
    formerSlugs: [],
    modules: [...ALL_MODULES],
    defaultWorldId: null,
    createdAt: timestamp(context.clock),
  });
  // A new object, so the caller's context does not gain an organizationId.
  const company = { ...context, organizationId };
  addMember(company, { accountId: ownerId, role: 'owner', onboarded: trial !== undefined });
  const lastWorldId = trial ? addFirstOffice(company, trial.templateKey).id : null;
  // Comes after the office, whose id it stores. Without a trial the last world is null.
  accountsIn(context).update(ownerId, { lastOrganizationId: organizationId, lastWorldId });
  provideCompany(company);
  return organizationId;
}
