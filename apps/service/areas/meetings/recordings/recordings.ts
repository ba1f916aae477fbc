/*
 * Takes a recording from starting through recording and processing to ready, and finally to
 * deleted. One job, recordingStep, does the work: it reads the stored state and decides what comes
 * next, so the same job keeps a recording going, makes its file and later erases it. moveOn saves
 * a change, keeps the meeting's recordingState in line and plans the next step shortly after,
 * while finishRecording plans it for the day the file expires. Each recording's id is the key of
 * its job.
 */
import { randomUUID } from 'node:crypto';
import { isGuestIdentity } from '#contracts/communications/media.ts';
import { isRunning, type MeetingRecording } from '#contracts/communications/meeting-captures.ts';
import type { MeetingPolicy } from '#contracts/communications/meeting-policy.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { addFile, removeFile } from '#service/areas/files/files.ts';
import { saveAndTell } from '#service/areas/meetings/meeting-news.ts';
import { meetingPolicyOf } from '#service/areas/meetings/meeting-policy.ts';
import { meetingsOf, type StoredMeeting } from '#service/areas/meetings/meetings.ts';
import { companyCalendar } from '#service/directory/company-day.ts';
import { DAY_MS, SECOND_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { defineJob } from '#service/jobs/job.ts';
import { companyCollection } from '#service/store/collection.ts';
import { silence } from './silence.ts';

/**
 * A running recording is looked at again at this interval, so it can go on for about two seconds
 * after its meeting has ended or the policy has changed.
 */
export const STEP_MS = 2 * SECOND_MS;

export interface StoredRecording extends MeetingRecording {
  meetingId: string;
  startedAtMs: number;
}

export const recordingsOf = companyCollection<StoredRecording>('meeting-recordings', {
  indexes: [['meetingId']],
});

export function startRecording(company: CompanyContext, meeting: StoredMeeting): StoredRecording {
  // Both refusals come before the search for a running recording, so a recording under way doesn't
  // get round them.
  if (meeting.status !== 'active') throw conflict('MEETING_ENDED', 'This meeting is not running.');
  if (hasOutsider(meeting)) {
    const reason = 'Somebody from outside is in the meeting, and cannot be asked.';
    throw conflict('RECORDING_CONSENT_REQUIRED', reason);
  }
  // Another host was quicker, or the answer was lost.
  const running = recordingsOf(company).where({ meetingId: meeting.id }).find(isRunning);
  if (running) return running;
  return moveOn(company, {
    id: randomUUID(),
    meetingId: meeting.id,
    state: 'starting',
    deleteRequested: false,
    startedAtMs: company.clock.now(),
  });
}

export function stopRecording(
  company: CompanyContext,
  recording: StoredRecording,
): StoredRecording {
  // Without this, a second stop would lengthen the duration and send a finished recording back to
  // processing, where it would get another file.
  if (!isRunning(recording)) return recording;
  // Started at 10_000 and stopped at 14_500, it lasted 4_500. The expiry is later counted from
  // this end.
  const durationMs = company.clock.now() - recording.startedAtMs;
  return moveOn(company, { ...recording, state: 'processing', durationMs });
}

/** For whoever comes from outside: they were promised not to be recorded without their consent. */
export function stopRecordingsOf(company: CompanyContext, meetingId: string): void {
  for (const recording of recordingsOf(company).where({ meetingId }).filter(isRunning))
    stopRecording(company, recording);
}

function hasOutsider({ seats }: StoredMeeting): boolean {
  // A guest with a seat who is not in the meeting at the moment doesn't count.
  return seats.some(({ id, present }) => present && isGuestIdentity(id));
}

export function deleteRecording(
  company: CompanyContext,
  recording: StoredRecording,
): StoredRecording {
  // A running recording is stopped first, so it keeps its duration. With the mark set, the next
  // step erases it from processing without ever making a file.
  return moveOn(company, { ...stopRecording(company, recording), deleteRequested: true });
}

/** Puts it among the company's files, for the meeting's people and as long as the policy keeps recordings. */
function finishRecording(company: CompanyContext, recording: StoredRecording): StoredRecording {
  const { id, startedAtMs, durationMs } = recording;
  const content = company.bytes.keep(silence(durationMs ?? 0));
  const day = dayInZone(startedAtMs, companyCalendar(company).timezone);
  const name = `Recording ${day}.wav`;
  const { meetingId } = recording;
  const file = addFile(company, { name, mimeType: 'audio/wav', content, meetingId });
  const ready = { state: 'ready', format: 'wav', size: content.size, fileId: file.id } as const;
  // The next run finds the recording ready, which means erasing it, so this delay is how long the
  // file is kept.
  recordingStep.schedule(company, { id }, { inMs: keptForMs(company, recording), key: id });
  // Saved directly, because moveOn would plan the next step in two seconds and the new file would
  // be erased then.
  return recordingsOf(company).save({ ...recording, ...ready });
}

/** From now on, as the policy stands. Its transcript goes with it. */
export function keptForMs(
  company: CompanyContext,
  { startedAtMs, durationMs }: Pick<StoredRecording, 'startedAtMs' | 'durationMs'>,
  { retentionDays }: Pick<MeetingPolicy, 'retentionDays'> = meetingPolicyOf(company),
): number {
  const endedAtMs = startedAtMs + (durationMs ?? 0);
  // With a start at 0, a duration of 4_000 and one day of retention, the end is at 86_404_000;
  // asked at 6_000, this gives 86_398_000. Overdue recordings give 0, never a negative delay, and
  // recordingsOlderThan relies on that 0.
  return Math.max(0, endedAtMs + retentionDays * DAY_MS - company.clock.now());
}

export function recordingsOlderThan(company: CompanyContext, retentionDays: number): number {
  return recordingsOf(company)
    .where({ state: 'ready', deleteRequested: false })
    .filter((recording) => keptForMs(company, recording, { retentionDays }) === 0).length;
}

/** When the policy has changed, it holds for what was recorded before as well. */
export function planRecordingsAnew(company: CompanyContext): void {
  for (const recording of recordingsOf(company).where({ state: 'ready', deleteRequested: false })) {
    const { id } = recording;
    // For a recording that ended two days ago, a change from three days to one gives a delay of 0,
    // and a change to five leaves three days.
    recordingStep.schedule(company, { id }, { inMs: keptForMs(company, recording), key: id });
  }
}

export const recordingStep = defineJob({
  name: 'meetings/recording-step',
  run(company, { id }: { id: string }): void {
    const recording = recordingsOf(company).get(id);
    // What reaches the last branch is ready with its days over, or marked for deletion. A step
    // that comes early for a ready recording would therefore delete it.
    if (isRunning(recording)) goOnOrStop(company, recording);
    else if (recording.state === 'processing' && !recording.deleteRequested) {
      finishRecording(company, recording);
    } else erase(company, recording);
  },
});

function goOnOrStop(company: CompanyContext, recording: StoredRecording): void {
  const isHeld = meetingsOf(company).get(recording.meetingId).status === 'active';
  const isAllowed = meetingPolicyOf(company).recording !== 'disabled';
  // moveOn plans another step, and so the checks repeat for as long as the recording runs.
  if (isHeld && isAllowed) moveOn(company, { ...recording, state: 'recording' });
  else stopRecording(company, recording);
}

function erase(company: CompanyContext, recording: StoredRecording): void {
  // A recording deleted before it was finished has no file. The record itself stays, and its start
  // and duration are still needed to work out when its transcript expires.
  if (recording.fileId) removeFile(company, recording.fileId);
  const gone = { state: 'deleted', deleteRequested: false, fileId: null, size: null } as const;
  recordingsOf(company).save({ ...recording, ...gone });
}

/** Saves it, lets the meeting's people know whether they are recorded, and plans the next step. */
function moveOn(company: CompanyContext, recording: StoredRecording): StoredRecording {
  const { id, meetingId } = recording;
  // Saved first, because the search below reads the collection and must see the new state. It
  // covers all the meeting's recordings, so stopping or deleting one doesn't hide another that is
  // running.
  recordingsOf(company).save(recording);
  const meeting = meetingsOf(company).get(meetingId);
  const recordingState = recordingsOf(company).where({ meetingId }).find(isRunning)?.state ?? null;
  // Running recordings pass here every two seconds; people are told only when something has
  // changed.
  if (meeting.recordingState !== recordingState)
    saveAndTell(company, { ...meeting, recordingState });
  recordingStep.schedule(company, { id }, { inMs: STEP_MS, key: id });
  return recording;
}
