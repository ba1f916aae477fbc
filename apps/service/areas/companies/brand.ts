import type { Company } from '#service/directory/companies.ts';
import { API_ROOT } from '#service/frame/pipeline/router.ts';

/** How the company calls itself to people outside. */
export function publicNameOf({ displayName, name }: Company): string {
  return displayName || name;
}

/** An uploaded logo gets a new address whenever it is replaced. */
export function logoUrlOf({ id, logo, logoUrl }: Company): string | undefined {
  return logo
    ? `${API_ROOT}/product/brand/${id}/logo?v=${logo.content.id}`
    : (logoUrl ?? undefined);
}
