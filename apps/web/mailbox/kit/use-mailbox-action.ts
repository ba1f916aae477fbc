import { useCallback, useState } from 'react';
import { useAction } from '#core/async/use-action.ts';
import { useFleeting } from '#core/async/use-fleeting.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { mailboxErrorMessage } from '#mailbox/mailbox-texts.ts';

const NOTICE_MS = 5000;

export type MailboxAction = ReturnType<typeof useMailboxAction>;

/** `run` answers the task's result, or nothing when it failed. Runs are not queued. */
export function useMailboxAction() {
  const action = useAction({ describe: mailboxErrorMessage });
  const [ownError, setError] = useState<DisplayableError | null>(null);
  // In an object, so that the same text again starts the time anew.
  const [notice, show] = useFleeting<{ text: string }>(NOTICE_MS);
  const setNotice = useCallback((text?: string | null) => show(text ? { text } : null), [show]);

  const run = useCallback(
    <Result>(key: string, task: () => Promise<Result>, noticeText?: string) => {
      setError(null);
      setNotice(null);
      return action.run(task, { key, onDone: () => noticeText && setNotice(noticeText) });
    },
    [action.run, setNotice],
  );

  function clear() {
    setError(null);
    if (action.error) action.clear();
  }

  return {
    busy: action.busyKey,
    error: ownError ?? action.error,
    notice: notice?.text ?? null,
    run,
    setError,
    setNotice,
    clear,
  };
}
