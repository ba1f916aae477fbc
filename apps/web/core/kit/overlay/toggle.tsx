/*
 * Draws an on/off switch as a checkbox under a styled track, with its state held by the caller.
 */
import type { ReactNode } from 'react';
import { useSteadyControl } from './use-steady-control.ts';
import './toggle.css';

interface ToggleProps {
  checked: boolean;
  onChange(checked: boolean): void;
  label: ReactNode;
  hint?: ReactNode;
  disabled?: boolean;
}

export function Toggle({ checked, onChange, label, hint, disabled }: ToggleProps) {
  const { isHeld, control } = useSteadyControl(disabled);
  // While held, a press is dropped before `onChange`; as `checked` is controlled, React then puts
  // the box back to the caller's value.
  return (
    <label className="vk-toggle">
      <span>
        {label}
        {hint && <small className="vk-note">{hint}</small>}
      </span>
      <input
        type="checkbox"
        role="switch"
        checked={checked}
        aria-checked={checked}
        {...control}
        onChange={(event) => isHeld || onChange(event.target.checked)}
      />
      <span className="vk-switch" />
    </label>
  );
}
