import { useId } from 'react';
import { CopyButton as KitCopyButton } from '#core/kit/copying/copy-button.tsx';
import { ReadOnlyInput } from '#core/kit/forms/text-inputs.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';

const FEEDBACK_MS = 1800;

interface CopyProps {
  label: string;
  value: string;
}

function CopyButton({ label, value }: CopyProps) {
  const { sa } = useSupportAdminText();
  const words = { copy: sa('copy'), copied: sa('copied'), failed: sa('copyFailed') };
  return <KitCopyButton value={value} what={label} words={words} feedbackMs={FEEDBACK_MS} />;
}

export function CopyField({ label, value, multiline }: CopyProps & { multiline?: boolean }) {
  const labelId = useId();
  return (
    <div className="app-field">
      <span id={labelId}>{label}</span>
      <div className="sups-copy">
        {multiline ? (
          // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard has to scroll it
          <pre dir="ltr" tabIndex={0}>
            {value}
          </pre>
        ) : (
          <ReadOnlyInput value={value} aria-labelledby={labelId} />
        )}
        <CopyButton label={label} value={value} />
      </div>
    </div>
  );
}
