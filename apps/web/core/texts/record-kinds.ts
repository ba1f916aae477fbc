import type { DictionaryKey } from './dictionary.ts';

/** What one record of each kind is called. */
export const ENTITY_SINGULAR: Readonly<Record<string, DictionaryKey>> = {
  projects: 'project',
  tasks: 'task',
  goals: 'goal',
  customers: 'customer',
  deals: 'deal',
  files: 'file',
  invoices: 'invoice',
  expenses: 'expense',
  tickets: 'ticket',
  employees: 'member',
  persons: 'member',
  sign_envelopes: 'agreement',
};
