/*
 * Runs actions with the mailbox's error messages and a five-second notice time.
 */
import { useAction } from '#core/async/use-action.ts';
import { mailboxErrorMessage } from '#mailbox/mailbox-texts.ts';

const NOTICE_MS = 5000;

export const useMailboxAction = () =>
  useAction({ describe: mailboxErrorMessage, noticeMs: NOTICE_MS });
