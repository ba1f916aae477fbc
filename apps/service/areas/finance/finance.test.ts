/*
 * Runs the finance calls against a started test service, signed in as a sample person, and checks
 * what comes back over the same routes that clients use. Most tests draft an invoice, move it
 * along by issuing, sending, paying or voiding, and then compare status, amounts or figures.
 * Amounts are whole minor units written as text, and versions count the changes of a record, so
 * the order of calls decides which version a later call must name. A few tests reach into the
 * store directly for changes that would be long-winded through calls.
 */
import { expect, test } from 'vitest';
import { addDays } from '#contracts/calendar-days.ts';
import type { AdminCalls } from '#contracts/company/admin-calls.ts';
import type { CustomerCalls } from '#contracts/customers/customer-calls.ts';
import type { Invoice, MetricKey, PublicInvoiceView } from '#contracts/finance/finance.ts';
import type { FinanceCalls, NewInvoice } from '#contracts/finance/finance-calls.ts';
import type { RecordCalls } from '#contracts/records/record-calls.ts';
import { zonedLocalToIso } from '#contracts/time-zones.ts';
import { newInvoiceOf, previewOf, startDraft } from '#rules/finance/invoice-draft-rules.ts';
import { minorToDecimal } from '#rules/finance/money.ts';
import { customers } from '#service/areas/customers/customers.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { membersOf } from '#service/directory/members.ts';
import { customRolesOf } from '#service/directory/roles.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';
import { invoices } from './finance-records.ts';
import { draftInvoice } from './invoices/drafting.ts';
import { issue } from './invoices/invoice-life.ts';

/**
 * The amount is in minor units, so "1000" in USD is 10.00.
 */
const line = (unitAmount: string, quantity = 1) => ({ description: 'Work', quantity, unitAmount });
/**
 * Comes to 1000 with no tax or discount, which the amounts in later tests rely on. The far due day
 * keeps it from falling overdue along the way.
 */
const DRAFT: NewInvoice = {
  customerId: sampleId('customer saffron'),
  currency: 'USD',
  dueOn: '2099-01-01',
  items: [line('1000')],
};

/**
 * Begins a service for the calling test and signs one person in. The helpers returned act as that
 * person, so rights depend on `as`.
 */
async function start(as: SampleKey = 'owner') {
  const service = await startTestService();
  const member = await service.signIn(as);
  const call = member.calls<FinanceCalls>();
  return {
    service,
    member,
    call,
    draft: (changes?: Partial<NewInvoice>) =>
      call('POST company/invoices')({ ...DRAFT, ...changes }),
    // The reference is the same for each payment, so paying twice shows that a repeated reference
    // alone is not refused.
    pay: (invoiceId: string, amount: string, currency = 'USD') =>
      call('POST company/payments')({ invoiceId, amount, currency, reference: 'TT-1' }),
    detail: call('GET company/invoices/:id/detail'),
    // The token stands after the # of the link, a part that browsers do not send to a server, so
    // it is cut out and put into the path here.
    visit: (link: string) =>
      member.get<PublicInvoiceView>(`product/invoices/public/${link.split('#token=')[1]}`),
  };
}

/**
 * Returns the pending assertion. It has to be awaited, or the test could end before the refusal is
 * checked.
 */
const expectRefusal = (attempt: Promise<unknown>, code: string) =>
  expect(attempt).rejects.toMatchObject({ code });

test('totals take the discount first, round tax half up and stay exact', async () => {
  const { draft } = await start();
  // First case: 1000 less 100 is 900, and 7.5 % of that is 67.5, which rounds to 68 and gives 968.
  // Second: 5 % of 9 is 0.45, which rounds to 0. The last starts from 2^53 + 1, which a number
  // cannot hold: ten times that plus 1 is 90071992547409931, and 5 % of it is 4503599627370496.55,
  // rounded up to end in 497.
  const cases: [Partial<NewInvoice>, tax: string, total: string][] = [
    [{ discount: '100', taxRateBp: 750 }, '68', '968'],
    [{ items: [line('9')], taxRateBp: 500 }, '0', '9'],
    [{ discount: '1000', taxRateBp: 750 }, '0', '0'],
    [
      { currency: 'KWD', items: [line('9007199254740993', 10), line('1')], taxRateBp: 500 },
      '4503599627370497',
      '94575592174780428',
    ],
  ];
  for (const [changes, tax_amount, total] of cases) {
    expect(await draft(changes)).toMatchObject({ tax_amount, total });
  }
});

// The number is how many decimal places the currency has. None, two and three are covered, as the
// typed text has its decimal separator in a different place for each.
test.each([
  ['JPY', 0],
  ['USD', 2],
  ['KWD', 3],
])('in %s, what is typed in Arabic digits is stored as previewed', async (currency, exponent) => {
  const { call, draft, detail } = await start();
  await call('PUT company/finance/currencies')({ add: [currency] });
  // Digits are replaced by their Arabic counterparts. The decimal point turns into NaN, finds no
  // character at that index and so becomes the Arabic decimal separator.
  const inArabic = (minor: bigint) =>
    minorToDecimal(minor, exponent).replace(/./g, (sign) => '٠١٢٣٤٥٦٧٨٩'[Number(sign)] ?? '٫');

  // The powers grow from one digit to far beyond 2^53, which 7^22 already passes, so any step
  // through a plain number would show up as a difference.
  for (const size of [1n, 5n, 13n, 22n, 34n]) {
    const units = [7n ** size, 3n ** size];
    const typed = {
      ...startDraft({ customerId: DRAFT.customerId, currency }),
      lines: units.map((unit, key) => ({
        key,
        description: 'Work',
        quantity: '3',
        price: { text: inArabic(unit), currency },
      })),
      discount: { text: inArabic(2n ** size), currency },
      taxPercent: `${size}.25`,
    };
    const preview = previewOf(typed);
    // If the draft rules turn the input down, the plain DRAFT is stored instead and the comparison
    // below fails on its amounts.
    const { id } = await draft(newInvoiceOf(typed, preview) ?? undefined);
    expect(await detail(id)).toMatchObject({
      exponent,
      items: units.map((unit) => ({ unit_amount: String(unit) })),
      invoice: { tax_amount: String(preview.tax), total: String(preview.total) },
    });
  }
});

// The sequence matters throughout, since each number suggested depends on the drafts made before
// it.
test('numbers go on from the company’s own, and unsound drafts are refused', async () => {
  const { call, draft } = await start();
  await draft({ number: 'INV-0100' });
  expect((await draft()).number).toBe('INV-0101');
  // Of each pair the first is typed and the second is what comes next. "Deposit" has no digits to
  // count, so 0419 goes on to 0420. The lower-case number lends its spelling but not its lower
  // count, which gives 0421. In "99/2027" the part before the slash is counted, not the year.
  for (const [own, next] of [
    ['RE-2027-0418', 'RE-2027-0419'],
    ['Deposit', 'RE-2027-0420'],
    ['re-2027-0007', 're-2027-0421'],
    ['99/2027', '100/2027'],
  ]) {
    await draft({ number: own });
    expect((await draft()).number).toBe(next);
  }
  // A voided number no longer leads the count, so the next one follows 100/2027 and not 9999/2027.
  const mistyped = await draft({ number: '9999/2027' });
  await call('POST company/invoices/:id/void')(mistyped.id, { version: 1, reason: 'Mistyped' });
  expect((await draft()).number).toBe('101/2027');
  // Differs from the first number in case alone and still counts as taken.
  await expectRefusal(draft({ number: 'inv-0100' }), 'ALREADY_EXISTS');
  await expectRefusal(draft({ discount: '1001' }), 'DISCOUNT_TOO_LARGE');
  await expectRefusal(draft({ currency: 'JPY' }), 'CURRENCY_NOT_CONFIGURED');
  await expectRefusal(draft({ customerId: 'gone' }), 'NOT_FOUND');
  // The deal belongs to the customer Marina, while DRAFT bills Saffron.
  const dealId = sampleId('deal marina rooftop');
  await expectRefusal(draft({ dealId }), 'DEAL_CUSTOMER_MISMATCH');
  await expectRefusal(draft({ items: [line('-5')] }), 'VALIDATION_ERROR');
});

test('who is archived gets no new deals and invoices, but is billed for an earlier deal', async () => {
  const { member, draft } = await start();
  const call = member.calls<RecordCalls & CustomerCalls>();
  const customerId = sampleId('customer marina');
  // Archiving names the version last read, so the customer is fetched first.
  const { version } = (await call('GET company/crm/customers/:id')(customerId)).customer;
  await call('POST company/records/:collection/:id/archive')('customers', customerId, { version });

  const deal = { customerId, name: 'Pool', amount: '1', currency: 'USD' };
  await expectRefusal(call('POST company/crm/deals')(deal), 'CUSTOMER_ARCHIVED');
  await expectRefusal(draft({ customerId }), 'CUSTOMER_ARCHIVED');
  // This deal was there before the customer was archived, which is what lets the invoice through.
  const dealId = sampleId('deal marina rooftop');
  expect(await draft({ customerId, dealId })).toMatchObject({ status: 'draft' });
});

test('an invoice is sent, viewed and paid in parts, and only its newest link opens it', async () => {
  const { service, call, draft, pay, detail, visit } = await start();
  const { id } = await draft();
  const send = call('POST company/invoices/:id/send');
  const close = call('POST company/invoices/:id/void');
  // Sending, viewing and paying change the invoice, so its version is read afresh before each call
  // that must succeed.
  const seen = async () => ({ version: (await detail(id)).invoice.version });
  // Still a draft, so no payment is taken.
  await expectRefusal(pay(id, '1'), 'INVOICE_NOT_PAYABLE');

  const { billingEmail } = await detail(id);
  const first = await send(id, await seen());
  expect(billingEmail).toBe('hello@saffron.example');
  expect(first.link).toContain('?lang=en#');
  expect(outboxIn(service)[0]).toMatchObject({
    to: billingEmail,
    link: first.link,
    replyTo: 'owner@sample.example',
  });
  // Version 1 was the draft. The send above has moved it on.
  await expectRefusal(send(id, { version: 1 }), 'VERSION_CONFLICT');
  const issuedAt = (await call('GET company/finance/overview')()).today;
  expect((await visit(first.link)).invoice).toMatchObject({
    ...{ status: 'viewed', total: '1000', issuedAt },
  });

  await expectRefusal(pay(id, '1001'), 'OVERPAYMENT');
  await expectRefusal(pay(id, '1', 'AED'), 'CURRENCY_MISMATCH');
  await pay(id, '400');
  // Says that 1000 was outstanding when the form was filled in, though 600 is left by now. The 400
  // would still fit, so the overpayment rule would not stop it, and what was seen has to.
  const sameTransfer = { invoiceId: id, amount: '400', currency: 'USD', reference: 'TT-1' };
  const shown = { seen: { outstanding: '1000' } };
  await expectRefusal(call('POST company/payments')(sameTransfer, shown), 'VERSION_CONFLICT');
  await expectRefusal(close(id, { ...(await seen()), reason: 'Oops' }), 'INVOICE_HAS_PAYMENTS');
  // Sending again makes a new link and ends the old one, and the amount paid so far stays.
  const second = await send(id, { ...(await seen()), to: 'books@saffron.example' });
  await expectRefusal(visit(first.link), 'NOT_FOUND');
  expect((await visit(second.link)).invoice.status).toBe('partially_paid');

  // Together with the 400 before, this makes the full 1000.
  await pay(id, '600');
  expect(await detail(id)).toMatchObject({ invoice: { status: 'paid' }, payable: false });
  await expectRefusal(send(id, await seen()), 'INVOICE_NOT_SENDABLE');
});

// The first address lacks the city, which is added on a line of its own. The second already
// contains it and stays as typed.
test.each([
  ['4 Mill Lane', '4 Mill Lane\nDubai'],
  ['4 Mill Lane, Dubai', '4 Mill Lane, Dubai'],
])('an invoice to %s keeps both names, and has the city once', async (address, billedAt) => {
  const { service, call, draft, visit } = await start();
  const changeCustomer = (changes: object) =>
    service.store.transaction(() => {
      const customer = customers.find(service, DRAFT.customerId);
      if (customer) customers.change(service, customer, 'updated', changes);
    });
  const { id } = await draft();
  // Made while the invoice is a draft, so these details still reach it. The changes after sending
  // must not.
  await changeCustomer({ address, city: 'Dubai', legal_name: 'Saffron LLC' });
  const { link } = await call('POST company/invoices/:id/send')(id, { version: 1 });
  await changeCustomer({ city: 'Sharjah', legal_name: 'Saffron Holding' });
  // Read before the company is renamed below, as the invoice has to keep this name.
  const issuer = companiesIn(service).get(service.organizationId).name;
  await service.store.transaction(() =>
    companiesIn(service).update(service.organizationId, { name: 'Another name' }),
  );
  expect(await visit(link)).toMatchObject({
    company: { name: issuer },
    customer: { name: 'Saffron LLC', address: billedAt },
  });
});

test('where nobody could be written to, an invoice is not called sent', async () => {
  const { member, call, draft, detail, visit } = await start();
  const customer = { name: 'Walk-in', kind: 'individual' };
  // The customer is created without an email address, so sending has nobody to write to. It still
  // issues the invoice and returns a link that can be handed over.
  const { id: customerId } = await member.post<{ id: string }>(
    `${COMPANY}/company/customers`,
    customer,
  );
  const { id } = await draft({ customerId });
  const { emailed, link } = await call('POST company/invoices/:id/send')(id, { version: 1 });
  const { invoice } = await detail(id);
  expect([emailed, invoice.status, invoice.sent_at]).toEqual([false, 'issued', undefined]);
  expect((await visit(link)).invoice.status).toBe('viewed');
});

test('a void invoice asks its customer for nothing, and one over nothing is paid at once', async () => {
  const { call, draft, visit } = await start();
  const { id } = await draft();
  const { link } = await call('POST company/invoices/:id/send')(id, { version: 1 });
  // Sending a draft takes it from version 1 to 3, whereas issuing alone takes it to 2.
  await call('POST company/invoices/:id/void')(id, { version: 3, reason: 'Wrong customer' });
  expect((await visit(link)).invoice).toMatchObject({ status: 'void', outstanding: '0' });

  // The discount equals the lines, so the total is 0 and nothing is left to pay. A discount that
  // large is allowed, and one unit more is refused.
  const free = await draft({ discount: '1000' });
  expect((await call('POST company/invoices/:id/issue')(free.id, free)).status).toBe('paid');
});

// The empty change keeps the zone of issue. The other two move the company after issuing, so the
// end of the due day has to be worked out from the current zone.
test.each([
  { where: 'it was issued', moved: {} },
  { where: 'it has moved to since, far in the west', moved: { timezone: 'Pacific/Honolulu' } },
  { where: 'it has moved to since, in the east', moved: { timezone: 'Asia/Tokyo' } },
])(
  'it falls overdue when the company’s day ends where $where, and its author is told',
  async ({ moved }) => {
    const { service, member, call, draft, detail } = await start();
    const { today } = await call('GET company/finance/overview')();
    const { id, number } = await draft({ dueOn: today });
    await call('POST company/invoices/:id/issue')(id, { version: 1 });
    const admin = member.calls<AdminCalls>();
    const profile = { ...(await admin('GET admin/profile')()), ...moved };
    const { name, locale, country, timezone } = profile;
    await admin('PUT admin/profile')({ name, locale, country, timezone });
    // The first moment of the day after the due day, in the zone the company has now.
    const midnight = Date.parse(zonedLocalToIso(`${addDays(today, 1)}T00:00`, timezone) ?? '');

    // Stops a millisecond short of midnight and then takes that last step, which pins the change
    // to the exact moment.
    await service.clock.advance(midnight - service.clock.now() - 1);
    expect((await detail(id)).invoice.status).toBe('issued');
    await service.clock.advance(1);
    expect((await detail(id)).invoice.status).toBe('overdue');
    const { items } = await member.get<{ items: object[] }>(`${COMPANY}/company/notifications`);
    expect(items).toContainEqual(
      expect.objectContaining({ kind: 'invoice_overdue', title: number }),
    );
  },
);

test('invoices and payments keep their day, and so their tax year, when the company moves to another time zone', async () => {
  const { service, call, draft, pay, visit } = await start();
  const { today } = await call('GET company/finance/overview')();
  const move = (timezone: string) =>
    service.store.transaction(() =>
      companiesIn(service).update(service.organizationId, { timezone }),
    );
  const { id } = await draft();
  const { link } = await call('POST company/invoices/:id/send')(id, { version: 1 });
  await pay(id, '400');
  const period = { kind: 'month', from: today, to: today } as const;
  const metric = call('GET company/metrics/:key');
  const figures = () =>
    Promise.all([metric('sales.invoices', period), metric('finance.received', period)]);
  const before = await figures();
  // The two zones are 25 hours apart, so at any moment they are on different days. At least one of
  // them therefore disagrees with the day kept, and a day worked out anew would show.
  for (const timezone of ['Pacific/Kiritimati', 'Pacific/Pago_Pago']) {
    await move(timezone);
    expect((await visit(link)).invoice.issuedAt).toBe(today);
    expect(await figures()).toEqual(before);
  }
});

test('whoever may issue a draft learns that a colleague left one to them', async () => {
  const { service, draft } = await start('sales');
  const { id, number } = await draft();
  // Signs the reader in separately, because notifications belong to a person. Matching on the
  // invoice number leaves out other news.
  const newsOf = async (reader: SampleKey) => {
    const path = `${COMPANY}/company/notifications`;
    const { items } = await (await service.signIn(reader)).get<{ items: { title: string }[] }>(
      path,
    );
    return items.filter(({ title }) => title.includes(number));
  };
  expect(await newsOf('owner')).toMatchObject([
    { kind: 'approval_requested', link: `finance?tab=invoices&invoice=${id}` },
  ]);
  expect(await newsOf('finance')).toEqual([]);
});

test('figures and ageing agree with the invoices, currency by currency', async () => {
  const { call, draft, pay } = await start();
  await call('PUT company/finance/currencies')({ add: ['JPY'] });
  const { today } = await call('GET company/finance/overview')();
  const issued: Invoice[] = [];
  // Days past due, chosen at the edges of the buckets: 0 is current, 1 and 30 share a bucket, 31
  // opens the next, 90 closes the one after, and 91 and 200 lie beyond.
  for (const late of [0, 1, 30, 31, 90, 91, 200]) {
    const { id } = await draft({ currency: 'JPY', dueOn: addDays(today, -late) });
    issued.push(await call('POST company/invoices/:id/issue')(id, { version: 1 }));
  }
  // Stays a draft, and must appear neither in the ageing nor in the invoiced sum.
  await draft({ currency: 'JPY' });
  await pay(issued[0]?.id ?? '', '250', 'JPY');
  // Takes the invoice that is 200 days late out again, which leaves the one at 91 alone in the
  // last bucket.
  await call('POST company/invoices/:id/void')(issued[6]?.id ?? '', { version: 2, reason: 'Gone' });

  // Yen is added for this test, so filtering by it keeps the sample's own invoices out of the
  // sums.
  const yen = <Item extends { currency?: string }>(items: Item[]) =>
    items.filter(({ currency }) => currency === 'JPY');
  const { items } = await call('GET company/reports/receivables')({ asOf: today });
  // The current bucket shows 750 because 250 of its 1000 has been paid.
  expect(yen(items).map(({ bucket, amount }) => `${bucket} ${amount}`)).toEqual([
    'current 750',
    '1-30 2000',
    '31-60 1000',
    '61-90 1000',
    '90+ 1000',
  ]);
  const metric = async (key: MetricKey, day = today) => {
    const period = { kind: 'month', from: day, to: day } as const;
    return yen((await call('GET company/metrics/:key')(key, period)).series)[0]?.value;
  };
  // Six invoices of 1000 count. The void one and the draft do not, and the payment does not lower
  // what was invoiced.
  expect(await metric('sales.invoiced')).toBe('6000');
  expect(await metric('finance.received')).toBe('250');
  expect(await metric('sales.invoiced', addDays(today, -1))).toBeUndefined();
});

test('sales sees no payments, and at most 500 open invoices', async () => {
  const { service, call, detail } = await start('sales');
  expect(await detail(sampleId('invoice marina design'))).not.toHaveProperty('payments');
  const period = { kind: 'year', from: '2020-01-01', to: '2099-01-01' } as const;
  await expectRefusal(call('GET company/metrics/:key')('finance.received', period), 'FORBIDDEN');

  await service.store.transaction(() => {
    // Gives the copies a complete record to start from. They bypass the numbering and share its
    // number, so they need ids of their own.
    const model = draftInvoice(service, DRAFT);
    for (let count = 0; count < 500; count++) {
      issue(service, invoices.create(service, { ...model, id: `copy ${count}` }));
    }
  });
  const facts = await call('GET company/finance/overview')();
  // Exactly 500 would not count as truncated. The sample's own open invoices take the total past
  // the limit.
  expect(facts).toMatchObject({ truncated: true, receivedThisMonth: null, recentPayments: [] });
  expect(facts.openInvoices).toHaveLength(500);
});

test('whoever may only read invoices cancels none', async () => {
  const { service, call } = await start('employee');
  // A role that can read sales and do nothing more, given to the employee in place of their own.
  const role = { id: 'reader', key: 'reader', name: 'Reader', description: '', custom: true };
  customRolesOf(service).save({ ...role, permissions: ['sales.read'] });
  membersOf(service).update(samplePerson('employee').memberId, { role: role.id });
  // Reading has to succeed first, so that the refusal below is about voiding and not about seeing
  // the invoice.
  const { invoice } = await call('GET company/invoices/:id/detail')(
    sampleId('invoice marina design'),
  );
  const wish = { version: invoice.version, reason: 'Gone' };
  await expectRefusal(call('POST company/invoices/:id/void')(invoice.id, wish), 'FORBIDDEN');
});
