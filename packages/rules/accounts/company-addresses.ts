/** Words that the product's own pages and files need, now or later. */
export const RESERVED_SLUGS: ReadonlySet<string> = new Set(
  `start claim join visit sign-in sign-up signin signup login logout admin api app apps settings
   companies company preview meetings meeting world worlds health assets characters brand static
   docs help support control control-center velkari kari www mail status about legal privacy terms
   build-info.json bundle-audit.json org organizations people work customers files finance reports
   dashboard guest invite verify auth oauth callback .well-known sign event events`.split(/\s+/),
);

export function isAddressWord(word: string): boolean {
  return /^[a-z0-9]+(-[a-z0-9]+)*$/.test(word);
}

/** A world may have a reserved word as its name: below a company it shadows nothing. */
export function isValidCompanyAddress(companySlug: string, worldSlug?: string): boolean {
  if (!isAddressWord(companySlug) || RESERVED_SLUGS.has(companySlug)) return false;
  return worldSlug === undefined || isAddressWord(worldSlug);
}
