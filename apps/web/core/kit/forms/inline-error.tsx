import { reveal } from '#core/browser/reveal.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { NewVersionButton } from '#core/errors/new-version-button.tsx';
import { RelyingLinks } from './relying-links.tsx';
import './forms.css';

interface InlineErrorProps {
  error: DisplayableError | null | undefined;
  /** Where its button stays in sight and it may not: pressing would seem to do nothing. */
  reveals?: boolean;
}

/** Beside the control whose action failed. */
export function InlineError({ error, reveals }: InlineErrorProps) {
  if (!error) return null;
  return (
    <p
      ref={reveals || error.reliedOnBy ? reveal : undefined}
      className="app-inline-error"
      role="alert"
    >
      {error.message} {error.reference && <small dir="ltr">{error.reference}</small>}
      {error.reliedOnBy && <RelyingLinks records={error.reliedOnBy} />}
      {error.isReplaced && <NewVersionButton />}
    </p>
  );
}
