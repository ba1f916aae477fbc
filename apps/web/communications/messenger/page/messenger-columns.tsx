/*
 * Lays out the messenger page: the conversation list, a main pane with a thread or a form, and an
 * optional side column. One hook holds the two local choices, which form is open and which panel
 * is wanted, and derives the rest from the engine's selected conversation and thread root. Buttons
 * and panes get that hook's result and change the page through it. Another conversation is opened
 * by changing the address, which the address hook then passes on to the engine.
 */
import { Bookmark, Info, MessageCircle, Phone, Search, Smile } from 'lucide-react';
import { type RefObject, useEffect, useRef, useState } from 'react';
import { ConversationList } from '#communications/messenger/conversations/conversation-list.tsx';
import { ConversationDetailsPanel } from '#communications/messenger/conversations/details-panel.tsx';
import { formModeOf, viewOfKind } from '#communications/messenger/conversations/form-modes.ts';
import { NewConversationForm } from '#communications/messenger/conversations/new-conversation-form.tsx';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { ConversationThread } from '#communications/messenger/thread/conversation-thread.tsx';
import { SavedMessagesPanel } from '#communications/messenger/thread/saved-panel.tsx';
import { MessageSearchPanel } from '#communications/messenger/thread/search-panel.tsx';
import { ThreadPanel } from '#communications/messenger/thread/thread-panel.tsx';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { useFocusOnOpening } from '#core/kit/layers/use-focus-trap.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import type { FormView, MessengerDockContext } from '#core/messenger/dock-context.ts';
import { useConversationAddress } from './use-conversation-address.ts';
import './messenger-columns.css';

const PANEL_BUTTONS = {
  search: { label: 'search', icon: <Search /> },
  saved: { label: 'savedMenu', icon: <Bookmark /> },
  details: { label: 'details', icon: <Info /> },
} as const;

type Panel = keyof typeof PANEL_BUTTONS;

/** What the three columns show. */
function useColumns(messenger: MessengerDockContext) {
  const { engine } = messenger;
  const [mode, setMode] = useState<'thread' | FormView>('thread');
  const [panel, setPanel] = useState<Panel | null>(null);
  // Null while a form is open, even if the engine still has a conversation selected; the replies
  // and the details then give way too.
  const conversation = mode === 'thread' ? engine.selected : null;
  // Only hidden, not reset: the chosen details panel comes back as soon as a conversation is shown
  // again.
  const usablePanel = panel === 'details' && !conversation ? null : panel;
  // Replies go before any panel. With the search panel chosen and a thread root set, the side
  // shows the replies, and closing them brings the search back.
  const side = engine.threadRoot && conversation ? 'replies' : usablePanel;
  const show = useConversationAddress(messenger);
  return {
    ...{ messenger, mode, setMode, conversation, side, show },
    closeSide: () => (side === 'replies' ? engine.closeThread() : setPanel(null)),
    toggle(wanted: Panel): void {
      // Replies would cover the wanted panel, so they are closed first. `side` is still the value
      // from before: pressing search while replies lie over it compares 'replies' with 'search'
      // and so shows the search, where a second press closes it.
      engine.closeThread();
      setPanel(side === wanted ? null : wanted);
    },
  };
}

type Columns = ReturnType<typeof useColumns>;

export function MessengerColumns({ messenger }: { messenger: MessengerDockContext }) {
  const t = useMessengerText();
  const { engine, userId, setPage, setStatusOpen } = messenger;
  const columns = useColumns(messenger);
  const { mode, setMode, side } = columns;
  // Not the replies: a stray Escape would take the one being written with it.
  useEscape(columns.closeSide, 'panel', side !== null && side !== 'replies');

  const main = useRef<HTMLDivElement>(null);
  // The main pane may be in sight with a form in it, which does not count as showing the thread.
  const showsThread = useIsInSight(main) && mode === 'thread';
  const list = useRef<HTMLElement>(null);
  const showsList = useIsInSight(list);
  useEffect(() => setPage({ showsThread, showsList }), [setPage, showsThread, showsList]);
  // Kept apart from the effect above, so that null is reported only on leaving the page and not
  // between two changes of what is in sight.
  useEffect(() => () => setPage(null), [setPage]);

  // Also one that is opened from a toast, over a form.
  useEffect(() => {
    // Closing a conversation leaves an open form alone.
    if (engine.selectedId) setMode('thread');
  }, [engine.selectedId, setMode]);

  function open(id: string): void {
    // Needed for the conversation that is already selected: its id does not change, so the effect
    // above would not leave the form.
    setMode('thread');
    columns.show(id);
    // It takes the focus by itself only with another conversation.
    if (id === engine.selected?.id) main.current?.querySelector('textarea')?.focus();
  }

  return (
    <div
      className="app-chat-page"
      data-pane={mode !== 'thread' || engine.selected ? 'main' : 'list'}
      data-side={side ?? undefined}
    >
      <h1 className="vk-visually-hidden">{t('messages')}</h1>
      <ConversationList
        ref={list}
        engine={engine}
        userId={userId}
        onOpen={open}
        isBesideForm={mode !== 'thread'}
        onNew={(kind) => setMode(viewOfKind(kind))}
        actions={
          <>
            <PanelButton panel="search" columns={columns} />
            <PanelButton panel="saved" columns={columns} />
            <IconButton
              label={t('statusMenu')}
              icon={<Smile />}
              onClick={() => setStatusOpen(true)}
            />
          </>
        }
      />
      <div ref={main} className="app-chat-main">
        <MainPane {...columns} />
      </div>
      {side && <SideColumn key={side} {...columns} />}
    </div>
  );
}

/** On a narrow page, a panel or the list takes the place of what is open. */
function useIsInSight(element: RefObject<HTMLElement | null>): boolean {
  // Counts as in sight until the observer's first report.
  const [isInSight, setInSight] = useState(true);
  useEffect(() => {
    const observer = new IntersectionObserver((entries) =>
      setInSight(entries.at(-1)?.isIntersecting ?? true),
    );
    if (element.current) observer.observe(element.current);
    return () => observer.disconnect();
  }, [element]);
  return isInSight;
}

function PanelButton({ panel, columns }: { panel: Panel; columns: Columns }) {
  const t = useMessengerText();
  const { label, icon } = PANEL_BUTTONS[panel];
  return (
    <IconButton
      label={t(label)}
      icon={icon}
      active={columns.side === panel}
      onClick={() => columns.toggle(panel)}
    />
  );
}

function MainPane(columns: Columns) {
  const t = useMessengerText();
  const { messenger, mode, setMode, conversation } = columns;
  const { engine, org, userId, jumpTarget, canCall, call } = messenger;
  if (mode !== 'thread') {
    // Going back and having started a conversation both end the form; the engine's selection
    // decides what appears then.
    const done = () => setMode('thread');
    return (
      <NewConversationForm
        key={mode}
        engine={engine}
        mode={formModeOf(mode)}
        onBack={done}
        onStarted={done}
      />
    );
  }
  if (!conversation) {
    return <EmptyState icon={<MessageCircle />} title={t('messages')} lead={t('pickThread')} />;
  }
  return (
    <ConversationThread
      {...{ engine, org, userId, jumpTarget }}
      onBack={() => columns.show(null)}
      actions={
        <>
          {canCall && (
            <IconButton label={t('call')} icon={<Phone />} onClick={() => call(conversation)} />
          )}
          <PanelButton panel="search" columns={columns} />
          <PanelButton panel="details" columns={columns} />
        </>
      }
    />
  );
}

function SideColumn({ messenger, side, conversation, setMode, closeSide }: Columns) {
  const { engine, org, userId, canCall, canExport } = messenger;
  const column = useRef<HTMLDivElement>(null);
  // The column has a tabIndex of -1 so that it can take the focus itself without becoming a tab
  // stop.
  useFocusOnOpening(column);

  function onJump(conversationId: string, messageId: string): void {
    // A hit in the conversation that is already open changes no selected id, so a form over it has
    // to be left here.
    setMode('thread');
    messenger.jump(conversationId, messageId);
    // As wide as its parent, the column hides the message jumped to and is closed: 380 of 380
    // pixels closes it, 320 of 1200 leaves it open beside the thread.
    const coversThread = column.current?.offsetWidth === column.current?.parentElement?.offsetWidth;
    if (coversThread) closeSide();
  }

  // Shared by all four panels; what only one of them needs is added below.
  const panel = { engine, userId, onJump, onClose: closeSide };
  return (
    <div ref={column} className="app-chat-side" tabIndex={-1}>
      {side === 'replies' && <ThreadPanel {...panel} org={org} />}
      {side === 'search' && <MessageSearchPanel {...panel} inConversation={engine.selected?.id} />}
      {side === 'saved' && <SavedMessagesPanel {...panel} />}
      {side === 'details' && conversation && (
        <ConversationDetailsPanel
          {...panel}
          canExport={canExport}
          onAddMembers={() => setMode('members')}
          onCall={canCall ? () => messenger.call(conversation) : undefined}
        />
      )}
    </div>
  );
}
