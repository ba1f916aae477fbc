import { cleanQuery, encoded } from '#contracts/calling/api-paths.ts';
import { type CursorPage, useCursorPages, useNewsOfPages } from '#core/async/use-cursor-pages.ts';
import { productApi } from '#core/service/product-api.ts';
import { useResource } from './use-resource.ts';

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
  const pager = useCursorPages(fetchPage, [organizationId, kind, query]);
  useNewsOfPages(pager);
  return pager;
}

/** One that a link names, for where the page's own list does not hold it. None without an id. */
export function useCompanyRecord<Item extends { id: string }>(
  organizationId: string,
  kind: string,
  id: string | null,
): Item | undefined {
  const { data } = useResource(
    async () =>
      id ? companyApi(organizationId).request<Item>(encoded`records/${kind}/${id}`) : null,
    [organizationId, kind, id],
  );
  // While another one loads, the former is still there.
  return data && data.id === id ? data : undefined;
}
