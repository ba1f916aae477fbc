/*
 * Checks how conversions are recorded, credited to a campaign and refunded. The first test calls
 * the functions directly, the second goes through the public interface with API keys, and the
 * third lets a sign-up and a store's sync report on their own. Each starts a service of its own,
 * and the first two place campaign mails with events a given number of days back, which the
 * attribution then searches.
 */
import { expect, test } from 'vitest';
import type { MailConversionCalls } from '#contracts/mail/campaigns/conversion-calls.ts';
import type { MailApiKeyScope } from '#contracts/mail/sending/transactional.ts';
import type { TransactionalCalls } from '#contracts/mail/sending/transactional-calls.ts';
import { contactsOf, type StoredContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import { signUp } from '#service/areas/mail/audience/forms/signing-up.ts';
import { getForm } from '#service/areas/mail/audience/forms/signup-forms.ts';
import { conversionFigures } from '#service/areas/mail/campaigns/figures/conversion-figures.ts';
import {
  type MailEventType,
  mailsOf,
  type StoredMail,
} from '#service/areas/mail/delivery/mails.ts';
import { beginSync, newStore, storesOf } from '#service/areas/mail/integrations/stores.ts';
import { DAY_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { SAMPLE_FORM_ID } from './audience/forms/sample-forms.ts';
import { conversionsOf, recordConversion } from './conversions.ts';

const LAYLA = { id: 'layla', address: 'layla@client.example' } as StoredContact;

/**
 * The campaign's name is also the mail's id, so a second event for the same campaign would replace
 * the first. Only the fields that attribution reads are filled in.
 */
function happened(company: CompanyContext, campaign: string, type: MailEventType, daysAgo: number) {
  mailsOf(company).save({
    id: campaign,
    source: `campaign ${campaign}`,
    contactId: LAYLA.id,
    events: [{ type, at: timestamp(company.clock, -daysAgo * DAY_MS) }],
  } as StoredMail);
}

test('the last campaign that was clicked in gets the credit, once', async () => {
  const company = await startTestService();
  const order = {
    id: 'order 1',
    eventType: 'purchase',
    verifiedSource: 'shopify',
    email: 'Layla@client.example',
    revenue: 100,
    refundedAmount: 0,
    currency: 'USD',
    occurredAt: timestamp(company.clock),
  } as const;

  await company.store.transaction(() => {
    contactsOf(company).save(LAYLA);
    // With a window of five days, the click six days ago is too old, the one four days ago assists
    // and the one two days ago gets the credit. The later mail was only opened, which does not
    // count.
    happened(company, 'long ago', 'clicked', 6);
    happened(company, 'earlier', 'clicked', 4);
    happened(company, 'latest', 'clicked', 2);
    happened(company, 'only opened', 'opened', 1);
    recordConversion(company, order);
    // The same id again: the first record stands, and the revenue stays 100.
    recordConversion(company, { ...order, revenue: 900 });
    recordConversion(company, { ...order, id: 'order 2', email: 'nobody@client.example' });
  });

  // The array must match in full, so this also proves that the campaign from long ago did not
  // assist.
  expect(conversionsOf(company).get('order 1')).toMatchObject({
    campaignId: 'latest',
    assistedBy: ['earlier'],
    revenue: 100,
  });
  // No contact has this address, so the field is left out altogether rather than set to null.
  expect(conversionsOf(company).get('order 2')).not.toHaveProperty('campaignId');
});

test('a company’s own site reports an order once, and what it gave back of it', async () => {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const call = owner.calls<TransactionalCalls & MailConversionCalls>();
  // Each key gets a single scope, so that the call with the wrong one can be told apart.
  const keyFor = async (scope: MailApiKeyScope) =>
    (await call('POST mail/api-keys')({ name: 'Site', scopes: [scope] })).secret;
  const key = await keyFor('mail.integrations.write');
  const report = async (method: string, path: string, body: object, secret = key) => {
    const init = { method, headers: { Authorization: `Bearer ${secret}` } };
    const sent = { ...init, body: JSON.stringify(body) };
    return (await service.visitor().send(`mail/v1/conversions${path}`, sent)).status;
  };
  const email = LAYLA.address;
  const order = { id: 'A/17', eventType: 'purchase', email, revenue: 100, currency: 'EUR' };
  await service.store.transaction(() => {
    contactsOf(service).save(LAYLA);
    happened(service, 'spring', 'clicked', 1);
  });

  expect(await report('POST', '', order, await keyFor('mail.events.read'))).toBe(403);
  // JSON leaves out undefined fields, so this order arrives without a currency.
  expect(await report('POST', '', { ...order, currency: undefined })).toBe(400);
  // The slash in the id is encoded to stay within one part of the path. The order was not accepted
  // yet, so there is nothing to refund.
  expect(await report('PUT', '/A%2F17/refund', { refundedAmount: 30 })).toBe(404);
  // A time in the far future is accepted, but the list below shows the present time of the
  // service's clock instead.
  expect(await report('POST', '', { ...order, occurredAt: '2999-01-01T00:00:00Z' })).toBe(200);
  expect(await report('POST', '', { ...order, revenue: 900 })).toBe(200);
  // Each report gives the total so far and the highest one counts: 10, then 30, and the late 10
  // changes nothing.
  for (const refundedAmount of [10, 30, 10])
    expect(await report('PUT', '/A%2F17/refund', { refundedAmount })).toBe(200);
  // One more than the revenue of 100, which is still the limit because the repeated order with 900
  // was ignored.
  expect(await report('PUT', '/A%2F17/refund', { refundedAmount: 101 })).toBe(400);

  const { items } = await call('GET mail/conversions')({});
  expect(items.filter(({ verifiedSource }) => verifiedSource === 'api_key')).toMatchObject([
    { email, revenue: 100, refundedAmount: 30, occurredAt: timestamp(service.clock) },
  ]);
  // The click a day ago earns the campaign the order: 100 less the 30 given back leaves 70.
  expect(conversionFigures(service, 'spring')).toMatchObject({
    counts: { conversions: 1 },
    revenue: { currency: 'EUR', attributed: 70, refunded: 30 },
  });
});

test('sign-ups and the orders of a store report themselves', async () => {
  const company = await startTestService();
  // The service may start with conversions of its own, so the new ones are taken from behind this
  // count.
  const before = conversionsOf(company).count();
  await company.store.transaction(() => {
    // Without double opt-in the sign-up is complete at once and needs no confirmation to be
    // reported.
    const form = { ...getForm(company, SAMPLE_FORM_ID), doubleOptIn: false };
    signUp(company, form, { email: 'amal@reader.test', attributes: {} });
    const store = newStore(company, 'shopify', 'cedar.myshopify.com');
    // Orders from before the connection have nothing to do with it.
    const known = { ...store, lastSyncAt: timestamp(company.clock) };
    beginSync(company, storesOf(company).save(known), 'incremental');
  });
  // The sync runs as a job, which gets its turn as the clock moves on.
  await company.clock.advance(MINUTE_MS);
  const reported = conversionsOf(company).all().slice(before);
  expect(reported.map(({ verifiedSource }) => verifiedSource)).toEqual([
    'forms',
    'shopify',
    'shopify',
    'shopify',
  ]);
});
