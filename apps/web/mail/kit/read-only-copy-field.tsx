import { useId } from 'react';
import { ReadOnlyInput } from '#core/kit/forms/text-inputs.tsx';
import { MailCopyButton } from './mail-copy-button.tsx';
import './read-only-copy-field.css';

interface ReadOnlyCopyFieldProps {
  label: string;
  value: string;
  /** For a value to compare with, which nobody needs elsewhere. */
  withoutCopy?: boolean;
}

/** A value to be pasted somewhere else, whole. */
export function ReadOnlyCopyField({ label, value, withoutCopy }: ReadOnlyCopyFieldProps) {
  const id = useId();
  return (
    <div className="app-field">
      <span>
        <label htmlFor={id}>{label}</label>
      </span>
      <div className="mail-copy-field">
        <ReadOnlyInput id={id} value={value} />
        {!withoutCopy && <MailCopyButton value={value} label={label} />}
      </div>
    </div>
  );
}
