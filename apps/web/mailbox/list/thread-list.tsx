/*
 * Puts together the column of threads: head, search, tabs, bulk bar, messages and rows. The typed
 * text becomes a delayed query, which goes with the tab and the scope into `useThreads`. The list
 * that comes back feeds `useThreadActions`, which supplies the selection and `act`. A row's own
 * buttons and the bulk bar both end in that same `act`, so their progress, notice and error come
 * from one `runner`.
 */
import { Inbox, PanelLeft, PenLine, RefreshCw } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import type { MailFolder } from '#contracts/mailbox/mail.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { MoreButton } from '#core/kit/lists/load-more.tsx';
import { Button, IconButton } from '#core/kit/overlay/buttons.tsx';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { EmptyState, SkeletonLines } from '#core/kit/page/states.tsx';
import { PageTabs } from '#core/kit/page/tabs.tsx';
import { keepShown } from '#core/resources/keep-shown.ts';
import {
  MailboxErrorLine,
  MailboxNotice,
  MailboxResourceView,
} from '#mailbox/kit/mailbox-states.tsx';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import type { MailScope } from '#mailbox/page/scope-rules.ts';
import { BulkToolbar } from './bulk-toolbar.tsx';
import { type FilterTab, leavesList } from './list-rules.ts';
import { ThreadRows } from './thread-rows.tsx';
import { type DoneInReader, useThreadActions } from './use-thread-actions.ts';
import { useThreads } from './use-threads.ts';
import './thread-list.css';

/**
 * The query follows the field only after this pause, so that not every keystroke changes it.
 */
const SEARCH_DELAY_MS = 350;
const MAX_QUERY_LENGTH = 200;
/**
 * Pairs of tab value and text key, in the order they are shown.
 */
const TABS = [
  ['all', 'tabAll'],
  ['unread', 'filterUnread'],
  ['attachments', 'filterAttachments'],
] as const;

interface ThreadListProps {
  mailbox: Mailbox;
  scope: MailScope;
  scopeLabel: string;
  folders: MailFolder[];
  openId: string | undefined;
  refreshCount: number;
  done: DoneInReader | null;
  /**
   * Without it the head has no sync button.
   */
  sync?: { title: string; busy: boolean; run(): void };
  onShowFolders?(): void;
  /** Where the folders, and "New message" above them, can be out of sight. */
  onCompose?(): void;
  onOpen(id: string): void;
  /** With the threads that were put away. */
  onChanged(left: readonly string[]): void;
  /** What the page has to say, below the filters. */
  children: ReactNode;
}

export function ThreadList(props: ThreadListProps) {
  const { e } = useMailboxText();
  const { mailbox, scope, scopeLabel, refreshCount } = props;
  const [typed, setTyped] = useState('');
  // Only the query is delayed, trimmed and cut; the field shows `typed` as it is. Typing "
  // invoice " searches for "invoice", and blanks alone leave the query empty, which counts as no
  // search. The cut comes after the trim, so blanks in front use up none of the 200 characters.
  const query = useDebouncedValue(typed, SEARCH_DELAY_MS).trim().slice(0, MAX_QUERY_LENGTH);
  const [tab, setTab] = useState<FilterTab>('all');
  // `list` carries the loading state and `threads` the rows to draw. The rest, such as `hasMore`,
  // `loadMore` and `cutAt`, is gathered in `paging`.
  const { list, threads, leave, ...paging } = useThreads({
    mailboxId: mailbox.id,
    scope,
    tab,
    query,
    refreshCount,
    openId: props.openId,
  });
  // The function passed here says whether an action takes its threads out of the list. For
  // 'archive' it gives true in the inbox, but false during a search. `leave` comes from
  // `useThreads`, so that hook has to run first.
  const { runner, act, selection, select, selectOnly } = useThreadActions(
    mailbox.id,
    list,
    // A search finds mail wherever it lies, but nobody looks for what they throw away.
    (action) =>
      query ? action === 'trash' || action === 'spam' : leavesList(action, scope, props.folders),
    leave,
    props.onChanged,
    props.done,
  );
  // The rows are memoized and need a function that keeps its identity. With a new one from the
  // parent at each draw, they would all be drawn again.
  const open = useSteadyCallback(props.onOpen);

  const shownIds = threads.map(({ id }) => id);
  // The selection is narrowed to the threads on show, in their order. An id that is still selected
  // but no longer shown is neither counted nor sent along with a bulk action.
  const selectedIds = shownIds.filter((id) => selection.has(id));
  // The short name lets the texts below take `{ q }` directly.
  const q = query;
  // The title for an empty list outside a search. Only the 'all' tab names the folder, since under
  // another tab the folder may hold mail that the filter leaves out.
  const unsearched =
    tab === 'all' ? e('emptyFolderTitle', { folder: scopeLabel }) : e('emptyFiltered');

  // Tabs and bulk bar take turns by the number of selected rows. Selecting all means the loaded
  // rows: with 50 on show and more to come, it takes 50. The empty state needs both no threads and
  // no further page, because otherwise the button that loads the next ones would vanish along with
  // the last row.
  return (
    <div className="mb-list">
      <div className="mb-list-top">
        <ListHead {...props} title={query ? e('searchMailbox') : scopeLabel} />
        <SearchInput
          label={e('searchMailbox')}
          placeholder={e('searchPlaceholder')}
          value={typed}
          onChange={setTyped}
        />
        {/* The bar takes its place, so that no row moves from the pointer. */}
        {selectedIds.length === 0 && (
          <PageTabs
            label={e('filters')}
            value={tab}
            onChange={setTab}
            items={TABS.map(([value, label]) => ({ value, label: e(label) }))}
          />
        )}
        {query && (
          <p className="mb-search-scope">
            <span>
              {e('searchScope', { q })} {paging.cutAt && e('searchCut', { n: paging.cutAt })}
            </span>
            <Button variant="tertiary" size="sm" onClick={() => setTyped('')}>
              {e('clearSearch')}
            </Button>
          </p>
        )}
        {props.children}
        {mailbox.access.organize && selectedIds.length > 0 && (
          <BulkToolbar
            scope={scope}
            folders={props.folders}
            count={selectedIds.length}
            isAll={selectedIds.length === shownIds.length}
            busy={runner.busy}
            onSelectAll={(isAll) => selectOnly(isAll ? shownIds : [])}
            onRun={(action, folderId) => act(action, selectedIds, folderId)}
          />
        )}
        <MailboxNotice message={runner.notice} />
        <MailboxErrorLine error={runner.error} />
      </div>
      <div className="mb-list-body">
        <MailboxResourceView
          resource={keepShown(list, threads.length === 0)}
          loading={<SkeletonLines rows={7} />}
        >
          {() =>
            threads.length === 0 && !paging.hasMore ? (
              <EmptyState icon={<Inbox />} title={query ? e('emptySearch', { q }) : unsearched} />
            ) : (
              <>
                {/* All that was loaded has just been filed, and the next ones are on their way. */}
                {threads.length === 0 && list.state === 'loading' && <SkeletonLines rows={7} />}
                <ThreadRows
                  threads={threads}
                  openId={props.openId}
                  selection={selection}
                  view={scope.view}
                  canOrganize={mailbox.access.organize}
                  onOpen={open}
                  onSelect={select}
                  onAct={act}
                />
                {paging.hasMore && (
                  <MoreButton
                    className="mb-more"
                    disabled={paging.isLoadingMore}
                    onMore={paging.loadMore}
                  >
                    {e(paging.isLoadingMore ? 'loading' : 'loadMore')}
                  </MoreButton>
                )}
              </>
            )
          }
        </MailboxResourceView>
      </div>
    </div>
  );
}

type ListHeadProps = Pick<ThreadListProps, 'sync' | 'onShowFolders' | 'onCompose'> & {
  title: string;
};

/**
 * It is handed all the props of the list by spreading, but reads only these four. Each button
 * depends on its own prop. While a sync is busy its button shows a spinner and is disabled, so
 * that a second click starts nothing.
 */
function ListHead({ title, sync, onShowFolders, onCompose }: ListHeadProps) {
  const { e } = useMailboxText();
  return (
    <header>
      {onShowFolders && (
        <IconButton
          className="mb-narrow-only"
          label={e('showFolders')}
          icon={<PanelLeft />}
          onClick={onShowFolders}
        />
      )}
      <h1>
        <bdi>{title}</bdi>
      </h1>
      {onCompose && (
        <IconButton
          className="mb-narrow-only"
          label={e('newMessage')}
          icon={<PenLine />}
          onClick={onCompose}
        />
      )}
      {sync && (
        <IconButton
          label={sync.title}
          icon={sync.busy ? <span className="vk-spinner" /> : <RefreshCw />}
          disabled={sync.busy}
          onClick={sync.run}
        />
      )}
    </header>
  );
}
