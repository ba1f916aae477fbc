/*
 * Fills the sample data with the captures of one meeting: a recording that is already deleted and
 * the ready transcript made from it.
 */
import { meetingsOf } from '#service/areas/meetings/meetings.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { recordingsOf } from './recordings.ts';
import { planTranscriptsAnew, transcriptsOf } from './transcripts.ts';

/**
 * Each entry has its start in milliseconds, the speaker's sample key and the words. The starts
 * rise and stay within the recording's 21_000.
 */
const SPOKEN = [
  [2400, 'owner', 'Let us start with what is left of this quarter’s budget.'],
  [7900, 'finance', 'About a tenth. The marble for Marina Bay is already paid.'],
  [15_200, 'manager', 'Then I would like to keep half of it for the showroom.'],
] as const;

/** The budget meeting: its recording was deleted, its transcript kept. */
export function addSampleCaptures(company: CompanyContext): void {
  const { id: meetingId, startsAt } = meetingsOf(company).get(sampleId('meeting budget'));
  // The transcript needs this record even without a file, since its expiry is worked out from the
  // start and duration here.
  const recording = recordingsOf(company).save({
    id: sampleId('recording budget'),
    meetingId,
    state: 'deleted',
    deleteRequested: false,
    format: 'wav',
    durationMs: 21_000,
    startedAtMs: Date.parse(startsAt ?? ''),
  });
  transcriptsOf(company).save({
    id: sampleId('transcript budget'),
    meetingId,
    recordingId: recording.id,
    status: 'ready',
    segments: SPOKEN.map(([startMs, who, text]) => ({
      startMs,
      speakerLabel: samplePerson(who).name,
      text,
    })),
  });
  // This comes last because it plans an end only for transcripts already stored as ready.
  planTranscriptsAnew(company);
}
