/*
 * Serves the recordings and transcripts of a meeting: listing them, starting and stopping a
 * recording, transcribing, reading the words and deleting. Each route passes through one of two
 * doors first: `followed` for those who read, `hosted` for those who change something. A capture
 * named in the path then goes through `partOf`, which ties it to the meeting that was just
 * checked. Transcripts leave as id and status, except on the one route that gives their segments.
 */
import { COMMUNICATIONS_CALLS } from '#contracts/communications/communications-calls.ts';
import { accessDenied, hostRequired } from '#service/areas/meetings/joining.ts';
import { JOIN_PERMISSION, mayFollow, meetingsOf } from '#service/areas/meetings/meetings.ts';
import {
  deleteRecording,
  recordingsOf,
  startRecording,
  stopRecording,
} from '#service/areas/meetings/recordings/recordings.ts';
import {
  deleteTranscript,
  type StoredTranscript,
  transcribe,
  transcriptsOf,
} from '#service/areas/meetings/recordings/transcripts.ts';
import { isHostIn } from '#service/areas/meetings/who-may-moderate.ts';
import { capabilitiesOf } from '#service/areas/meetings/who-may-record.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { forbidden, notFound } from '#service/frame/refusals.ts';
import { may, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';

const MEETING = 'communications/meetings/:id';
const RECORDING = `${MEETING}/recordings/:recordingId`;
const TRANSCRIPT = `${MEETING}/transcripts/:transcriptId`;

export function serveCaptures({ company }: AreaHost): void {
  const serve = serving(company, COMMUNICATIONS_CALLS);
  const toJoin = requires(JOIN_PERMISSION);

  serve(
    `GET ${MEETING}/captures`,
    requires('communications.read', JOIN_PERMISSION),
    (c, { id }) => {
      // `followed` throws before anything is listed, so the two permissions below decide only what
      // a person who may follow the meeting sees. Lacking one of them gives an empty list, not a
      // refusal: with the recording permission alone, the answer holds the recordings and
      // `transcripts: []`.
      const ofMeeting = { meetingId: followed(c.var, id).id };
      return {
        recordings: may(c.var, 'communications.recording.read')
          ? recordingsOf(c.var).where(ofMeeting)
          : [],
        transcripts: may(c.var, 'communications.transcript.read')
          ? transcriptsOf(c.var).where(ofMeeting).map(withoutWords)
          : [],
      };
    },
  );

  serve(`POST ${MEETING}/recordings`, toJoin, (c, { id }) => {
    const meeting = hosted(c.var, id);
    // Being host is not enough: the caller's own permission and the company's policy must both
    // allow recording.
    if (!capabilitiesOf(c.var).recording) throw forbidden();
    return startRecording(c.var, meeting);
  });

  serve(`POST ${RECORDING}/stop`, toJoin, (c, { id, recordingId }) =>
    stopRecording(c.var, partOf(hosted(c.var, id), recordingsOf(c.var).get(recordingId))),
  );

  serve(`POST ${RECORDING}/delete`, toJoin, (c, { id, recordingId }) =>
    deleteRecording(c.var, partOf(hosted(c.var, id), recordingsOf(c.var).get(recordingId))),
  );

  serve(`POST ${RECORDING}/transcribe`, toJoin, (c, { id, recordingId }) => {
    // The recording is tied to the hosted meeting before the capability is checked, so a recording
    // of another meeting gets "not found" whatever the caller may do.
    const recording = partOf(hosted(c.var, id), recordingsOf(c.var).get(recordingId));
    if (!capabilitiesOf(c.var).transcription) throw forbidden();
    return withoutWords(transcribe(c.var, recording));
  });

  serve(
    `GET ${TRANSCRIPT}`,
    requires('communications.transcript.read'),
    (c, { id, transcriptId }) => {
      const { status, segments } = partOf(
        followed(c.var, id),
        transcriptsOf(c.var).get(transcriptId),
      );
      // A transcript in a state other than `ready` is answered as if it did not exist, so
      // half-made words are not given out.
      if (status !== 'ready') throw notFound();
      return { segments };
    },
  );

  serve(`POST ${TRANSCRIPT}/delete`, toJoin, (c, { id, transcriptId }) => {
    const transcript = partOf(hosted(c.var, id), transcriptsOf(c.var).get(transcriptId));
    return withoutWords(deleteTranscript(c.var, transcript.id));
  });
}

function followed(caller: MemberContext, id: string) {
  const meeting = meetingsOf(caller).get(id);
  if (!mayFollow(meeting, caller.account.id)) throw accessDenied();
  return meeting;
}

function hosted(caller: MemberContext, id: string) {
  const meeting = meetingsOf(caller).get(id);
  if (isHostIn(meeting, caller.account.id)) return meeting;
  throw hostRequired();
}

/** Being host of one meeting opens nothing of another. */
function partOf<Capture extends { meetingId: string }>(meeting: { id: string }, capture: Capture) {
  // "Not found" rather than "forbidden", so that the answer does not tell that the id belongs to
  // another meeting.
  if (capture.meetingId !== meeting.id) throw notFound();
  return capture;
}

/**
 * Takes the two fields by name, so a field added to the stored transcript stays out of these
 * answers until it is listed here.
 */
function withoutWords({ id, status }: StoredTranscript) {
  return { id, status };
}
