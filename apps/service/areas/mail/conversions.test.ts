import { expect, test } from 'vitest';
import { contactsOf, type StoredContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import { signUp } from '#service/areas/mail/audience/forms/signing-up.ts';
import { getForm } from '#service/areas/mail/audience/forms/signup-forms.ts';
import {
  type MailEventType,
  mailsOf,
  type StoredMail,
} from '#service/areas/mail/delivery/mails.ts';
import { beginSync, newStore, storesOf } from '#service/areas/mail/integrations/stores.ts';
import { DAY_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { SAMPLE_FORM_ID } from './audience/forms/sample-forms.ts';
import { conversionsOf, recordConversion } from './conversions.ts';

test('the last campaign that was clicked in gets the credit, once', async () => {
  const company = await startTestService();
  const happened = (campaign: string, type: MailEventType, daysAgo: number) =>
    mailsOf(company).save({
      id: campaign,
      source: `campaign ${campaign}`,
      contactId: 'layla',
      events: [{ type, at: timestamp(company.clock, -daysAgo * DAY_MS) }],
    } as StoredMail);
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
    contactsOf(company).save({ id: 'layla', address: 'layla@client.example' } as StoredContact);
    happened('long ago', 'clicked', 6);
    happened('earlier', 'clicked', 4);
    happened('latest', 'clicked', 2);
    happened('only opened', 'opened', 1);
    recordConversion(company, order);
    recordConversion(company, { ...order, revenue: 900 });
    recordConversion(company, { ...order, id: 'order 2', email: 'nobody@client.example' });
  });

  expect(conversionsOf(company).get('order 1')).toMatchObject({
    campaignId: 'latest',
    assistedBy: ['earlier'],
    revenue: 100,
  });
  expect(conversionsOf(company).get('order 2')).not.toHaveProperty('campaignId');
});

test('sign-ups and the orders of a store report themselves', async () => {
  const company = await startTestService();
  const before = conversionsOf(company).count();
  await company.store.transaction(() => {
    const form = { ...getForm(company, SAMPLE_FORM_ID), doubleOptIn: false };
    signUp(company, form, { email: 'amal@reader.test', attributes: {} });
    const store = newStore(company, 'shopify', 'cedar.myshopify.com');
    // Orders from before the connection have nothing to do with it.
    const known = { ...store, lastSyncAt: timestamp(company.clock) };
    beginSync(company, storesOf(company).save(known), 'incremental');
  });
  await company.clock.advance(MINUTE_MS);
  const reported = conversionsOf(company).all().slice(before);
  expect(reported.map(({ verifiedSource }) => verifiedSource)).toEqual([
    'forms',
    'shopify',
    'shopify',
    'shopify',
  ]);
});
