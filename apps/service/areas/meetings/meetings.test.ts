/*
 * These tests check who may join a meeting and who may stay in its media room, against a live
 * office whose clock the tests move by hand. setUp signs in a host and one invited person and has
 * the host create the meeting; join then only fetches a grant, and PeerClient.join uses that grant
 * to open the connection itself. How a connection ended is read from closedFor. Where presence
 * matters, a second peer called witness stays in the room and reports whom it still sees.
 */
import { expect, test } from 'vitest';
import type { MeetingGrant } from '#contracts/communications/media.ts';
import { RETURN_WITHIN_MS } from '#service/areas/media/media-rooms.ts';
import { GRANT_LIFETIME_MS } from '#service/areas/media/passes.ts';
import { MAX_SILENCE_MS } from '#service/areas/media/peer-socket.ts';
import { PeerClient } from '#service/areas/media/testing/peer-client.ts';
import { requireMember, saveMember } from '#service/directory/members.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { openLiveOffice } from '#service/live/testing/live-office.ts';
import { samplePerson } from '#service/sample/people.ts';
import type { TestClient } from '#service/testing/test-client.ts';
import { COMPANY, signInTo } from '#service/testing/test-service.ts';

const MEETINGS = `${COMPANY}/communications/meetings`;
const invitedId = samplePerson('employee').accountId;

async function setUp() {
  const { service, clock } = await openLiveOffice();
  const host = await signInTo(service, 'sales');
  const invited = await signInTo(service, 'employee');
  const details = { title: 'Plan', invitees: [invitedId] };
  const { id } = await host.post<{ id: string }>(MEETINGS, details);
  const join = (who: TestClient) => who.post<MeetingGrant<object>>(`${MEETINGS}/${id}/join`);
  const act = (who: TestClient, action: string) => who.post(`${MEETINGS}/${id}/action`, { action });
  return { service, clock, host, invited, join, act };
}

type Scene = Awaited<ReturnType<typeof setUp>>;

test('a meeting is for those invited, and only its host ends it', async () => {
  const { service, host, invited, join, act } = await setUp();
  const stranger = await signInTo(service, 'finance');
  expect(await stranger.get(MEETINGS)).not.toContainEqual(
    expect.objectContaining({ title: 'Plan' }),
  );
  // An uninvited colleague is not refused but told to wait, and the answer holds nothing else, so
  // there is no grant to connect with.
  expect(await join(stranger)).toEqual({ waiting: true });
  expect(await join(invited)).toMatchObject({
    meeting: {
      title: 'Plan',
      status: 'active',
      self: { role: 'participant', admission: 'admitted' },
    },
    grants: { audio: true, video: true, subscribe: true },
  });
  await expect(act(invited, 'end')).rejects.toMatchObject({ code: 'HOST_REQUIRED' });
  await act(host, 'end');
  await expect(join(invited)).rejects.toMatchObject({ code: 'MEETING_ENDED' });
});

// Four different ways to lose one's place, which must all close the connection with the same
// reason.
test.each<[string, (scene: Scene) => Promise<unknown>]>([
  ['leaves', ({ act, invited }) => act(invited, 'leave')],
  ['sees it ended', ({ act, host }) => act(host, 'end')],
  ['signs out', ({ invited }) => invited.post('product/auth/logout')],
  [
    'is no longer a member',
    ({ service }) =>
      service.store.transaction(() =>
        saveMember(service, { ...requireMember(service, invitedId), status: 'removed' }),
      ),
  ],
])('whoever %s is shown out, and no token lets them back in', async (_what, happen) => {
  const scene = await setUp();
  const grant = await scene.join(scene.invited);
  const peer = await PeerClient.join(grant);
  await happen(scene);
  await expect.poll(() => peer.closedFor).toBe('removed');
  // Both ways back are tried: the token of the grant itself and the return token handed out on
  // joining. Shutting out only one of them would leave the other open.
  for (const token of [grant.token, peer.received('joined')[0]?.returnToken ?? '']) {
    expect((await PeerClient.join({ ...grant, token })).closedFor).toBe('refused');
  }
});

test('after its grant has run out, a cut connection can return for a minute', async () => {
  const { clock, host, invited, join } = await setUp();
  const witness = await PeerClient.join(await join(host));
  const grant = await join(invited);
  const first = await PeerClient.join(grant);
  const back = { ...grant, token: first.received('joined')[0]?.returnToken ?? '' };
  // The witness must first see exactly one other person. Without that, the empty list at the end
  // would also pass if the witness had never noticed the peer.
  const cut = async (peer: PeerClient) => {
    await witness.caughtUp();
    expect(witness.room?.others).toHaveLength(1);
    peer.cutConnection();
    await expect.poll(() => witness.room?.others).toEqual([]);
  };
  // Time moves a minute at a time, with both peers catching up in between, because a connection
  // that is silent for MAX_SILENCE_MS is dropped. The loop ends once at least the whole lifetime
  // has passed; a lifetime of 2.5 minutes would take three rounds.
  for (let passedMs = 0; passedMs < GRANT_LIFETIME_MS; passedMs += MINUTE_MS) {
    await clock.advance(MINUTE_MS);
    await Promise.all([witness.caughtUp(), first.caughtUp()]);
  }
  // The grant alone no longer works, so the returns below can only be owed to the return token.
  expect((await PeerClient.join(grant)).closedFor).toBe('refused');

  await cut(first);
  const second = await PeerClient.join(back);
  // The second connection outlives the return period before it is cut, and the same token still
  // works afterwards: the period counts from the cut, not from when the token was issued. Only
  // when it passes with nobody connected is the token refused.
  await clock.advance(RETURN_WITHIN_MS);
  await cut(second);
  await cut(await PeerClient.join(back));
  await clock.advance(RETURN_WITHIN_MS);
  expect((await PeerClient.join(back)).closedFor).toBe('refused');
});

test('somebody whose network went without a word is not shown as present for ever', async () => {
  const { clock, host, invited, join } = await setUp();
  const witness = await PeerClient.join(await join(host));
  await PeerClient.join(await join(invited));
  // The limit is exact: one millisecond short of it the silent person is still listed, and at the
  // limit they are gone.
  await clock.advance(MAX_SILENCE_MS - 1);
  await witness.caughtUp();
  expect(witness.room?.others).toHaveLength(1);
  await clock.advance(1);
  await expect.poll(() => witness.room?.others).toEqual([]);
});

test('a second device takes the place of the first, which cannot push back in', async () => {
  const { invited, join } = await setUp();
  const grant = await join(invited);
  const laptop = await PeerClient.join(grant);
  await PeerClient.join(await join(invited));
  await expect.poll(() => laptop.closedFor).toBe('replaced');
  // The replaced device holds a return token too. If it were accepted, two devices of one person
  // could keep pushing each other out.
  const token = laptop.received('joined')[0]?.returnToken ?? '';
  expect((await PeerClient.join({ ...grant, token })).closedFor).toBe('refused');
});
