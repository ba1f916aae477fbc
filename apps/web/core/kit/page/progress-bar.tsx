/*
 * Draws a share as a bar with a percentage, for the eye and for assistive technology alike.
 */
import { classNames } from '#core/kit/styles/class-names.ts';
import type { Tone } from '#core/kit/styles/tone.ts';
import './progress-bar.css';

interface ProgressBarProps {
  /** From 0 to 1; null when there is nothing to measure. */
  value: number | null;
  tone?: Tone;
  size?: 'sm' | 'md' | 'lg';
  label?: string;
  showValue?: boolean;
}

export function ProgressBar({
  value,
  tone = 'primary',
  size,
  label,
  showValue = true,
}: ProgressBarProps) {
  // Tested first, because NaN would pass through the clamping and come out as "NaN%".
  const isUnknown = value === null || Number.isNaN(value);
  // Clamped, then rounded: 0.456 gives 46, 1.7 gives 100, and 0.996 already reads 100. Undefined
  // leaves out `aria-valuenow`, which marks progress as indeterminate, while the bar itself is
  // drawn at zero width.
  const percent = isUnknown ? undefined : Math.round(Math.min(1, Math.max(0, value)) * 100);
  const text = isUnknown ? '—' : `${percent}%`;
  return (
    <div
      className={classNames('app-progress', size === 'lg' && 'app-progress-lg')}
      data-tone={tone}
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={percent}
      aria-valuetext={text}
    >
      <span className="app-progress-track">
        <span className="app-progress-fill" style={{ width: `${percent ?? 0}%` }} />
      </span>
      {showValue && <span className="app-progress-value">{text}</span>}
    </div>
  );
}
