/*
 * Fills a company with sample customers and their contacts, written through the same functions as
 * real ones. The key of an entry is the root of its record id, mail addresses and website, and
 * sample deals and tests find the customer by it. The position in the list supplies the digits
 * that tell phone and tax numbers apart.
 */
import type { ContactChannel, Customer } from '#contracts/customers/customers.ts';
import { addContact } from '#service/areas/customers/contacts.ts';
import { customers } from '#service/areas/customers/customers.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { sampleActor, samplePerson } from '#service/sample/people.ts';

interface SampleCustomer extends Pick<Customer, 'name' | 'kind' | 'legal_name' | 'tags' | 'notes'> {
  /**
   * Must be at least the age of the customer's oldest deal, or the deal would come before the
   * customer. Northlight is 150 days old and its first deal 145.
   */
  daysAgo: number;
  /**
   * The mailbox is only the part before the @; the customer's key gives the domain.
   */
  contacts?: [name: string, title: string, mailbox: string, channel: ContactChannel][];
}

/**
 * Renaming a key changes the customer's id, so the deals whose keys begin with it must be renamed
 * too.
 */
const CUSTOMERS: Record<string, SampleCustomer> = {
  marina: {
    name: 'Marina Bay Hotels',
    kind: 'business',
    daysAgo: 310,
    legal_name: 'Marina Bay Hospitality LLC',
    tags: ['Hotels', 'Key account'],
    notes: 'The hotel stays open during all work.\nNothing loud before 10:00.',
    contacts: [
      ['James Whitfield', 'General manager', 'james', 'email'],
      ['Rania Aziz', 'Head of purchasing', 'rania', 'whatsapp'],
    ],
  },
  oasis: {
    name: 'مجموعة الواحة التجارية',
    kind: 'business',
    daysAgo: 240,
    legal_name: 'مجموعة الواحة التجارية ذ.م.م',
    tags: ['مكاتب', 'تجزئة'],
    contacts: [
      ['خالد المنصوري', 'مدير المرافق', 'khaled', 'phone'],
      ['هدى العلي', 'المحاسبة', 'huda', 'email'],
    ],
  },
  northlight: {
    name: 'Northlight Clinics',
    kind: 'business',
    daysAgo: 150,
    tags: ['Healthcare'],
    contacts: [['Dr. Anna Lindqvist', 'Medical director', 'anna', 'email']],
  },
  ufuq: {
    name: 'مدارس الأفق الأهلية',
    kind: 'business',
    daysAgo: 95,
    tags: ['تعليم'],
    contacts: [['سعاد الحربي', 'مديرة المدرسة', 'suad', 'any']],
  },
  saffron: {
    name: 'Saffron Café',
    kind: 'business',
    daysAgo: 41,
    contacts: [
      ['Farah Qasim', 'Owner', 'farah', 'whatsapp'],
      ['Anika Rao', 'Floor manager', 'anika', 'email'],
    ],
  },
  rashid: { name: 'أحمد الراشد', kind: 'individual', daysAgo: 12 },
  rossi: { name: 'Elena Rossi', kind: 'individual', daysAgo: 3 },
};

export function addSampleCustomers(company: CompanyContext): void {
  // The index runs from 0 to 6 and fills one digit; from the eleventh entry on, phone and tax
  // numbers would grow longer. It also spaces the house numbers: index 2 gives 12 + 7 * 2 = 26. A
  // new entry in the middle shifts the numbers of those after it, but not their ids.
  for (const [index, [key, sample]] of Object.entries(CUSTOMERS).entries()) {
    const { daysAgo, contacts = [], ...profile } = sample;
    // The actor is set back by the customer's age, and adds the contacts as well, so both date
    // from the same day.
    const nour = sampleActor(company, 'sales', { daysAgo });
    const isBusiness = profile.kind === 'business';
    const { id } = customers.create(nour, {
      ...profile,
      id: sampleId(`customer ${key}`),
      status: 'active',
      email: `hello@${key}.example`,
      phone: `+971 4 555 01${index}0`,
      website: isBusiness ? `www.${key}.example` : null,
      address: `${12 + 7 * index} Harbour Road, Dubai`,
      city: 'Dubai',
      country: 'AE',
      tax_number: isBusiness ? `10023456${index}700003` : null,
      owner_user_id: samplePerson('sales').accountId,
    });
    for (const [place, [name, title, mailbox, preferredChannel]] of contacts.entries()) {
      const email = `${mailbox}@${key}.example`;
      const phone = `+971 50 555 01${index}${place}`;
      addContact(nour, id, { name, title, email, phone, preferredChannel });
    }
  }
}
