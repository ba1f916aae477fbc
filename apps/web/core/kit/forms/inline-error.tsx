import type { DisplayableError } from '#core/errors/errors.tsx';
import './forms.css';

/** Beside the control whose action failed. */
export function InlineError({ error }: { error: DisplayableError | null | undefined }) {
  if (!error) return null;
  return (
    <p className="app-inline-error" role="alert">
      {error.message} {error.reference && <small dir="ltr">{error.reference}</small>}
    </p>
  );
}
