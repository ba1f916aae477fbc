import { useReducer } from 'react';
import { useCustomerNames } from '#business/finance/customer-name.tsx';
import { useFinanceOverview, useFinancePermissions } from '#business/finance/finance-hooks.ts';

export interface TabProps {
  books: ReturnType<typeof useFinanceBooks>;
  openId: string;
  onOpen(invoiceId: string): void;
}

/** What all tabs read. `revision` rises with every change that is made on this page. */
export function useFinanceBooks() {
  const { salesRead, financeRead } = useFinancePermissions();
  const [revision, refresh] = useReducer((count: number) => count + 1, 0);
  const overview = useFinanceOverview(salesRead || financeRead, revision);
  const nameOf = useCustomerNames();
  return { ...overview, exponents: overview.summary?.exponents, nameOf, revision, refresh };
}
