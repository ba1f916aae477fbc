/*
 * Tests domain setup, sender verification and the DNS provider's consent through a running test
 * service. start gives each test a fresh service, an owner's typed calls and look, which moves a
 * domain's setup on. Within a test the steps depend on the state the earlier ones left, so their
 * order matters.
 */
import { expect, test } from 'vitest';
import type { SendingCalls } from '#contracts/mail/sending/sending-calls.ts';
import { allSenders, usableSender } from '#service/areas/mail/senders.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { startTestService } from '#service/testing/test-service.ts';

async function start() {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const call = owner.calls<SendingCalls>();
  // One look is a check followed by a verify, and the verify's answer is returned. A domain may
  // need several looks to become ready.
  const look = async (id: string) => {
    await call('POST mail/domains/:id/check')(id);
    return call('POST mail/domains/:id/verify')(id);
  };
  return { service, owner, call, look };
}

// The domain's name decides its course: acme.example is ready at the second look,
// slow.acme.example at the third, while the other two keep their conflict or failure however often
// they are looked at.
test.each([
  { domain: 'acme.example', phases: ['records_propagating', 'ready', 'ready'] },
  {
    domain: 'slow.acme.example',
    phases: ['records_propagating', 'provider_verifying', 'ready'],
  },
  { domain: 'taken.acme.example', phases: ['conflict', 'conflict', 'conflict'] },
  { domain: 'acme.invalid', phases: ['failed', 'failed', 'failed'] },
])('$domain passes through $phases', async ({ domain, phases }) => {
  const { call, look } = await start();
  const { id, setupPhase } = await call('POST mail/domains')({ domain });
  expect(setupPhase).toBe('records_pending');
  for (const phase of phases) {
    const { setupPhase, status } = await look(id);
    // Comparing the pair proves that the status is verified in the ready phase and in no other
    // phase listed.
    expect([setupPhase, status === 'verified']).toEqual([phase, phase === 'ready']);
  }
});

test('a sender is verified by its domain or by its own address, and stops with the domain', async () => {
  const { service, call, look } = await start();
  const domain = await call('POST mail/domains')({ domain: 'acme.example' });
  const onDomain = await call('POST mail/senders')({ name: 'Acme', email: 'Hi@Acme.example' });
  expect(onDomain).toMatchObject({ email: 'hi@acme.example', reason: 'domain_pending' });
  // While its domain is pending, a sender cannot become the default.
  await expect(call('POST mail/senders/:id/default')(onDomain.id)).rejects.toMatchObject({
    code: 'MAIL_SENDER_NOT_VERIFIED',
  });
  // Two looks bring acme.example to ready, which verifies the sender without a mail to its
  // address.
  await look(domain.id);
  await look(domain.id);
  expect(await call('POST mail/senders/:id/default')(onDomain.id)).toMatchObject({
    status: 'verified',
    isDefault: true,
  });
  expect(usableSender(service)?.id).toBe(onDomain.id);

  await call('DELETE mail/domains/:id')(domain.id);
  // With the domain gone the sender fails. Asking for any usable sender falls back to the
  // sample's, but asking for this one by id gives nothing.
  expect(allSenders(service).find(({ id }) => id === onDomain.id)?.status).toBe('failed');
  expect(usableSender(service)?.email).toBe('studio@sample.example');
  expect(usableSender(service, onDomain.id)).toBeUndefined();

  // No domain vouches for the address now, so verify mails the address itself and the link is read
  // from the outbox.
  await call('POST mail/senders/:id/verify')(onDomain.id);
  const link = outboxIn(service)[0]?.link ?? '';
  const page = await (await service.visitor().send(link)).text();
  expect(page).toContain('hi@acme.example');
  // Opening the link has changed nothing yet; only the request with confirmed=1 verifies the
  // sender.
  expect(usableSender(service, onDomain.id)).toBeUndefined();
  await service.visitor().send(`${link}&confirmed=1`);
  expect(usableSender(service, onDomain.id)).toMatchObject({ status: 'verified' });

  const { items } = await call('GET mail/domains')();
  const planned = items.find((one) => one.domain === 'sample.example');
  // Removal is refused while other records rely on the domain.
  const removal = call('DELETE mail/domains/:id')(planned?.id ?? '');
  await expect(removal).rejects.toMatchObject({ code: 'RECORD_IN_USE' });
});

test('the DNS provider publishes the records after consent, and answers lead back', async () => {
  const { service, call, look } = await start();
  const { id } = await call('POST mail/domains')({ domain: 'acme.example' });
  const authorize = () =>
    call('POST mail/domains/:id/dns/authorize')(id, {
      provider: 'cloudflare',
      method: 'domain_connect',
    });
  // Each answer starts its own authorization, takes the attempt from the returned URL and sends it
  // back as a visitor. The result is the address the visitor is redirected to.
  const answer = async (account: string) => {
    const { searchParams } = new URL((await authorize()).url, service.origin);
    const attempt = searchParams.get('attempt');
    const query = new URLSearchParams({ attempt: attempt ?? '', account });
    const path = `/local/mail/dns-answer/${service.organizationId}/${id}?${query}`;
    return (await service.visitor().send(path)).headers.get('Location');
  };
  const page = `/app/${service.organizationId}/mail/senders/domains/${id}`;
  // An empty account counts as declining, a named one as consent.
  expect(await answer('')).toBe(`${page}?dc=declined`);
  expect(await answer('acme.example')).toBe(`${page}?dc=done`);
  // After consent a single look is enough, where the same domain took two in the table above.
  expect(await look(id)).toMatchObject({ setupPhase: 'ready' });

  const { url } = await call('POST mail/domains/:id/share')(id);
  expect(await (await service.visitor().send(url)).text()).toContain('vk1._domainkey.acme.example');
});
