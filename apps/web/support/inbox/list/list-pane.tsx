/*
 * Lays out the list column: head, tabs, and a body that shows loading, failure, emptiness or the
 * rows. The query comes from the parent, and each choice of tab, filter or suggestion goes back
 * through onQuery as a new query. The list state supplies both the rows and the counts per tab, so
 * the head, the tabs and the empty state all read the same numbers. An empty list is answered with
 * the next useful step rather than a blank.
 */
import { INBOX_BUCKETS } from '#contracts/support/conversations.ts';
import { MoreButton } from '#core/kit/lists/load-more.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { EmptyState, SkeletonLines } from '#core/kit/page/states.tsx';
import { PageTabs } from '#core/kit/page/tabs.tsx';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { formatCount } from '#rules/texts/formats.ts';
import { countInboxFilters, type InboxQuery } from '#support/inbox/data/inbox-query.ts';
import type { InboxListState } from '#support/inbox/data/use-inbox-list.ts';
import { ConversationPaneState, SupportError } from '#support/parts/support-states.tsx';
import { useSupportText } from '#support/support-texts.ts';
import type { OpenConversation } from './conversation-row.tsx';
import { InboxList } from './inbox-list.tsx';
import { ListHead } from './list-head.tsx';
import './list.css';

const VIEW_TITLES = {
  mine: 'ixNavMine',
  mentions: 'ixNavMentions',
  unassigned: 'ixNavUnassigned',
  all: 'ixNavAll',
} as const;
const TAB_LABELS = {
  open: 'ixTabOpen',
  waiting: 'ixTabWaiting',
  snoozed: 'ixTabSnoozed',
  closed: 'ixTabClosed',
} as const;

interface ListPaneProps {
  list: InboxListState;
  query: InboxQuery;
  onQuery(query: InboxQuery): void;
  selectedId: string | null;
  onOpen: OpenConversation;
}

export function ListPane(props: ListPaneProps) {
  const { list, query, onQuery } = props;
  const { s } = useSupportText();
  // A channel in the query takes the title over from the view.
  const title = s(query.channel ? `ch_${query.channel}` : VIEW_TITLES[query.view]);
  // The closed tab carries no count, and a zero turns into undefined, so neither shows a number.
  // Before the counts have loaded, no tab has one.
  const tabs = INBOX_BUCKETS.map((value) => ({
    value,
    label: s(TAB_LABELS[value]),
    count: (value !== 'closed' && list.buckets?.[value]) || undefined,
  }));
  return (
    <section className="sup-list-pane" aria-label={s('ibConversations')}>
      <ListHead
        title={title}
        count={query.bucket && list.buckets?.[query.bucket]}
        query={query}
        onQuery={onQuery}
      />
      {query.bucket && (
        <PageTabs
          label={s('ixTabs')}
          items={tabs}
          value={query.bucket}
          onChange={(bucket) => onQuery({ ...query, bucket })}
        />
      )}
      <div className="sup-list-body">
        <ListBody {...props} title={title} />
      </div>
    </section>
  );
}

function ListBody({ title, ...props }: ListPaneProps & { title: string }) {
  const { list, selectedId, onOpen } = props;
  const { s } = useSupportText();
  if (list.state === 'loading') return <SkeletonLines rows={6} />;
  // Past this check the state is "ready", so the lines below can rely on the items. Each other
  // state gets its message here, with reload as the way to retry.
  if (list.state !== 'ready')
    return <ConversationPaneState state={list.state} error={list.error} onRetry={list.reload} />;
  if (list.items.length === 0) return <EmptyList {...props} title={title} />;
  return (
    <>
      <InboxList items={list.items} selectedId={selectedId} onOpen={onOpen} label={title} />
      {list.nextCursor && (
        <div className="sup-more">
          <MoreButton size="sm" disabled={list.loadingMore} onMore={list.loadMore}>
            {s(list.loadingMore ? 'ibLoading' : 'ibLoadMore')}
          </MoreButton>
          <SupportError error={list.moreError} />
        </div>
      )}
    </>
  );
}

function EmptyList({ list, query, onQuery, title }: ListPaneProps & { title: string }) {
  const { s } = useSupportText();
  const { go } = useWorkspace();
  const may = useMay();
  // A search counts as narrowing too, though it is tested apart from the filters.
  const isNarrowed = countInboxFilters(query) > 0 || Boolean(query.q);
  // Only an open tab without filters or search can mean that all work is done. Any other empty
  // list merely says that nothing was found there, and names the tab, or the title where the query
  // has no bucket.
  if (query.bucket !== 'open' || isNarrowed) {
    const view = query.bucket ? s(TAB_LABELS[query.bucket]) : title;
    return (
      <EmptyState
        title={s('ibEmptyTitle', { view })}
        lead={s(isNarrowed ? 'ibEmptyFiltered' : 'ibEmptyLead')}
        action={isNarrowed && <OtherTabs {...{ list, query, onQuery }} />}
      />
    );
  }
  // Zero in the unassigned view itself, where the offer would lead back to the same empty list.
  const n = query.view === 'unassigned' ? 0 : (list.sidebar?.unassigned ?? 0);
  // The query is built anew rather than spread, so a channel is dropped along with the old view;
  // only the sort order is carried over.
  const offer = n > 0 && (
    <SecondaryButton
      size="sm"
      onClick={() => onQuery({ view: 'unassigned', bucket: 'open', sort: query.sort })}
    >
      {s('ixTakeUnassigned', { n })}
    </SecondaryButton>
  );
  // Nobody has ever written: a new company has yet to say where its customers can.
  const isNew = query.view === 'all' && Object.values(list.buckets ?? {}).every((n) => n === 0);
  // Connecting a channel is offered only to those who may administer support.
  const connect = isNew && may('support.admin') && (
    <SecondaryButton size="sm" onClick={() => go('support/settings/channels')}>
      {s('ixConnect')}
    </SecondaryButton>
  );
  // Waiting conversations come before setup: with three unassigned, the offer to take them is
  // shown even if connect is available as well.
  return <EmptyState title={s('ixAllDone')} lead={s('ixAllDoneLead')} action={offer || connect} />;
}

/** Whoever looks for a customer of last week finds them under "Closed". */
function OtherTabs({ list, query, onQuery }: Pick<ListPaneProps, 'list' | 'query' | 'onQuery'>) {
  const { s, language } = useSupportText();
  return INBOX_BUCKETS.map((bucket) => {
    // The current tab and tabs with no hits are left out. From "open", counts of waiting 2,
    // snoozed 0 and closed 5 give two buttons, for waiting and closed. Unlike the tabs above, this
    // uses the closed count.
    const hits = (bucket !== query.bucket && list.buckets?.[bucket]) || 0;
    return (
      hits > 0 && (
        <SecondaryButton key={bucket} size="sm" onClick={() => onQuery({ ...query, bucket })}>
          {`${s(TAB_LABELS[bucket])} (${formatCount(hits, language)})`}
        </SecondaryButton>
      )
    );
  });
}
