/*
 * Draws the top of an open conversation: who the customer is, what can be done, and one banner
 * about its state. The action buttons and the banner work through the same controls object, so a
 * running action and its error are shared between them. The assign dialog is opened from here and
 * reloads the conversation when it is done.
 */
import { AlarmClock, ArrowLeft, CircleCheck, PanelRight, Sparkles } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { AskAiluneButton } from '#assistant/ask-ailune-button.tsx';
import type { ConversationDetail, SupportConversation } from '#contracts/support/conversations.ts';
import { useKeptFocus } from '#core/kit/forms/use-kept-focus.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Button, IconButton } from '#core/kit/overlay/buttons.tsx';
import { handlerState } from '#rules/support/agent-rules.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import { customerDisplayName } from '#support/inbox/customer-name.ts';
import { PeerMarker } from '#support/inbox/data/conversation-peers.tsx';
import type { LoadedConversation } from '#support/inbox/data/use-conversation.ts';
import { ChannelChip, SlaBadge } from '#support/parts/badges.tsx';
import { SupportAvatar } from '#support/parts/support-avatar.tsx';
import { SupportError } from '#support/parts/support-states.tsx';
import { type SupportTextKey, useSupportText } from '#support/support-texts.ts';
import { AssignDialog } from './assign-dialog.tsx';
import { HeaderActions } from './header-actions.tsx';
import { type ConversationControls, useConversationControls } from './use-conversation-controls.ts';
import './header.css';

/**
 * `onBack` and `onDetails` also decide whether their buttons are there at all, so a layout that
 * needs neither leaves them out.
 */
interface ConversationHeaderProps {
  conversation: LoadedConversation;
  compact?: boolean;
  onBack?(): void;
  onDetails?(): void;
  onFinished?(): void;
  extra?: ReactNode;
}

export function ConversationHeader({
  conversation,
  compact,
  onBack,
  onDetails,
  onFinished,
  extra,
}: ConversationHeaderProps) {
  const { s } = useSupportText();
  const { detail, reload } = conversation;
  const { id } = detail.conversation;
  // Created once here and handed down: a second call in the banner would have its own busy state
  // and error, and the error line below would miss its failures.
  const controls = useConversationControls(conversation, onFinished);
  const keptFocus = useKeptFocus(controls.busy);
  // The dialog is mounted only while this is true, so each opening starts with fresh form state
  // and picks its mode anew.
  const [isAssigning, setAssigning] = useState(false);
  // The assistant button is given the ticket where there is one and the conversation otherwise;
  // entity and id must switch together, or the id would belong to the wrong kind.
  return (
    <header className="sup-header">
      <div className="sup-header-who">
        {onBack && (
          <IconButton
            size="sm"
            className="sup-back-button"
            label={s('ibBackToList')}
            icon={<ArrowLeft className="vk-mirror" />}
            onClick={onBack}
          />
        )}
        <CustomerLines detail={detail} />
        <PeerMarker conversationId={id} />
      </div>
      <div ref={keepFocusInList} className="sup-line" {...keptFocus}>
        <HeaderActions detail={detail} controls={controls} onAssign={() => setAssigning(true)} />
        <AskAiluneButton
          label=""
          entity={detail.ticket ? 'ticket' : 'support_conversation'}
          id={detail.ticket?.id ?? id}
        />
        {extra}
        {onDetails && (
          <IconButton
            size="sm"
            className="sup-details-button"
            label={s('ibShowDetails')}
            icon={<PanelRight />}
            onClick={onDetails}
          />
        )}
      </div>
      <Banner detail={detail} controls={controls} />
      <SupportError error={controls.error} />
      {isAssigning && (
        <AssignDialog
          detail={detail}
          compact={compact}
          onClose={() => setAssigning(false)}
          onDone={() => reload()}
        />
      )}
    </header>
  );
}

function CustomerLines({
  detail: { conversation, customer, ticket },
}: {
  detail: ConversationDetail;
}) {
  const { s } = useSupportText();
  const name = customerDisplayName(conversation, s);
  const { username, phone, email } = customer.identity;
  const { identityId, avatarUrl, company } = conversation.customer;
  // The first that exists, in the order username, phone, email. It is set left to right below, so
  // that signs and digits keep their order in right-to-left languages.
  const handle = username ? `@${username}` : (phone ?? email);
  // The badge appears only when time is short or has run out. It counts towards the first response
  // until that has been given, and towards the resolution afterwards.
  const sla = ticket?.sla;
  return (
    <>
      <SupportAvatar size="lg" name={name} seed={identityId} photoUrl={avatarUrl} />
      <div className="sup-header-name">
        <h2>
          <bdi>{name}</bdi>
        </h2>
        <p>
          <ChannelChip channel={conversation.channelType} withLabel />
          {handle && <span dir="ltr">{handle}</span>}
          {company && <bdi>{company}</bdi>}
          {ticket && <span dir="ltr">#{ticket.number}</span>}
          {(sla?.state === 'at_risk' || sla?.state === 'breached') && (
            <SlaBadge
              state={sla.state}
              due={sla.firstResponseAt ? sla.resolutionDueAt : sla.firstResponseDueAt}
            />
          )}
        </p>
      </div>
    </>
  );
}

/**
 * At most one banner shows, and the order of the checks is the priority: snoozed, then finished,
 * then news about the AI. A finished ticket that is still snoozed therefore shows the snooze.
 */
function Banner({
  detail,
  controls,
}: {
  detail: ConversationDetail;
  controls: ConversationControls;
}) {
  const { s, language } = useSupportText();
  const { conversation, ticket, abilities } = detail;
  // The time is visible to everyone, but waking the conversation takes the right to reply. Passing
  // null to `snooze` ends it.
  if (conversation.snoozedUntil) {
    return (
      <p className="sup-banner">
        <AlarmClock />
        <span>
          {s('ixSnoozedUntil', { time: formatDateTime(conversation.snoozedUntil, language) })}
        </span>
        {abilities.reply && (
          <Button size="sm" onClick={() => controls.snooze(null)}>
            {s('ixUnsnooze')}
          </Button>
        )}
      </p>
    );
  }
  // The reopen button depends on the statuses that the controls offer, so the banner can also
  // appear without it.
  if (ticket && isFinished(ticket)) {
    return (
      <p className="sup-banner">
        <CircleCheck />
        <span>{s('ixClosedBanner')}</span>
        {controls.statuses.includes('reopen') && (
          <Button size="sm" disabled={controls.busy} onClick={() => controls.setStatus('reopen')}>
            {s('ixReopen')}
          </Button>
        )}
      </p>
    );
  }
  const news = aiNews(conversation);
  return (
    news && (
      <p className="sup-banner" data-ai>
        <Sparkles />
        <span>{s(news)}</span>
      </p>
    )
  );
}

/**
 * Compares the stored AI state with who handles the conversation now, and says nothing where the
 * two do not fit: `active` with a human handler gives null. `paused` counts whoever the handler
 * is. After `handed_off`, a human handler gives one text and `waiting_after_ai` another.
 */
function aiNews(conversation: SupportConversation): SupportTextKey | null {
  const { aiState } = conversation;
  const handler = handlerState(conversation);
  if (aiState === 'active' && handler === 'ai') return 'ibAiActive';
  if (aiState === 'paused') return 'ibAiPaused';
  if (aiState === 'handed_off' && handler === 'human') return 'ibAiHandedOff';
  return handler === 'waiting_after_ai' ? 'ibAiHandedOffWaiting' : null;
}
