/*
 * Lets a person record, hear and hand over one voice clip, starting as soon as it is mounted.
 * useRecording owns a VoiceRecording for each mount and puts every state it reports into React
 * state, and that state decides what is shown: Live while there are bars, Preview while the clip
 * is analysed and afterwards, or an alert when the microphone could not be had. Sending and
 * cancelling both go through endWith, which disposes the recording before the parent is told, so
 * at most one of the two callbacks is called.
 */
import { Check, MicOff, Pause, Play, Square, Trash2 } from 'lucide-react';
import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import { usePlayback } from './use-playback.ts';
import { VoiceBars, VoiceButton } from './voice-parts.tsx';
import { STARTING, type VoiceClip, type VoiceMeta, VoiceRecording } from './voice-recording.ts';
import { flatBars, formatVoiceTime, STORED_BARS } from './waveform.ts';

type RecorderTexts = Record<
  'record' | 'stop' | 'send' | 'cancel' | 'recording' | 'preview' | 'denied',
  string
>;

interface VoiceRecorderProps {
  onSend(blob: Blob, meta: VoiceMeta): void;
  onCancel(): void;
  texts: RecorderTexts;
}

/** Records from the moment it is shown. */
export function VoiceRecorder({ onSend, onCancel, texts }: VoiceRecorderProps) {
  const { now, stop, endWith } = useRecording();
  const group = useRef<HTMLFieldSetElement>(null);
  const clip = now.state === 'preview' ? now.clip : null;
  // Processing counts as recorded, so Preview is already mounted, with its buttons disabled, while
  // the clip is analysed.
  const isRecorded = clip !== null || now.state === 'processing';
  const cancel = () => endWith(onCancel);
  // Does nothing until there is a clip, so Enter pressed during processing sends nothing.
  // Disposing first revokes the clip's address, but the blob does not depend on it.
  const send = () => clip && endWith(() => onSend(clip.blob, clip.meta));

  // To the next step; while that has to wait, to the group, so that Escape is still heard.
  useEffect(() => {
    // Matches the last button of the group only if it is enabled: stop while recording, send in
    // the preview, cancel after a refusal. While starting or processing the last button is
    // disabled, nothing matches and the fieldset takes the focus. This relies on the buttons being
    // direct children of the fieldset.
    const next = group.current?.querySelector<HTMLElement>(':scope > button:last-of-type:enabled');
    (next ?? group.current)?.focus({ preventScroll: true });
  }, [now.state]);

  function onKeyDown(event: KeyboardEvent) {
    if (event.key === 'Escape') cancel();
    else if (event.key === 'Enter' && !(event.target instanceof HTMLButtonElement)) send();
    else return;
    // Reached only for a key that was handled. Enter on a button returns earlier, because
    // preventing its default would stop the browser from pressing that button.
    event.preventDefault();
    event.stopPropagation();
  }

  return (
    <fieldset
      ref={group}
      className="app-voice-recorder"
      data-state={now.state}
      aria-label={isRecorded ? texts.preview : texts.record}
      tabIndex={-1}
      onKeyDown={onKeyDown}
    >
      {now.state === 'denied' && (
        <p role="alert">
          <MicOff />
          {texts.denied}
        </p>
      )}
      <VoiceButton kind="cancel" label={texts.cancel} onClick={cancel}>
        <Trash2 />
      </VoiceButton>
      {'bars' in now && (
        <Live {...now} isRecording={now.state === 'recording'} texts={texts} onStop={stop} />
      )}
      {isRecorded && (
        <Preview
          clip={clip}
          elapsedMs={'elapsedMs' in now ? now.elapsedMs : 0}
          texts={texts}
          onSend={send}
        />
      )}
    </fieldset>
  );
}

function useRecording() {
  const [now, setNow] = useState(STARTING);
  const recording = useRef<VoiceRecording>(null);

  useEffect(() => {
    const started = new VoiceRecording(setNow);
    recording.current = started;
    void started.start();
    // Also runs after endWith has disposed the same recording, so dispose must bear being called
    // twice.
    return () => started.dispose();
  }, []);

  /** Once only, however often a button is pressed. */
  function endWith(tell: () => void) {
    // The emptied ref is what makes a second call do nothing, whether it comes from a double press
    // or from cancelling after sending.
    if (!recording.current) return;
    recording.current.dispose();
    recording.current = null;
    tell();
  }
  return { now, stop: () => recording.current?.stop(), endWith };
}

interface LiveProps {
  elapsedMs: number;
  bars: number[];
  isRecording: boolean;
  texts: RecorderTexts;
  onStop(): void;
}

function Live({ elapsedMs, bars, isRecording, texts, onStop }: LiveProps) {
  return (
    <>
      <span className="app-voice-rec-dot" />
      <span className="app-voice-time" role="timer" aria-label={texts.recording}>
        {formatVoiceTime(elapsedMs, 2)}
      </span>
      <span className="app-voice-live">
        <VoiceBars bars={bars} />
      </span>
      <span className="vk-visually-hidden" aria-live="polite">
        {isRecording && texts.recording}
      </span>
      <VoiceButton kind="stop" label={texts.stop} disabled={!isRecording} onClick={onStop}>
        <Square />
      </VoiceButton>
    </>
  );
}

interface PreviewProps {
  /** Null while it is being analysed. */
  clip: VoiceClip | null;
  /**
   * Stands in for the clip's duration until there is a clip; in the preview state 0 is passed and
   * not used.
   */
  elapsedMs: number;
  texts: RecorderTexts;
  onSend(): void;
}

function Preview({ clip, elapsedMs, texts, onSend }: PreviewProps) {
  const { audioProps, isPlaying, positionMs, toggle } = usePlayback();
  // The time measured while recording and a flat waveform hold the place, so the layout has its
  // full number of bars before the analysis ends.
  const { durationMs, waveform } = clip?.meta ?? {
    durationMs: elapsedMs,
    waveform: flatBars(STORED_BARS),
  };
  return (
    <>
      <audio {...audioProps} src={clip?.address} />
      <VoiceButton
        kind="play"
        label={texts.preview}
        aria-pressed={isPlaying}
        disabled={!clip}
        onClick={toggle}
      >
        {isPlaying ? <Pause /> : <Play />}
      </VoiceButton>
      <span className="app-voice-wave" data-busy={!clip || undefined}>
        <VoiceBars bars={waveform} progress={positionMs / durationMs} />
      </span>
      <span className="app-voice-time">{formatVoiceTime(durationMs, 2)}</span>
      <VoiceButton kind="send" label={texts.send} disabled={!clip} onClick={onSend}>
        <Check />
      </VoiceButton>
    </>
  );
}
