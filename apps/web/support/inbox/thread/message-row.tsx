/*
 * Draws one entry of the thread: a centred line for an event, or a bubble for a message or an
 * internal note. A bubble stacks author, text, structured content and attachments, and outbound
 * ones end with their delivery status. A failed delivery may add a retry button, which runs its
 * own action and shows its own error. Rows are memoised, since the thread around them redraws
 * often.
 */
import { Check, CheckCheck, Clock, Info, Lock, TriangleAlert } from 'lucide-react';
import { memo } from 'react';
import type { SupportMessage } from '#contracts/support/conversations.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { isAiAgent } from '#rules/support/agent-rules.ts';
import { isAiHandoffNote, readableBody } from '#rules/support/timeline-rules.ts';
import { hasSameContent } from '#support/inbox/data/same-content.ts';
import { useSupportAction } from '#support/live/support-actions.ts';
import { AiBadge } from '#support/parts/badges.tsx';
import { SupportError } from '#support/parts/support-states.tsx';
import { LinkifiedText, RelativeTime } from '#support/parts/text-parts.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { type SupportTextKey, useSupportText } from '#support/support-texts.ts';
import { AttachmentList } from './attachment-list.tsx';
import { authorLabel } from './describe-event.ts';
import { MessageContent } from './message-content.tsx';

/**
 * An event type without an entry reads as general activity.
 */
const EVENT_TEXTS: Partial<Record<string, SupportTextKey>> = {
  live_session_started: 'ibMsgLiveStarted',
  office_handoff: 'ibMsgOffice',
  csat_requested: 'ibMsgCsatRequested',
};

/**
 * Queued and sending share an icon, as do delivered and read; the text beside it tells them apart.
 */
const DELIVERY_ICONS = {
  queued: Clock,
  sending: Clock,
  sent: Check,
  delivered: CheckCheck,
  read: CheckCheck,
  failed: TriangleAlert,
};

interface MessageProps {
  message: SupportMessage;
  canRetry: boolean;
}

/**
 * The comparison passed to memo decides whether a row redraws, so a new prop has an effect only if
 * a change in it counts as a difference there.
 */
export const SupportMessageRow = memo(function SupportMessageRow({
  message,
  canRetry,
}: MessageProps) {
  const { s } = useSupportText();
  const { kind, direction, author, content, attachments, sentAt, eventType = '' } = message;
  const body = readableBody(message);
  // Events return early and so never show an author, attachments or delivery. Only an office
  // handoff shows its text as well.
  if (kind === 'event') {
    return (
      <div className="sup-event">
        <Info /> {s(EVENT_TEXTS[eventType] ?? 'ibMsgActivity')} <RelativeTime time={sentAt} />
        {eventType === 'office_handoff' && body && <p dir="auto">{body}</p>}
      </div>
    );
  }
  const isHandoff = isAiHandoffNote(message);
  // Notes sit on the end side whatever their direction, next to outbound messages. The flags
  // become undefined rather than false because React writes data-ai="false" into the page, and a
  // selector on the bare attribute would match it.
  return (
    <div
      className="sup-bubble"
      data-kind={kind}
      data-side={kind === 'note' || direction === 'outbound' ? 'end' : 'start'}
      data-ai={isAiAgent(author) || undefined}
      data-handoff={isHandoff || undefined}
    >
      {kind === 'note' && (
        <p className="sup-bubble-line sup-note-label">
          <Lock /> {s(isHandoff ? 'ibAiHandoffLabel' : 'ibNoteLabel')}
        </p>
      )}
      <p className="sup-bubble-line">
        <bdi className="sup-author">{authorLabel(author, s)}</bdi>
        {isAiAgent(author) && <AiBadge />}
        <RelativeTime time={sentAt} />
      </p>
      {body && (
        <p
          className="sup-bubble-body"
          dir="auto"
          data-quiet={content?.kind === 'live_invite' || undefined}
        >
          <LinkifiedText text={body} />
        </p>
      )}
      {content && <MessageContent content={content} />}
      {attachments.length > 0 && <AttachmentList items={attachments} />}
      {direction === 'outbound' && <DeliveryStatus message={message} canRetry={canRetry} />}
    </div>
  );
}, hasSameContent);

function DeliveryStatus({ message, canRetry }: MessageProps) {
  const { s } = useSupportText();
  if (!message.delivery) return null;
  const { status, retryable, errorMessage } = message.delivery;
  // These two say nothing about a reply's progress and have no icon in the table, so they must be
  // ruled out before the lookup.
  if (status === 'none' || status === 'received') return null;
  const Icon = DELIVERY_ICONS[status];
  const hasFailed = status === 'failed';
  // A retry needs a failure, a retryable error and an agent who may reply. The note that retrying
  // is impossible needs an explicit false: if retryable is undefined, neither appears.
  return (
    <div
      className="sup-bubble-line sup-delivery"
      data-delivery={status}
      title={hasFailed ? errorMessage : undefined}
    >
      <Icon /> {s(`dl_${status}`)}
      {hasFailed && retryable && canRetry && <RetryButton messageId={message.id} />}
      {hasFailed && retryable === false && <span>{s('ibNotRetryable')}</span>}
    </div>
  );
}

/**
 * Each button has its own action, so retrying one message leaves the buttons of the others
 * enabled.
 */
function RetryButton({ messageId }: { messageId: string }) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const { run, busy, error } = useSupportAction();
  return (
    <>
      <SecondaryButton size="sm" disabled={busy} onClick={() => run(() => api.retry(messageId))}>
        {s('ibRetry')}
      </SecondaryButton>
      <SupportError error={error} />
    </>
  );
}
