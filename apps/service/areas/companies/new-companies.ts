/*
 * Stores a new company from checked NewCompany input and sets up what belongs to it. Control runs
 * in one line: save the company, derive a context with its id, add the owner, add an office if
 * there is a trial, point the account at both, then provide the rest. The sign-up routes call it
 * and count the tries beforehand.
 */
import { randomUUID } from 'node:crypto';
import type { output } from 'zod';
import type { NewCompany } from '#contracts/accounts/session-calls.ts';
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

export const signUpTries = defineTryLimit({ tries: 10, withinMs: HOUR_MS });

/** Gives the company's id. A founder who comes from the trial has had a welcome, and an office. */
export function foundCompany(
  context: ServiceContext,
  ownerId: string,
  { companyName, attribution, ...region }: output<typeof NewCompany>,
  trial?: { templateKey: string },
): string {
  // The attribution is taken out of the input and put back sanitized; left in the region fields,
  // it would be stored as it came.
  const { id: organizationId } = companiesIn(context).save({
    ...region,
    attribution: sanitizeAttribution(attribution),
    id: randomUUID(),
    name: companyName,
    slug: freeSlugFor(context, companyName),
    formerSlugs: [],
    modules: [...ALL_MODULES],
    defaultWorldId: null,
    createdAt: timestamp(context.clock),
  });
  const company = { ...context, organizationId };
  addMember(company, { accountId: ownerId, role: 'owner', onboarded: trial !== undefined });
  // Only a trial brings an office at this point, built from the template chosen there.
  const lastWorldId = trial ? addFirstOffice(company, trial.templateKey).id : null;
  // Replaces both values together, so a founder who had another company does not keep a world of
  // that one beside the new organization.
  accountsIn(context).update(ownerId, { lastOrganizationId: organizationId, lastWorldId });
  provideCompany(company);
  return organizationId;
}
