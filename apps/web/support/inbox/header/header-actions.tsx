/*
 * Draws the actions above an open conversation: taking it, giving it back to an AI agent, choosing
 * who handles it, setting the priority and changing the ticket's status. What is offered and
 * whether it can be pressed comes mostly from the `controls` object, and a press calls one of its
 * functions or `onAssign`; nothing here talks to the server about a change. The status button is
 * split: the first allowed action is the button itself, and its menu holds the snooze choices and
 * the remaining actions.
 */
import { ChevronDown, Hourglass, UserRound } from 'lucide-react';
import type { ConversationDetail, SupportConversation } from '#contracts/support/conversations.ts';
import { TICKET_PRIORITIES } from '#contracts/support/tickets.ts';
import type { MenuItem } from '#core/kit/menus/menu.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { agentKey, aiDisplayName, handlerState, isAiAgent } from '#rules/support/agent-rules.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { useShortNames } from '#support/frame/support-context.ts';
import { SplitButton } from '#support/inbox/split-button.tsx';
import { useSupportLookup } from '#support/live/support-lookups.ts';
import { AiBadge } from '#support/parts/badges.tsx';
import { SupportAvatar } from '#support/parts/support-avatar.tsx';
import { type SupportTextKey, useSupportText } from '#support/support-texts.ts';
import { SNOOZE_CHOICES } from './assignee-and-snooze-rules.ts';
import type { ConversationControls } from './use-conversation-controls.ts';

/**
 * Text key for each ticket action. `as const` keeps the literal types, so the values can be passed
 * to `s` as known keys.
 */
const ACTION_LABELS = {
  resolve: 'ibResolve',
  reopen: 'ibReopen',
  waiting: 'ibMarkWaiting',
  resume: 'ibResume',
  close: 'ibCloseTicket',
} as const;

interface ActionsProps {
  detail: ConversationDetail;
  controls: ConversationControls;
}

export function HeaderActions({ detail, controls, onAssign }: ActionsProps & { onAssign(): void }) {
  const { s } = useSupportText();
  const { conversation, ticket, abilities } = detail;
  const { busy, canTake, aiTakeover, returnAgentId } = controls;
  // Until the lookup has data the list is empty: the hint then uses the general AI name and the
  // handler gets no photo, but all buttons still work.
  const agents = useSupportLookup('agents').data ?? [];
  const agentBy = (key: string | null) => agents.find((agent) => agentKey(agent) === key);
  // An unassigned conversation is taken, an assigned one taken over. This label counts only while
  // `aiTakeover` is false, since that case has a text, a hint and the primary look of its own.
  const takeLabel = conversation.assignee ? 'ibTakeOver' : 'ibTake';
  const aiName = aiDisplayName(agentBy(returnAgentId)?.name ?? s('ibAiEmployee'));
  return (
    <>
      {canTake && (
        <Button
          size="sm"
          variant={aiTakeover ? 'primary' : 'secondary'}
          title={aiTakeover ? s('ibTakeOverFromAiHint') : undefined}
          disabled={busy}
          onClick={controls.take}
        >
          {s(aiTakeover ? 'ibTakeOverFromAi' : takeLabel)}
        </Button>
      )}
      {returnAgentId && (
        <SecondaryButton
          size="sm"
          title={s('ibReturnToAiHint', { name: aiName })}
          disabled={busy}
          onClick={controls.returnToAi}
        >
          {s('ibReturnToAi')}
        </SecondaryButton>
      )}
      <SecondaryButton
        size="sm"
        className="sup-handler"
        data-handler={handlerState(conversation)}
        title={controls.canAssign ? s('ibAssignTransfer') : undefined}
        disabled={!controls.canAssign}
        onClick={onAssign}
      >
        <Handler
          conversation={conversation}
          photoUrl={agentBy(conversation.assignee?.userId ?? null)?.photoUrl}
        />
        {controls.canAssign && <ChevronDown />}
      </SecondaryButton>
      {ticket && abilities.reply && ticket.status !== 'closed' && (
        <Select
          actsAtOnce
          size="sm"
          label={s('ixPriority')}
          value={ticket.priority}
          options={TICKET_PRIORITIES.map((value) => ({ value, label: s(`pr_${value}`) }))}
          disabled={busy}
          onChange={controls.setPriority}
        />
      )}
      <StatusButton detail={detail} controls={controls} />
    </>
  );
}

/**
 * The content of the assign button. Without an assignee the icon alone tells a conversation left
 * waiting after the AI from one that is merely unassigned; the text is the same for both.
 */
function Handler({
  conversation,
  photoUrl,
}: {
  conversation: SupportConversation;
  photoUrl?: string | null;
}) {
  const { s } = useSupportText();
  const shortName = useShortNames();
  const { assignee } = conversation;
  if (!assignee) {
    return (
      <>
        {handlerState(conversation) === 'waiting_after_ai' ? <Hourglass /> : <UserRound />}
        {s('ibUnassigned')}
      </>
    );
  }
  return (
    <>
      <SupportAvatar
        size="sm"
        name={aiDisplayName(assignee.name)}
        seed={agentKey(assignee)}
        photoUrl={photoUrl}
      />
      <bdi>{shortName(assignee.name)}</bdi>
      {isAiAgent(assignee) && <AiBadge />}
    </>
  );
}

/**
 * Renders nothing without a ticket or without an allowed action; `statuses` is also empty when the
 * user may not reply. The order of `statuses` matters, because the first becomes the button and
 * the others go into the menu.
 */
function StatusButton({ detail: { conversation, ticket }, controls }: ActionsProps) {
  const { s } = useSupportText();
  const [main, ...others] = controls.statuses;
  if (!main || !ticket) return null;

  // The text key serves as the item's key too, so one text must not appear twice in the same menu.
  const entry = (key: SupportTextKey, onSelect: () => void): MenuItem => ({
    key,
    label: s(key),
    onSelect,
  });
  // A finished ticket gets no snooze choices. `until` is called on selection, not on render, so
  // "in an hour" counts from the press even if the menu has been on the page for long.
  const snoozing = (isFinished(ticket) ? [] : SNOOZE_CHOICES).map(({ label, until }) =>
    entry(label, () => controls.snooze(until(new Date()))),
  );
  // Checked apart from the choices, so a snooze that is still set can be lifted on a finished
  // ticket as well. `map` has made a new array, so pushing here does not alter SNOOZE_CHOICES.
  if (conversation.snoozedUntil) snoozing.push(entry('ixUnsnooze', () => controls.snooze(null)));
  // The line appears only between two groups that both have entries. For a finished ticket that is
  // not snoozed, the menu is just the other actions, with no line on top.
  const items = [
    ...snoozing,
    ...(snoozing.length > 0 && others.length > 0 ? [{ key: 'line', separator: true }] : []),
    ...others.map((action) => entry(ACTION_LABELS[action], () => controls.setStatus(action))),
  ];
  return (
    <SplitButton
      variant={main === 'resolve' ? 'primary' : 'secondary'}
      disabled={controls.busy}
      onClick={() => controls.setStatus(main)}
      items={items}
      menuLabel={s('ixCloseOptions')}
    >
      {s(ACTION_LABELS[main])}
    </SplitButton>
  );
}
