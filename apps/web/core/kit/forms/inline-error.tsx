import type { Ref } from 'react';
import type { DisplayableError } from '#core/errors/errors.tsx';
import './forms.css';

interface InlineErrorProps {
  error: DisplayableError | null | undefined;
  ref?: Ref<HTMLParagraphElement>;
}

/** Beside the control whose action failed. */
export function InlineError({ error, ref }: InlineErrorProps) {
  if (!error) return null;
  return (
    <p ref={ref} className="app-inline-error" role="alert">
      {error.message} {error.reference && <small dir="ltr">{error.reference}</small>}
    </p>
  );
}
