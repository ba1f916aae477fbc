/*
 * Shows a conversation as a scrolling log: messages and events merged into one timeline, then what
 * the customer is doing now. Messages, events and abilities come from the loaded conversation;
 * typing and the draft come from live hooks tied to the last inbound message. The timeline's
 * elements are memoised apart from that live part. useThreadScroll owns the scroll position and
 * must be told before earlier messages are loaded.
 */
import { PencilLine } from 'lucide-react';
import { useMemo } from 'react';
import { useNow } from '#core/async/use-now.ts';
import { useLiveLog } from '#core/browser/use-live-log.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { agentKey } from '#rules/support/agent-rules.ts';
import { buildTimeline } from '#rules/support/timeline-rules.ts';
import type { LoadedConversation } from '#support/inbox/data/use-conversation.ts';
import { useVisitorDraft } from '#support/inbox/data/use-visitor-draft.ts';
import { useSupportLookup } from '#support/live/support-lookups.ts';
import { useVisitorTyping } from '#support/live/use-visitor-typing.ts';
import { SupportError } from '#support/parts/support-states.tsx';
import { RelativeTime } from '#support/parts/text-parts.tsx';
import { useSupportText } from '#support/support-texts.ts';
import { describeConversationEvent } from './describe-event.ts';
import { SupportMessageRow } from './message-row.tsx';
import { useThreadScroll } from './use-thread-scroll.ts';
import './thread.css';

/**
 * Serves both as the age at which a reply counts as not fetched and as the interval handed to the
 * clock.
 */
const FETCHED_WITHIN_MS = 10_000;

export function SupportThread({
  conversation,
  compact,
}: {
  conversation: LoadedConversation;
  compact?: boolean;
}) {
  const { s } = useSupportText();
  const me = useWorkspace().me.user.id;
  const { detail, messages, hasEarlier, loadingEarlier } = conversation;
  const { abilities, events } = detail;
  const { id, assignee } = detail.conversation;
  const agents = useSupportLookup('agents').data;
  // Takes the loading of earlier messages into account, since a screen reader need not read out
  // old messages as if they were new.
  const live = useLiveLog(loadingEarlier);
  const timeline = useMemo(
    () => buildTimeline(messages, events, hasEarlier),
    [messages, events, hasEarlier],
  );

  // Notes and events are skipped, and null stands for a customer who has not written yet. A new id
  // tells both live hooks that the customer has sent something.
  const lastInboundId =
    messages.findLast(({ kind, direction }) => kind === 'message' && direction === 'inbound')?.id ??
    null;
  const { visitorTyping } = useVisitorTyping(id, lastInboundId);
  // The last argument is true for those who manage support and for the agent the conversation is
  // assigned to.
  const draft = useVisitorDraft(id, lastInboundId, abilities.manage || assignee?.userId === me);
  // The first message's id reveals that earlier ones came in front. The joined string changes
  // whenever something is added at the end, including the typing line and each change of the
  // draft, so that the view can follow.
  const scrolling = useThreadScroll(
    messages[0]?.id,
    [messages.at(-1)?.id, timeline.length, visitorTyping, draft].join(),
  );

  // The customer's typing redraws the thread several times a second, and none of these.
  const lines = useMemo(() => {
    // Until the agents have loaded the map is empty, and assignments are described in general
    // words; the lines are rebuilt when the names arrive.
    const names = new Map(agents?.map((agent) => [agentKey(agent), agent.name]));
    const rows = timeline.map((item) =>
      item.kind === 'message' ? (
        <SupportMessageRow key={item.id} message={item.message} canRetry={abilities.reply} />
      ) : (
        <p key={item.id} className="sup-event">
          {describeConversationEvent(item.event, s, names)} <RelativeTime time={item.at} />
        </p>
      ),
    );
    return <div className="sup-timeline">{rows}</div>;
  }, [timeline, agents, abilities.reply, s]);

  // Release has to come first. An agent at the end would otherwise still be stuck there, and the
  // view would jump down when the messages arrive. Once released, a log that grows from 1000 to
  // 1600 pixels moves its scroll position by 600, and the same lines stay in view.
  function loadEarlier(): void {
    scrolling.release();
    conversation.loadEarlier();
  }

  return (
    <div
      className="sup-thread"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
      tabIndex={0}
      role="log"
      aria-label={s('ibThreadLabel')}
      aria-live={live}
      aria-relevant="additions"
      data-compact={compact}
      ref={scrolling.log}
      onScroll={scrolling.onScroll}
    >
      <div>
        {hasEarlier && (
          <div className="sup-more">
            <SecondaryButton size="sm" disabled={loadingEarlier} onClick={loadEarlier}>
              {s(loadingEarlier ? 'ibLoading' : 'ibLoadEarlier')}
            </SecondaryButton>
            <SupportError error={conversation.earlierError} />
          </div>
        )}
        {timeline.length === 0 && <p className="sup-event">{s('ibNoMessages')}</p>}
        {lines}
        <GoneVisitor conversation={conversation} />
        {draft && <CustomerDraftPreview text={draft} />}
        {!draft && visitorTyping && (
          <p className="sup-typing">
            <span aria-hidden="true">
              <i />
              <i />
              <i />
            </span>
            {s('ibCustomerTyping')}
          </p>
        )}
      </div>
    </div>
  );
}

/**
 * A website's visitor gets a reply when their page asks for it. It does so every few seconds, but not
 * while they look at another tab: that they have left is more than anybody knows.
 */
function GoneVisitor({ conversation: { detail, messages } }: { conversation: LoadedConversation }) {
  const { s } = useSupportText();
  // Internal notes and events are passed over, so a note written after the reply does not hide the
  // notice.
  const last = messages.findLast(({ kind }) => kind === 'message');
  const isUnfetched =
    detail.conversation.channelType === 'web' && last?.delivery?.status === 'sent';
  // Passes an interval only while a web reply is still marked as sent; otherwise there is nothing
  // to wait for and it passes null.
  const now = useNow(isUnfetched ? FETCHED_WITHIN_MS : null);
  // A reply sent at 12:00:00 brings up the notice once the clock reads 12:00:10 or later. When its
  // status moves on from "sent", the notice goes away.
  if (!isUnfetched || now - Date.parse(last.sentAt) < FETCHED_WITHIN_MS) return null;
  const { email, phone } = detail.customer.identity;
  // The email address is preferred to the phone number; with neither, the notice names no other
  // way to reach the customer.
  const address = email ?? phone;
  return (
    <p className="sup-event" role="status">
      {address ? s('ixVisitorGoneWriteTo', { address }) : s('ixVisitorGone')}
    </p>
  );
}

/**
 * Drawn on the customer's side as a bubble of its own, outside the timeline, because this text has
 * not been sent. It takes the place of the typing line.
 */
function CustomerDraftPreview({ text }: { text: string }) {
  const { s } = useSupportText();
  return (
    <div className="sup-bubble" data-side="start" data-draft aria-live="polite">
      <p className="sup-bubble-line">
        <PencilLine /> {s('ibCustomerDraftLabel')}
      </p>
      <p className="sup-bubble-body" dir="auto">
        {text}
      </p>
      <p className="sup-bubble-line">{s('ibCustomerDraftHint')}</p>
    </div>
  );
}
