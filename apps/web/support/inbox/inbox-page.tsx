/*
 * Lays out the inbox: the list, the open conversation and its context pane. The address decides
 * what is open, so opening a row navigates, and the new id comes back through `useInboxAddress`
 * into the list and the panes. The panes are keyed by that id and start afresh for each
 * conversation. When something changes in them they call back to reload the list, while the
 * keyboard hook, which shares the frame element, handles moving on to the reply or the next
 * conversation.
 */
import { ArrowLeft } from 'lucide-react';
import { type KeyboardEvent, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useNavigate, useParams } from 'react-router';
import type { SupportConversation } from '#contracts/support/conversations.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useSurface } from '#core/kit/page/surface.ts';
import { useAddressQuery } from '#core/routes/use-address-filters.ts';
import { isUuid } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { supportAreaPath } from '#support/support-links.ts';
import { useSupportText } from '#support/support-texts.ts';
import { SupportContextPanel } from './context/context-panel.tsx';
import { SupportConversationView } from './conversation-view.tsx';
import { ConversationPeersProvider } from './data/conversation-peers.tsx';
import { type InboxQuery, normalizeInboxQuery, serializeInboxQuery } from './data/inbox-query.ts';
import { useConversation } from './data/use-conversation.ts';
import { useInboxList } from './data/use-inbox-list.ts';
import { ListPane } from './list/list-pane.tsx';
import { useInboxKeyboard } from './use-inbox-keyboard.ts';
import './inbox.css';

type Pane = 'thread' | 'context';

export function InboxPage() {
  const { s } = useSupportText();
  const { surface } = useSurface();
  const { query, setQuery, selectedId, show } = useInboxAddress();
  const list = useInboxList(query);
  // Keeps the id whose details are open instead of a yes or no, so the state can be seen to belong
  // to another conversation.
  const [detailsOf, setDetailsOf] = useState<string | null>(null);
  // Set during render on purpose: React renders again at once, before the children. With details
  // open for A and B now selected, this becomes null and B starts on its thread, without first
  // flashing the context pane.
  if (detailsOf && detailsOf !== selectedId) setDetailsOf(null);
  const pane = detailsOf ? 'context' : 'thread';
  const frame = useRef<HTMLDivElement>(null);
  const keyboard = useInboxKeyboard(frame, list.items, selectedId);

  return (
    <ConversationPeersProvider>
      <div className="sup-inbox-frame" ref={frame}>
        <div
          className="sup-inbox"
          data-surface={surface}
          data-selected={selectedId !== null}
          data-pane={selectedId ? pane : undefined}
        >
          <ListPane
            list={list}
            query={query}
            onQuery={setQuery}
            selectedId={selectedId}
            onOpen={(conversation, how) => {
              // Navigation comes first, then the keyboard hook is told which conversation's reply
              // is wanted. A missing `how` counts as not by keyboard, and the focus is left alone.
              show(conversation);
              if (how?.byKeyboard) keyboard.goToReply(conversation.id);
            }}
          />
          {selectedId ? (
            <ConversationPanes
              key={selectedId}
              id={selectedId}
              pane={pane}
              onPane={(next) => setDetailsOf(next === 'context' ? selectedId : null)}
              onBack={() => show(null)}
              onChanged={() => list.reload()}
              onShown={keyboard.onShown}
              onKeyDown={keyboard.onKeyDown}
              onFinished={keyboard.goToNext}
            />
          ) : (
            <section className="sup-conversation-pane" aria-label={s('ibConversation')}>
              <EmptyState title={s('ibSelectTitle')} lead={s('ibSelectLead')} />
            </section>
          )}
        </div>
      </div>
    </ConversationPeersProvider>
  );
}

/** The address is the state: the query holds the list, the path the open conversation. */
function useInboxAddress() {
  const { organizationId } = useWorkspace();
  const { conversationId } = useParams();
  const [params, setParams] = useAddressQuery();
  const navigate = useNavigate();
  // Whatever was typed into the address is normalised before use, so the rest of the page can rely
  // on a well-formed query.
  const query = normalizeInboxQuery(params);

  const setQuery = useSteadyCallback((next: InboxQuery) =>
    setParams(() => serializeInboxQuery(next)),
  );
  // Null closes the conversation. The current query is written into the new address each time;
  // without it, opening or closing a conversation would drop the view and the filters.
  const show = useSteadyCallback((conversation: Pick<SupportConversation, 'id'> | null) => {
    const pathname = supportAreaPath(
      organizationId,
      conversation ? `inbox/${conversation.id}` : 'inbox',
    );
    void navigate({ pathname, search: serializeInboxQuery(query).toString() });
  });
  // An id that is no UUID counts as nothing selected, so no request is made for it. Lower case
  // keeps one conversation from having two spellings, which would break the comparison with
  // `detailsOf` and change the React key.
  return {
    query,
    setQuery,
    show,
    selectedId: isUuid(conversationId) ? conversationId.toLowerCase() : null,
  };
}

interface ConversationPanesProps {
  id: string;
  pane: Pane;
  onPane(pane: Pane): void;
  onBack(): void;
  onChanged(): void;
  /**
   * Called once the details have arrived, not when the panes mount.
   */
  onShown(): void;
  onKeyDown(event: KeyboardEvent): void;
  onFinished(): void;
}

function ConversationPanes(props: ConversationPanesProps) {
  const { id, pane, onPane, onBack, onChanged, onFinished } = props;
  const { s } = useSupportText();
  // `onChanged` goes in here and is also passed on as `onSent`, so the list follows changes
  // noticed by the hook as well as one's own replies.
  const conversation = useConversation(id, onChanged);
  const { detail } = conversation;
  const thread = useRef<HTMLElement>(null);
  // The effect depends on this boolean and not on `detail`, since a reload that brings a new
  // object must not report the conversation as shown again.
  const isShown = detail !== null;
  // Lets the effect call the newest `onShown` without listing it as a dependency, where a new
  // function on each render would run it again.
  const onShown = useEffectEvent(props.onShown);
  useEffect(() => {
    if (isShown) onShown();
  }, [isShown]);

  // For the styles that hide the chat dock: with `:has`, every typed key would restyle the page.
  useEffect(() => {
    const root = document.documentElement;
    root.toggleAttribute('data-support-conversation', true);
    // On a switch between conversations, React runs the cleanup of the old panes before the
    // effects of the new ones, so the attribute ends up set.
    return () => root.removeAttribute('data-support-conversation');
  }, []);

  // The button that was pressed is hidden with its pane, and would take the focus along.
  function returnToThread(): void {
    onPane('thread');
    // Waits a frame so that the thread pane is visible again: an element that is still hidden
    // cannot take the focus.
    requestAnimationFrame(() =>
      thread.current?.querySelector<HTMLElement>('.sup-details-button')?.focus(),
    );
  }

  return (
    <>
      <section
        ref={thread}
        className="sup-conversation-pane"
        aria-label={s('ibConversation')}
        onKeyDown={props.onKeyDown}
      >
        <SupportConversationView
          conversation={conversation}
          onBack={onBack}
          onDetails={() => onPane('context')}
          onSent={onChanged}
          onFinished={onFinished}
        />
      </section>
      <aside className="sup-context-pane" aria-label={s('ibContext')}>
        {pane === 'context' && (
          <Button
            autoFocus
            size="sm"
            className="sup-context-back"
            icon={<ArrowLeft className="vk-mirror" />}
            onClick={returnToThread}
          >
            {s('ibBackToConversation')}
          </Button>
        )}
        {detail && <SupportContextPanel conversation={{ ...conversation, detail }} />}
      </aside>
    </>
  );
}
