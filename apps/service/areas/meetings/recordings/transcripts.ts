/*
 * Makes transcripts of finished recordings and removes them again. transcribe stores an empty one
 * as processing and plans transcriptStep, whose first run fills it and whose next run deletes it.
 * The time between comes from the recording, through keptForMs, so a transcript expires by the
 * same reckoning as its file.
 */
import { randomUUID } from 'node:crypto';
import type {
  MeetingTranscript,
  TranscriptSegment,
} from '#contracts/communications/meeting-captures.ts';
import { forgetQuotesOf } from '#service/areas/assistant/threads.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { defineJob } from '#service/jobs/job.ts';
import { plainName } from '#service/records/assistant-help.ts';
import { companyCollection } from '#service/store/collection.ts';
import { keptForMs, recordingsOf, STEP_MS, type StoredRecording } from './recordings.ts';

const NOTHING_HEARD = { startMs: 0, text: 'The local service hears no sound, so it has no words.' };

export interface StoredTranscript extends MeetingTranscript {
  meetingId: string;
  recordingId: string;
  segments: TranscriptSegment[];
}

export const transcriptsOf = companyCollection<StoredTranscript>('meeting-transcripts', {
  indexes: [['meetingId']],
});

/** A recording has one transcript, however often it is asked for. */
export function transcribe(company: CompanyContext, recording: StoredRecording): StoredTranscript {
  if (recording.state !== 'ready' || recording.deleteRequested) throw notFound();
  const { id: recordingId, meetingId } = recording;
  const made = transcriptsOf(company).where({ meetingId, recordingId });
  // Deleted transcripts don't count, so asking again after a deletion makes a new one.
  const standing = made.find(({ status }) => status !== 'deleted');
  if (standing) return standing;
  const id = randomUUID();
  transcriptStep.schedule(company, { id }, { inMs: STEP_MS, key: id });
  return transcriptsOf(company).save({
    id,
    meetingId,
    recordingId,
    status: 'processing',
    segments: [],
  });
}

export function deleteTranscript(company: CompanyContext, id: string): StoredTranscript {
  // A step may still be waiting, to fill the transcript or to end it; it has nothing left to do
  // after this.
  transcriptStep.cancel(company, id);
  const { meetingId, segments } = transcriptsOf(company).get(id);
  // The words must be read before the update below empties the segments, since they are what the
  // assistant's quotes are found by.
  const said = segments.map(({ text }) => plainName(text)).filter(Boolean);
  forgetQuotesOf(company, { type: 'meeting', id: meetingId }, said);
  company.store.emptyJournal();
  return transcriptsOf(company).update(id, { status: 'deleted', segments: [] });
}

/** First it becomes ready; when the policy's days are over, it goes. */
export const transcriptStep = defineJob({
  name: 'meetings/transcript-step',
  run(company, { id }: { id: string }): void {
    // Any status but processing leads to deletion, so a second run must not come before the
    // transcript's time is over.
    if (transcriptsOf(company).get(id).status !== 'processing') {
      deleteTranscript(company, id);
      return;
    }
    transcriptsOf(company).update(id, { status: 'ready', segments: [NOTHING_HEARD] });
    planEnd(company, id);
  },
});

export function planTranscriptsAnew(company: CompanyContext): void {
  // Transcripts still processing are left out, as their first step plans the end itself under the
  // policy of that moment.
  for (const { id } of transcriptsOf(company).where({ status: 'ready' })) planEnd(company, id);
}

function planEnd(company: CompanyContext, id: string): void {
  // Time counts from the end of the recording, not from when the transcript was made. One
  // requested half a day later, with one day of retention, lasts only the other half.
  const recording = recordingsOf(company).get(transcriptsOf(company).get(id).recordingId);
  transcriptStep.schedule(company, { id }, { inMs: keptForMs(company, recording), key: id });
}
