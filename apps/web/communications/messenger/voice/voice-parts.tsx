/*
 * Draws the two building blocks of the voice controls: a row of bars that shows progress, and a
 * round of buttons that differ by kind.
 */
import type { ComponentProps } from 'react';
import { clampBar } from './waveform.ts';
import './voice.css';

/** `progress` runs from 0 to 1. */
export function VoiceBars({ bars, progress = 0 }: { bars: readonly number[]; progress?: number }) {
  // A bar counts as played once progress reaches its middle. With 4 bars the middles lie at 0.125,
  // 0.375, 0.625 and 0.875, so a progress of 0.5 marks two.
  return (
    <span className="app-voice-bars" aria-hidden>
      {bars.map((height, index) => (
        <span
          key={index}
          className="app-voice-bar"
          style={{ height: `${clampBar(height)}%` }}
          data-played={(index + 0.5) / bars.length <= progress || undefined}
        />
      ))}
    </span>
  );
}

interface VoiceButtonProps extends ComponentProps<'button'> {
  kind: 'cancel' | 'play' | 'send' | 'stop';
  label: string;
}

export function VoiceButton({ kind, label, ...rest }: VoiceButtonProps) {
  // The remaining props come last, so a caller can replace what is set here.
  return (
    <button
      type="button"
      className={`app-voice-btn app-voice-btn-${kind}`}
      aria-label={label}
      data-tip={label}
      {...rest}
    />
  );
}
