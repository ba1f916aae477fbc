/*
 * Runs the customer and deal calls against a test service filled with the sample data. Each test
 * signs in through start, which gives back a typed caller, and then checks either the refusal code
 * or what a later read returns. The expected ids, versions and sums come from the sample customers
 * and deals, so a change to those can break these tests.
 */
import { expect, test } from 'vitest';
import type { CustomerCalls } from '#contracts/customers/customer-calls.ts';
import { sampleId } from '#service/sample/ids.ts';
import type { SampleKey } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';

const MARINA = sampleId('customer marina');
const ROOFTOP = sampleId('deal marina rooftop');
/**
 * Without "as const" the channel would widen to string and no longer fit the typed call.
 */
const CONTACT = { name: 'Sam', title: '', email: '', phone: '', preferredChannel: 'any' } as const;
/**
 * The amount is 2^53 + 1, which a JavaScript number cannot hold, so a sum that went through
 * numbers would come out wrong.
 */
const DEAL = { customerId: MARINA, name: 'Pool', amount: '9007199254740993', currency: 'USD' };
/**
 * Has no stageId, so the PATCH route takes it as an edit of the fields and not as a move to
 * another stage.
 */
const EDIT = { version: 1, name: 'Roof', amount: '1', expectedCloseOn: null, probability: null };

async function start(as: SampleKey = 'owner') {
  return (await (await startTestService()).signIn(as)).calls<CustomerCalls>();
}
type Call = Awaited<ReturnType<typeof start>>;

const change = (call: Call) => call('PATCH company/crm/deals/:id');

// The two middle rows send the stage that the rooftop deal already has. With version 0 the stale
// version is told, and with version 1 that nothing would change. The closed deal is refused before
// its version is looked at. The last row differs from a sample contact's address only by a capital
// letter, so case must not count.
test.each<[string, (call: Call) => Promise<unknown>]>([
  ['DEAL_CLOSED', (call) => change(call)(sampleId('deal marina'), { version: 2, stageId: 'lead' })],
  ['VERSION_CONFLICT', (call) => change(call)(ROOFTOP, { version: 0, stageId: 'proposal' })],
  ['NOTHING_TO_CHANGE', (call) => change(call)(ROOFTOP, { version: 1, stageId: 'proposal' })],
  ['VALIDATION_ERROR', (call) => change(call)(ROOFTOP, { version: 1, stageId: 'won' })],
  ['INVALID_OWNER', (call) => change(call)(ROOFTOP, { ...EDIT, ownerUserId: 'stranger' })],
  [
    'REASON_REQUIRED',
    (call) =>
      call('POST company/crm/deals/:id/close')(ROOFTOP, {
        version: 1,
        outcome: 'lost',
        reason: ' ',
      }),
  ],
  ['INVALID_CONTACT', (call) => call('POST company/crm/deals')({ ...DEAL, contactPersonId: 'x' })],
  [
    'CURRENCY_NOT_CONFIGURED',
    (call) => call('POST company/crm/deals')({ ...DEAL, currency: 'JPY' }),
  ],
  [
    'CONTACT_EXISTS',
    (call) =>
      call('POST company/crm/customers/:id/contacts')(MARINA, {
        ...CONTACT,
        email: 'James@marina.example',
      }),
  ],
])('%s is refused', async (code, attempt) => {
  await expect(attempt(await start())).rejects.toMatchObject({ code });
});

test('a customer has one primary contact', async () => {
  const call = await start();
  const { id } = await call('POST company/crm/customers/:id/contacts')(MARINA, CONTACT);
  await call('PATCH company/crm/contacts/:id')(id, { version: 1, isPrimary: true });
  const { contacts } = await call('GET company/crm/customers/:id')(MARINA);
  // For arrays toMatchObject compares the length too, so a former primary contact that kept its
  // mark would fail here.
  expect(contacts.filter(({ is_primary }) => is_primary)).toMatchObject([{ id }]);
});

test('the overview gathers all areas, with exact sums for each currency', async () => {
  const call = await start();
  await call('POST company/crm/deals')(DEAL);
  await call('POST company/crm/deals')({ ...DEAL, amount: '5', currency: 'KWD' });
  const { summary, timeline } = await call('GET company/crm/customers/:id/360')(MARINA);
  // The new USD deal adds to the sample's open rooftop deal: 9007199254740993 + 12500000 =
  // 9007199267240993. The lost spa deal counts in neither sum.
  expect(summary).toMatchObject({
    openPipeline: [
      { currency: 'KWD', amount: '5' },
      { currency: 'USD', amount: '9007199267240993' },
    ],
    wonTotal: [{ currency: 'USD', amount: '9600000' }],
    activeProjects: 1,
  });
  expect(timeline.map(({ event_type }) => event_type)).toEqual(
    expect.arrayContaining([
      'contact.created',
      'deal.won',
      'invoice.payment_recorded',
      'project.created',
      'sign_envelope.completed',
      'support_conversation.created',
    ]),
  );
  // Needs its own check, since arrayContaining lets further event types pass.
  expect(timeline.filter(({ event_type }) => event_type === 'ticket.created')).toEqual([]);
});

test('hidden contacts show neither in the profile nor in the timeline', async () => {
  // This role may open the customer but not see its contacts, so the profile says they are hidden
  // and does not look as if there were none.
  const call = await start('employee');
  expect(await call('GET company/crm/customers/:id')(MARINA)).toMatchObject({
    contacts: [],
    contactsHidden: true,
  });
  const { timeline } = await call('GET company/crm/customers/:id/360')(MARINA);
  expect(timeline.filter(({ event_type }) => event_type.startsWith('contact'))).toEqual([]);
});
