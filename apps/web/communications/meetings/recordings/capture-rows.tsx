/*
 * Draws the rows of a meeting's recordings and transcripts, and the text of a transcript that was
 * opened. The rows hold no state of their own: they choose buttons from the state of the capture
 * and the reader's role, and report a press through callbacks. The caller sends the request and
 * asks before a deletion. The line of facts about a recording is built apart from its row, so that
 * the caller's question can repeat it.
 */
import { useTabText } from '#communications/meetings/tabs/tab-texts.ts';
import {
  communicationsLabel,
  formatDurationSeconds,
  formatFileSize,
} from '#communications/notices/labels.ts';
import { encoded } from '#contracts/calling/api-paths.ts';
import {
  isRunning,
  type MeetingRecording,
  type MeetingTranscript,
  type TranscriptSegment,
} from '#contracts/communications/meeting-captures.ts';
import type { Language } from '#contracts/language.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { isolateText } from '#rules/texts/bidi.ts';
import { localeOf } from '#rules/texts/formats.ts';

/**
 * What both kinds of row need: isHost reveals the buttons that change something, busy disables the
 * buttons while a request runs.
 */
interface RowProps {
  isHost: boolean;
  busy: boolean;
}

/**
 * The names passed to onAction are also names of API methods, and the caller looks the method up
 * by them, so the two must change together.
 */
interface RecordingRowProps extends RowProps {
  org: string;
  recording: MeetingRecording;
  mayTranscribe: boolean;
  onAction(action: 'stopRecording' | 'transcribe' | 'deleteRecording'): void;
}

export function RecordingRow({
  org,
  recording,
  isHost,
  busy,
  mayTranscribe,
  onAction,
}: RecordingRowProps) {
  const { t, language } = useTabText();
  const { state, deleteRequested, fileId, error } = recording;
  // A link exists once the recording is ready, has a file and is not about to be deleted. The
  // transcribe button hangs on the same value, so both vanish as soon as a deletion is requested.
  const download =
    state === 'ready' &&
    !deleteRequested &&
    fileId &&
    encoded`/api/v1/organizations/${org}/company/files/${fileId}/download`;
  return (
    <li>
      <b>
        {communicationsLabel('state', state, language)}
        {deleteRequested && ` · ${t('cmDeletionRequested')}`}
      </b>
      <small className="vk-note">{recordingFacts(recording, language)}</small>
      {error && <p role="alert">{t('cmCaptureFailed')}</p>}
      <div className="cm-tab-actions">
        {isHost && isRunning(recording) && (
          <SecondaryButton size="sm" disabled={busy} onClick={() => onAction('stopRecording')}>
            {t('cmStopRecording')}
          </SecondaryButton>
        )}
        {download && (
          <a className="vk-btn vk-btn-secondary vk-btn-sm" href={download} download>
            {t('cmDownloadRecording')}
          </a>
        )}
        {download && isHost && (
          <SecondaryButton
            size="sm"
            disabled={busy || !mayTranscribe}
            onClick={() => onAction('transcribe')}
          >
            {t('cmTranscribe')}
          </SecondaryButton>
        )}
        {isHost && state !== 'deleted' && !deleteRequested && (
          <Button
            size="sm"
            variant="danger"
            disabled={busy}
            onClick={() => onAction('deleteRecording')}
          >
            {t('cmDeleteRecording')}
          </Button>
        )}
      </div>
    </li>
  );
}

/** What it is, and how much. Nothing yet while it runs. */
export function recordingFacts(
  { format, durationMs, size }: MeetingRecording,
  language: Language,
): string {
  // An absent value, an empty one and a zero all count as not known yet.
  const facts = [
    format && isolateText(format.toUpperCase()),
    durationMs && formatDurationSeconds(durationMs, language),
    size && formatFileSize(size, language),
  ];
  // With a format of "mp4", no duration and a known size, this gives "MP4 · " and the size, with
  // no gap for the duration. With nothing known it gives an empty string, which the deletion
  // question leaves out.
  return facts.filter(Boolean).join(' · ');
}

/**
 * Unlike a recording, a transcript has just two actions, so each gets a callback of its own.
 */
interface TranscriptRowProps extends RowProps {
  transcript: MeetingTranscript;
  onRead(): void;
  onDelete(): void;
}

/**
 * Reading is open to whoever sees the row once the status is ready; deleting is for hosts, in each
 * status but deleted.
 */
export function TranscriptRow({
  transcript: { status, error },
  isHost,
  busy,
  onRead,
  onDelete,
}: TranscriptRowProps) {
  const { t, language } = useTabText();
  return (
    <li>
      <b>{`${t('cmTranscript')} · ${communicationsLabel('state', status, language)}`}</b>
      {error && <p role="alert">{t('cmCaptureFailed')}</p>}
      <div className="cm-tab-actions">
        {status === 'ready' && (
          <SecondaryButton size="sm" disabled={busy} onClick={onRead}>
            {t('cmReadTranscript')}
          </SecondaryButton>
        )}
        {isHost && status !== 'deleted' && (
          <Button size="sm" variant="danger" disabled={busy} onClick={onDelete}>
            {t('cmDeleteTranscript')}
          </Button>
        )}
      </div>
    </li>
  );
}

export function TranscriptText({ segments }: { segments: readonly TranscriptSegment[] }) {
  const { t, language } = useTabText();
  // One decimal in the reader's own number format, so that the times line up in style: 83500 ms
  // reads 83.5 in English, and 0 reads 0.0.
  const seconds = new Intl.NumberFormat(localeOf(language), {
    minimumFractionDigits: 1,
    maximumFractionDigits: 1,
  });
  // An empty speaker label falls back to the unknown speaker as well as a missing one.
  const lines = segments.map(
    ({ startMs, speakerLabel, text }) =>
      `${seconds.format(startMs / 1000)} · ${speakerLabel || t('cmUnknownSpeaker')}: ${text}`,
  );
  // The lines are joined by line breaks, which the pre element keeps.
  return <pre className="cm-transcript">{lines.join('\n')}</pre>;
}
