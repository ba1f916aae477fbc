import { useMemo, useReducer } from 'react';
import { useFinanceOverview, useFinancePermissions } from '#business/finance/finance-hooks.ts';
import type { CompanyRecord } from '#contracts/records/records.ts';
import { useAllRecords } from '#core/resources/all-records.ts';

export interface TabProps {
  books: ReturnType<typeof useFinanceBooks>;
  openId: string;
  onOpen(invoiceId: string): void;
}

/** What all tabs read. `revision` rises with every change that is made on this page. */
export function useFinanceBooks() {
  const { salesRead, financeRead, crmRead } = useFinancePermissions();
  const [revision, refresh] = useReducer((count: number) => count + 1, 0);
  const overview = useFinanceOverview(salesRead || financeRead, revision);
  const customers = useAllRecords<CompanyRecord>('customers', crmRead).data;
  const customerNames = useMemo(
    () => new Map(customers?.items.map(({ id, name }) => [id, name || '—'])),
    [customers],
  );
  return { ...overview, exponents: overview.summary?.exponents, customerNames, revision, refresh };
}
