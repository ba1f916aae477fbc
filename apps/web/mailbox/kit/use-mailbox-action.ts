import { useCallback } from 'react';
import { useAction } from '#core/async/use-action.ts';
import { useFleeting } from '#core/async/use-fleeting.ts';
import { mailboxErrorMessage } from '#mailbox/mailbox-texts.ts';

const NOTICE_MS = 5000;

export type MailboxAction = ReturnType<typeof useMailboxAction>;

/** `run` answers the task's result, or nothing when it failed. Runs are not queued. */
export function useMailboxAction() {
  const {
    run: runAction,
    busyKey,
    error,
    setError,
    clear,
  } = useAction({ describe: mailboxErrorMessage });
  // In an object, so that the same text again starts the time anew.
  const [notice, show] = useFleeting<{ text: string }>(NOTICE_MS);
  const setNotice = useCallback((text?: string | null) => show(text ? { text } : null), [show]);

  const run = useCallback(
    <Result>(key: string, task: () => Promise<Result>, noticeText?: string) => {
      setNotice(null);
      return runAction(task, { key, onDone: () => noticeText && setNotice(noticeText) });
    },
    [runAction, setNotice],
  );

  return { busy: busyKey, error, notice: notice?.text ?? null, run, setError, setNotice, clear };
}
