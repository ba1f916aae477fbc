import { useCallback } from 'react';
import { type RunnerOptions, useAction } from './use-action.ts';

/** `useAction` in its short form: `onDone` gets the result, then the page reloads. */
export function useWorkRunner(reload?: () => void, describe?: RunnerOptions['describe']) {
  const { run: runAction, busy, error, clear } = useAction({ reload, describe });
  const run = useCallback(
    <Result>(action: () => Promise<Result>, onDone?: (result: Result) => void) =>
      runAction(action, { onDone }),
    [runAction],
  );
  return { run, busy, error, clear };
}
