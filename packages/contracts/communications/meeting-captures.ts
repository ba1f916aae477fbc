/**
 * Describes what is captured of a meeting: recordings that carry one of these states, transcripts
 * with a shorter set of their own, and timed segments of speech. isRunning accepts only the first
 * three states, so 'stopping' and an absent state both give false.
 */
type RecordingState =
  | 'requested'
  | 'starting'
  | 'recording'
  | 'stopping'
  | 'processing'
  | 'ready'
  | 'failed'
  | 'deleted';

export interface MeetingRecording {
  id: string;
  state: RecordingState;
  /**
   * Separate from the state, so both can be told at once.
   */
  deleteRequested: boolean;
  format?: string | null;
  durationMs?: number | null;
  /** In bytes. */
  size?: number | null;
  error?: string | null;
  /** One of the company's files, once it is ready. */
  fileId?: string | null;
}

export interface MeetingTranscript {
  id: string;
  status: 'processing' | 'ready' | 'failed' | 'deleted';
  error?: string | null;
}

export interface TranscriptSegment {
  startMs: number;
  speakerLabel?: string | null;
  text: string;
}

export interface Captures {
  recordings: MeetingRecording[];
  transcripts: MeetingTranscript[];
}

/** It can still be stopped. */
export function isRunning({ state }: { state?: string | null | undefined }): boolean {
  return state === 'requested' || state === 'starting' || state === 'recording';
}
