/*
 * Builds the menu behind the composer's plus button from the composer's present state. Choices
 * that need no more input act on the composer at once, while the poll and a custom time are passed
 * to the parent through onDialog. The parent also owns whether the formatting bar is shown.
 */
import {
  CalendarClock,
  ChartNoAxesColumn,
  CircleAlert,
  Clock,
  Flag,
  MessageSquare,
  Plus,
  Type,
} from 'lucide-react';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { PRESET_LABELS, reminderPresets } from '#communications/messenger/reminder-presets.ts';
import { MESSAGE_PRIORITIES } from '#contracts/communications/chat.ts';
import { type MenuItem, PopupMenu } from '#core/kit/menus/menu.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import type { Composer } from './use-composer.ts';

/**
 * Each entry must be a key of both PRESET_LABELS and the result of reminderPresets.
 */
const SEND_TIMES = ['h1', 'h3', 'tomorrow', 'week'] as const;
/**
 * Looked up by level, so a level added to MESSAGE_PRIORITIES needs an icon here.
 */
const PRIORITY_ICONS = { normal: <MessageSquare />, important: <Flag />, urgent: <CircleAlert /> };

interface ComposerMenuProps {
  composer: Composer;
  isFormatting: boolean;
  onFormatting(isShown: boolean): void;
  onDialog(dialog: 'poll' | 'time'): void;
}

export function ComposerMenu({
  composer,
  isFormatting,
  onFormatting,
  onDialog,
}: ComposerMenuProps) {
  const t = useMessengerText();
  const formatting = {
    key: 'formatting',
    label: t('formatting'),
    icon: <Type />,
    checked: isFormatting,
    multiple: true,
    onSelect: () => onFormatting(!isFormatting),
  };
  const poll = {
    key: 'poll',
    label: t('poll'),
    icon: <ChartNoAxesColumn />,
    onSelect: () => onDialog('poll'),
  };
  const later: MenuItem[] = [
    { key: 'above-later', separator: true },
    { key: 'later', label: t('sendLater'), title: true },
    ...SEND_TIMES.map((preset) => ({
      key: preset,
      label: t(PRESET_LABELS[preset]),
      icon: <Clock />,
      // The presets are worked out at the press, not while rendering, so a menu that was drawn
      // long ago does not schedule with an old time.
      onSelect: () => composer.schedule(reminderPresets()[preset]),
    })),
    {
      key: 'time',
      label: t('customTime'),
      icon: <CalendarClock />,
      onSelect: () => onDialog('time'),
    },
  ];
  const priorities: MenuItem[] = [
    { key: 'above-priority', separator: true },
    { key: 'priority', label: t('priority'), title: true },
    ...MESSAGE_PRIORITIES.map((level) => ({
      key: level,
      label: t(level),
      icon: PRIORITY_ICONS[level],
      checked: level === composer.priority,
      onSelect: () => composer.setPriority(level),
    })),
  ];
  // A thread gets the formatting entry alone. Elsewhere the poll and priorities follow it, with
  // the send times between them only if canSchedule is true.
  const forConversation = [poll, ...(composer.canSchedule ? later : []), ...priorities];
  return (
    <PopupMenu
      label={t('more')}
      align="start"
      items={composer.thread ? [formatting] : [formatting, ...forConversation]}
      trigger={({ open: _open, toggle, ...aria }) => (
        <IconButton label={t('more')} icon={<Plus />} onClick={toggle} {...aria} />
      )}
    />
  );
}
