import { Check, Copy } from 'lucide-react';
import { useId } from 'react';
import { useFleeting } from '#core/async/use-fleeting.ts';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';

const FEEDBACK_MS = 1800;

interface CopyProps {
  label: string;
  value: string;
}

export function CopyButton({ label, value }: CopyProps) {
  const { sa } = useSupportAdminText();
  const [outcome, setOutcome] = useFleeting<'copied' | 'copyFailed'>(FEEDBACK_MS);
  return (
    <SecondaryButton
      size="sm"
      icon={outcome === 'copied' ? <Check /> : <Copy />}
      aria-label={`${sa('copy')}: ${label}`}
      onClick={async () => setOutcome((await copyToClipboard(value)) ? 'copied' : 'copyFailed')}
    >
      <span aria-live="polite">{sa(outcome ?? 'copy')}</span>
    </SecondaryButton>
  );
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
          <input
            className="app-input"
            dir="ltr"
            readOnly
            value={value}
            aria-labelledby={labelId}
            onFocus={(event) => event.target.select()}
          />
        )}
        <CopyButton label={label} value={value} />
      </div>
    </div>
  );
}
