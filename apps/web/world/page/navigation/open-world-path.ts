/*
 * Turns a dashboard path into something that opens inside the office. The path is cut down to its
 * first segment, which picks the notifications, a panel area or a sheet. For a panel area the
 * wanted conversation or meeting goes into the communications panel store first, and the area
 * opens after that.
 */
import { NAV_AREAS } from '#core/session/navigation-areas.ts';
import { isUuid } from '#core/session/paths.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { isPanelArea, openArea, openModal, openSheet } from './destinations.ts';

const WORLD_AREAS: readonly string[] = NAV_AREAS.map(({ area }) => area);

/** Shows inside the office what a dashboard path names: "/app/acme/work", "/work" or "work". */
export function openWorldPath(path = ''): void {
  // "/app/acme/work/list?x=1" leaves "work/list?x=1" here and "work" as the name; an empty path
  // leaves both empty and ends at 'home'.
  const rest = path.replace(/^\/app\/[^/]+\/?/, '').replace(/^\//, '');
  const name = rest.replace(/[/?#].*/s, '');
  const area = WORLD_AREAS.includes(name) ? name : 'home';

  if (name === 'world') {
    // Already here. Who waits at the door stands among the notifications.
    openModal('notifications');
  } else if (isPanelArea(area) && !rest.startsWith('meetings/settings')) {
    if (area === 'meetings') requestMeeting(rest.split('?')[1]);
    else requestConversation(rest.split(/[/?#]/)[1], rest.split('?')[1]);
    openArea(area);
  } else {
    // The rest goes along only when it says more than the name: "work?new=task" is passed on,
    // plain "work" is not.
    openSheet(area, rest.length > name.length ? rest : undefined);
  }
}

function requestConversation(conversationId = '', query = ''): void {
  // Without a valid id the store keeps its state, and the area still opens.
  if (!isUuid(conversationId)) return;
  const messageId = new URLSearchParams(query).get('message') ?? '';
  communicationsPanelStore.setState(
    isUuid(messageId)
      ? { requestedMessage: { conversationId, messageId } }
      : { requestedConversationId: conversationId },
  );
}

function requestMeeting(query: string | undefined): void {
  const id = new URLSearchParams(query).get('meeting');
  if (isUuid(id)) communicationsPanelStore.setState({ requestedMeetingId: id });
}
