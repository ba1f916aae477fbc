/*
 * Runs the actions of an admin page one key at a time and keeps their notice and error for
 * display. Errors come from the runner or are set by hand, and one set by hand is shown first
 * until the next run or `clear`.
 */
import { useEffect, useRef, useState } from 'react';
import { useAction } from '#core/async/use-action.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { describeSettingsFailure, useSupportAdminText } from '#support/settings/settings-texts.ts';

export const NOTICE_MS = 4000;

export type AdminAction = ReturnType<typeof useAdminAction>;

/**
 * `busy` is the key of the action that runs. `run` never rejects: it tells whether it worked.
 * A dialog that is closed before its action fails hands the failure to `onLateFailure`.
 */
export function useAdminAction(onLateFailure?: (failure: unknown) => void) {
  const { sa, err } = useSupportAdminText();
  const runner = useAction({ describe: describeSettingsFailure, noticeMs: NOTICE_MS });
  const [ownError, setOwnError] = useState<DisplayableError | null>(null);

  // Set again in the effect, not just initially: Strict Mode runs the cleanup once and mounts
  // again, which would otherwise leave it false.
  const isShown = useRef(true);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  function fail(failure: unknown): never {
    if (!isShown.current) onLateFailure?.(failure);
    throw failure;
  }

  async function run(key: string, action: () => Promise<unknown>, notice?: string) {
    setOwnError(null);
    // Mapped to true, so that an action which resolves with nothing still counts as a success.
    const outcome = await runner.run(() => action().then(() => true, fail), { key, notice });
    return outcome === true;
  }

  function setError(error: DisplayableError | null) {
    // A running action is left alone, so that its busy key stays.
    if (!runner.busy) runner.clear();
    setOwnError(error);
  }

  function reportLate(failure: unknown) {
    const { message, ...reference } = err(failure);
    setOwnError({ ...reference, message: sa('failedAfterClosing', { reason: message }) });
  }

  return {
    busy: runner.busyKey,
    error: ownError ?? runner.error,
    notice: runner.notice,
    run,
    setError,
    reportLate,
    clear: () => setError(null),
  };
}
