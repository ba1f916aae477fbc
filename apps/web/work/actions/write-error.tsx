import type { ActionRunner } from '#core/async/use-action.ts';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { hasCode } from '#core/service/api-error.ts';

interface WriteErrorProps {
  action: Pick<ActionRunner, 'error' | 'failure' | 'clear'>;
  onReload(): void;
}

/** After a colleague's change no write succeeds until the record is loaded anew, so it offers that. */
export function WriteError({ action: { error, failure, clear }, onReload }: WriteErrorProps) {
  const hasConflict = hasCode(failure, 'VERSION_CONFLICT');
  function reload() {
    clear();
    onReload();
  }
  return <FormProblem form={{ hasConflict, error, reload }} conflict={error?.message} />;
}
