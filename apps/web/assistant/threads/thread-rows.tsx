import { Pin, Trash2 } from 'lucide-react';
import { useId } from 'react';
import { Link } from 'react-router';
import { threadLink } from '#assistant/assistant-links.ts';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { useAssistantBase } from '#assistant/use-assistant-base.ts';
import type { AssistantThread } from '#contracts/assistant/assistant.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { type ThreadList, threadTitle } from './use-thread-list.ts';
import './threads.css';

const SEARCHED_ABOVE = 5;

export interface ThreadRowsProps {
  list: ThreadList;
  threadId?: string;
  /** A second line with the AI employee's name, or the date. */
  hasDetail?: boolean;
  onDeleted?(threadId: string): void;
  onDeleteFailed(): void;
}

export function ThreadRows(props: ThreadRowsProps) {
  const { z } = useAssistantText();
  const { threads, query, setQuery, failed, hasMore, reload, loadMore } = props.list;
  const search = z('searchConversations');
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
          <ThreadRow key={thread.id} thread={thread} {...props} />
        ))}
      </ul>
      {hasMore && (
        <Button size="sm" variant="ghost" onClick={loadMore}>
          {z('loadOlder')}
        </Button>
      )}
    </div>
  );
}

function ThreadRow(props: ThreadRowsProps & { thread: AssistantThread }) {
  const { thread, list, threadId, hasDetail, onDeleted, onDeleteFailed } = props;
  const { z, language } = useAssistantText();
  const base = useAssistantBase();
  const titleId = useId();
  const title = threadTitle(thread, z);
  const isEmployee = thread.agent.kind === 'employee';
  const remove = () =>
    list.remove(thread.id).then((isRemoved) => isRemoved && onDeleted?.(thread.id), onDeleteFailed);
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
        onClick={remove}
      />
    </li>
  );
}
