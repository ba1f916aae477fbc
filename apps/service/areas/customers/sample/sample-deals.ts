/*
 * Adds sample deals to the sample customers, which must exist by then. Closed deals are opened in
 * the past and then closed by a second actor set to a later day, while open ones get their stage
 * and outlook as they are created. Ages and closing dates are counted from today, so the board
 * looks current whenever the sample is made.
 */
import { addDays } from '#contracts/calendar-days.ts';
import { contactsOf } from '#service/areas/customers/contacts.ts';
import { closeDeal, openDeal } from '#service/areas/customers/deals.ts';
import { companyCalendar } from '#service/directory/company-day.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, sampleActor } from '#service/sample/people.ts';

/** The first word of a key is the customer's. */
type Opening = [key: string, name: string, amount: string, currency: string, daysAgo: number];

/**
 * The closing must not come before the opening: the first deal was opened 145 days ago and closed
 * 113 days ago. Two are closed 0 days ago, so the board's current month has one won and one lost
 * deal on any day of the month. A reason makes a deal lost.
 */
const CLOSED: [Opening, closedDaysAgo: number, lostBecause?: string][] = [
  [['northlight', 'Northlight Clinics refit', '14200000', 'USD', 145], 113],
  [['marina', 'Marina Bay lobby redesign', '9600000', 'USD', 130], 60],
  [['ufuq', 'مكتبة مدارس الأفق', '6400000', 'AED', 94], 91],
  [['oasis', 'تجهيز المقر الجديد لمجموعة الواحة', '48000000', 'AED', 135], 36],
  [['saffron', 'Saffron Café second branch', '2750000', 'USD', 40], 30],
  [['northlight reception', 'Reception desk', '620000', 'USD', 18], 0],
  [['marina spa', 'Spa changing rooms', '3800000', 'USD', 45], 0, 'Postponed to next year'],
];

const OPEN: [Opening, stage: string, closesIn: number, probability: number, by: SampleKey][] = [
  [['rossi apartment', 'Apartment in Creek Harbour', '1850000', 'USD', 2], 'lead', 45, 20, 'sales'],
  [['ufuq laboratories', 'مختبرات العلوم', '21000000', 'AED', 6], 'lead', 70, 15, 'manager'],
  [['rashid majlis', 'تصميم المجلس وتأثيثه', '7800000', 'KWD', 10], 'qualified', 28, 40, 'sales'],
  [['marina rooftop', 'Rooftop restaurant', '12500000', 'USD', 24], 'proposal', 21, 55, 'owner'],
  [['saffron kiosk', 'Airport kiosk', '940000', 'USD', 14], 'proposal', 12, 60, 'sales'],
  [['oasis branches', 'تجديد ثلاثة فروع', '36000000', 'AED', 33], 'negotiation', 6, 80, 'sales'],
];

export function addSampleDeals(company: CompanyContext): void {
  const { today } = companyCalendar(company);
  for (const [opening, daysAgo, reason] of CLOSED) {
    const { id, version } = addDeal(company, 'sales', opening);
    const closing = { version, reason, outcome: reason ? 'lost' : 'won' } as const;
    // Calls closeDeal without stillOpen, as the deal was opened just above.
    closeDeal(sampleActor(company, 'sales', { daysAgo }), id, closing);
  }
  for (const [opening, stage_id, closesIn, probability, by] of OPEN) {
    const expected_close_on = addDays(today, closesIn);
    // The stage is given at creation and not by a later change, so the deal keeps its first
    // version, which the tests count on.
    addDeal(company, by, opening, { stage_id, probability, expected_close_on });
  }
}

function addDeal(company: CompanyContext, by: SampleKey, opening: Opening, outlook = {}) {
  const [key, name, amount, currency, daysAgo] = opening;
  // The key "marina spa" leads to the customer "marina", while the deal's id is made from the
  // whole key, so one customer can have several deals.
  const customer_id = sampleId(`customer ${key.split(' ')[0]}`);
  // Individuals in the sample have no contacts, so their deals name none.
  const [contact] = contactsOf(company).where({ customer_id });
  return openDeal(sampleActor(company, by, { daysAgo }), {
    ...{ name, amount, currency, customer_id },
    ...outlook,
    id: sampleId(`deal ${key}`),
    contact_person_id: contact?.person_id ?? null,
  });
}
