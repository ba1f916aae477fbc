/*
 * Shows the details of the selected conversation: its portrait and main actions, notification
 * choices, pinned messages and members. The outer panel reads the conversation from the engine and
 * passes it, with its own props, to the sections, which therefore need no check for a missing one.
 * Changes go back through the engine or the callbacks, and the sections here draw what the
 * conversation currently says instead of keeping copies.
 */
import { Phone, Pin, Star, UserPlus } from 'lucide-react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { ConversationAvatar } from '#communications/messenger/conversation-avatar.tsx';
import {
  conversationTitle,
  presenceDot,
  statusOf,
} from '#communications/messenger/conversation-rules.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { ErrorLine, PaneHead, TwoLines } from '#communications/messenger/pane.tsx';
import { richTextToPlain } from '#communications/messenger/rich-text/plain-text.ts';
import { useLookup } from '#communications/messenger/use-lookup.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { AboutRoom } from './about-room.tsx';
import { LastActions } from './last-actions.tsx';
import { NotificationChoices } from './notification-choices.tsx';
import './details-panel.css';

interface DetailsPanelProps {
  engine: ChatEngine;
  userId: string;
  canExport: boolean;
  onAddMembers(): void;
  /**
   * Without it the portrait has no call button.
   */
  onCall?(): void;
  /**
   * Without it the panel has no head, for a place where it cannot be closed by itself.
   */
  onClose?(): void;
  onJump(conversationId: string, messageId: string): void;
}

type SectionProps = DetailsPanelProps & { conversation: Conversation };

export function ConversationDetailsPanel(props: DetailsPanelProps) {
  const t = useMessengerText();
  const { engine, onClose } = props;
  const conversation = engine.selected;
  if (!conversation) return null;
  // The conversation's id is the key of the section below, so selecting another one remounts the
  // parts and no local state carries over from the one before.
  const section = { ...props, conversation };
  return (
    <section
      key={conversation.id}
      className="app-chat-pane app-chat-details"
      aria-label={t('details')}
    >
      {onClose && <PaneHead title={t('details')} onClose={onClose} />}
      <div className="app-chat-scroll">
        <Portrait {...section} />
        {conversation.kind !== 'direct' && <AboutRoom {...section} />}
        <NotificationChoices {...section} />
        <Pins {...section} />
        <Members {...section} />
        <LastActions {...section} />
      </div>
      <ErrorLine engine={engine} />
    </section>
  );
}

function Portrait({ engine, conversation, userId, onCall, onAddMembers }: SectionProps) {
  const t = useMessengerText();
  const { id, kind, visibility, participants, canManage, starred } = conversation;
  // Read only for channels. A group or direct chat shows its number of participants instead, and a
  // visibility other than 'private' gets the public label.
  const channelKey = visibility === 'private' ? 'privateChannel' : 'publicChannel';
  // Adding members takes both a conversation that is not direct and the right to manage it. The
  // star button sends the opposite of the current value and has no state of its own, so its icon,
  // text and pressed state change once the conversation does. The arrow functions keep the click
  // event from reaching callbacks that take no argument.
  return (
    <div className="app-chat-portrait">
      <ConversationAvatar conversation={conversation} userId={userId} size="xl" />
      <h3 dir="auto">{conversationTitle(conversation, t)}</h3>
      <p className="app-note">
        {kind === 'channel' ? t(channelKey) : t('members', { n: participants.length })}
      </p>
      <div>
        {onCall && (
          <SecondaryButton size="sm" icon={<Phone />} onClick={() => onCall()}>
            {t('call')}
          </SecondaryButton>
        )}
        {kind !== 'direct' && canManage && (
          <SecondaryButton size="sm" icon={<UserPlus />} onClick={() => onAddMembers()}>
            {t('addMembers')}
          </SecondaryButton>
        )}
        <SecondaryButton
          size="sm"
          icon={<Star className={starred ? 'app-chat-star' : undefined} />}
          aria-pressed={starred}
          onClick={() => engine.participantSettings(id, { starred: !starred })}
        >
          {t(starred ? 'unstar' : 'star')}
        </SecondaryButton>
      </div>
    </div>
  );
}

function Pins({ engine, conversation: { id, pinnedCount }, onJump }: SectionProps) {
  const t = useMessengerText();
  // The count is a dependency so that pinning or unpinning fetches the list again: going from 2 to
  // 3 changes it while the id stays the same.
  const { items } = useLookup(() => engine.pins(id), [id, pinnedCount]);
  // Loading, an undefined result and an empty list look alike here: the block is absent, without a
  // skeleton.
  if (!items?.length) return null;
  // A pinned message whose body yields no plain text is shown as an attachment. A click passes
  // both ids, because the jump needs the conversation as well as the message.
  return (
    <div className="app-chat-block">
      <h3 className="app-chat-heading">
        <Pin />
        {t('pinnedMessages')}
      </h3>
      {items.map((pin) => (
        <button
          key={pin.id}
          type="button"
          className="app-chat-entry"
          onClick={() => onJump(id, pin.id)}
        >
          <b>
            <bdi>{pin.name}</bdi>
          </b>
          <span dir="auto">{richTextToPlain(pin.body) || t('attachment')}</span>
        </button>
      ))}
    </div>
  );
}

function Members({ conversation, userId }: SectionProps) {
  const t = useMessengerText();
  // Rows are keyed by personId because a participant may lack a userId; the avatar's seed falls
  // back to it for the same reason. The mark for oneself compares userId, so a participant without
  // one does not get it.
  return (
    <div className="app-chat-block">
      <h3 className="app-chat-heading">{t('membersTitle')}</h3>
      <ul>
        {conversation.participants.map((person) => (
          <li key={person.personId} className="app-chat-item">
            <Avatar
              size="sm"
              name={person.name}
              seed={person.userId ?? person.personId}
              status={presenceDot(person.presence)}
            />
            <TwoLines name={person.name} note={statusOf(person)} />
            {person.userId === userId && <small className="app-note">{t('you')}</small>}
            {person.role === 'manager' && <Chip>{t('manager')}</Chip>}
          </li>
        ))}
      </ul>
    </div>
  );
}
