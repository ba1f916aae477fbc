import { addContact } from '#service/areas/mail/audience/contacts/contact-writing.ts';
import { findContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { StoredStore } from './stores.ts';

const FIRST = 'Mira Jonas Salma Theo Ines Karim Freya Bilal Alma Hugo Rania Emil'.split(' ');
const LAST = 'Solberg Castro Haddad Weber Laurent Nasser Lund Khoury Rossi Becker'.split(' ');

/**
 * Plays the customers whom a sync brings, from the place where the last one ended. Buying is no
 * consent: they wait until they ask for mail.
 */
export function addCustomers(
  company: CompanyContext,
  { provider, storeUrl, counts }: Pick<StoredStore, 'provider' | 'storeUrl' | 'counts'>,
  count: number,
): void {
  const host = storeUrl.replace(/^https?:\/\//, '').replace(/\/.*/, '');
  for (let number = counts.contacts; number < counts.contacts + count; number++) {
    const firstName = FIRST[number % FIRST.length] ?? '';
    const lastName = LAST[number % LAST.length] ?? '';
    const name = `${firstName}.${lastName}${number + 1}`.toLowerCase();
    const email = `${name}@customers.${host.split('.')[0]}.example`;
    if (findContact(company, email)) continue;
    addContact(company, email, { firstName, lastName }, { source: provider, status: 'pending' });
  }
}
