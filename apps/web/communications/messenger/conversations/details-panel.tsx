/*
 * Shows everything about the selected conversation beside its thread: portrait, topic,
 * notifications, pinned messages, members and the closing actions. The panel reads the selection
 * from the engine and hands it to each section along with its own props. Changes go straight to
 * the engine, and the sections redraw from the conversation it then holds. Calling, adding
 * members, closing and jumping to a message are left to the caller.
 */
import { BellOff, Phone, Pin, Star, UserPlus } from 'lucide-react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { ConversationAvatar } from '#communications/messenger/conversation-avatar.tsx';
import {
  conversationTitle,
  presenceDot,
  statusOf,
} from '#communications/messenger/conversation-rules.ts';
import { useLookup } from '#communications/messenger/lookups.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { ErrorLine, PaneHead, TwoLines } from '#communications/messenger/pane.tsx';
import { type Conversation, NOTIFY_LEVELS } from '#contracts/communications/chat.ts';
import { HOUR_MS } from '#contracts/durations.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { SegmentedControl, ToggleButton } from '#core/kit/page/tabs.tsx';
import { richTextToPlain } from '#rules/communications/rich-text/parse-rich-text.ts';
import { AboutRoom } from './about-room.tsx';
import { LastActions } from './last-actions.tsx';
import './details-panel.css';

/**
 * 168 hours are 7 days of 24. There is no endless mute: `muteAlways` is 438,000 hours, which is 50
 * years of 365 days.
 */
const MUTES = [
  { label: 'mute1h', hours: 1 },
  { label: 'mute8h', hours: 8 },
  { label: 'mute1w', hours: 168 },
  { label: 'muteAlways', hours: 438_000 },
] as const;

interface DetailsPanelProps {
  engine: ChatEngine;
  userId: string;
  canExport: boolean;
  onAddMembers(): void;
  /**
   * Without `onCall` there is no call button, and without `onClose` no head with a close button.
   * Whether a chat can be called is thus for the caller to decide.
   */
  onCall?(): void;
  onClose?(): void;
  onJump(conversationId: string, messageId: string): void;
}

type SectionProps = DetailsPanelProps & { conversation: Conversation };

export function ConversationDetailsPanel(props: DetailsPanelProps) {
  const t = useMessengerText();
  const { engine, onClose } = props;
  const conversation = engine.selected;
  if (!conversation) return null;
  // Past the check above the conversation is certain to exist, so the sections take it as a
  // required prop.
  const section = { ...props, conversation };
  // The key builds the panel anew for another conversation. Without it, an opened topic form or a
  // pending question about leaving would carry over to the next chat.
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
  // Used for channels only; groups and direct chats show their number of members instead. Anything
  // but `private` reads as public.
  const channelKey = visibility === 'private' ? 'privateChannel' : 'publicChannel';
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
  // `pinnedCount` is a dependency so that pinning or unpinning a message fetches the list again
  // while the same chat stays open.
  const { items } = useLookup(() => engine.pins(id), [id, pinnedCount]);
  // The whole block, heading included, is left out while the pins are not there yet and when there
  // are none.
  if (!items?.length) return null;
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

/**
 * A participant may lack a `userId`, so rows are keyed by `personId`, and the avatar's seed falls
 * back to it. Somebody offline gets no dot, because `presenceDot` turns that state into undefined.
 */
function Members({ conversation, userId }: SectionProps) {
  const t = useMessengerText();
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

function NotificationChoices(props: SectionProps) {
  const t = useMessengerText();
  // Taken off the engine and called on its own, so `participantSettings` must work without `this`.
  const { participantSettings } = props.engine;
  const { id, notifyLevel, mutedUntil } = props.conversation;
  // A mute is stored as the moment it ends, not as a length: `mute8h` pressed at 10:00 UTC stores
  // 18:00 UTC of that day. Unmuting stores null, and the durations are offered again once
  // `mutedUntil` is empty.
  const muteFor = (hours: number) =>
    participantSettings(id, { mutedUntil: new Date(Date.now() + hours * HOUR_MS).toISOString() });
  return (
    <div className="app-chat-block app-chat-notifying">
      <h3 className="app-chat-heading">{t('notifications')}</h3>
      <SegmentedControl
        label={t('notifications')}
        value={notifyLevel}
        onChange={(level) => participantSettings(id, { notifyLevel: level })}
        items={NOTIFY_LEVELS.map((value) => ({ value, label: t(`notify_${value}`) }))}
      />
      <fieldset className="app-chat-filters" aria-label={t('mute')} data-outlined>
        {mutedUntil ? (
          <ToggleButton pressed onChange={() => participantSettings(id, { mutedUntil: null })}>
            <BellOff />
            {t('unmute')}
          </ToggleButton>
        ) : (
          MUTES.map(({ label, hours }) => (
            <button key={label} type="button" onClick={() => muteFor(hours)}>
              {t(label)}
            </button>
          ))
        )}
      </fieldset>
    </div>
  );
}
