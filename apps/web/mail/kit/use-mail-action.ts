import { useCallback } from 'react';
import { type RunnerOptions, useAction } from '#core/async/use-action.ts';
import { isRefusal } from '#core/service/api-error.ts';

interface MailActionOptions extends RunnerOptions {
  /** After a refusal, loads the record again: it has often changed since. The error stays. */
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
          if (isRefusal(failure)) onConflict?.();
          throw failure;
        }
      }, options),
    [runAction, onConflict],
  );
  return { ...action, run };
}
