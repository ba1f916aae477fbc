/*
 * Runs the chats tab of the meeting panel, which shows either the list of conversations or one
 * open chat. ChatsTab creates the single ChatEngine and passes it down; engine.open and
 * engine.close change the selection, and that alone decides which view is drawn. Problems appear
 * above both views. PickForm serves twice, to start a group from the list and to add members to an
 * open one, and each view keeps only whether it is unfolded.
 */
import { ArrowLeft, UsersRound } from 'lucide-react';
import { useEffect, useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { useChatEngine } from '#communications/chat/use-chat-engine.ts';
import { NoticeBanner } from '#communications/meetings/notice-banner.tsx';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { isGeneral, messageContent } from '#communications/messenger/conversation-rules.ts';
import { pluralLabel } from '#communications/notices/labels.ts';
import { describeCommunicationsError } from '#communications/notices/notices.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { Badge } from '#core/kit/overlay/badge.tsx';
import { Button, IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayEmptyState, OverlayLoading } from '#core/kit/overlay/states.tsx';
import { ChatThread } from './chat-thread.tsx';
import { PickForm } from './pick-form.tsx';
import { useTabText } from './tab-texts.ts';
import './tabs.css';

export function ChatsTab({ org, userId }: { org: string; userId: string }) {
  // Without the right to create, the engine is read only, and ChatThread then puts a note in place
  // of the composer.
  const isReadOnly = !usePanel().holds('communications.create');
  const engine = useChatEngine({ org, userId, isReadOnly });
  const { selected, selectedId, setViewing } = engine;
  // Tells the engine whether a conversation is on the screen, each time one is opened, changed or
  // closed.
  useEffect(() => {
    setViewing(selectedId !== null);
  }, [selectedId, setViewing]);
  // The key makes React build OpenChat afresh for another conversation, so an unfolded member form
  // or a question about leaving does not carry over to it.
  return (
    <section className="cm-tab-body cm-chats">
      <ChatProblem engine={engine} />
      {selected ? (
        <OpenChat key={selected.id} engine={engine} conversation={selected} userId={userId} />
      ) : (
        <ChatList engine={engine} userId={userId} />
      )}
    </section>
  );
}

/**
 * An error from an action goes before a bad status and can be dismissed. The banner for the status
 * has no dismiss handler: it stays as long as the status does.
 */
function ChatProblem({ engine: { error, status, dismissError } }: { engine: ChatEngine }) {
  const { t, language } = useTabText();
  if (error) {
    const notice = describeCommunicationsError(error, 'member', language);
    return <NoticeBanner notice={notice} onDismiss={dismissError} />;
  }
  // Loading and ready are no problems; ChatList shows those itself.
  if (status !== 'error' && status !== 'unavailable') return null;
  const text = t(status === 'error' ? 'chatLoadFailed' : 'chatUnavailable');
  // There is no error object to describe here, so the fields a notice needs are filled in by hand,
  // with the status as its code.
  const plain = { tone: 'error', hint: null, reference: null, callsUnavailable: false } as const;
  return <NoticeBanner notice={{ ...plain, code: status, text }} />;
}

interface ViewProps {
  engine: ChatEngine;
  userId: string;
}

/**
 * The rows are drawn whatever the status, so conversations already loaded stay visible during a
 * problem. The empty state waits for "ready", as an empty list before that proves nothing, and
 * gives way while a group is being put together.
 */
function ChatList({ engine, userId }: ViewProps) {
  const { t } = useTabText();
  const [isPicking, setPicking] = useState(false);
  const { conversations, status } = engine;
  return (
    <>
      <div className="cm-tab-actions">
        <SecondaryButton
          size="sm"
          icon={<UsersRound />}
          aria-expanded={isPicking}
          onClick={() => setPicking(!isPicking)}
        >
          {t('chatNewGroup')}
        </SecondaryButton>
      </div>
      {isPicking && (
        <PickForm
          mode="group"
          engine={engine}
          inside={[userId]}
          onClose={() => setPicking(false)}
        />
      )}
      {status === 'loading' && <OverlayLoading label={t('chatLoading')} />}
      {status === 'ready' && conversations.length === 0 && !isPicking && (
        <OverlayEmptyState title={t('chatNoConversations')} />
      )}
      <ul className="cm-chat-list">
        {conversations.map((one) => (
          <ChatRow key={one.id} conversation={one} onOpen={() => engine.open(one.id)} />
        ))}
      </ul>
    </>
  );
}

/**
 * The second line shows the last message with its sender, or the number of members while nothing
 * has been written. A deleted message is named as such instead of showing its content. Direct
 * chats carry no badge, and an unread count of 0 draws none.
 */
function ChatRow({ conversation, onOpen }: { conversation: Conversation; onOpen(): void }) {
  const { t, language } = useTabText();
  const { title, members } = useNames(conversation);
  const { kind, lastMessage, unreadCount } = conversation;
  return (
    <li>
      <button type="button" onClick={onOpen}>
        <b>
          <bdi>{title}</bdi>
        </b>
        {kind !== 'direct' && (
          <Badge>{t(kind === 'group' ? 'chatGroupLabel' : 'chatChannelLabel')}</Badge>
        )}
        {unreadCount > 0 && (
          <span
            className="vk-badge vk-badge-accent"
            role="img"
            aria-label={pluralLabel(unreadCount, language, 'cmUnreadOne', 'cmUnreadOther')}
          >
            {unreadCount}
          </span>
        )}
        <small className="vk-note">
          {lastMessage ? (
            <>
              <bdi>{lastMessage.name}</bdi>:{' '}
              <bdi>
                {lastMessage.deleted ? t('deletedMessage') : messageContent(lastMessage, t)}
              </bdi>
            </>
          ) : (
            members
          )}
        </small>
      </button>
    </li>
  );
}

function OpenChat({ engine, conversation, userId }: ViewProps & { conversation: Conversation }) {
  const { t } = useTabText();
  const [isPicking, setPicking] = useState(false);
  const { ask, dialog } = useConfirm();
  const { title, members } = useNames(conversation);
  // Participants without a userId are left out of what PickForm gets as already inside: flatMap
  // drops the empty array put in their place. Of three participants with one lacking an id, two
  // ids remain.
  const { id, kind, participants } = conversation;
  // Leaving is confirmed first: engine.leave is handed to ask instead of being called by the
  // button. The dialog has to be rendered below for the question to appear.
  const leaving = {
    title: t('leaveTitle'),
    lead: t('leaveConfirm'),
    confirm: t('chatLeave'),
    danger: true,
  };
  // One entry for each kind of conversation, picked by kind in the header. Only a group shows its
  // member count there, and only a group offers adding members or leaving.
  const about = { group: members, channel: t('chatChannelLead'), direct: t('chatDirectLabel') };
  return (
    <>
      <header className="cm-tab-actions">
        <IconButton
          label={t('chatBack')}
          icon={<ArrowLeft className="vk-mirror" />}
          onClick={engine.close}
        />
        <h3>
          <bdi>{title}</bdi> <small>· {about[kind]}</small>
        </h3>
      </header>
      {kind === 'group' && (
        <div className="cm-tab-actions">
          <SecondaryButton
            size="sm"
            aria-expanded={isPicking}
            onClick={() => setPicking(!isPicking)}
          >
            {t('chatAddMembers')}
          </SecondaryButton>
          <Button size="sm" disabled={engine.busy} onClick={() => ask(leaving, engine.leave)}>
            {t('chatLeave')}
          </Button>
        </div>
      )}
      {isPicking && (
        <PickForm
          mode="members"
          engine={engine}
          inside={participants.flatMap((person) => person.userId ?? [])}
          onClose={() => setPicking(false)}
        />
      )}
      <ChatThread engine={engine} conversationId={id} userId={userId} />
      {dialog}
    </>
  );
}

/**
 * Used by both the row and the open chat, so that a conversation is called the same in each. The
 * general channel takes its title from the texts, in the reader's language, whatever name is
 * stored. The count covers every participant listed, with one wording for a single member and
 * another for more.
 */
function useNames(conversation: Conversation) {
  const { t, language } = useTabText();
  return {
    title: isGeneral(conversation) ? t('chatChannelGeneral') : conversation.name,
    members: pluralLabel(
      conversation.participants.length,
      language,
      'cmMembersOne',
      'cmMembersOther',
    ),
  };
}
