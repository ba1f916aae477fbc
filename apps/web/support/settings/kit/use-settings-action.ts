import { useAction } from '#core/async/use-action.ts';
import { useIsShown } from '#core/async/use-is-shown.ts';
import { describeSettingsFailure, useSupportAdminText } from '#support/settings/settings-texts.ts';
import { passOnRefusal } from './settings-lookups.ts';

export const NOTICE_MS = 4000;

export type SettingsAction = ReturnType<typeof useSettingsAction>;

/**
 * `busy` is the key of the action that runs. `run` never rejects: it tells whether it worked.
 * A dialog that is closed before its action fails hands the failure to `onLateFailure`.
 */
export function useSettingsAction(onLateFailure?: (failure: unknown) => void) {
  const { sa, err } = useSupportAdminText();
  const runner = useAction({ describe: describeSettingsFailure, noticeMs: NOTICE_MS });

  const isShown = useIsShown();

  function fail(failure: unknown): never {
    if (!isShown.current) onLateFailure?.(failure);
    passOnRefusal(failure);
  }

  async function run(key: string, action: () => Promise<unknown>, notice?: string) {
    return !!(await runner.run(() => action().catch(fail), { key, notice }));
  }

  function reportLate(failure: unknown) {
    const { message, ...reference } = err(failure);
    runner.setError({ ...reference, message: sa('failedAfterClosing', { reason: message }) });
  }

  return {
    busy: runner.busyKey,
    error: runner.error,
    notice: runner.notice,
    run,
    setError: runner.setError,
    reportLate,
    clear: runner.clear,
  };
}
