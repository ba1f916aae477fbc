/*
 * Draws the pane with all chats: a menu to start a new one, a search field, filter buttons and the
 * rows. The chosen filter and the search text are state of the pane; the filter buttons and the
 * search field change them, and the rows are worked out from them and the engine's conversations.
 * Opening a chat or starting one is handed to the caller through `onOpen` and `onNew`. When there
 * are no rows, the list says why and, where it can, offers a way on.
 */
import { Compass, Hash, ListFilter, MessageCircle, SquarePen, Users } from 'lucide-react';
import { type ReactNode, type Ref, useMemo, useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { conversationTitle } from '#communications/messenger/conversation-rules.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { ErrorLine, PaneHead } from '#communications/messenger/pane.tsx';
import { usePartnerMark } from '#communications/messenger/use-partner-mark.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import { DRAWN_AT_ONCE } from '#core/kit/lists/use-once-near.ts';
import { useOpened } from '#core/kit/lists/use-opened.ts';
import { PopupMenu } from '#core/kit/menus/menu.tsx';
import { IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { EmptyState, SkeletonLines } from '#core/kit/page/states.tsx';
import { type ConversationFilter, visibleConversations } from './conversation-list-rules.ts';
import { ConversationRow } from './conversation-row.tsx';
import type { NewKind } from './form-modes.ts';
import './conversation-list.css';

interface ConversationListProps {
  ref?: Ref<HTMLElement>;
  engine: ChatEngine;
  userId: string;
  onOpen(id: string): void;
  onNew(kind: NewKind): void;
  title?: string;
  actions?: ReactNode;
  /** A form that stands beside the list says what went wrong itself. */
  isBesideForm?: boolean;
}

export function ConversationList(props: ConversationListProps) {
  const t = useMessengerText();
  const { engine, onNew, title, actions, isBesideForm } = props;
  const [filter, setFilter] = useState<ConversationFilter>('all');
  const [query, setQuery] = useState('');
  // The archive is offered as a filter only once there is something in it.
  const hasArchived = engine.conversations.some(({ archivedAt }) => archivedAt);
  return (
    <section ref={props.ref} className="app-chat-pane app-chat-list" aria-label={t('messages')}>
      <PaneHead title={title ?? t('messages')}>
        <NewConversationMenu onNew={onNew} isReadOnly={engine.isReadOnly} />
        {actions}
      </PaneHead>
      <div className="app-chat-tools">
        <SearchInput
          value={query}
          onChange={setQuery}
          label={t('searchChats')}
          placeholder={t('searchChats')}
        />
        <Filters filter={filter} onChange={setFilter} hasArchived={hasArchived} />
      </div>
      <div className="app-chat-scroll">
        <Rows {...props} filter={filter} query={query} />
      </div>
      {/* With an open conversation, its thread says what went wrong. */}
      {engine.status === 'ready' && !engine.selected && !isBesideForm && (
        <ErrorLine engine={engine} />
      )}
    </section>
  );
}

/**
 * Rows come first, whatever the engine's status, so chats already held stay visible while it loads
 * or fails. Only without rows are the reasons told apart: nothing matches, still loading,
 * unavailable, failed, or no chats at all.
 */
function Rows(props: ConversationListProps & { filter: ConversationFilter; query: string }) {
  const t = useMessengerText();
  const { engine, userId, onOpen, onNew, filter, query } = props;
  const { conversations, status, selectedId } = engine;
  // A chat opened under the `unread` filter would drop out of it as soon as its count reaches
  // zero. These ids let it keep its row.
  const opened = useOpened(filter, selectedId);
  const markOf = usePartnerMark(conversations, userId);
  const rows = useMemo(() => {
    // Search goes by the title as shown, so the general channel is found by its translated name.
    // That is why `t` is among the dependencies.
    const nameOf = (one: Conversation) => conversationTitle(one, t);
    return visibleConversations(conversations, filter, query, nameOf, opened);
  }, [conversations, filter, query, t, opened]);

  if (rows.length > 0) {
    // A muted chat with unread messages is not marked with `data-unread`, though its row still
    // shows the count. `|| undefined` leaves an attribute out altogether, where `false` would be
    // written as text. Rows from position DRAWN_AT_ONCE on are told that they are far down.
    return rows.map((conversation, at) => (
      <button
        key={conversation.id}
        type="button"
        className="app-chat-item app-chat-row"
        aria-current={conversation.id === selectedId || undefined}
        data-unread={(conversation.unreadCount > 0 && !conversation.mutedUntil) || undefined}
        onClick={() => onOpen(conversation.id)}
      >
        <ConversationRow
          {...{ conversation, userId }}
          mark={markOf(conversation)}
          isFar={at >= DRAWN_AT_ONCE}
        />
      </button>
    ));
  }
  // Chats exist but none fits the filter and text. This has to come before the status checks, or a
  // search without a hit could be reported as a loading problem.
  if (conversations.length > 0) {
    // Whoever is looked for may have no chat yet.
    const start = query && !engine.isReadOnly && (
      <SecondaryButton size="sm" onClick={() => onNew('direct')}>
        {t('newMessage')}
      </SecondaryButton>
    );
    return <EmptyState title={t('noResults')} action={start} />;
  }
  // From here on there are no conversations at all, and the status tells why.
  if (status === 'loading') return <SkeletonLines rows={5} />;
  if (status === 'unavailable') return <EmptyState title={t('unavailable')} />;
  if (status === 'error') {
    // `reload` is handed over detached from the engine and receives the click event, so it must
    // rely neither on `this` nor on its first argument.
    const retry = <SecondaryButton onClick={engine.reload}>{t('retry')}</SecondaryButton>;
    return <EmptyState title={t('loadFailed')} action={retry} />;
  }
  const start = <PrimaryButton onClick={() => onNew('direct')}>{t('newMessage')}</PrimaryButton>;
  return <EmptyState title={t('noChats')} action={start} />;
}

/**
 * Each `kind` is passed to `onNew` as it is, and each `label` is a key of the text table. `as
 * const` keeps both as literal types, so a wrong one fails to compile.
 */
const NEW_KINDS = [
  { kind: 'direct', label: 'newMessage', icon: <MessageCircle /> },
  { kind: 'group', label: 'newGroup', icon: <Users /> },
  { kind: 'channel', label: 'newChannel', icon: <Hash /> },
  { kind: 'browse', label: 'browseChannels', icon: <Compass /> },
] as const;

interface NewConversationMenuProps extends Pick<ConversationListProps, 'onNew'> {
  isReadOnly: boolean;
}

function NewConversationMenu({ onNew, isReadOnly }: NewConversationMenuProps) {
  const t = useMessengerText();
  // Browsing is the one entry left when the engine is read-only; the others would create a
  // conversation.
  const kinds = isReadOnly ? NEW_KINDS.filter(({ kind }) => kind === 'browse') : NEW_KINDS;
  return (
    <PopupMenu
      label={t('newMessage')}
      align="start"
      items={kinds.map(({ kind, label, icon }) => ({
        key: kind,
        label: t(label),
        icon,
        onSelect: () => onNew(kind),
      }))}
      trigger={({ open: _open, toggle, ...aria }) => (
        <IconButton label={t('newMessage')} icon={<SquarePen />} onClick={toggle} {...aria} />
      )}
    />
  );
}

interface FiltersProps {
  filter: ConversationFilter;
  onChange(filter: ConversationFilter): void;
  hasArchived: boolean;
}

function Filters({ filter, onChange, hasArchived }: FiltersProps) {
  const t = useMessengerText();
  // These filters share one menu, while the three tabs have buttons of their own.
  const more = hasArchived ? (['starred', 'archived'] as const) : (['starred'] as const);
  // Undefined while one of the tabs is active. The menu's button then shows an icon and needs a
  // spoken label; otherwise it shows the name of the chosen filter, which labels it.
  const chosen = more.find((key) => key === filter);
  return (
    <fieldset className="app-chat-filters" aria-label={t('filter')}>
      {(['all', 'unread', 'rooms'] as const).map((tab) => (
        <button
          key={tab}
          type="button"
          aria-pressed={filter === tab}
          data-tip={tab === 'rooms' ? t('rooms') : undefined}
          onClick={() => onChange(tab)}
        >
          {t(tab === 'rooms' ? 'roomsShort' : tab)}
        </button>
      ))}
      <PopupMenu
        label={t('moreFilters')}
        items={more.map((key) => ({
          key,
          label: t(key),
          checked: key === filter,
          // Picking the active filter again switches it off and returns to `all`.
          onSelect: () => onChange(key === filter ? 'all' : key),
        }))}
        trigger={({ open: _open, toggle, ...aria }) => (
          <button
            type="button"
            aria-label={chosen ? undefined : t('moreFilters')}
            aria-pressed={chosen !== undefined}
            data-tip={t('moreFilters')}
            onClick={toggle}
            {...aria}
          >
            {chosen ? t(chosen) : <ListFilter />}
          </button>
        )}
      />
    </fieldset>
  );
}
