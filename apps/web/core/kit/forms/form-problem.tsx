import type { DisplayableError } from '#core/errors/errors.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useFormText } from './form-texts.ts';
import { InlineError } from './inline-error.tsx';

interface FormProblemProps {
  form: { hasConflict: boolean; error: DisplayableError | null; reload(): void };
  /** An area's own words for the conflict. */
  conflict?: string;
}

/** Why a `useVersionedForm` was not saved, and after a conflict the way on. */
export function FormProblem({ form, conflict }: FormProblemProps) {
  const t = useFormText();
  if (!form.hasConflict) return <InlineError error={form.error} />;
  return (
    <div className="app-conflict" role="alert">
      <p>{conflict ?? t('conflict')}</p>
      <SecondaryButton size="sm" onClick={form.reload}>
        {t('reload')}
      </SecondaryButton>
    </div>
  );
}
