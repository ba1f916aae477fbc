/*
 * Wraps the shared action runner for settings. Failures also pass through `tellWhatIsGone`, so
 * that an invalid reference makes open lookups load again, and `reportLate` words a failure whose
 * dialog has already closed.
 */
import { useAction } from '#core/async/use-action.ts';
import { describeSettingsFailure, useSupportAdminText } from '#support/settings/settings-texts.ts';
import { tellWhatIsGone } from './settings-lookups.ts';

export const NOTICE_MS = 4000;

/** A dialog that is closed before its action fails hands the failure to `onLateFailure`. */
export function useSettingsAction(onLateFailure?: (failure: unknown) => void) {
  const { sa, err } = useSupportAdminText();
  const action = useAction({
    describe: describeSettingsFailure,
    noticeMs: NOTICE_MS,
    onConflict: tellWhatIsGone,
    // The lookups are told first, whether or not the caller gave a handler.
    onLateFailure(failure) {
      tellWhatIsGone(failure);
      onLateFailure?.(failure);
    },
  });

  function reportLate(failure: unknown) {
    const { message, ...reference } = err(failure);
    action.setError({ ...reference, message: sa('failedAfterClosing', { reason: message }) });
  }

  return { ...action, reportLate };
}
