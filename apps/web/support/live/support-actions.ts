import { useCallback } from 'react';
import { useAction } from '#core/async/use-action.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { codeOf, hasCode } from '#core/service/api-error.ts';
import { supportErrorMessage } from '#support/support-texts.ts';

/** After these, the data is loaded again and the member may simply try once more. */
const RETRY_SAFE_CODES: readonly string[] = [
  'VERSION_CONFLICT',
  'CUSTOMER_WROTE',
  'ALREADY_ASSIGNED',
  'INVALID_TRANSITION',
];

type SupportFailure = DisplayableError & { code?: string };

/** For ticket and visitor pages. `run` never rejects; `setError` shows a refusal of the page's own. */
export function useSupportAction(onDone?: () => void) {
  const action = useAction({ afterSuccess: onDone, describe: supportErrorMessage });
  const { run: runAction, busy, setError, clear } = action;

  const run = useCallback(
    <Result>(act: () => Promise<Result>, onSuccess?: (result: Result) => void) =>
      runAction(act, { onDone: onSuccess }),
    [runAction],
  );

  const error: SupportFailure | null = action.error && {
    ...action.error,
    code: codeOf(action.failure),
  };
  return { busy, error, run, setError, clear };
}

/** `onStale` is called when somebody else was quicker: the error then stands beside fresh data. */
export function useConversationAction(onStale?: () => void) {
  const { run: runAction, setError: fail, ...state } = useSupportAction();
  const refresh = useSteadyCallback(() => onStale?.());

  const run = useCallback(
    <Result>(action: () => Promise<Result>, onSuccess?: (result: Result) => void) =>
      runAction(
        () =>
          action().catch((failure: unknown) => {
            if (hasCode(failure, ...RETRY_SAFE_CODES)) refresh();
            throw failure;
          }),
        onSuccess,
      ),
    [runAction, refresh],
  );
  return { ...state, run, fail };
}
