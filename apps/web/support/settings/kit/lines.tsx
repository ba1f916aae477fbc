import { Check } from 'lucide-react';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { formatDateTime } from '#rules/texts/formats.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';

/** What is wrong with a field; false while its rule holds. */
export type Problem = string | false | null | undefined;

export const SettingsErrorLine = InlineError;

export function SettingsNotice({ message }: { message: string | null }) {
  if (!message) return null;
  return (
    <p className="sups-notice" role="status">
      <Check />
      {message}
    </p>
  );
}

export function FieldProblem({ message }: { message: Problem }) {
  if (!message) return null;
  return (
    <small className="sups-problem" role="alert">
      {message}
    </small>
  );
}

export function SupportTimeCell({ value }: { value: string | null | undefined }) {
  const { sa, language } = useSupportAdminText();
  if (!value) return <span className="sups-muted">{sa('never')}</span>;
  const text = formatDateTime(value, language);
  if (!text) return '—';
  const instant = new Date(value).toISOString();
  return (
    <time dateTime={instant} title={instant}>
      {text}
    </time>
  );
}
