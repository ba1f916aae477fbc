import type { FieldProps } from '#core/kit/overlay/fields.tsx';
import '#core/kit/overlay/fields.css';
import './fields.css';

export function Field({ label, hint, children }: FieldProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the control is among the children
    <label className="app-field">
      <span>{label}</span>
      {children}
      {hint && <small className="app-note">{hint}</small>}
    </label>
  );
}
