/*
 * Checks how a conversion finds the campaign that earned it, against a test service with one
 * contact and four campaign mails. The clicks and the conversions are saved in one transaction,
 * and the stored conversions are read back afterwards.
 */
import { expect, test } from 'vitest';
import { contactsOf, type StoredContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import {
  type MailEventType,
  mailsOf,
  type StoredMail,
} from '#service/areas/mail/delivery/mails.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { conversionsOf, recordConversion } from './conversions.ts';

test('the last campaign that was clicked in gets the credit, once', async () => {
  const company = await startTestService();
  // Saves a campaign mail to the contact `layla` with one event. The cast lets it leave out fields
  // that this test does not set.
  const happened = (campaign: string, type: MailEventType, daysAgo: number) =>
    mailsOf(company).save({
      id: campaign,
      source: `campaign ${campaign}`,
      contactId: 'layla',
      events: [{ type, at: timestamp(company.clock, -daysAgo * DAY_MS) }],
    } as StoredMail);
  // The capital L differs from the stored address on purpose: the order must still find its
  // contact.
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
    // The same id again with 900: the first report must stand, so revenue remains 100.
    recordConversion(company, { ...order, revenue: 900 });
    recordConversion(company, { ...order, id: 'order 2', email: 'nobody@client.example' });
  });

  // Arrays must match in full here, so `assistedBy` also proves that the click six days back and
  // the mere opening are left out.
  expect(conversionsOf(company).get('order 1')).toMatchObject({
    campaignId: 'latest',
    assistedBy: ['earlier'],
    revenue: 100,
  });
  expect(conversionsOf(company).get('order 2')).not.toHaveProperty('campaignId');
});
