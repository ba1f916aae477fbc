/*
 * Gives each sample person listed here a preset avatar, by building the appearance for a look and
 * writing it to that person's account.
 */
import type { LookId } from '#rules/avatar/appearance.ts';
import { lookPresetAppearance } from '#rules/avatar/looks.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';

/** The newcomer has yet to choose. */
const LOOKS: [SampleKey, LookId][] = [
  ['owner', 'business-woman'],
  ['admin', 'gulf'],
  ['manager', 'reception'],
  ['employee', 'developer'],
  ['sales', 'gulf-woman'],
  ['finance', 'executive'],
  ['hr', 'gulf-abaya'],
  ['support', 'creative'],
  ['restricted', 'casual'],
];

export function dressSamplePeople(company: CompanyContext): void {
  for (const [key, look] of LOOKS) {
    // The account receives the appearance built from the look, not the look's id.
    const appearance = lookPresetAppearance(look);
    accountsIn(company).update(samplePerson(key).accountId, { appearance });
  }
}
