/*
 * Lists the conversations with search, retry, loading of older ones and deletion. All data and
 * requests belong to the ThreadList passed in; the only state kept here is which thread is about
 * to be deleted. A row reports its thread upwards, that opens the one dialog, and the dialog
 * removes the thread through the list before telling the page.
 */
import { Pin, Trash2 } from 'lucide-react';
import { useId, useState } from 'react';
import { Link } from 'react-router';
import { threadLink } from '#assistant/assistant-links.ts';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { useAssistantBase } from '#assistant/use-assistant-base.ts';
import type { AssistantThread } from '#contracts/assistant/assistant.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { type ThreadList, threadTitle } from './use-thread-list.ts';
import './threads.css';

/**
 * Five threads show no search field, six do. A running query keeps the field in place even when
 * fewer match; otherwise it would vanish while someone types.
 */
const SEARCHED_ABOVE = 5;

export interface ThreadRowsProps {
  list: ThreadList;
  threadId?: string;
  /** A second line with the AI employee's name, or the date. */
  hasDetail?: boolean;
  /**
   * Receives the id of the removed thread, so that a page showing it can react.
   */
  onDeleted?(threadId: string): void;
}

export function ThreadRows(props: ThreadRowsProps) {
  const { z } = useAssistantText();
  // failed can be true while threads are still there, as after a failed loadMore. The alert then
  // stands above the rows instead of replacing them.
  const { threads, query, setQuery, failed, hasMore, reload, loadMore } = props.list;
  const search = z('searchConversations');
  // Holds the whole thread, not its id, so the dialog has a title to show without looking it up.
  // Null means that no dialog is open.
  const [deleting, setDeleting] = useState<AssistantThread | null>(null);
  // "No matches" needs a query and no failure, so a failed search is not passed off as an empty
  // result.
  return (
    <div className="ai-threads">
      {(query || threads.length > SEARCHED_ABOVE) && (
        <SearchInput
          size="sm"
          label={search}
          placeholder={search}
          value={query}
          onChange={setQuery}
        />
      )}
      {failed && (
        <p className="app-note" role="alert">
          {z('conversationsFailed')}{' '}
          <SecondaryButton size="sm" onClick={reload}>
            {z('retry')}
          </SecondaryButton>
        </p>
      )}
      {!failed && query && threads.length === 0 && <p className="app-note">{z('noMatches')}</p>}
      <ul ref={keepFocusInList}>
        {threads.map((thread) => (
          <ThreadRow key={thread.id} thread={thread} {...props} onDelete={setDeleting} />
        ))}
      </ul>
      {hasMore && (
        <Button size="sm" variant="ghost" onClick={loadMore}>
          {z('loadOlder')}
        </Button>
      )}
      {deleting && <DeleteDialog {...props} thread={deleting} onClose={() => setDeleting(null)} />}
    </div>
  );
}

/**
 * Rows get all the props of the list and pick what they need; onDelete only asks for deletion and
 * removes nothing.
 */
interface ThreadRowProps extends ThreadRowsProps {
  thread: AssistantThread;
  onDelete(thread: AssistantThread): void;
}

function ThreadRow({ thread, threadId, hasDetail, onDelete }: ThreadRowProps) {
  const { z, language } = useAssistantText();
  const base = useAssistantBase();
  // Every delete button carries the same label, so aria-describedby points to the title to tell
  // which conversation it means.
  const titleId = useId();
  const title = threadTitle(thread, z);
  // The second line is the employee's name for an employee's thread, and the date of the last
  // message for others.
  const isEmployee = thread.agent.kind === 'employee';
  // The pin wins over the dot: a thread with a slot shows no dot even if it belongs to an
  // employee. Titles sit in bdi because their script may differ from that of the page.
  return (
    <li className="ai-thread">
      <Link
        to={threadLink(base, thread.id)}
        title={title}
        aria-current={thread.id === threadId ? 'page' : undefined}
      >
        {thread.slot && <Pin role="img" aria-label={z('pinned')} />}
        {!thread.slot && isEmployee && <i className="vk-dot" data-tone="purple" />}
        <span>
          <bdi id={titleId}>{title}</bdi>
          {hasDetail && (
            <small>
              {isEmployee ? thread.agent.name : formatMediumDate(thread.lastMessageAt, language)}
            </small>
          )}
        </span>
      </Link>
      <Button
        size="sm"
        variant="ghost"
        icon={<Trash2 />}
        aria-label={z('delete')}
        aria-describedby={titleId}
        data-tip={z('delete')}
        onClick={() => onDelete(thread)}
      />
    </li>
  );
}

interface DeleteDialogProps extends ThreadRowsProps {
  thread: AssistantThread;
  onClose(): void;
}

function DeleteDialog({ thread, list, onDeleted, onClose }: DeleteDialogProps) {
  const { z } = useAssistantText();
  const { run, busy, error } = useAction();
  function remove() {
    // The dialog closes first and onDeleted follows, with the id taken from this render's thread.
    // An error goes to the dialog, which shows it.
    void run(() => list.remove(thread.id), {
      onDone() {
        onClose();
        onDeleted?.(thread.id);
      },
    });
  }
  return (
    <ConfirmDialog
      danger
      title={<bdi>{threadTitle(thread, z)}</bdi>}
      lead={z('deleteConfirm')}
      confirm={z('delete')}
      {...{ busy, error, onClose }}
      onConfirm={remove}
    />
  );
}
