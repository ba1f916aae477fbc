/*
 * Builds the list of menu entries for one message. Each candidate is written in display order as
 * either an item or a falsy value, and the falsy ones are filtered out at the end. What is offered
 * depends on the handlers present in the context, the engine's read-only state, the edit and
 * delete rules, and the message itself.
 */
import {
  AlarmClock,
  Bookmark,
  BookmarkX,
  Copy,
  Forward,
  Link,
  MessageSquareDot,
  MessagesSquare,
  Pencil,
  Pin,
  PinOff,
  Trash2,
} from 'lucide-react';
import type { ReactNode } from 'react';
import { messageLinkFor } from '#communications/messenger/messenger-links.ts';
import type { MessengerText, MessengerTextKey } from '#communications/messenger/messenger-texts.ts';
import { PRESET_LABELS, reminderPresets } from '#communications/messenger/reminder-presets.ts';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import type { MenuItem } from '#core/kit/menus/menu.tsx';
import { allowedChanges } from '#rules/communications/edit-and-delete-rules.ts';
import { isMine } from './message-rules.ts';
import type { MessageProps } from './row-context.ts';

/**
 * The order here is the order in the menu. Each key must exist both in PRESET_LABELS and in the
 * result of reminderPresets.
 */
const REMINDERS = ['m20', 'h1', 'h3', 'tomorrow', 'week'] as const;

export function messageMenu(
  { message, context }: MessageProps,
  t: MessengerText,
  now: number,
): MenuItem[] {
  const { engine, org, userId, conversation } = context;
  const { id, conversationId, body, pinned, saved, threadRootId } = message;
  // The answer depends on the caller's `now`, so a menu built earlier can still offer a change
  // whose time has since run out.
  const { canEdit, canDelete } = allowedChanges(message, {
    isMine: isMine(message, userId),
    canManage: conversation.canManage,
    now,
  });
  // Held in one value because the separator and the entry below it must appear together.
  const offersDelete = canDelete && context.onDelete !== undefined;
  const entry = (key: MessengerTextKey, icon: ReactNode, onSelect: () => void): MenuItem => ({
    key,
    label: t(key),
    icon,
    onSelect,
  });

  // The second argument of engine.save has three uses: false removes the bookmark, null saves
  // without a reminder, and a preset saves with one. Presets are computed when chosen, so a menu
  // left open does not set a reminder counted from its opening. Handlers are likewise read again
  // from the context at the click.
  const items: (MenuItem | false | undefined)[] = [
    context.onThread &&
      !engine.isReadOnly &&
      !threadRootId &&
      entry('replyInThread', <MessagesSquare />, () => context.onThread?.(message)),
    context.onEdit && canEdit && entry('edit', <Pencil />, () => context.onEdit?.(message)),
    context.onForward && entry('forward', <Forward />, () => context.onForward?.(message)),
    !engine.isReadOnly &&
      (pinned
        ? entry('unpin', <PinOff />, () => engine.pin(message, false))
        : entry('pin', <Pin />, () => engine.pin(message, true))),
    saved
      ? entry('unsave', <BookmarkX />, () => engine.save(message, false))
      : entry('save', <Bookmark />, () => engine.save(message, null)),
    { key: 'above-reminders', separator: true },
    { key: 'remindMe', label: t('remindMe'), title: true },
    ...REMINDERS.map((preset) =>
      entry(PRESET_LABELS[preset], <AlarmClock />, () =>
        engine.save(message, reminderPresets()[preset]),
      ),
    ),
    { key: 'below-reminders', separator: true },
    body !== '' && entry('copyText', <Copy />, () => copyToClipboard(body)),
    entry('copyLink', <Link />, () => copyToClipboard(messageLinkFor(org, conversationId, id))),
    !isMine(message, userId) &&
      entry('markUnread', <MessageSquareDot />, () => engine.markUnread(message)),
    offersDelete && { key: 'above-delete', separator: true },
    offersDelete && {
      ...entry('delete', <Trash2 />, () => context.onDelete?.(message)),
      tone: 'danger',
    },
  ];
  // Also narrows the element type, so the result fits MenuItem[].
  return items.filter((item) => !!item);
}
