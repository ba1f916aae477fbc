/*
 * Runs the chat for the length of a visit and draws its sheet while it is open. VisitChat creates
 * the session and refreshes it on a timer, on live news and whenever the sheet opens or closes.
 * Whether it is open, and whom to write to, comes from the shared store, so other components can
 * steer it. ChatSheet shows either the list or the active conversation from the session's store
 * and passes actions back to the session.
 */
import { ArrowLeft } from 'lucide-react';
import { useEffect, useMemo } from 'react';
import { useStore } from 'zustand';
import { describeCommunicationsError } from '#communications/notices/notices.ts';
import { useInterval } from '#core/async/use-interval.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { OverlaySheet } from '#core/kit/overlay/sheet.tsx';
import { useMeetingJoin } from '#entry/visits/inside/host-meeting.tsx';
import { useVisitText } from '#entry/visits/visit-texts.ts';
import { ChatList } from './chat-list.tsx';
import { Composer, Messages } from './chat-thread.tsx';
import { VisitChatSession } from './visit-chat-session.ts';
import { visitChatStore } from './visit-chat-store.ts';
import '#entry/visits/visit-row.css';
import './visit-chat.css';

/**
 * Every 15 seconds while the chat is on screen, and every 45 while only the unread count depends
 * on it.
 */
const REFRESH_MS = { open: 15_000, closed: 45_000 };

interface VisitChatProps {
  visitToken: string;
  visitId: string;
}

/** Mounted for the whole visit: closed, it still counts what is unread. */
export function VisitChat({ visitToken, visitId }: VisitChatProps) {
  // A new token or visit id makes a new session; the effect below then disposes the old one before
  // it starts the next.
  const session = useMemo(() => new VisitChatSession(visitToken, visitId), [visitToken, visitId]);
  const isOpen = visitChatStore(({ open }) => open);
  const target = visitChatStore((chat) => chat.target);

  // Start and dispose are paired in the effect because React may tear an effect down and run it
  // again on the same session, as Strict Mode does in development.
  useEffect(() => {
    const onNews = ({ detail }: WindowEventMap['velkari:communications']) => {
      // News without a conversation id is ignored. The quiet refresh never rejects, so the promise
      // can be dropped.
      if (detail?.conversationId) void session.refreshQuietly();
    };
    session.start();
    window.addEventListener('velkari:communications', onNews);
    return () => {
      window.removeEventListener('velkari:communications', onNews);
      session.dispose();
    };
  }, [session]);

  // An open chat tells the visitor about a failure; a closed one has nowhere to show it.
  useEffect(() => void (isOpen ? session.refresh() : session.refreshQuietly()), [session, isOpen]);
  useInterval(() => session.refreshQuietly(), isOpen ? REFRESH_MS.open : REFRESH_MS.closed);

  useEffect(() => {
    if (!isOpen || !target) return;
    // Taken out of the store before use, so one request opens one conversation. The effect runs
    // again with null and stops at the check, and reopening the sheet later does not jump back to
    // this member.
    visitChatStore.setState({ target: null });
    void session.openDirect(target);
  }, [session, isOpen, target]);

  // Only the sheet goes away on closing. The session stays, and with it the threads, the drafts
  // and the active conversation.
  return isOpen && <ChatSheet session={session} visitToken={visitToken} visitId={visitId} />;
}

/**
 * Composer and messages are keyed by conversation, so switching mounts them afresh with focus and
 * scroll position set anew. Resending reuses the message's client id; a null one becomes
 * undefined, which makes send create a new id.
 */
function ChatSheet({
  session,
  visitToken,
  visitId,
}: VisitChatProps & { session: VisitChatSession }) {
  const { v, language } = useVisitText();
  const { contacts, conversations, active, threads, drafts, failure } = useStore(session.store);
  const meeting = useMeetingJoin(visitToken);
  const back = (
    <Button
      size="sm"
      icon={<ArrowLeft className="vk-mirror" />}
      onClick={() => session.backToList()}
    >
      {v('visitChatBack')}
    </Button>
  );
  return (
    <OverlaySheet
      size="sm"
      className="visit-chat"
      title={active ? <bdi>{active.name}</bdi> : v('visitChatTitle')}
      lead={!active && v('visitChatLead')}
      actions={active && back}
      closeLabel={v('visitChatClose')}
      onClose={() => visitChatStore.setState({ open: false })}
      footer={
        active && (
          <Composer
            key={active.id}
            draft={drafts[active.id] ?? ''}
            onDraft={(text) => session.setDraft(active.id, text)}
            onSend={(body) => session.send(active.id, body)}
          />
        )
      }
    >
      {failure !== null && (
        <Callout tone="error">
          {describeCommunicationsError(failure, 'guest', language).text}
        </Callout>
      )}
      {meeting.outcome}
      {active ? (
        <Messages
          key={active.id}
          messages={threads[active.id]}
          visitId={visitId}
          isJoining={meeting.busy}
          onJoin={meeting.join}
          onResend={({ body, clientId }) => session.send(active.id, body, clientId ?? undefined)}
        />
      ) : (
        <ChatList
          contacts={contacts}
          conversations={conversations}
          onOpen={(conversation) => session.open(conversation)}
          onWrite={(userId) => session.openDirect(userId)}
        />
      )}
    </OverlaySheet>
  );
}
