import type { DesktopBridge } from '#contracts/desktop/bridge.ts';
import { isWorldShown } from '#core/routes/world-shown.ts';
import { communicationsPanelStore, isInMeeting } from '#world/state/communications-panel-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

const ROUTE_POLL_MS = 3000;

export function meetingConnected(): boolean {
  return isInMeeting(communicationsPanelStore.getState());
}

/** One that failed is on screen too, and must not be where the next start leads. */
function hasOfficeOpened(): boolean {
  const { loading, error } = worldUiStore.getState();
  return isWorldShown() && loading === 100 && error === null;
}

/** Keeps the desktop process informed of meeting, unread count and office. Gives its own end. */
export function reportPageState(bridge: DesktopBridge): () => void {
  bridge.setMeetingActive(meetingConnected());
  bridge.setBadge(communicationsPanelStore.getState().chatUnread);
  const unsubscribe = communicationsPanelStore.subscribe((panel, before) => {
    if (isInMeeting(panel) !== isInMeeting(before)) bridge.setMeetingActive(isInMeeting(panel));
    if (panel.chatUnread !== before.chatUnread) bridge.setBadge(panel.chatUnread);
  });

  // A path counts as seen only once its office has opened, which may take several polls.
  let reportedPath = '';
  const poll = setInterval(() => {
    if (!hasOfficeOpened() || location.pathname === reportedPath) return;
    reportedPath = location.pathname;
    bridge.rememberRoute(reportedPath);
  }, ROUTE_POLL_MS);

  return () => {
    unsubscribe();
    clearInterval(poll);
  };
}
