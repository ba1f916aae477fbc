/*
 * Draws one conversation in the inbox list as a single button: avatar, name, time, preview and a
 * line of badges. The small components below each read their part of the same conversation, and
 * `authorPrefix` decides who the preview is attributed to. Opening and focusing are only reported
 * to the parent, which owns the selection and the tab stop. The waiting time reads the clock in a
 * component of its own, apart from the memoised row.
 */
import { AlarmClock, Hourglass } from 'lucide-react';
import { memo } from 'react';
import type { SupportConversation } from '#contracts/support/conversations.ts';
import type { SlaState } from '#contracts/support/tickets.ts';
import { useNow } from '#core/async/use-now.ts';
import { WrittenText } from '#core/kit/page/written-text.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { agentKey, aiDisplayName, handlerState, isAiAgent } from '#rules/support/agent-rules.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import { useShortNames } from '#support/frame/support-context.ts';
import { customerDisplayName } from '#support/inbox/customer-name.ts';
import { PeerMarker } from '#support/inbox/data/conversation-peers.tsx';
import { hasSameContent } from '#support/inbox/data/same-content.ts';
import { formatClockTime } from '#support/model/support-formats.ts';
import { AiBadge, ChannelChip, PriorityBadge, SlaBadge } from '#support/parts/badges.tsx';
import { SupportAvatar } from '#support/parts/support-avatar.tsx';
import { RelativeTime } from '#support/parts/text-parts.tsx';
import type { SupportText } from '#support/support-texts.ts';
import { useSupportText } from '#support/support-texts.ts';

/**
 * Only these states earn a colour. For any other the lookup gives undefined, which the row reads
 * as no badge and the time as a neutral tone.
 */
const SLA_CHIP_TONES: Partial<Record<SlaState, 'danger' | 'warning'>> = {
  breached: 'danger',
  at_risk: 'warning',
};

interface OfConversation {
  conversation: SupportConversation;
}

/** By keyboard, the reply is next. */
export type OpenConversation = (
  conversation: SupportConversation,
  how?: { byKeyboard: boolean },
) => void;

interface ConversationRowProps extends OfConversation {
  selected: boolean;
  /**
   * Tab reaches only rows where this is true; the others have tabIndex -1 and can still be focused
   * by click or script. `onFocus` reports the id, so the parent can let the tab stop follow.
   */
  isTabStop: boolean;
  onOpen: OpenConversation;
  onFocus(id: string): void;
}

/**
 * `hasSameContent` replaces memo's shallow comparison, which would take a freshly loaded
 * conversation object for a change even when nothing in it differs.
 */
export const ConversationRow = memo(function ConversationRow({
  conversation,
  selected,
  isTabStop,
  onOpen,
  onFocus,
}: ConversationRowProps) {
  const { s } = useSupportText();
  const me = useWorkspace().me.user.id;
  const { id, customer, channelType, ticket, unread, preview, subject, waitingSince } =
    conversation;
  const name = customerDisplayName(conversation, s);
  const prefix = authorPrefix(conversation, me, s, useShortNames());
  // A click made with Enter or Space has a `detail` of 0, one made with the mouse at least 1; that
  // is how `byKeyboard` is told. The SLA badge is left out while `waitingSince` is set, because
  // RowTime then shows the state as its tone until the conversation is finished.
  return (
    <li>
      <button
        type="button"
        className="sup-row"
        data-id={id}
        tabIndex={isTabStop ? 0 : -1}
        aria-current={selected || undefined}
        data-unread={unread > 0 || undefined}
        onClick={({ detail }) => onOpen(conversation, { byKeyboard: detail === 0 })}
        onFocus={() => onFocus(id)}
      >
        <span className="sup-row-avatar">
          <SupportAvatar name={name} seed={customer.identityId} photoUrl={customer.avatarUrl} />
          <ChannelChip channel={channelType} />
        </span>
        <span className="sup-row-line">
          <bdi className="sup-row-name">{name}</bdi>
          <RowTime conversation={conversation} />
        </span>
        <span className="sup-row-line">
          {prefix && <span>{prefix} </span>}
          <bdi className="sup-row-preview">
            <WrittenText>{preview || subject}</WrittenText>
          </bdi>
          {unread > 0 && (
            <i className="sup-unread" role="img" aria-label={s('ibUnreadCount', { n: unread })} />
          )}
        </span>
        <span className="sup-row-meta">
          {ticket && ticket.priority !== 'normal' && <PriorityBadge priority={ticket.priority} />}
          {ticket && !waitingSince && SLA_CHIP_TONES[ticket.slaState] && (
            <SlaBadge state={ticket.slaState} />
          )}
          {customer.company && <bdi>{customer.company}</bdi>}
          {ticket && <span dir="ltr">#{ticket.number}</span>}
          <RowHandler conversation={conversation} me={me} />
          <PeerMarker conversationId={id} />
        </span>
      </button>
    </li>
  );
}, hasSameContent);

/**
 * Shows one time out of three, in this order: the end of a snooze, how long the customer has
 * waited, or else when the last message came. A snooze hides the wait even if both are set.
 */
function RowTime({ conversation }: OfConversation) {
  const { s, language } = useSupportText();
  const { snoozedUntil, waitingSince, lastMessageAt, ticket } = conversation;
  if (snoozedUntil) {
    const until = s('ixSnoozedRow', { time: formatDateTime(snoozedUntil, language) });
    return (
      <span className="sup-wait" data-tone="snoozed" title={until} role="img" aria-label={until}>
        <AlarmClock />
        {formatClockTime(snoozedUntil, language)}
      </span>
    );
  }
  if (!waitingSince || isFinished(conversation)) return <RelativeTime time={lastMessageAt} />;

  // Null without a ticket, undefined for a state without a colour; both end as `neutral` below.
  const tone = ticket && SLA_CHIP_TONES[ticket.slaState];
  const since = s('ixWaitingSince', { time: formatDateTime(waitingSince, language) });
  // The state is spelled out after the time, for example "waiting since … · at risk", so it does
  // not depend on seeing the colour. A tone exists only with a ticket, which makes
  // `ticket.slaState` sound here.
  const meaning = tone ? `${since} · ${s(`sla_${ticket.slaState}`)}` : since;
  return (
    <span
      className="sup-wait"
      data-tone={tone ?? 'neutral'}
      title={meaning}
      role="img"
      aria-label={meaning}
    >
      <Hourglass />
      <WaitedTime since={waitingSince} />
    </span>
  );
}

function WaitedTime({ since }: { since: string }) {
  const { s } = useSupportText();
  // At least one minute: a wait of 30 seconds would round down to 0, and a start slightly ahead of
  // this device's clock would be negative.
  const minutes = Math.max(1, Math.floor((useNow() - Date.parse(since)) / 60_000));
  if (minutes < 60) return s('ixMinutes', { n: minutes });
  const hours = Math.floor(minutes / 60);
  // Whole units, rounded down: 59 minutes stay minutes, 60 become 1 hour, 1,439 are 23 hours,
  // 1,440 are 1 day, and 47 hours are still 1 day.
  return hours < 24 ? s('ixHours', { n: hours }) : s('ixDays', { n: Math.floor(hours / 24) });
}

/**
 * Names who handles the conversation. Without an assignee, one the AI has handed off reads as
 * waiting for the team and gets an icon and a hint; any other is simply unassigned.
 */
function RowHandler({ conversation, me }: OfConversation & { me: string }) {
  const { s } = useSupportText();
  const shortName = useShortNames();
  const { assignee, aiState } = conversation;
  if (!assignee) {
    const isAfterAi = handlerState(conversation) === 'waiting_after_ai';
    return (
      <span className="sup-row-handler" title={isAfterAi ? s('ibAiHandedOffWaiting') : undefined}>
        {isAfterAi && <Hourglass />}
        {s(isAfterAi ? 'ibWaitingForTeam' : 'ibUnassigned')}
      </span>
    );
  }
  const isAi = isAiAgent(assignee);
  const name = aiDisplayName(assignee.name);
  // Goes to the avatar as its label, which is why the visible name is hidden from screen readers:
  // it would be read twice. The `ixYou` text is shared with the preview prefix, so a colon at its
  // end is cut off here.
  const label = s(isAi ? 'ibAiAssignedTo' : 'ibAssignedTo', { name });
  return (
    <span className="sup-row-handler">
      <SupportAvatar size="sm" name={name} seed={agentKey(assignee)} label={label} />
      {isAi && <AiBadge label={aiState === 'active' ? s('ibAiActive') : label} />}
      <bdi aria-hidden="true">
        {assignee.userId === me ? s('ixYou').replace(/:$/, '') : shortName(name)}
      </bdi>
    </span>
  );
}

/**
 * The first match wins. An internal note is marked as a note whoever wrote it, even oneself; a
 * customer's message or an unknown author gives an empty text, and the row then leaves the prefix
 * out.
 */
function authorPrefix(
  { lastMessageDirection, lastAuthor }: SupportConversation,
  me: string,
  s: SupportText,
  shortName: (name: string) => string,
): string {
  if (lastMessageDirection === 'internal') return s('ibPreviewNote');
  if (!lastAuthor || lastAuthor.kind === 'customer') return '';
  if (lastAuthor.userId === me) return s('ixYou');
  if (!lastAuthor.name) return s('ibPreviewAgent');
  // People are shortened, an AI agent keeps its full name.
  const name = isAiAgent(lastAuthor) ? lastAuthor.name : shortName(lastAuthor.name);
  return s('ixAuthor', { name });
}
