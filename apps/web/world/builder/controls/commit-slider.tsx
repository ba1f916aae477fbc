/*
 * A labelled slider that shows each movement at once but reports it only after a pause. The shown
 * number is a local copy, replaced when `value` changes from outside.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { useLocalCopy } from './use-local-copy.ts';
import './controls.css';

interface CommitSliderProps {
  label: string;
  value: number;
  min: number;
  max: number;
  step: number;
  icon: ReactNode;
  onCommit(value: number): void;
}

const RESTS_MS = 280;

/** Commits once the hand rests, so that one movement is one step to undo. */
export function CommitSlider({ label, value, icon, onCommit, ...range }: CommitSliderProps) {
  const [shown, setShown] = useLocalCopy(value);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Without this, a commit could still fire after the slider has gone.
  useEffect(() => () => clearTimeout(timer.current), []);

  function move(to: number) {
    setShown(to);
    // Each movement restarts the pause: moves at 0, 100 and 200 ms give one commit at 480 ms, with
    // the last value.
    clearTimeout(timer.current);
    timer.current = setTimeout(() => onCommit(to), RESTS_MS);
  }

  return (
    <label className="builder-slider">
      {icon}
      <span>{label}</span>
      <span dir="ltr">{shown.toFixed(2)}</span>
      <input
        type="range"
        {...range}
        value={shown}
        aria-label={label}
        aria-valuetext={shown.toFixed(2)}
        onChange={(event) => move(event.target.valueAsNumber)}
      />
    </label>
  );
}
