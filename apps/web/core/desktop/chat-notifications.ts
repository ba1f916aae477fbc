/*
 * Passes a conversation's newest message to the desktop bridge as a system notification. Message
 * ids are remembered in one set for the whole page, so repeated calls with the same message stay
 * silent.
 */
import { isToBeQuiet } from '#core/messenger/own-quiet.ts';
import { desktopBridge } from '#core/service/desktop-bridge.ts';
import { excerptOf } from '#rules/notifications/excerpt.ts';

const REMEMBERED_MESSAGES = 500;

interface NotifyingConversation {
  name?: string | null;
  mutedUntil?: string | null;
  lastMessage?: {
    id: string;
    /** The sender's. */
    name: string;
    body?: string | null;
    kind?: string;
    mine?: boolean;
    deleted?: boolean;
  } | null;
}

const seenMessageIds = new Set<string>();

/** In the desktop application, tells of a conversation's last message: once, and only unseen. */
export function notifyNewChatMessage(
  conversation: NotifyingConversation,
  bridge = desktopBridge,
): void {
  const { name, mutedUntil, lastMessage: message } = conversation;
  if (!bridge || !message || message.mine || message.deleted || mutedUntil) return;
  if (seenMessageIds.has(message.id)) return;
  // Remembered before the check for quiet and focus: a message that arrived in sight must not be
  // announced later, when the window has lost focus.
  rememberSeen(message.id);
  if (isToBeQuiet() || (!document.hidden && document.hasFocus())) return;

  const isText = !message.kind || message.kind === 'text';
  const text = message.body || (isText ? '' : '…');
  // In a group named Design the body starts with "Omar: ". Where the conversation bears the
  // sender's own name, the title says it already.
  const sender = name && name !== message.name ? `${message.name}: ` : '';
  bridge.notify({
    title: name || message.name,
    body: sender + excerptOf(text),
    path: null,
  });
}

function rememberSeen(id: string): void {
  seenMessageIds.add(id);
  // A set iterates in insertion order, so its first entry is the oldest; the 501st id pushes it
  // out.
  const [oldest] = seenMessageIds;
  if (oldest && seenMessageIds.size > REMEMBERED_MESSAGES) seenMessageIds.delete(oldest);
}
