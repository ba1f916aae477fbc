/*
 * Plays meetings through a live office, with a clock that the tests move themselves. Each scene
 * comes from setUp: the host creates a meeting with one invited colleague, and further members or
 * guests are added as a test needs them. Members' refusals arrive as rejected promises, guests' as
 * plain error codes, so the two are checked differently. Where the media room matters, connect
 * turns a join answer into a peer, and its state is polled because news reaches it with a delay.
 */
import { expect, test } from 'vitest';
import type {
  JoinAnswer,
  MeetingAction,
  MeetingCalls,
} from '#contracts/communications/meeting-calls.ts';
import type { MeetingInput } from '#contracts/communications/meeting-forms.ts';
import type { MeetingPolicy } from '#contracts/communications/meeting-policy.ts';
import type { NotificationCalls } from '#contracts/notifications/notification-calls.ts';
import { MAX_MEETING_FILE_BYTES } from '#contracts/uploads.ts';
import { PeerClient } from '#service/areas/media/testing/peer-client.ts';
import { notificationsFor } from '#service/areas/notifications/notifications.ts';
import { DAY_MS, HOUR_MS, SECOND_MS, timestamp } from '#service/frame/clock.ts';
import { openLiveOffice } from '#service/live/testing/live-office.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { COMPANY, signInTo } from '#service/testing/test-service.ts';
import { LATE_BY_AT_MOST_MS, RELOADS_WITHIN_MS } from './leaving.ts';
import { meetingPolicyOf, saveMeetingPolicy } from './meeting-policy.ts';
import { RINGS_FOR_MS } from './ringing-calls.ts';

const idOf = (key: SampleKey) => samplePerson(key).accountId;
/**
 * Compares the code alone, so the wording of a refusal can change without breaking a test.
 */
const refused = (code: string) => expect.objectContaining({ code });
const fileOf = (bytes: number) => ({
  name: 'plan.pdf',
  mimeType: 'application/pdf',
  base64: Buffer.alloc(bytes).toString('base64'),
});

/**
 * The details are a function of the present time because the clock exists only once the office is
 * open. They are spread last, so they replace the defaults: a test that passes its own invitees
 * loses the invited 'employee'.
 */
async function setUp(details: (now: number) => Partial<MeetingInput> = () => ({})) {
  const { service, clock } = await openLiveOffice();
  const company = { ...service, organizationId: SAMPLE_COMPANY_ID };
  const hostClient = await signInTo(service, 'sales');
  const call = hostClient.calls<MeetingCalls>();
  const input = { title: 'Plan', agenda: 'Prices', invitees: [idOf('employee')] };
  const { id } = await call('POST communications/meetings')({ ...input, ...details(clock.now()) });

  async function member(key: SampleKey) {
    const client = await signInTo(service, key);
    const calls = client.calls<MeetingCalls>();
    return {
      client,
      read: () => calls('GET communications/meetings/:id')(id),
      join: () => calls('POST communications/meetings/:id/join')(id),
      act: (action: MeetingAction) => calls('POST communications/meetings/:id/action')(id, action),
      files: () => calls('GET communications/meetings/:id/files')(id),
      share: (bytes: number) => calls('POST communications/meetings/:id/files')(id, fileOf(bytes)),
    };
  }

  // Gives back the error code in place of the content when the service refuses. A test can
  // therefore compare a refusal with a plain string instead of catching it.
  const guestWith = (token: string) => async (path: string, body?: object) => {
    const answer = await fetch(`${service.origin}/api/v1/communications/guest/${path}`, {
      method: body ? 'POST' : 'GET',
      // On a busy machine an idle connection is closed just as it is used again.
      headers: {
        Authorization: `Bearer ${token}`,
        'Content-Type': 'application/json',
        Connection: 'close',
      },
      body: JSON.stringify(body),
    });
    const content = await answer.json();
    return content.error?.code ?? content;
  };

  return {
    id,
    clock,
    member,
    guestWith,
    host: await member('sales'),
    invited: await member('employee'),
    inviteGuest: async () =>
      guestWith((await call('POST communications/meetings/:id/guests')(id)).token),
    // Keeps the notifications whose link ends with this meeting's id and sorts their kinds, so the
    // order in which they were sent does not matter.
    toldOf: (key: SampleKey) =>
      notificationsFor(company, idOf(key))
        .filter(({ link }) => link?.endsWith(id))
        .map(({ kind }) => kind)
        .sort(),
    setPolicy: (changes: Partial<MeetingPolicy>) =>
      service.store.transaction(() =>
        saveMeetingPolicy(company, { ...meetingPolicyOf(company), ...changes }),
      ),
  };
}

type Scene = Awaited<ReturnType<typeof setUp>>;

/**
 * The answer to a join is either a place in the waiting room or a pass. Throwing on the first
 * stops a test at once if somebody was not let in.
 */
function connect(answer: JoinAnswer) {
  if ('waiting' in answer) throw new Error('Still in the waiting room.');
  return PeerClient.join(answer);
}

test.each<[string, (scene: Scene) => Promise<unknown>, string, boolean]>([
  ['declined', ({ invited }) => invited.act({ action: 'decline_call' }), 'declined', false],
  ['given up', ({ host }) => host.act({ action: 'leave' }), 'cancelled', true],
  ['left ringing', ({ clock }) => clock.advance(RINGS_FOR_MS), 'missed', true],
  [
    'answered, and declined too late on another device',
    async ({ invited, clock }) => {
      await invited.join();
      // The join has already set callStatus to 'active', so decline hands the meeting back
      // unchanged.
      await invited.act({ action: 'decline_call' });
      // Moving past the ringing time also shows that an answered call is not marked as missed
      // later.
      await clock.advance(RINGS_FOR_MS);
    },
    'active',
    false,
  ],
])('a call that is %s', async (_how, happen, callStatus, isMissed) => {
  const scene = await setUp(() => ({ type: 'direct_call' }));
  // The caller's own arrival does not answer the call: join sets callStatus to 'active' for the
  // recipient alone, so it still rings below.
  await scene.host.join();
  // The called person reads a person's name as the title, although the call was created as 'Plan'.
  expect(await scene.invited.read()).toMatchObject({ callStatus: 'ringing', title: 'نور الخطيب' });
  // Somebody without a seat in a direct call is refused outright, where another meeting would let
  // them knock.
  await expect((await scene.member('owner')).join()).rejects.toEqual(
    refused('MEETING_ACCESS_DENIED'),
  );
  const list = scene.invited.client.calls<MeetingCalls>()('GET communications/meetings');
  expect(await list({ callStatus: 'ringing' })).toMatchObject([{ id: scene.id }]);
  await happen(scene);
  expect(await list({ callStatus: 'ringing' })).toEqual([]);
  expect(await scene.host.read()).toMatchObject({ callStatus });
  // Giving up and ringing out both leave a missed call behind. Declining does not, since the
  // called person knew of it.
  expect(scene.toldOf('employee')).toEqual(isMissed ? ['call_missed'] : []);
});

test('an uninvited colleague waits, learns nothing meanwhile, and only a host decides', async () => {
  const { host, invited, member, toldOf } = await setUp();
  const stranger = await member('finance');
  const participantId = idOf('finance');
  expect(await stranger.join()).toEqual({ waiting: true });
  // The knock is told to the host once the stranger's seat is saved as waiting.
  expect(toldOf('sales')).toEqual(['visit_requested']);
  const shown = { title: 'Private meeting', agenda: '', participants: [] };
  expect(await stranger.read()).toMatchObject(shown);
  await expect(stranger.files()).rejects.toEqual(refused('NOT_ADMITTED'));
  // Being invited gives no right to open the door either, so both are refused alike.
  for (const who of [stranger, invited]) {
    await expect(who.act({ action: 'admit', participantId })).rejects.toEqual(
      refused('HOST_REQUIRED'),
    );
  }
  await host.act({ action: 'admit', participantId });
  // Once the request is decided, the notice about it is gone from the host's list.
  expect(toldOf('sales')).toEqual([]);
  // The second join finds the seat admitted and so returns a pass instead of another wait.
  const peer = await connect(await stranger.join());
  await host.act({ action: 'mute', participantId });
  await expect.poll(() => peer.room?.permissions.audio).toBe(false);
  await host.act({ action: 'promote', participantId });
  // As co-host the stranger passes the rights check and is stopped by the protection of the host's
  // seat. A plain participant would get HOST_REQUIRED.
  await expect(stranger.act({ action: 'remove', participantId: idOf('sales') })).rejects.toEqual(
    refused('HOST_PROTECTED'),
  );
  await host.act({ action: 'remove', participantId });
  await expect.poll(() => peer.closedFor).toBe('removed');
  await expect(stranger.join()).rejects.toEqual(refused('MEETING_ACCESS_DENIED'));
  // Removal took the co-host role away as well, so they cannot use it to let themselves back in.
  await expect(stranger.act({ action: 'admit', participantId })).rejects.toEqual(
    refused('HOST_REQUIRED'),
  );
});

// Each step brings about one reason for refusal before the invited colleague, who has not joined
// yet, tries to enter.
test.each<[string, (scene: Scene) => Promise<unknown>]>([
  ['MEETING_LOCKED', ({ host }) => host.act({ action: 'lock' })],
  ['ENCRYPTION_POLICY', ({ setPolicy }) => setPolicy({ encryption: 'e2ee_required' })],
  [
    'MEETING_FULL',
    async ({ setPolicy, member, host }) => {
      const other = await member('finance');
      // The host has not joined, but their place counts. With a limit of 2, the colleague who
      // enters below and the host's place make 2, so the invited person finds the meeting full.
      await setPolicy({ maxParticipants: 2 });
      // The first join is a knock, and after the host admits them the second one takes the place.
      await other.join();
      await host.act({ action: 'admit', participantId: idOf('finance') });
      await other.join();
    },
  ],
])('somebody invited is turned away with %s', async (code, happen) => {
  const scene = await setUp();
  await happen(scene);
  await expect(scene.invited.join()).rejects.toEqual(refused(code));
});

test('a guest gets what the host and the policy allow, until they are removed', async () => {
  const { id, clock, host, inviteGuest, guestWith, setPolicy } = await setUp();
  const guest = await inviteGuest();
  expect(await guestWith('guessed')('meeting')).toBe('INVALID_LINK');
  // Before being admitted, a guest learns the title but neither the agenda nor who takes part.
  expect(await guest('meeting')).toMatchObject({ title: 'Plan', agenda: '', participants: [] });
  await host.join();
  // Exactly the largest size is accepted, and one byte more is refused below.
  const earlier = await host.share(MAX_MEETING_FILE_BYTES);
  await expect(host.share(MAX_MEETING_FILE_BYTES + 1)).rejects.toEqual(
    refused('INVALID_FILE_SIZE'),
  );
  expect(await guest('meeting/join', { name: 'Ines' })).toEqual({ waiting: true });
  expect(await guest('meeting/files')).toBe('NOT_ADMITTED');

  // Puts the admission later than the file shared above, which the guest then cannot download.
  await clock.advance(SECOND_MS);
  // The guest's seat was added last, so it is the last participant the host reads.
  const participantId = (await host.read()).participants?.at(-1)?.id ?? '';
  await host.act({ action: 'admit', participantId });
  // The name given at the knock is the one the host admitted. A different name on the way in must
  // not replace it, as the room shows.
  const peer = await connect(await guest('meeting/join', { name: 'The chairman' }));
  expect(peer.room?.name).toBe('Ines');
  expect(await guest(`files/${earlier.id}/download`)).toBe('NOT_FOUND');
  expect(await guest('meeting/files', fileOf(3))).toBe('FORBIDDEN');
  // From here the policy lets guests upload, and the file from before their admission is listed
  // beside their own.
  await setPolicy({ guestUpload: true, guestRestrictedFiles: true });
  const { id: fileId } = await guest('meeting/files', fileOf(3));
  expect(await guest('meeting/files')).toHaveLength(2);
  const path = `${COMPANY}/communications/meetings/${id}/files/${fileId}/download`;
  expect((await (await host.client.answer(path)).arrayBuffer()).byteLength).toBe(3);

  await host.act({ action: 'remove', participantId });
  await expect.poll(() => peer.closedFor).toBe('removed');
  expect(await guest('meeting/join', {})).toBe('MEETING_ACCESS_DENIED');
  expect(await guest('meeting/files')).toBe('NOT_ADMITTED');
  // Switching guests off is answered before anything about this guest's own seat, even though they
  // were removed.
  await setPolicy({ externalGuests: false });
  expect(await guest('meeting')).toBe('GUESTS_DISABLED');
});

// The link has to hold until the meeting itself, here 31 days after it was issued.
test('a guest who was invited long before finds the door', async () => {
  const { clock, inviteGuest } = await setUp((now) => ({
    type: 'scheduled',
    startsAt: new Date(now + 31 * DAY_MS).toISOString(),
  }));
  const guest = await inviteGuest();
  await clock.advance(31 * DAY_MS);
  expect(await guest('meeting')).toMatchObject({ title: 'Plan' });
});

test('a guest at the door is not forgotten when the host looks at the list of meetings', async () => {
  const { id, host, inviteGuest } = await setUp();
  await (await inviteGuest())('meeting/join', { name: 'Ines' });
  const news = host.client.calls<NotificationCalls>();
  // Marks the section as read, as opening the list does. The knock has to stay unread, because
  // somebody is still waiting for an answer.
  await news('POST company/notifications/read')({ sections: ['meetings'] });
  const { items } = await news('GET company/notifications')({});
  const told = items.filter(({ link }) => link?.endsWith(id));
  expect(told).toMatchObject([{ kind: 'visit_requested', read_at: null }]);
});

test('a group’s huddle is open to the group alone', async () => {
  // Even with the waiting room switched off, a colleague from outside the group has to wait, and
  // the list does not show them the huddle.
  const { id, host, invited, member } = await setUp(() => ({ type: 'huddle', waitingRoom: false }));
  await host.join();
  expect(await invited.join()).toHaveProperty('token');
  const stranger = await member('finance');
  const listed = await stranger.client.calls<MeetingCalls>()('GET communications/meetings')();
  expect(listed.map((meeting) => meeting.id)).not.toContain(id);
  await expect(stranger.files()).rejects.toEqual(refused('NOT_ADMITTED'));
  expect(await stranger.join()).toEqual({ waiting: true });
});

test('a guest sees only who is there, and asks anew after leaving; an unused link is withdrawn', async () => {
  const { host, inviteGuest } = await setUp();
  const [guest, unused] = [await inviteGuest(), await inviteGuest()];
  await host.join();
  await guest('meeting/join', { name: 'Ines' });
  const participantId = (await host.read()).participants?.at(-1)?.id ?? '';
  await host.act({ action: 'admit', participantId });
  await guest('meeting/join', {});
  const participants = [{ id: idOf('sales') }, { id: participantId }];
  // The second link has not been used, so its seat does not appear among the participants, and the
  // guest is not told who was invited.
  expect(await guest('meeting')).toMatchObject({ invitees: [], participants });

  // Leaving sets the guest's seat back to 'invited' and drops the time of admission. The file
  // shared next is therefore closed to them.
  await guest('meeting/action', { action: 'leave' });
  await host.share(3);
  expect(await guest('meeting/files')).toBe('NOT_ADMITTED');
  // One of the two links counts as unused: the guest who came and went has used theirs, so
  // withdrawing links leaves it working.
  expect(await host.read()).toMatchObject({ unusedLinks: 1 });
  await host.act({ action: 'withdraw_links' });
  expect(await unused('meeting')).toBe('INVALID_LINK');
  expect(await guest('meeting/join', {})).toEqual({ waiting: true });
});

test('only a host brings back whom a host removed, and not by making them a co-host', async () => {
  const { host, member } = await setUp(() => ({ invitees: [idOf('employee'), idOf('support')] }));
  const participantId = idOf('employee');
  // The colleague has not joined, but being invited gave them a seat, and that is what gets
  // removed.
  await host.act({ action: 'remove', participantId });
  const doorkeeper = await member('support');
  // This colleague may open the door without being a host, which is the case where admitting must
  // not undo a removal.
  expect((await doorkeeper.read()).may).toMatchObject({ admit: true, moderate: false });
  await expect(doorkeeper.act({ action: 'admit', participantId })).rejects.toEqual(
    refused('HOST_REQUIRED'),
  );
  // The host has every right here, but a removed seat is not welcome, so promoting it is answered
  // as if nobody were there.
  await expect(host.act({ action: 'promote', participantId })).rejects.toEqual(
    refused('PARTICIPANT_NOT_FOUND'),
  );
});

test('a call outlasts a cut connection and a reload, and ends with a closed page', async () => {
  const { clock, host, invited } = await setUp(() => ({ type: 'direct_call' }));
  const [caller, called] = [await connect(await host.join()), await connect(await invited.join())];
  const callStatus = () => clock.advance(0).then(async () => (await host.read()).callStatus);
  called.cutConnection();
  // The caller sees the other side vanish, yet the call stays active because a cut connection does
  // not give up the seat.
  await expect.poll(() => caller.room?.others).toEqual([]);
  expect(await callStatus()).toBe('active');
  caller.closePage();
  // Joining again within the time for a reload means that the delayed clearing finds a peer with
  // the same identity and leaves the seat alone.
  const back = await connect(await host.join());
  await clock.advance(RELOADS_WITHIN_MS);
  expect(await callStatus()).toBe('active');
  back.closePage();
  // The closed page may be noticed only after the clock has moved, and the clearing is then
  // planned from that later moment. Polling moves the clock on again until it has run.
  await expect.poll(() => clock.advance(RELOADS_WITHIN_MS).then(callStatus)).toBe('ended');
});

test.each<[string, boolean, Partial<MeetingInput>]>([
  ['call each other', true, { type: 'direct_call' }],
  ['call the same group', true, { type: 'huddle', waitingRoom: false }],
  ['begin a meeting each', false, {}],
])('two people %s at once, and share it: %s', async (_how, isShared, details) => {
  const { id, invited } = await setUp(() => details);
  const create = invited.client.calls<MeetingCalls>()('POST communications/meetings');
  // The second person creates the same kind of meeting with the first one invited. Calls and
  // huddles lead both to one id, while ordinary meetings stay apart.
  const other = await create({ title: 'Plan', invitees: [idOf('sales')], ...details });
  expect(other.id === id).toBe(isShared);
});

test.each(['scheduled', 'customer'] as const)(
  'a planned %s meeting that its host ends after an early look is called off',
  async (type) => {
    const { host, toldOf } = await setUp((now) => ({
      type,
      startsAt: new Date(now + HOUR_MS).toISOString(),
    }));
    // Joining makes the meeting active ahead of its start. Ending it then must still count as
    // calling it off, so that those invited are told.
    await host.join();
    await host.act({ action: 'end' });
    expect(await host.read()).toMatchObject({ status: 'cancelled' });
    expect(toldOf('employee')).toContain('meeting_cancelled');
  },
);

test.each([
  { plannedMs: undefined, opensMs: LATE_BY_AT_MOST_MS },
  { plannedMs: HOUR_MS, opensMs: HOUR_MS },
])(
  'a planned meeting outlasts an early look, reminds, and waits for the late: %o',
  async ({ plannedMs, opensMs }) => {
    const { clock, host, toldOf } = await setUp((now) => ({
      type: 'scheduled',
      startsAt: new Date(now + HOUR_MS).toISOString(),
      endsAt: plannedMs ? new Date(now + HOUR_MS + plannedMs).toISOString() : undefined,
    }));
    await host.join();
    // The start is still ahead, so the emptied meeting goes back to 'scheduled' instead of waiting
    // for its end.
    await host.act({ action: 'leave' });
    await clock.advance(HOUR_MS);
    expect(await host.read()).toMatchObject({ status: 'scheduled', startsAt: timestamp(clock) });
    expect(toldOf('employee')).toEqual(['meeting_invited', 'meeting_reminder']);
    // No peer connects for this join, so the looks at the room find the host missing twice and
    // give up the seat. That empties the meeting without anybody leaving.
    await host.join();
    // Stops one millisecond short of closing, so the two checks pin down the exact moment.
    await clock.advance(opensMs - 1);
    expect(await host.read()).toMatchObject({ status: 'waiting' });
    await clock.advance(1);
    expect(await host.read()).toMatchObject({ status: 'ended' });
  },
);
