/*
 * Runs the messenger beside the pages of its host. It creates the chat engine, holds the state of
 * the dock, the page, the status editor and the toast, and publishes them through the store in
 * `DockStoreContext`. An incoming message goes from the engine to `announce`, which weighs what is
 * on screen before it chimes, shows a toast and tells the host. Requests from other areas arrive
 * through `communicationsPanelStore` and are cleared there as they are taken up, so that they are
 * acted on once.
 */
import {
  use,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useState,
  useSyncExternalStore,
} from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { useChatEngine } from '#communications/chat/use-chat-engine.ts';
import { canBeCalled } from '#communications/messenger/conversation-rules.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import { useFleeting } from '#core/async/use-fleeting.ts';
import {
  type DockState,
  DockStoreContext,
  type DockView,
  type MessengerDockContext,
  type MessengerDockInputs,
  type PageState,
} from '#core/messenger/dock-context.ts';
import { isToBeQuiet } from '#core/messenger/own-quiet.ts';
import { communicationsPanelStore, isInMeeting } from '#world/state/communications-panel-store.ts';
import { announcementOf, isListInSight, isViewing } from './announce-rules.ts';
import { playUnreadChime } from './chat-chime.ts';
import { ChatToast } from './chat-toast.tsx';
import { StatusEditor } from './status-editor.tsx';
import { useUnreadFaviconBadge, useUnreadTitleBadge } from './unread-signs.ts';
import { useConversationCall } from './use-conversation-call.ts';

/** Long enough for the thread to take it; one that is shown later must not jump again. */
const TARGET_MS = 2000;
const TOAST_MS = 6000;

/** Owns the chat engine of its host, announces new messages, and fills `useMessengerDock`. */
export function MessengerDockProvider(inputs: MessengerDockInputs) {
  const { org, userId, canExport, isReadOnly, surface = 'dashboard', liveSocket } = inputs;
  const [dock, setDock] = useState<DockState>({ open: false, view: 'list' });
  const [page, setPage] = useState<PageState>(null);
  const [statusOpen, setStatusOpen] = useState(false);
  const [toast, setToast] = useFleeting<Conversation>(TOAST_MS);
  const member = { org, userId, isReadOnly };
  // `announce` is hoisted, so it can be passed here although it reads `engine`. It must not be
  // called before this line has finished.
  const engine = useChatEngine({ ...member, surface, liveSocket, onIncoming: announce });
  const { jumpTarget, jumpTo } = useJumpTarget(engine);
  const closeDock = () => setDock((before) => ({ ...before, open: false }));
  // Choosing a view also opens the dock, which is why `jump` looks at `dock.open` first. Closing,
  // by contrast, keeps the view.
  const setDockView = (view: DockView) => setDock({ open: true, view });
  const call = useConversationCall(engine, inputs, closeDock);
  // In another tab, or on the phone.
  const isReadElsewhere = engine.conversations.some(
    ({ id, unreadCount }) => id === toast?.id && unreadCount === 0,
  );
  const canCall =
    inputs.canCall && engine.selected !== null && canBeCalled(engine.selected, userId);

  const { setViewing } = engine;
  const isUnderLayer = useIsUnderLayer();
  // Being open is not enough: the host must not cover the messages, and no layer may lie on top of
  // them.
  const isLooking = !inputs.isCovered && !isUnderLayer && isViewing({ dock, page });
  useEffect(() => setViewing(isLooking), [setViewing, isLooking]);
  useUnreadTitleBadge(engine.unread);
  useUnreadFaviconBadge(engine.unread > 0);
  // While a page is set, the request is left in the store; it is taken up once `page` is null
  // again.
  useHandOver(page === null, setDock);

  function announce(conversation: Conversation): void {
    const announcement = announcementOf(conversation, {
      dock,
      page,
      openId: engine.selectedId,
      isTabVisible: document.visibilityState === 'visible',
      isInMeeting: isInMeeting(communicationsPanelStore.getState()),
      isToBeQuiet: isToBeQuiet(),
    });
    // Stops the callback to the host as well as the chime and the toast.
    if (announcement === 'none') return;
    if (conversation.lastMessage) playUnreadChime(conversation.lastMessage.id);
    // A host that leaves `toast` undefined gets toasts. False suppresses the toast, but neither
    // the chime nor `onIncoming`.
    if (announcement === 'toast' && (inputs.toast ?? true)) setToast(conversation);
    inputs.onIncoming?.(conversation);
  }

  function openDock(conversationId?: string): void {
    setToast(null);
    if (conversationId) void engine.open(conversationId);
    // With a page set, only the engine's selection changes and the dock stays as it was.
    if (page) return;
    setDockView(conversationId ? 'thread' : 'list');
  }

  function jump(conversationId: string, messageId: string): void {
    void jumpTo(conversationId, messageId);
    if (dock.open) setDockView('thread');
  }

  useOffer({
    ...{ engine, org, userId, canCall, canExport, call, jumpTarget, jump },
    ...{ dock, openDock, closeDock, setDockView, setPage, statusOpen, setStatusOpen },
  });

  return (
    <>
      {toast && !isReadElsewhere && !isListInSight({ dock, page }) && (
        <ChatToast
          over={page ? 'page' : dock.open && 'dock'}
          conversation={toast}
          userId={userId}
          onOpen={() => openDock(toast.id)}
          onClose={() => setToast(null)}
        />
      )}
      {statusOpen && <StatusEditor {...{ engine, org }} onClose={() => setStatusOpen(false)} />}
    </>
  );
}

/**
 * Layout effects fill the store before the browser paints. The cleanup has an effect of its own,
 * so that null is written when the provider goes away and not between two updates, where readers
 * would briefly lose the messenger.
 */
function useOffer(messenger: MessengerDockContext): void {
  const store = use(DockStoreContext);
  useLayoutEffect(() => store.setState({ messenger }), [store, messenger]);
  useLayoutEffect(() => () => store.setState({ messenger: null }), [store]);
}

/** A message beneath a dialog, a drawer or a running meeting is not read yet. */
function useIsUnderLayer(): boolean {
  const isUnderMeeting = communicationsPanelStore(({ coversPage }) => coversPage);
  const isUnderDialog = useSyncExternalStore(
    followLayers,
    () => document.querySelector('body > .vk-backdrop') !== null,
  );
  return isUnderMeeting || isUnderDialog;
}

function followLayers(onChange: () => void): () => void {
  const observer = new MutationObserver(onChange);
  // Without `subtree`, just the direct children of `body` are watched, which is also where the
  // selector above looks. A backdrop mounted deeper would be missed by both.
  observer.observe(document.body, { childList: true });
  return () => observer.disconnect();
}

/** Other areas ask the communications panel for a chat. The engine opens it; the dock shows it. */
function useHandOver(isOn: boolean, setDock: (dock: DockState) => void): void {
  const isAsked = communicationsPanelStore(({ open, view }) => open && view === 'chats');
  useLayoutEffect(() => {
    if (!isOn || !isAsked) return;
    // Closing the panel turns `isAsked` false again, so the next request shows up as a change and
    // runs this effect anew.
    communicationsPanelStore.setState({ open: false });
    setDock({ open: true, view: 'thread' });
  }, [isOn, isAsked, setDock]);
}

function useJumpTarget(engine: ChatEngine) {
  const [target, setTarget] = useFleeting<{ conversationId: string; messageId: string }>(TARGET_MS);

  async function jumpTo(conversationId: string, messageId: string): Promise<void> {
    // The old target goes first, so that a second jump to the same message passes through null and
    // is seen as a change. The new one is set only if the conversation could be opened.
    setTarget(null);
    if (await engine.open(conversationId)) setTarget({ conversationId, messageId });
  }

  // The office has no address that could name a message, so its links ask through the store.
  const requested = communicationsPanelStore(({ requestedMessage }) => requestedMessage);
  // `jumpTo` is a new function in each render; as an effect event it stays out of the dependencies
  // below.
  const follow = useEffectEvent(jumpTo);
  useEffect(() => {
    if (!requested) return;
    communicationsPanelStore.setState({ requestedMessage: null });
    void follow(requested.conversationId, requested.messageId);
  }, [requested]);

  // A target counts only in its own conversation: whoever switches to another one before it
  // expires gets null there.
  const jumpTarget = target?.conversationId === engine.selectedId ? target.messageId : null;
  return { jumpTarget, jumpTo };
}
