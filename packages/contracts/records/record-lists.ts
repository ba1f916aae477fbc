import type { Customer, DealRecord } from '#contracts/customers/customers.ts';
import type { CompanyFile, Folder } from '#contracts/files/files.ts';
import type { Expense, Invoice, Payment } from '#contracts/finance/finance.ts';
import type { CompanyRecord } from './records.ts';

/** What the lists hold that pages ask for, by the collection's name in the path. */
export interface RecordsByCollection {
  customers: Customer;
  deals: DealRecord;
  departments: CompanyRecord;
  expenses: Expense;
  files: CompanyFile;
  folders: Folder;
  invoices: Invoice;
  payments: Payment;
}

export type Collection = keyof RecordsByCollection;
