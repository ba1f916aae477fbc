/*
 * Checks the overview, the recommendations and the onboarding note. The first two tests call the
 * functions directly for a company id of their own, and the second fills it with mails right
 * around the number from which rates are judged. The third goes through the routes as a signed-in
 * owner.
 */
import { expect, test } from 'vitest';
import type { MailOverviewCalls } from '#contracts/mail/campaigns/overview-calls.ts';
import type { MailSettingsCalls } from '#contracts/mail/settings/settings-calls.ts';
import {
  type MailEventType,
  mailsOf,
  type StoredMail,
} from '#service/areas/mail/delivery/mails.ts';
import { newDomain, sendingDomainsOf } from '#service/areas/mail/sending/domains.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { recommendationsFor } from './deliverability.ts';
import { mailOverviewOf } from './overview.ts';

test('a new company has counts of zero, no rates and nothing to mend', async () => {
  // The service itself serves as the context; the other organizationId leads to a company that has
  // no records yet.
  const company = { ...(await startTestService()), organizationId: 'new' };
  expect(mailOverviewOf(company)).toMatchObject({
    contacts: { total: 0 },
    recent: [],
    usage: { sendingSuspended: false },
    deliverability: { delivered: 0, bounceRate: null, complaintRate: null },
  });
  // Each recommendation needs a domain, a sender or enough mail before it can hold, and here there
  // is none of these.
  expect(recommendationsFor(company)).toEqual([]);
});

test('rates count the last 30 days without tests, and ask for attention when they are high', async () => {
  const service = await startTestService();
  const company = { ...service, organizationId: 'new' };
  // Saves a sent mail whose events all happen now. The last argument is spread last, so it can
  // replace any field, as queuedAt below.
  const mail = (id: string, types: MailEventType[], more: Partial<StoredMail> = {}) => {
    const at = timestamp(company.clock);
    const events = types.map((type) => ({ type, at }));
    const empty = {
      variant: null,
      contactId: null,
      email: '',
      name: '',
      subject: '',
      links: [],
      dueAt: '',
    };
    const tracking = { opens: true, clicks: true };
    const sent = { status: 'sent', errorCode: null, queuedAt: at, endedAt: at } as const;
    const source = 'campaign spring' as const;
    mailsOf(company).save({
      id,
      kind: 'marketing',
      source,
      ...empty,
      ...sent,
      tracking,
      events,
      ...more,
    });
  };
  await service.store.transaction(() => {
    // 89 delivered and 10 bounced make 99, one short of the hundred from which rates are judged.
    for (let number = 0; number < 89; number++) mail(`read ${number}`, ['delivered', 'opened']);
    for (let number = 0; number < 10; number++) mail(`lost ${number}`, ['sent', 'bounced']);
    // Neither this test mail nor the one queued 31 days ago may count: together they would lift
    // the sum to 101 and raise the bounce alarm too early.
    mail('test', ['sent', 'bounced'], { isTest: true });
    mail('old', ['sent', 'bounced'], { queuedAt: timestamp(company.clock, -31 * DAY_MS) });
    sendingDomainsOf(company).save(newDomain(company, 'acme.example'));
  });
  expect(recommendationsFor(company)).toEqual(['domain_unverified']);

  // This hundredth mail counts both as delivered and as a complaint. Bounces are then 10 of 100,
  // while the complaint is set against the 90 delivered.
  await service.store.transaction(() => mail('hated', ['sent', 'delivered', 'complaint']));
  expect(mailOverviewOf(company)).toMatchObject({
    domains: { verified: 0, pending: 1 },
    deliverability: { delivered: 90, bounced: 10, bounceRate: 0.1, complaintRate: 1 / 90 },
  });
  expect(recommendationsFor(company)).toEqual([
    'domain_unverified',
    'bounce_rate_high',
    'complaint_rate_high',
  ]);

  // Mail goes out from a domain that providers trust, so another one may wait.
  const own = newDomain(company, 'acme.test');
  // Without this the verified domain would bring up dmarc_missing in place of domain_unverified.
  const dmarc = { ...own.dmarc, present: true };
  await service.store.transaction(() =>
    sendingDomainsOf(company).save({ ...own, status: 'verified', dmarc }),
  );
  expect(recommendationsFor(company)).toEqual(['bounce_rate_high', 'complaint_rate_high']);
});

test('what was seen of the welcome is kept for everybody', async () => {
  const service = await startTestService();
  const owner = (await service.signIn('owner')).calls<MailOverviewCalls & MailSettingsCalls>();
  // Two calls with one step each: the second must not wipe out what the first noted.
  await owner('PUT mail/settings/onboarding')({ designSeen: true });
  await owner('PUT mail/settings/onboarding')({ dismissed: true });
  const { onboarding } = await owner('GET mail/settings')();
  expect(onboarding).toMatchObject({ designSeen: true, sendingSeen: false });
  // The call said only that the welcome was dismissed; the time was added by the service.
  expect(onboarding.dismissedAt).toBe(timestamp(service.clock));
});
