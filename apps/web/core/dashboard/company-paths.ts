import type { SignedInUser } from '#contracts/accounts/session.ts';
import type { WorldRow } from '#contracts/office/worlds.ts';
import { companyHomePath } from '#core/session/paths.ts';

/** The address of a page below the company's home; "home" and the empty text are the home itself. */
export function pathInCompany(organizationId: string, target: string): string {
  const home = companyHomePath(organizationId);
  return target === '' || target === 'home' ? home : `${home}/${target}`;
}

/** The office that the person was in last, else the company's first. */
export function worldToOffer(
  worlds: readonly WorldRow[] | null,
  { lastWorldId }: SignedInUser,
): WorldRow | undefined {
  return worlds?.find(({ id }) => id === lastWorldId) ?? worlds?.[0];
}
