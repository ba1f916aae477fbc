import { type CursorPage, useCursorPages } from '#core/async/use-cursor-pages.ts';
import { cleanQuery } from '#core/service/api-paths.ts';
import { productApi } from '#core/service/product-api.ts';

const PAGE_SIZE = 25;

export function companyApi(organizationId: string) {
  return productApi.company(organizationId);
}

/** The company's records of one kind, page by page. */
export function useCompanyRecords<Item>(organizationId: string, kind: string, query = '') {
  const fetchPage = (cursor?: string) =>
    companyApi(organizationId).request<CursorPage<Item>>(
      `records/${kind}${cleanQuery({ limit: PAGE_SIZE, cursor, q: query })}`,
    );
  return useCursorPages(fetchPage, [organizationId, kind, query]);
}
