import type { Company } from '#service/directory/companies.ts';
import { API_ROOT } from '#service/frame/pipeline/router.ts';

/** An uploaded logo gets a new address whenever it is replaced. */
export function logoUrlOf({ id, logo, logoUrl }: Company): string | undefined {
  return logo
    ? `${API_ROOT}/product/brand/${id}/logo?v=${logo.content.id}`
    : (logoUrl ?? undefined);
}
