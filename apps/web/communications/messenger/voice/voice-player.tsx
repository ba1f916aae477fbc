/*
 * Plays one voice note, with a waveform that doubles as a slider, a speed button and an optional
 * transcript. The playback hook owns the position and the playing state, and the slider and button
 * act through it. The length comes from the message, or from the audio element where the message
 * has none. Both the time text and the slider rest on that one total, which is 0 until it is
 * known.
 */
import { Pause, Play } from 'lucide-react';
import { type KeyboardEvent, type PointerEvent, useEffect, useState } from 'react';
import { usePlayback } from './use-playback.ts';
import { VoiceBars, VoiceButton } from './voice-parts.tsx';
import { flatBars, formatVoiceTime } from './waveform.ts';

/**
 * Stands in for a missing or empty waveform, so the slider still has bars to press.
 */
const DEFAULT_BARS = flatBars(32, 30);
const SEEK_STEP_MS = 5000;
/**
 * The button steps through these in order. After 2 the next index finds nothing and the speed
 * returns to 1.
 */
const SPEEDS = [1, 1.5, 2];

interface VoicePlayerProps {
  address: string;
  /**
   * Null, like 0, means that the length has to be measured from the audio.
   */
  durationMs: number | null;
  waveform: readonly number[] | null;
  mine: boolean;
  transcript: string | null;
  texts: Record<'play' | 'pause' | 'speed' | 'transcript', string>;
}

/** Another address starts afresh. */
export function VoicePlayer(props: VoicePlayerProps) {
  return <Player key={props.address} {...props} />;
}

function Player({ address, durationMs, waveform, mine, transcript, texts }: VoicePlayerProps) {
  const playback = usePlayback();
  const { audio, audioProps, isPlaying, positionMs, toggle } = playback;
  // Stays 0 while the element reports an endless duration, and is corrected when a finite one
  // arrives.
  const [measuredMs, setMeasuredMs] = useState(0);
  const [speed, setSpeed] = useState(1);
  // The given length wins over the measured one, so the total does not jump once the audio has
  // loaded.
  const totalMs = durationMs && durationMs > 0 ? durationMs : measuredMs;
  const timeText = `${formatVoiceTime(positionMs)} / ${formatVoiceTime(totalMs)}`;

  // The element does not take its speed from a prop, so it is set here after mounting and after
  // each change.
  useEffect(() => {
    if (!audio.current) return;
    audio.current.defaultPlaybackRate = speed; // the one that holds after loading
    audio.current.playbackRate = speed;
  }, [audio, speed]);

  return (
    <div
      className="app-voice-player"
      data-mine={mine || undefined}
      data-playing={isPlaying || undefined}
    >
      <audio
        {...audioProps}
        src={address}
        // A recording that was written as a stream reports an endless duration at first.
        onDurationChange={({ currentTarget: { duration } }) =>
          setMeasuredMs(Number.isFinite(duration) ? Math.round(duration * 1000) : 0)
        }
      />
      <div className="app-voice-player-main">
        <VoiceButton kind="play" label={isPlaying ? texts.pause : texts.play} onClick={toggle}>
          {isPlaying ? <Pause /> : <Play />}
        </VoiceButton>
        <div className="app-voice-player-body">
          <WaveSlider
            {...{ playback, totalMs, timeText }}
            bars={waveform?.length ? waveform : DEFAULT_BARS}
            label={texts.play}
          />
          <div className="app-voice-player-meta">
            <span className="app-voice-time" dir="ltr">
              {isPlaying || positionMs > 0 ? timeText : formatVoiceTime(totalMs)}
            </span>
            <button
              type="button"
              className="app-voice-speed"
              dir="ltr"
              aria-label={`${texts.speed} ${speed}×`}
              data-active={speed !== 1 || undefined}
              onClick={() => setSpeed(SPEEDS[SPEEDS.indexOf(speed) + 1] ?? 1)}
            >
              {`${speed}×`}
            </button>
          </div>
        </div>
      </div>
      {transcript?.trim() && <Transcript text={transcript.trim()} label={texts.transcript} />}
    </div>
  );
}

interface WaveSliderProps {
  playback: ReturnType<typeof usePlayback>;
  bars: readonly number[];
  /** 0 while unknown. */
  totalMs: number;
  /**
   * Read out in place of the bare number of seconds.
   */
  timeText: string;
  label: string;
}

/**
 * A slider built from a plain element, so it handles pointer and keys itself and reports its
 * values in whole seconds. The bars are hidden from screen readers, which get the time text.
 */
function WaveSlider({ playback, bars, totalMs, timeText, label }: WaveSliderProps) {
  const { positionMs, toggle } = playback;
  // Keeps the target between 0 and the total: in a note of 12000 ms, a step from 10000 ends at
  // 12000 instead of 15000, and a step back from 3000 ends at 0. While the total is 0, `to` serves
  // as its own upper limit, so only the lower one applies.
  const seek = (to: number) => playback.seek(Math.max(0, Math.min(to, totalMs || to)));

  function press({ currentTarget, clientX }: PointerEvent) {
    const { left, right, width } = currentTarget.getBoundingClientRect();
    // In a right-to-left layout the note begins at the right edge, so the distance is measured
    // from there.
    const isRtl = getComputedStyle(currentTarget).direction === 'rtl';
    // The share of the width becomes the share of the time: 50 px into a width of 200 in a note of
    // 12000 ms seeks to 3000. Without a known total a press has no meaning and is ignored.
    if (totalMs) seek(((isRtl ? right - clientX : clientX - left) / width) * totalMs);
  }

  function onKeyDown(event: KeyboardEvent) {
    // Any key not listed returns early and keeps its normal effect, so Tab still leaves the
    // slider. End without a known total counts among these.
    const { key } = event;
    if (key === 'ArrowRight' || key === 'ArrowUp') seek(positionMs + SEEK_STEP_MS);
    else if (key === 'ArrowLeft' || key === 'ArrowDown') seek(positionMs - SEEK_STEP_MS);
    else if (key === 'Home') seek(0);
    else if (key === 'End' && totalMs) seek(totalMs);
    else if (key === ' ' || key === 'Enter') toggle();
    else return;
    // Otherwise the arrows, Home, End and the space bar would scroll the page as well.
    event.preventDefault();
    event.stopPropagation(); // in the office, the same keys walk
  }

  return (
    <div
      className="app-voice-wave"
      role="slider"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={Math.floor(totalMs / 1000)}
      aria-valuenow={Math.floor(positionMs / 1000)}
      aria-valuetext={timeText}
      onPointerDown={press}
      onKeyDown={onKeyDown}
    >
      <VoiceBars bars={bars} progress={totalMs && positionMs / totalMs} />
    </div>
  );
}

/**
 * Starts closed, and the text is in the page only while it is open. The caller passes trimmed text
 * and leaves this out when nothing remains.
 */
function Transcript({ text, label }: { text: string; label: string }) {
  const [isOpen, setOpen] = useState(false);
  return (
    <div className="app-voice-transcript">
      <button
        type="button"
        className="app-voice-transcript-toggle"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {label}
      </button>
      {isOpen && (
        <p className="app-voice-transcript-text" dir="auto">
          {text}
        </p>
      )}
    </div>
  );
}
