/*
 * Lays out one conversation as header, thread and reply composer, from a state that the host loads
 * and passes in. Until there is a detail, a pane with the loading or error state and a retry takes
 * its place.
 */
import type { ReactNode } from 'react';
import { ConversationPaneState } from '#support/parts/support-states.tsx';
import { ReplyComposer } from './composer/reply-composer.tsx';
import type { ConversationState } from './data/use-conversation.ts';
import { ConversationHeader } from './header/conversation-header.tsx';
import { SupportThread } from './thread/support-thread.tsx';

interface ConversationViewProps {
  conversation: ConversationState;
  /** For hosts with little room. */
  compact?: boolean;
  onBack?(): void;
  onDetails?(): void;
  headerExtra?: ReactNode;
  onSent?(): void;
  /** The member has resolved or closed it. */
  onFinished?(): void;
}

export function SupportConversationView({
  conversation,
  compact,
  onBack,
  onDetails,
  headerExtra,
  onSent,
  onFinished,
}: ConversationViewProps) {
  const { state, error, detail, reload } = conversation;
  // Ready without a detail has nothing to show yet, so it is presented as loading.
  if (!detail)
    return (
      <ConversationPaneState
        state={state === 'ready' ? 'loading' : state}
        error={error}
        onRetry={reload}
      />
    );

  const shared = { conversation: { ...conversation, detail }, compact };
  // Reloads after sending, then tells the host; onFinished follows only if the composer reports
  // the conversation finished.
  function afterSending(isFinished?: boolean): void {
    reload();
    onSent?.();
    if (isFinished) onFinished?.();
  }
  // The key remounts all three parts on a change of conversation, so their local state doesn't
  // carry over.
  return (
    <div key={detail.conversation.id} className="sup-conversation" data-compact={compact}>
      <ConversationHeader {...shared} {...{ onBack, onDetails, onFinished }} extra={headerExtra} />
      <SupportThread {...shared} />
      <ReplyComposer {...shared} onSent={afterSending} />
    </div>
  );
}
