/*
 * Follows guest links from issuing to their end through the calls that a signed-in manager makes,
 * against a whole test service. Every test starts a service of its own, so they share no links and
 * no clock. Where a call would be a detour, a test reads or changes the stored links directly.
 */
import { expect, test } from 'vitest';
import { linkIn } from '#contracts/language.ts';
import type { GuestCalls, GuestLinkRequest } from '#contracts/visitors/guest-calls.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import { SAMPLE_OFFICE_ID, sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';
import { guestLinksOf } from './guest-links.ts';

async function start() {
  const service = await startTestService();
  const guests = (await service.signIn('manager')).calls<GuestCalls>(`live/${COMPANY}/`);
  return {
    service,
    guests,
    // Later keys win, so a test names only what differs from a two-hour link for a workspace
    // visitor.
    issue: (changes: Partial<GuestLinkRequest> = {}) =>
      guests('POST worlds/:worldId/guest-links')(SAMPLE_OFFICE_ID, {
        preset: 'workspace_visitor',
        expiresInHours: 2,
        ...changes,
      }),
    // Goes through the list call, so a test sees the link as a host does and not as it is stored.
    find: async (id: string) =>
      (await guests('GET worlds/:worldId/guest-links')(SAMPLE_OFFICE_ID)).find(
        (link) => link.id === id,
      ),
  };
}

test('a link is mailed, kept only as a digest, and listed with its host', async () => {
  const { service, issue, find } = await start();
  // The host is somebody other than the manager who issues the link. Replies to the mail go to the
  // manager, while the list shows the host's name.
  const hostMembershipId = samplePerson('employee').memberId;
  const { id, link } = await issue({
    guestEmail: 'guest@acme.example',
    hostMembershipId,
    maxUses: 3,
  });
  expect(await service.visitor().get('/local/outbox.json?to=guest@acme.example')).toMatchObject({
    items: [{ link: linkIn('en', link), replyTo: 'manager@sample.example' }],
  });
  // The token stands in the fragment, after `#`, which browsers do not send to the server.
  const token = link.match(/\/visit#guest=([\w-]{43})$/)?.[1] ?? '';
  // All stored links are turned into one text, so the token must not appear in any field.
  expect(JSON.stringify(guestLinksOf(service).all())).not.toContain(token);
  expect(await find(id)).toMatchObject({
    status: 'active',
    hostName: 'Yusuf Karim',
    maxUses: 3,
    policy: { validity: { approvalRequired: true } },
  });
});

test('a link ends by revoking, by its uses or by time; then it cannot be revoked', async () => {
  const { service, guests, issue, find } = await start();
  const [revoked, used, old] = [await issue(), await issue({ maxUses: 1 }), await issue()];
  // Revoking twice gives equal answers, so a caller may repeat the call when a reply got lost.
  expect(await guests('POST guest-links/:id/revoke')(revoked.id)).toEqual(
    await guests('POST guest-links/:id/revoke')(revoked.id),
  );
  // Sets the count by hand to save going through a visit; with `maxUses` 1, one use exhausts the
  // link.
  await service.store.transaction(() => guestLinksOf(service).update(used.id, { useCount: 1 }));
  await service.clock.advance(2 * HOUR_MS);
  // By now the time of all three is up, yet the first two keep their own status: revoked and
  // exhausted go before expired.
  const ended = await Promise.all([revoked, used, old].map(({ id }) => find(id)));
  expect(ended.map((link) => link?.status)).toEqual(['revoked', 'exhausted', 'expired']);
  await expect(guests('POST guest-links/:id/revoke')(old.id)).rejects.toMatchObject({
    code: 'INVALID_TRANSITION',
  });
});

// One case each for a right that the manager lacks, a limit of no uses, an unknown room and a host
// from outside the company.
test.each([
  { changes: { preset: 'collaborator' }, code: 'FORBIDDEN' },
  { changes: { maxUses: 0 }, code: 'VALIDATION_ERROR' },
  { changes: { roomId: 'vault' }, code: 'VALIDATION_ERROR' },
  { changes: { hostMembershipId: sampleId('stranger') }, code: 'VALIDATION_ERROR' },
] as const)('a manager asking for $changes gets $code', async ({ changes, code }) => {
  await expect((await start()).issue(changes)).rejects.toMatchObject({ code });
});

test('a changed policy is held to the same rights, and a closed company issues nothing', async () => {
  const { guests, issue } = await start();
  await issue();
  const [link] = await guests('GET worlds/:worldId/guest-links')(SAMPLE_OFFICE_ID);
  if (!link) throw new Error('No link was listed.');
  // The call replaces the policy as a whole, so the listed one is sent back with a single right
  // added, one that the manager cannot grant.
  const meetings = { ...link.policy.meetings, temporaryFiles: true };
  await expect(
    guests('PUT guest-links/:id/policy')(link.id, { ...link.policy, meetings }),
  ).rejects.toMatchObject({
    code: 'FORBIDDEN',
  });
  await guests('PUT guest-policy')({ enabled: false });
  await expect(issue()).rejects.toMatchObject({ code: 'GUESTS_DISABLED' });
});
