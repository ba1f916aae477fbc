/** Each kind of record, to the page that lists such records. */
export const ENTITY_ROUTES: Readonly<Record<string, string>> = {
  projects: 'work/projects',
  tasks: 'work/tasks',
  goals: 'work/goals',
  customers: 'customers',
  deals: 'customers',
  files: 'files',
  invoices: 'finance',
  expenses: 'finance?tab=expenses',
  employees: 'people',
  persons: 'people',
  sign_envelopes: 'sign',
  tickets: 'support/tickets',
};

/** The kinds whose records open by themselves: the id follows. */
const RECORD_PAGES: Readonly<Record<string, string>> = {
  tasks: 'work/tasks/',
  projects: 'work/projects/',
  customers: 'customers?customer=',
  deals: 'customers?deal=',
  files: 'files?file=',
  tickets: 'support/tickets/',
  sign_envelopes: 'sign/envelopes/',
  invoices: 'finance?tab=invoices&invoice=',
};

/** Below the company's home; empty, which is the home itself, for a kind that has no page. */
export function recordPath(kind: string, id: string): string {
  const page = RECORD_PAGES[kind];
  return page ? page + encodeURIComponent(id) : (ENTITY_ROUTES[kind] ?? '');
}
