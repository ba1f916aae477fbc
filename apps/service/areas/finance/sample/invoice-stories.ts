/**
 * Describes the sample invoices as plain data, which `addInvoice` plays out through the same steps
 * that real invoices take. Days are counted back from the day the sample is made, so the stories
 * keep their ages whenever that is. A story is drafted, issued, brought to `reached`, and then
 * paid in the order its payments are listed.
 */
export interface InvoiceStory {
  /**
   * Must be unique, as the invoice's id is made from it.
   */
  key: string;
  /**
   * The key of a sample customer, from which `addInvoice` makes the customer's id.
   */
  customer: string;
  currency: string;
  /** Written, and unless it stays a draft issued, so many days ago. It is due 30 days later. */
  daysAgo: number;
  /**
   * Paid, partly paid and overdue are not listed: they follow from `payments` and `daysAgo`.
   */
  reached: 'draft' | 'issued' | 'sent' | 'viewed' | 'void';
  /**
   * `unitAmount` is in minor units: '135000' in USD is 1,350.00, but '42500' in KWD is 42.500, as
   * the dinar has three decimals.
   */
  lines: [description: string, quantity: number, unitAmount: string][];
  /**
   * In minor units too, and taken off the invoice, not off a line.
   */
  discount?: string;
  notes?: string;
  /** Without an amount, a payment settles the rest. */
  payments?: { daysAgo: number; reference: string; amount?: string }[];
}

/**
 * With 30 days to pay, the unpaid stories aged 128, 74 and 39 days are 98, 44 and 9 days past due,
 * so they land in different buckets of `agingOf`. A payment needs a smaller or equal `daysAgo`
 * than its story, or it would come before the issue. One without an amount has to be the last,
 * because nothing is left to pay after it.
 */
export const INVOICE_STORIES: readonly InvoiceStory[] = [
  {
    key: 'oasis survey',
    customer: 'oasis',
    currency: 'AED',
    daysAgo: 128,
    reached: 'viewed',
    lines: [['مسح الموقع وإعداد المخططات الأولية', 1, '1450000']],
  },
  {
    key: 'marina concept',
    customer: 'marina',
    currency: 'USD',
    daysAgo: 96,
    reached: 'viewed',
    lines: [['Lobby redesign: concept and mood boards', 1, '1800000']],
    payments: [{ daysAgo: 70, reference: 'TT-884120' }],
  },
  {
    key: 'northlight wayfinding',
    customer: 'northlight',
    currency: 'USD',
    daysAgo: 74,
    reached: 'viewed',
    lines: [
      ['Wayfinding study, three clinics', 3, '240000'],
      ['Signage artwork', 24, '8500'],
    ],
    payments: [{ daysAgo: 19, reference: 'NLC-20931', amount: '500000' }],
  },
  {
    key: 'ufuq library',
    customer: 'ufuq',
    currency: 'AED',
    daysAgo: 52,
    reached: 'viewed',
    lines: [['تصميم مكتبة المدرسة: الدفعة الأولى', 1, '3200000']],
    payments: [{ daysAgo: 8, reference: 'CHQ-004417' }],
  },
  {
    key: 'saffron visit',
    customer: 'saffron',
    currency: 'USD',
    daysAgo: 39,
    reached: 'sent',
    lines: [['Site visit and measured drawings', 1, '135000']],
  },
  {
    key: 'marina wrong rate',
    customer: 'marina',
    currency: 'USD',
    daysAgo: 17,
    reached: 'void',
    lines: [['Lobby redesign: detailed design', 1, '2850000']],
  },
  {
    key: 'marina design',
    customer: 'marina',
    currency: 'USD',
    daysAgo: 16,
    reached: 'viewed',
    lines: [
      ['Lobby redesign: detailed design', 1, '2600000'],
      ['Lighting plan and fixture schedule', 1, '480000'],
      ['Site supervision, days', 6, '65000'],
      ['Material samples and delivery', 14, '4250'],
    ],
    discount: '150000',
    notes: 'Second of three instalments. Thank you for working with us.',
    payments: [{ daysAgo: 2, reference: 'TT-901377', amount: '1500000' }],
  },
  {
    key: 'rashid majlis',
    customer: 'rashid',
    currency: 'KWD',
    daysAgo: 9,
    reached: 'viewed',
    lines: [['استشارة تصميم المجلس، بالساعة', 6, '42500']],
  },
  {
    key: 'oasis showroom',
    customer: 'oasis',
    currency: 'AED',
    daysAgo: 5,
    reached: 'sent',
    lines: [
      ['التصميم الداخلي لصالة العرض', 1, '5400000'],
      ['لقطات ثلاثية الأبعاد', 8, '95000'],
    ],
  },
  {
    key: 'rossi consultation',
    customer: 'rossi',
    currency: 'USD',
    daysAgo: 2,
    reached: 'viewed',
    lines: [['Home consultation, hours', 3, '16000']],
    payments: [{ daysAgo: 0, reference: 'POS-55102' }],
  },
  {
    key: 'northlight reception',
    customer: 'northlight',
    currency: 'USD',
    daysAgo: 0,
    reached: 'issued',
    lines: [['Reception desk: design and shop drawings', 1, '620000']],
  },
  {
    key: 'saffron terrace',
    customer: 'saffron',
    currency: 'USD',
    daysAgo: 0,
    reached: 'draft',
    lines: [
      ['Terrace concept', 1, '380000'],
      ['Planting plan', 1, '90000'],
    ],
  },
];
