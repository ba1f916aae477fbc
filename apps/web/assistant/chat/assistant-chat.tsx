/*
 * Joins a conversation, the thread list and the service status into one chat view, either a full
 * page with a thread list or a compact form without one. The place decides which thread is open,
 * and the conversation holds its messages and the running answer. Messages, notices and composer
 * share that conversation and one send callback, after which list and status are reloaded.
 */
import { useEffect, useLayoutEffect, useState } from 'react';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { assistantFailureMessage } from '#assistant/failure-message.ts';
import { useAssistantSidebar } from '#assistant/threads/assistant-sidebar.tsx';
import { ChatSideList } from '#assistant/threads/chat-side-list.tsx';
import { useThreadList } from '#assistant/threads/use-thread-list.ts';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { onLookAgain } from '#core/resources/look-again.ts';
import { useResource } from '#core/resources/use-resource.ts';
import type { AssistantApi } from '#core/service/apis/assistant-api.ts';
import { ChatHead } from './chat-head.tsx';
import { ChatNotices } from './chat-notices.tsx';
import { Composer } from './composer.tsx';
import { Conversation } from './conversation.ts';
import { MessageList } from './message-list.tsx';
import { useChatPlace } from './use-chat-place.ts';
import { Welcome } from './welcome.tsx';
import './assistant-chat.css';

interface AssistantChatProps {
  compact?: boolean;
  agentId?: string;
}

export function AssistantChat({ compact = false, agentId }: AssistantChatProps) {
  const { z } = useAssistantText();
  const api = useAssistantApi();
  // Compact chats are kept per partner, the page under a single key: agent "a1" gives
  // "conversation/a1", no agent gives "conversation/ailune", and the page is "conversation/page"
  // whichever agent is passed.
  const chat = useConversation(api, compact ? (agentId ?? 'ailune') : 'page');
  const place = useChatPlace(chat, compact);
  // A layout effect, so the conversation learns of the new thread before the browser paints the
  // changed place.
  useLayoutEffect(() => chat.open(place.threadId), [chat, place.threadId]);

  const status = useResource(api.status, [api]);
  const list = useThreadList(api);
  const loaded = chat.store((state) => state.thread);
  // A thread that was just created is never loaded: the list knows it.
  const thread = loaded ?? list.threads.find(({ id }) => id === place.threadId);
  const askedId = agentId ?? place.agentId;
  const askedName = useEmployeeName(askedId);
  // A thread opened from the list has no employee in its address, yet Talk must call that one.
  const { id: partnerId, name: partner } =
    thread?.agent.kind === 'employee' ? thread.agent : { id: askedId, name: askedName };
  // Only an explicit false counts. While no status is there yet, the composer stays usable,
  // whereas the welcome's canAsk is still false.
  const isUnavailable = status.data?.available === false;

  const send = useSteadyCallback(async (text: string) => {
    // The reloads wait until the question has settled, so a thread created by it turns up in the
    // list and a changed availability in the notices.
    await chat.sendQuestion(text, {
      agentId: partnerId,
      page: place.page,
    });
    list.reload();
    status.reload();
  });

  // The conversation gets the title that the list's rename resolves with, not the typed one. A
  // failure becomes a notice and false instead of a rejection, which the rename form relies on to
  // stay open and usable.
  async function rename(threadId: string, title: string) {
    try {
      chat.retitle(threadId, await list.rename(threadId, title));
      return true;
    } catch (failure) {
      chat.tell({ message: assistantFailureMessage(failure) });
      return false;
    }
  }

  // Deleting the open thread moves on to a new chat; deleting another one leaves the place as it
  // is.
  const onDeleted = (threadId: string) => threadId === place.threadId && place.showNew();
  const side = { list, status: status.data, threadId: place.threadId, onDeleted };
  const isInSidebar = useAssistantSidebar(compact ? null : { ...side, page: 'chat' });

  return (
    <div className="ai-chat">
      {!compact && !isInSidebar && <ChatSideList {...side} />}
      <section className="ai-chat-main">
        <ChatHead
          compact={compact}
          partner={partner}
          partnerId={partnerId}
          thread={compact ? undefined : thread}
          hasVoice={status.data?.voice ?? false}
          onRename={rename}
        />
        <MessageList
          chat={chat}
          partner={partner}
          onSend={send}
          onNew={place.showNew}
          onDecided={status.reload}
          welcome={
            <Welcome
              compact={compact}
              partner={partner}
              canAsk={status.data?.available ?? false}
              onAsk={send}
            />
          }
        />
        <footer className="ai-chat-foot">
          {status.state === 'notPermitted' && <Callout tone="warning">{z('notPermitted')}</Callout>}
          <ChatNotices chat={chat} status={status.data} onRetry={send} />
          <Composer
            chat={chat}
            compact={compact}
            keptAs={place.threadId ?? [askedId ?? 'new', place.prepared].join('/')}
            partner={partner}
            prepared={place.prepared}
            disabled={isUnavailable}
            onSend={send}
          />
          <p className="app-note">{z('privacyNote')}</p>
        </footer>
      </section>
    </div>
  );
}

/** One whose question was still running when its view was left is taken up again. */
function useConversation(api: AssistantApi, view: string): Conversation {
  const [left, keep] = useKeptState<Conversation>(`conversation/${view}`);
  // The initializer runs on mount only, so the view works with the same object until it unmounts,
  // be it the one left behind or a new one.
  const [chat] = useState(() => left ?? new Conversation(api));
  // Leaving with an unsettled conversation stores it under the view's key. A settled one clears
  // the key, so the next mount does not pick up an old object.
  useEffect(() => () => keep(chat.isUnsettled ? chat : undefined), [chat, keep]);
  useEffect(() => onLookAgain(() => void chat.refresh()), [chat]);
  return chat;
}

function useEmployeeName(agentId: string | undefined): string | undefined {
  const api = useAssistantApi();
  // Without an id no request is made and the name stays undefined, which the head shows as the
  // Ailune label.
  const load = async () => (agentId ? api.employee(agentId) : null);
  return useResource(load, [api, agentId]).data?.name;
}
