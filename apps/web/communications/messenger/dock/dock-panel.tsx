/*
 * Draws the messenger dock by picking one view from the dock's state: a thread, details, search,
 * saved messages, a form or the list. The views share the engine from the dock context, and their
 * buttons move between them by setting the next view there. Closing or enlarging the frame is left
 * to the parent's callbacks. Without a messenger context nothing is drawn.
 */
import { Bookmark, Info, Maximize2, Phone, Search, Smile, Volume2, VolumeX, X } from 'lucide-react';
import { ConversationList } from '#communications/messenger/conversations/conversation-list.tsx';
import { ConversationDetailsPanel } from '#communications/messenger/conversations/details-panel.tsx';
import {
  formModeOf,
  isFormView,
  viewOfKind,
} from '#communications/messenger/conversations/form-modes.ts';
import { NewConversationForm } from '#communications/messenger/conversations/new-conversation-form.tsx';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { ConversationThread } from '#communications/messenger/thread/conversation-thread.tsx';
import { SavedMessagesPanel } from '#communications/messenger/thread/saved-panel.tsx';
import { MessageSearchPanel } from '#communications/messenger/thread/search-panel.tsx';
import { ThreadPanel } from '#communications/messenger/thread/thread-panel.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { type MessengerDockContext, useMessengerDock } from '#core/messenger/dock-context.ts';
import { messengerSound } from './chat-chime.ts';

interface DockPanelProps {
  onClose(): void;
  onExpand?(conversationId: string | null): void;
}

type ViewProps = DockPanelProps & { messenger: MessengerDockContext };

/** One view at a time, for the dashboard's dock and the office's window. */
export function MessengerDockPanel(props: DockPanelProps) {
  const messenger = useMessengerDock();
  if (!messenger) return null;
  const { engine, userId, dock, setDockView, jump } = messenger;
  const { selected } = engine;
  const { view } = dock;
  // Shared by three panels, which go back to the list on closing. Details passes its own onClose
  // after the spread and so returns to the thread instead.
  const panel = { engine, userId, onJump: jump, onClose: () => setDockView('list') };

  // The order matters: a thread or details view needs a selected conversation, and without one it
  // falls through to the later checks, with the list as the last resort.
  if (view === 'thread' && selected) return <ThreadView messenger={messenger} {...props} />;
  if (view === 'details' && selected) {
    return (
      <ConversationDetailsPanel
        {...panel}
        canExport={messenger.canExport}
        onAddMembers={() => setDockView('members')}
        onCall={messenger.canCall ? () => messenger.call(selected) : undefined}
        onClose={() => setDockView('thread')}
      />
    );
  }
  if (view === 'search') return <MessageSearchPanel {...panel} />;
  if (view === 'saved') return <SavedMessagesPanel {...panel} />;
  // The view is the form's key because the form reads its mode only when it mounts; going from one
  // form view to another would otherwise keep the old step. Going back from adding members leads
  // to the details it was opened from, and from the other forms to the list.
  if (isFormView(view)) {
    return (
      <NewConversationForm
        key={view}
        engine={engine}
        mode={formModeOf(view)}
        onBack={() => setDockView(view === 'members' ? 'details' : 'list')}
        onStarted={() => setDockView('thread')}
      />
    );
  }
  return <ListView messenger={messenger} {...props} />;
}

function ThreadView({ messenger, ...frame }: ViewProps) {
  const t = useMessengerText();
  const { engine, org, userId, setDockView } = messenger;
  const { selected } = engine;
  const member = { engine, org, userId };
  // A selected thread root takes the place of the conversation without a change of view. Closing
  // it through the engine brings the conversation back, as the dock still says 'thread'.
  if (engine.threadRoot) return <ThreadPanel {...member} onClose={engine.closeThread} />;
  // The call button needs both the right to call and a selected conversation. Expanding from here
  // passes the selected id, so the parent knows which conversation to show.
  return (
    <ConversationThread
      {...member}
      jumpTarget={messenger.jumpTarget}
      onBack={() => setDockView('list')}
      actions={
        <>
          {messenger.canCall && selected && (
            <IconButton
              label={t('call')}
              icon={<Phone />}
              onClick={() => messenger.call(selected)}
            />
          )}
          <IconButton label={t('details')} icon={<Info />} onClick={() => setDockView('details')} />
          <FrameButtons {...frame} conversationId={engine.selectedId} />
        </>
      }
    />
  );
}

function ListView({ messenger, ...frame }: ViewProps) {
  const t = useMessengerText();
  const { engine, userId, openDock, setDockView, setStatusOpen } = messenger;
  // Subscribes through a hook, so it must run on each render. The sound button flips the value and
  // shows it both as an icon and as its pressed state.
  const hasSound = messengerSound.useIsOn();
  // Starting something new only sets a view: the kind is translated into a form view, and the
  // panel then mounts the form. Expanding from the list passes null, since no conversation is
  // being shown.
  return (
    <ConversationList
      engine={engine}
      userId={userId}
      onOpen={openDock}
      onNew={(kind) => setDockView(viewOfKind(kind))}
      actions={
        <>
          <IconButton label={t('search')} icon={<Search />} onClick={() => setDockView('search')} />
          <IconButton
            label={t('savedMenu')}
            icon={<Bookmark />}
            onClick={() => setDockView('saved')}
          />
          <IconButton
            label={t('statusMenu')}
            icon={<Smile />}
            onClick={() => setStatusOpen(true)}
          />
          <IconButton
            label={t('sound')}
            icon={hasSound ? <Volume2 /> : <VolumeX />}
            aria-pressed={hasSound}
            onClick={() => messengerSound.set(!hasSound)}
          />
          <FrameButtons {...frame} conversationId={null} />
        </>
      }
    />
  );
}

/**
 * Ends the action rows of both the thread and the list. The expand button is left out where the
 * parent gives no onExpand, while the close button is there in either case.
 */
function FrameButtons(props: DockPanelProps & { conversationId: string | null }) {
  const t = useMessengerText();
  const { onExpand, onClose, conversationId } = props;
  return (
    <>
      {onExpand && (
        <IconButton
          label={t('expand')}
          icon={<Maximize2 />}
          onClick={() => onExpand(conversationId)}
        />
      )}
      <IconButton label={t('close')} icon={<X />} onClick={() => onClose()} />
    </>
  );
}
