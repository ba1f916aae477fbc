/*
 * These tests follow recordings and transcripts from start to deletion, and check who may reach
 * them. startRecorded sets the policy, has the owner join a sample meeting and start recording,
 * and moves the clock one step so that the recording is under way. Later changes are made by jobs,
 * so a test has to advance the clock before it can see a file appear or vanish.
 */
import { expect, test } from 'vitest';
import type { CommunicationsCalls } from '#contracts/communications/communications-calls.ts';
import type { MeetingCalls } from '#contracts/communications/meeting-calls.ts';
import {
  DEFAULT_MEETING_POLICY,
  type MeetingPolicy,
} from '#contracts/communications/meeting-policy.ts';
import { askAilune } from '#service/areas/assistant/testing/ask.ts';
import { messagesOf } from '#service/areas/assistant/threads.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { refused } from '#service/testing/refused.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';
import { STEP_MS } from './recordings.ts';

const MEETING = 'communications/meetings/:id';
const RECORDING = `${MEETING}/recordings/:recordingId`;
const id = sampleId('meeting marina');

async function startRecorded() {
  const service = await startTestService();
  const { signIn, clock, visitor } = service;
  const as = async (who: SampleKey) =>
    (await signIn(who)).calls<CommunicationsCalls & MeetingCalls>();
  const host = await as('owner');
  // Each call starts from the default policy, not from the one set before. Whatever a test doesn't
  // name falls back to its default, which is why later calls repeat options they want to keep.
  const allow = (changes: Partial<MeetingPolicy>) =>
    host('POST communications/policy')({ ...DEFAULT_MEETING_POLICY, ...changes });
  await allow({ recording: 'host_only', transcription: true, retentionDays: 1 });
  await host(`POST ${MEETING}/join`)(id);
  const recording = await host(`POST ${MEETING}/recordings`)(id);
  // One step takes the recording from starting to recording.
  await clock.advance(STEP_MS);
  const captures = () => host(`GET ${MEETING}/captures`)(id);
  return { service, signIn, visitor, clock, as, host, allow, recordingId: recording.id, captures };
}

type Scene = Awaited<ReturnType<typeof startRecorded>>;

test.each<[string, (scene: Scene) => Promise<unknown>]>([
  ['the host stops it', ({ host, recordingId }) => host(`POST ${RECORDING}/stop`)(id, recordingId)],
  ['the meeting ends', ({ host }) => host(`POST ${MEETING}/action`)(id, { action: 'end' })],
  ['the policy forbids it', ({ allow }) => allow({ recording: 'disabled' })],
])('a recording becomes a file when %s', async (_, end) => {
  const scene = await startRecorded();
  const { host, clock, captures } = scene;
  // Asking again while one is running returns the running recording. The list checked below must
  // have exactly one entry, so a second recording would fail the test.
  await host(`POST ${MEETING}/recordings`)(id);
  expect((await host(`GET ${MEETING}`)(id)).recordingState).toBe('recording');
  await end(scene);
  // When the policy forbids recording, the first step may be what notices this and moves it to
  // processing; the second then makes the file. A stop by the host needs only one, and the extra
  // step does no harm, since the file is kept for a day.
  await clock.advance(2 * STEP_MS);
  expect((await captures()).recordings).toMatchObject([
    { state: 'ready', fileId: expect.any(String) },
  ]);
  expect((await host(`GET ${MEETING}`)(id)).recordingState).toBeNull();
});

test.each<[string, (scene: Scene, transcriptId: string) => Promise<unknown>]>([
  ['their days are over', ({ clock }) => clock.advance(DAY_MS)],
  [
    'the company keeps them for three days instead, and those are over',
    async ({ allow, clock, captures }) => {
      await allow({ recording: 'host_only', transcription: true, retentionDays: 3 });
      // The days count from the end of the recording. Two steps of two seconds have passed since
      // then, so after two days the file is still kept, and after the third it is four seconds
      // overdue.
      await clock.advance(2 * DAY_MS);
      expect((await captures()).recordings).toMatchObject([{ state: 'ready' }]);
      await clock.advance(DAY_MS);
    },
  ],
  [
    'the host deletes them',
    async ({ host, clock, recordingId }, transcriptId) => {
      await host(`POST ${RECORDING}/delete`)(id, recordingId);
      await host(`POST ${MEETING}/transcripts/:transcriptId/delete`)(id, transcriptId);
      // Deleting a recording only marks it and plans a step; its file is removed when that step
      // runs.
      await clock.advance(STEP_MS);
    },
  ],
])('file and transcript are gone when %s', async (_, remove) => {
  const scene = await startRecorded();
  const { service, host, clock, recordingId, captures, signIn } = scene;
  // The order matters: stopping and one step make the file, transcribing is refused until the
  // recording is ready, and one more step fills the transcript.
  await host(`POST ${RECORDING}/stop`)(id, recordingId);
  await clock.advance(STEP_MS);
  const transcript = await host(`POST ${RECORDING}/transcribe`)(id, recordingId);
  await clock.advance(STEP_MS);
  const fileId = (await captures()).recordings[0]?.fileId;
  const readBoth = async () => {
    const owner = await signIn('owner');
    const paths = [
      `company/records/files/${fileId}`,
      `communications/meetings/${id}/transcripts/${transcript.id}`,
    ];
    // A refusal becomes a status here instead of an exception, so both answers can be compared in
    // one list before and after the removal.
    const answers = await Promise.allSettled(paths.map((path) => owner.get(`${COMPANY}/${path}`)));
    return answers.map(({ status }) => status);
  };
  const page = { entityType: 'meeting', entityId: id };
  await askAilune(await signIn('owner'), { text: 'Summarize this meeting', page });
  // The words come from the transcript's only segment. The assistant's answer quotes them, and
  // such quotes must vanish from its messages along with the transcript.
  const isQuoted = () =>
    messagesOf(service)
      .all()
      .some(({ body }) => body.includes('hears no sound'));
  // Everything is readable first; otherwise a wrong path would pass for a successful deletion
  // below.
  expect([...(await readBoth()), isQuoted()]).toEqual(['fulfilled', 'fulfilled', true]);
  await remove(scene, transcript.id);
  expect([...(await readBoth()), isQuoted()]).toEqual(['rejected', 'rejected', false]);
});

test('a recording’s file is closed to colleagues who were not in the meeting', async () => {
  const { host, clock, recordingId, captures, signIn } = await startRecorded();
  await host(`POST ${RECORDING}/stop`)(id, recordingId);
  await clock.advance(STEP_MS);
  const path = `${COMPANY}/company/files/${(await captures()).recordings[0]?.fileId}/download`;
  const download = async (who: SampleKey) => (await signIn(who)).answer(path);
  expect((await download('manager')).ok).toBe(true);
  await refused(download('hr'), 'NOT_FOUND');
  const participantId = samplePerson('manager').accountId;
  // Access follows the meeting as it is now: somebody removed afterwards loses the file as well,
  // although they could download it a moment ago.
  await host(`POST ${MEETING}/action`)(id, { action: 'remove', participantId });
  await refused(download('manager'), 'NOT_FOUND');
});

test('captures are for the meeting’s people, and only its hosts act on them', async () => {
  const { as, host, allow, recordingId } = await startRecorded();
  const [manager, outsider] = [await as('manager'), await as('hr')];
  await refused(outsider(`GET ${MEETING}/captures`)(id), 'MEETING_ACCESS_DENIED');
  await refused(manager(`POST ${RECORDING}/stop`)(id, recordingId), 'HOST_REQUIRED');
  // The recording exists, but under another meeting. The meeting in the path must be its own.
  await refused(
    manager(`POST ${RECORDING}/stop`)(sampleId('meeting weekly'), recordingId),
    'NOT_FOUND',
  );
  await allow({ recording: 'disabled' });
  await refused(host(`POST ${MEETING}/recordings`)(id), 'FORBIDDEN');
});

test('nobody from outside is recorded: it stops as they come in, and cannot be started', async () => {
  const { host, allow, visitor } = await startRecorded();
  // Without a waiting room the guest is present as soon as they join, which is what stops the
  // recording.
  await allow({ recording: 'host_only', waitingRoom: false, externalGuests: true });
  const { token } = await host(`POST ${MEETING}/guests`)(id);
  const guest = visitor();
  guest.headers.set('Authorization', `Bearer ${token}`);
  await guest.post('communications/guest/meeting/join', { name: 'Vera' });
  // The clock hasn't moved since the guest joined, so the stop must happen with the joining itself
  // and not at the next step.
  expect((await host(`GET ${MEETING}`)(id)).recordingState).toBeNull();
  const refusal = { code: 'RECORDING_CONSENT_REQUIRED' };
  await expect(host(`POST ${MEETING}/recordings`)(id)).rejects.toMatchObject(refusal);
  await guest.post('communications/guest/meeting/action', { action: 'leave' });
  // Only guests who are present stand in the way, so recording is possible again once this one has
  // left.
  await host(`POST ${MEETING}/recordings`)(id);
});
