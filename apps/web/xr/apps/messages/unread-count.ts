import { unreadTotal } from '#communications/chat/message-list.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';

/** On the office's own page a messenger keeps count; the headset's own has none. */
export function countUnread(conversations: readonly Conversation[]): void {
  if (communicationsPanelStore.getState().hasDock) return;
  communicationsPanelStore.setState({ chatUnread: unreadTotal(conversations) });
}
