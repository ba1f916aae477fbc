/*
 * Lays out one mailbox: navigation, thread list, reader and composer, with the notices between
 * them. The address holds the scope and the open thread, so moving between them means navigating,
 * while the composer's seed and the narrow navigation are local state. Changes meet in
 * `threadChanged`, which renews the list, the folder counts and the mailboxes. Counters carry the
 * wish to look again down to the list and the reader, and `done` tells the list what was done in
 * the reader.
 */
import { Mail } from 'lucide-react';
import { useReducer, useState } from 'react';
import { useNavigate, useParams, useSearchParams } from 'react-router';
import type { MailFolder } from '#contracts/mailbox/mail.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { usePollWhileVisible } from '#core/async/use-interval.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import { isUuid } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import type { ComposeSeed } from '#mailbox/compose/compose-seed.ts';
import { useLastClosed } from '#mailbox/compose/open-drafts.ts';
import { MailboxErrorLine, MailboxNotice } from '#mailbox/kit/mailbox-states.tsx';
import { LOOK_FOR_MAIL_MS } from '#mailbox/kit/new-mail-polling.ts';
import { useMailboxAction } from '#mailbox/kit/use-mailbox-action.ts';
import { useMailboxResource } from '#mailbox/kit/use-mailbox-resource.ts';
import { useReconnect } from '#mailbox/kit/use-reconnect.ts';
import { ThreadList } from '#mailbox/list/thread-list.tsx';
import type { DoneInReader } from '#mailbox/list/use-thread-actions.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { mailPath } from '#mailbox/mailbox-links.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { ThreadReader } from '#mailbox/reader/thread-reader.tsx';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import { ComposerSlot } from './composer-slot.tsx';
import { FolderNav } from './folder-nav.tsx';
import { MailboxHealthBanner } from './health-banner.tsx';
import { readScope, scopePath, scopeQuery } from './scope-rules.ts';
import { useFolderSidebar } from './use-folder-sidebar.tsx';
import './mailbox-page.css';

/**
 * One shared array, so that `folders` keeps its identity until the answer comes.
 */
const NO_FOLDERS: MailFolder[] = [];

export interface MailboxPageProps {
  mailbox: Mailbox;
  /** Those in the navigation. */
  mailboxes: Mailbox[];
  onChanged(): void;
}

export function MailboxPage({ mailbox, mailboxes, onChanged }: MailboxPageProps) {
  const { e, language } = useMailboxText();
  const api = useMailboxApi();
  const base = mailPath(useWorkspace().organizationId);
  const navigate = useNavigate();
  const { scope, threadId } = useMailScope();
  const folderList = useMailboxResource(() => api.folders(mailbox.id), [api, mailbox.id]);
  // As often as the mailboxes, so that the counts of both agree.
  usePollWhileVisible(folderList.reload, LOOK_FOR_MAIL_MS, folderList.state !== 'loading');
  const folders = folderList.data?.folders ?? NO_FOLDERS;
  const action = useMailboxAction();
  // Apart from `action`, since its messages move to the reader when a thread is open, and a sync
  // must not wipe them out.
  const sending = useMailboxAction();
  const reconnect = useReconnect(action.run, () => navigate(`${base}/accounts`));
  // The composer is open exactly while this is set.
  const [seed, setSeed] = useState<ComposeSeed | null>(null);
  const [isNavOpen, setNavOpen] = useState(false);
  // Raising the count asks the thread list to reload in place, without losing its state as a new
  // key would.
  const [refreshCount, refreshList] = useReducer((count: number) => count + 1, 0);
  const [done, setDone] = useState<DoneInReader | null>(null);
  // The same for the reader: raised after sending, and when the row of the open thread is clicked
  // again.
  const [lookCount, lookAgain] = useReducer((count: number) => count + 1, 0);

  const onCompose = () => setSeed({ kind: 'new', mailboxId: mailbox.id });
  const nav = { base, mailboxes, current: mailbox, folders, scope, onCompose };
  // When this is true, the folders are not drawn a second time inside the page.
  const isInSidebar = useFolderSidebar(nav);

  /** Whoever changed it may look at another list by now. */
  function threadChanged() {
    refreshList();
    folderList.reload();
    onChanged();
  }

  // Also after a mail was sent, which closes its composer.
  const closed = useLastClosed();
  useReloadOn(closed.count, {
    reload() {
      threadChanged();
      if (!closed.ending) return;
      // The "Drafts" and "Sent" beside this text are those of the mailbox that is shown.
      const other = mailboxes.find(({ id }) => id === closed.mailboxId && id !== mailbox.id);
      // The ending is itself the key of its text. The address is isolated so that its writing
      // direction does not disturb the words around it.
      const message = (other ? `${isolateText(other.address)}: ` : '') + e(closed.ending);
      // An ending in doubt must not read like a success, so it goes to the error line.
      if (closed.ending === 'closedInDoubt') sending.setError({ message });
      else say(message);
    },
  });

  function say(message: string) {
    // Removes an earlier error, which would otherwise stand beside the new notice.
    sending.clear();
    sending.setNotice(message);
  }

  function sent() {
    setSeed(null);
    // The open conversation may have gained the mail just sent.
    lookAgain();
    say(e('sentNotice'));
  }

  const sync = {
    title: mailbox.lastSyncedAt
      ? e('syncedAt', { time: formatDateTime(mailbox.lastSyncedAt, language) })
      : e('syncNow'),
    busy: action.busyKey === 'sync',
    // The key is what `busyKey` is compared with above, so a running reconnect does not show as a
    // sync. The notice says that the sync is queued, not that it is finished.
    run: () => action.run(() => api.sync(mailbox.id), { key: 'sync', notice: e('syncQueued') }),
  };
  // In a narrow place an open conversation hides the list.
  const sentNotice = (
    <>
      <MailboxNotice message={sending.notice} />
      <MailboxErrorLine error={sending.error} />
    </>
  );
  // Until the folders have loaded, or for an unknown id, the general word stands in for the name.
  const folderName = folders.find(({ id }) => id === scope.folderId)?.name ?? e('folders');
  // Also the key of the list: another scope starts it afresh with no selection, while opening a
  // thread leaves it as it is.
  const listPath = `${base}/${scopePath(mailbox.id, scope)}`;
  /** What is put away from its row closes, unless another was opened meanwhile. */
  const listChanged = useSteadyCallback((left: readonly string[]) => {
    threadChanged();
    // With a and b put away, an open b leads back to the list, and an open c stays.
    if (threadId && left.includes(threadId)) navigate(listPath);
  });
  // A mailbox opened from outside the member's list is put first: with A open and B and C listed,
  // the composer gets A, B, C.
  const senders = mailboxes.some(({ id }) => id === mailbox.id)
    ? mailboxes
    : [mailbox, ...mailboxes];

  return (
    <>
      <div className="mb-panes" data-screen={threadId ? 'message' : isNavOpen ? 'nav' : 'list'}>
        {!isInSidebar && (
          <nav className="mb-nav-pane" aria-label={e('folders')}>
            <FolderNav {...nav} onNavigate={() => setNavOpen(false)} />
          </nav>
        )}
        <ThreadList
          key={listPath}
          {...{ mailbox, scope, folders, refreshCount }}
          scopeLabel={scope.view ? e(`v_${scope.view}`) : folderName}
          openId={threadId}
          done={done}
          sync={mailbox.access.read ? sync : undefined}
          onShowFolders={isInSidebar ? undefined : () => setNavOpen(true)}
          onCompose={mailbox.access.send ? onCompose : undefined}
          onOpen={(id) =>
            id === threadId
              ? lookAgain()
              : navigate(`${base}/m/${mailbox.id}/t/${id}${scopeQuery(scope)}`)
          }
          onChanged={listChanged}
        >
          <MailboxHealthBanner
            mailbox={mailbox}
            busy={action.busy}
            onReconnect={() => reconnect(mailbox)}
          />
          <MailboxNotice message={action.notice} />
          {!threadId && sentNotice}
          <MailboxErrorLine error={action.error} />
        </ThreadList>
        <div className="mb-reader">
          {threadId && sentNotice}
          {threadId ? (
            <ThreadReader
              key={threadId}
              {...{ mailbox, threadId, folders, lookCount }}
              onBack={() => navigate(listPath)}
              onCompose={setSeed}
              onChanged={(action) => {
                // A new object each time, so the list also notices the same action done twice on
                // one thread.
                setDone({ action, threadId });
                // The list changes its row at once from `done`; this reload then brings the
                // service's own state.
                threadChanged();
              }}
            />
          ) : (
            <EmptyState icon={<Mail />} title={e('selectTitle')} />
          )}
        </div>
      </div>
      <ComposerSlot
        onReturn={setSeed}
        seed={seed}
        mailboxes={senders}
        onClose={() => setSeed(null)}
        onSent={sent}
      />
    </>
  );
}

function useMailScope() {
  // Reads the address. A thread id that is no UUID counts as none, so the page shows the list
  // instead of asking for it.
  const { threadId, ...path } = useParams();
  const [query] = useSearchParams();
  return {
    scope: readScope(path, query),
    threadId: threadId && isUuid(threadId) ? threadId : undefined,
  };
}
