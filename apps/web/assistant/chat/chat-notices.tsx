/*
 * Gathers what stands in the way of the chat: a notice, a failed question with its retry, and why
 * the assistant is unavailable. The first two come from the conversation's store, the last from
 * the status passed in, and they can appear together.
 */
import { RotateCw } from 'lucide-react';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import type { AssistantStatus } from '#contracts/assistant/assistant.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import type { Conversation } from './conversation.ts';

interface ChatNoticesProps {
  chat: Conversation;
  status: AssistantStatus | null;
  onRetry(text: string): void;
}

export function ChatNotices({ chat, status, onRetry }: ChatNoticesProps) {
  const { z } = useAssistantText();
  const notice = chat.store((state) => state.notice);
  // A failure from thread "a" is hidden while "b" is open, so a retry cannot land in the wrong
  // thread.
  const failed = chat.store(({ failed, openId }) => (failed?.threadId === openId ? failed : null));
  return (
    <>
      {notice && <Callout tone="error">{notice.message || z('errorGeneric')}</Callout>}
      {failed && (
        <Callout tone="error">
          <div className="ai-failed">
            <p>
              {failed.message || z('errorGeneric')}
              <small dir="auto">{failed.text}</small>
            </p>
            <SecondaryButton size="sm" icon={<RotateCw />} onClick={() => onRetry(failed.text)}>
              {z('retry')}
            </SecondaryButton>
          </div>
        </Callout>
      )}
      {status && !status.available && (
        <div role="status">
          <Callout tone="warning">
            <strong>{z('unavailableTitle')}</strong> · {z(whyUnavailable(status))}
          </Callout>
        </div>
      )}
    </>
  );
}

function whyUnavailable({ configured, enabled }: AssistantStatus) {
  // Checked first, so a status with both flags false reads as not configured. Both true leaves
  // only paused.
  if (!configured) return 'unavailableNotConfigured';
  return enabled ? 'unavailablePaused' : 'unavailableDisabled';
}
