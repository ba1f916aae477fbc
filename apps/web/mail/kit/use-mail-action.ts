import { useCallback } from 'react';
import { type RunnerOptions, useAction } from '#core/async/use-action.ts';
import { hasCode } from '#core/service/api-error.ts';

interface MailActionOptions extends RunnerOptions {
  /** Loads the record again: a colleague has changed it since. The error stays on the screen. */
  onConflict?(): void;
}

/** `useAction` for records that carry a version. */
export function useMailAction({ onConflict, ...options }: MailActionOptions = {}) {
  const { run: runAction, ...action } = useAction(options);
  const run = useCallback<typeof runAction>(
    (act, options) =>
      runAction(async () => {
        try {
          return await act();
        } catch (failure) {
          if (hasCode(failure, 'VERSION_CONFLICT')) onConflict?.();
          throw failure;
        }
      }, options),
    [runAction, onConflict],
  );
  return { ...action, run };
}
