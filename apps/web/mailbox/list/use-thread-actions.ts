/*
 * Carries out mail actions on threads of a list and keeps the rows, the selection and the notice
 * in step. `act` sends the ids to the service in groups, then changes the rows, reports the count
 * and empties the selection. An action already done in the reader comes in as `done` and goes
 * through the same `show` and `tell`, without another request. The caller decides through
 * `leavesList` which actions take a row away, and hears of changes through `onChanged`.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import type { MailAction, MailThread, MailThreadPage } from '#contracts/mailbox/mail.ts';
import { MAX_THREADS_PER_ACTION } from '#contracts/mailbox/mailbox-limits.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import type { Resource } from '#core/resources/use-resource.ts';
import { useMailboxAction } from '#mailbox/kit/use-mailbox-action.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';

/**
 * An action with an entry here is visible on the row itself, so `tell` gives no notice for it.
 */
const PATCHES: Partial<Record<MailAction, Partial<MailThread>>> = {
  star: { starred: true },
  unstar: { starred: false },
  read: { unreadCount: 0 },
  unread: { unreadCount: 1 },
};

/** A draft stays among the drafts until it is sent. */
const FILING: readonly MailAction[] = ['archive', 'move', 'spam', 'not_spam'];

export interface DoneInReader {
  action: MailAction;
  threadId: string;
}

export function useThreadActions(
  mailboxId: string,
  list: Resource<MailThreadPage>,
  leavesList: (action: MailAction) => boolean,
  leave: (ids: readonly string[]) => void,
  onChanged: (left: readonly string[]) => void,
  done: DoneInReader | null,
) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const runner = useMailboxAction();
  const [selection, setSelection] = useState<ReadonlySet<string>>(new Set());

  /** At once: loading all open pages anew may take seconds. */
  function show(action: MailAction, ids: readonly string[]) {
    if (leavesList(action)) return leave(ids);
    // An action without a patch spreads undefined, which leaves the fields as they were.
    const changed = (thread: MailThread) =>
      ids.includes(thread.id) ? { ...thread, ...PATCHES[action] } : thread;
    list.set((was) => ({ ...was, items: was.items.map(changed) }));
  }

  /** Whoever put something away by mistake reads where it went. */
  function tell(action: MailAction, updated: number, stayed?: string) {
    if (PATCHES[action]) return;
    const isPutAway = action === 'archive' || action === 'trash' || action === 'spam';
    const done = isPutAway
      ? e('movedTo', { place: e(`v_${action}`), n: updated })
      : e('updatedCount', { n: updated });
    // With 0 updated and a `stayed` text, that text stands alone; with 3 updated, both are joined.
    runner.setNotice([(updated > 0 || !stayed) && done, stayed].filter(Boolean).join(' · '));
  }

  // Sees the latest props without being a dependency, so the effect runs for a new `done` and not
  // for each render.
  const showDone = useEffectEvent((action: MailAction, id: string) => {
    show(action, [id]);
    tell(action, 1);
  });
  useEffect(() => {
    if (done) showDone(done.action, done.threadId);
  }, [done]);

  const act = useSteadyCallback(async (action: MailAction, ids: string[], folderId?: string) => {
    if (ids.length === 0) return;
    // Kept outside the run, so that groups done before a failure still count.
    let updated = 0;
    // The list is some seconds old, and a thread may have gone on.
    const shownAt = list.data?.items.map(({ lastMessageAt }) => lastMessageAt ?? '') ?? [];
    // Text order puts the newest time last. A missing time became '' and sorts first; an empty
    // list gives undefined.
    const seen = { newestAt: shownAt.sort().at(-1) || undefined };
    const isDone = await runner.run(async () => {
      // If the limit were 100, 250 ids would go as 100, 100 and 50, each group waiting for the one
      // before.
      for (let start = 0; start < ids.length; start += MAX_THREADS_PER_ACTION) {
        const threadIds = ids.slice(start, start + MAX_THREADS_PER_ACTION);
        updated += (await api.act(mailboxId, { action, threadIds, folderId }, { seen })).updated;
      }
      return true;
    });
    if (isDone) {
      show(action, ids);
      // Filing 5 threads with 3 updated adds the text about drafts.
      const hasStayed = FILING.includes(action) && updated < ids.length;
      tell(action, updated, hasStayed ? e('draftsStay') : undefined);
      setSelection(new Set());
    }
    // Also when a later group failed: the earlier ones have happened.
    if (isDone || updated > 0) onChanged(isDone && leavesList(action) ? ids : []);
  });

  const select = useSteadyCallback((id: string, isSelected: boolean) => {
    setSelection(
      (was) => new Set(isSelected ? [...was, id] : [...was].filter((one) => one !== id)),
    );
  });

  return {
    runner,
    act,
    selection,
    select,
    selectOnly: (ids: string[]) => setSelection(new Set(ids)),
  };
}
