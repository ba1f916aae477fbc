import { useEffect, useEffectEvent } from 'react';
import type { MailAction, MailMessage, MailThread } from '#contracts/mailbox/mail.ts';
import { useAction } from '#core/async/use-action.ts';
import { useIsShown } from '#core/async/use-is-shown.ts';
import { useLatest } from '#core/async/use-latest.ts';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import { type ComposeSeed, fetchDraft } from '#mailbox/compose/compose-seed.ts';
import { findBegun, findUnsaved } from '#mailbox/compose/open-drafts.ts';
import { useMailboxAction } from '#mailbox/kit/use-mailbox-action.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { focusOpenRow } from './open-row.ts';
import type { ThreadReaderProps } from './thread-reader.tsx';

/** Also marks the thread read, without a word if that fails. */
export function useReaderActions(
  { mailbox, threadId, lookCount, onChanged, onBack, onCompose }: ThreadReaderProps,
  thread: MailThread,
  newest: MailMessage | undefined,
  onStarred: (starred: boolean) => void,
) {
  const api = useMailboxApi();
  const { run, busy, notice, error } = useMailboxAction();
  const marking = useAction();
  const isShown = useIsShown();
  const answers = useLatest();
  const send = (action: MailAction) =>
    api.act(
      mailbox.id,
      { action, threadIds: [threadId] },
      { seen: { newestAt: newest?.receivedAt } },
    );

  // Once for each message that arrives: whoever marks an open thread unread means it.
  const markRead = useEffectEvent((isWanted: boolean) => {
    if (isWanted && mailbox.access.organize)
      void marking.run(() => send('read').then(() => onChanged('read')));
  });
  useEffect(() => markRead(thread.unreadCount !== 0), [newest?.id]);
  useReloadOn(lookCount, { reload: () => markRead(true) });

  async function act(action: MailAction) {
    if (!(await run(() => send(action)))) return;
    const isStar = action === 'star' || action === 'unstar';
    // Once its row has gone, the next mail's has the focus.
    if (!isStar && isShown.current) focusOpenRow();
    onChanged(action);
    if (isStar) onStarred(action === 'star');
    // Whoever has opened another thread meanwhile stays there.
    else if (isShown.current) onBack();
  }

  /** Asked for again, it is the answer that was begun, here or on another device. */
  async function answer(seed: ComposeSeed & { source: MailMessage }) {
    const signal = answers.begin();
    const begun = seed.draftText ? undefined : await findBegun(api, seed);
    if (!signal.aborted) onCompose(begun ?? seed);
  }

  async function continueDraft(id: string) {
    const seed =
      findUnsaved((one) => one.writes(id)) ?? (await run(() => fetchDraft(api, mailbox.id, id)));
    if (!seed || !isShown.current) return;
    onCompose(seed);
    // What is read here would soon be out of date.
    onBack();
  }

  return { act, answer, continueDraft, busy, notice, error };
}
