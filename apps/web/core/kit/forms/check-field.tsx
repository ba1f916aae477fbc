import { Checkbox } from '#core/kit/page/fields.tsx';
import './forms.css';

interface CheckFieldProps {
  label: string;
  /** Follows the label in small print, and shows on hover. */
  note?: string | undefined;
  checked: boolean;
  onChange(checked: boolean): void;
  disabled?: boolean;
}

/** A check box with its words beside it. */
export function CheckField({ note, ...box }: CheckFieldProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the box is a button
    <label className="app-check-field" title={note}>
      <Checkbox {...box} />
      <span>
        {box.label}
        {note && <small> — {note}</small>}
      </span>
    </label>
  );
}
