/*
 * Places the messenger over the world: a launcher, a window and the bubbles of incoming messages,
 * all inside one dock host. The host gets the member's rights and the state of the live
 * connection, and reports incoming messages to the bubbles. While the window is mounted, it
 * listens for Escape, for sheets and for the meetings' panel, and closes itself when one of them
 * calls for it.
 */
import { useEffect, useEffectEvent } from 'react';
import { DockLauncher } from '#communications/messenger/dock/dock-launcher.tsx';
import { MessengerDockPanel } from '#communications/messenger/dock/dock-panel.tsx';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { callOtherMember, messengerRights } from '#core/messenger/dock-access.ts';
import { type MessengerDockContext, useMessengerDock } from '#core/messenger/dock-context.ts';
import { MessengerDockHost } from '#core/messenger/dock-host.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import {
  communicationsPanelStore,
  joinMeetingInPanel,
} from '#world/state/communications-panel-store.ts';
import type { WorldMember } from '#world/state/world-contexts.ts';
import { hasSheet, worldUiStore } from '#world/state/world-ui-store.ts';
import { AvatarChatBubbles, useChatBubbles } from './chat-bubbles.tsx';
import '#core/kit/overlay/glass.css';
import '#core/kit/overlay/sheet.css';
import './world-messenger.css';

/**
 * Shared by the launcher, as what it controls, and by the window, as its id; the two must stay
 * equal.
 */
const WINDOW_ID = 'vk-world-messenger';

export function WorldMessengerDock({ member }: { member: WorldMember }) {
  const userId = member.me.user.id;
  const rights = messengerRights(member.membership);
  const isConnected = useLiveStore(({ connection }) => connection === 'connected');
  const showsPreview = usePreferences(({ hud }) => hud.chatPreview);
  const { bubbles, show } = useChatBubbles();
  return (
    <MessengerDockHost
      {...rights}
      userId={userId}
      org={member.organizationId}
      surface="world"
      liveSocket={isConnected}
      toast={showsPreview}
      onIncoming={show}
      onCall={(conversation) => callOtherMember(conversation, userId)}
      onMeeting={joinMeetingInPanel}
    >
      <LauncherAndWindow />
      <AvatarChatBubbles bubbles={bubbles} />
    </MessengerDockHost>
  );
}

function LauncherAndWindow() {
  const messenger = useMessengerDock();
  // Null outside a host or while there is no messenger to offer, so neither part is drawn.
  if (!messenger) return null;
  return (
    <>
      {messenger.engine.status !== 'unavailable' && (
        <DockLauncher messenger={messenger} placement="world" controls={WINDOW_ID} />
      )}
      {messenger.dock.open && <WorldMessengerWindow {...messenger} />}
    </>
  );
}

function WorldMessengerWindow({ dock, closeDock }: MessengerDockContext) {
  const t = useMessengerText();
  useWaysOut(closeDock);
  return (
    <div
      id={WINDOW_ID}
      className="vk-glass vk-sheet velkari-chat-window vk-app"
      role="dialog"
      aria-label={t('messages')}
      data-view={dock.view}
    >
      <MessengerDockPanel onClose={closeDock} />
    </div>
  );
}

/**
 * Escape, before anything else hears it; and whatever opens after the window. It takes the place of
 * the meetings' panel in turn, which would cover it. A meeting goes on.
 */
function useWaysOut(closeDock: () => void): void {
  // Lets the listeners below be registered once and still call the closeDock of the latest render.
  const close = useEffectEvent(closeDock);

  useEffect(() => {
    function takeEscape(event: KeyboardEvent): void {
      // An Escape that ends an input method's composition belongs to the text field, and one
      // pressed with a dialog open in the sheet belongs to that dialog.
      if (event.key !== 'Escape' || event.isComposing || isDialogInSheet()) return;
      event.preventDefault();
      // Together with the capture phase on window this keeps the key from listeners on the
      // document and on elements, so one Escape does not also close the sheet behind.
      event.stopImmediatePropagation();
      close();
    }
    window.addEventListener('keydown', takeEscape, { capture: true });
    // The capture option must match the one used when adding, or the listener would stay.
    return () => window.removeEventListener('keydown', takeEscape, { capture: true });
  }, []);

  useEffect(
    () =>
      worldUiStore.subscribe(({ modal, areaOpenings }, before) => {
        // Moving to another area can leave modal as it was, for instance 'os' both times;
        // areaOpenings tells such an opening apart. A modal that closes gives null and leaves the
        // window open.
        if (modal && (modal !== before.modal || areaOpenings !== before.areaOpenings)) close();
      }),
    [],
  );
  useEffect(() => {
    // Changes the open flag alone and leaves the rest of the panel's state, so a meeting is not
    // ended by this.
    communicationsPanelStore.setState({ open: false });
    return communicationsPanelStore.subscribe(({ open, view }, before) => {
      // Counts only the step from shut to open in the meetings view; other updates of an open
      // panel do not close the window.
      if (open && !before.open && view === 'meetings') close();
    });
  }, []);
}

/** The sheet stays in use beside the window, and its dialogs lie over both. */
function isDialogInSheet(): boolean {
  // The chat window itself sets no aria-modal, so it is not mistaken for such a dialog.
  const hasDialog = document.querySelector('[aria-modal="true"]') !== null;
  return hasDialog && hasSheet(worldUiStore.getState());
}
