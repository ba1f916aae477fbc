import type { Area } from '#service/frame/area.ts';
import { sampleId } from '#service/sample/ids.ts';
import { sampleActor } from '#service/sample/people.ts';
import { customers } from './customers.ts';

const SAMPLE_CUSTOMERS = [
  { key: 'marina', name: 'Marina Bay Hotels', kind: 'business', daysAgo: 310 },
  { key: 'oasis', name: 'مجموعة الواحة التجارية', kind: 'business', daysAgo: 240 },
  { key: 'northlight', name: 'Northlight Clinics', kind: 'business', daysAgo: 150 },
  { key: 'ufuq', name: 'مدارس الأفق الأهلية', kind: 'business', daysAgo: 95 },
  { key: 'saffron', name: 'Saffron Café', kind: 'business', daysAgo: 41 },
  { key: 'rashid', name: 'أحمد الراشد', kind: 'individual', daysAgo: 12 },
  { key: 'rossi', name: 'Elena Rossi', kind: 'individual', daysAgo: 3 },
] as const;

export const customersArea: Area = {
  name: 'customers',
  edition: 2,
  recordKinds: [customers],

  addSample(company) {
    for (const [index, { key, name, kind, daysAgo }] of SAMPLE_CUSTOMERS.entries()) {
      customers.create(sampleActor(company, 'sales', { daysAgo }), {
        id: sampleId(`customer ${key}`),
        name,
        kind,
        status: 'active',
        email: `hello@${key}.example`,
        phone: `+971 4 555 01${index}0`,
        address: `${12 + 7 * index} Harbour Road, Dubai`,
        tax_number: kind === 'business' ? `10023456${index}700003` : null,
      });
    }
  },
};
