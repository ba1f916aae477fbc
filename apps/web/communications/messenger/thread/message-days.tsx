/*
 * Draws the messages day by day, each day with its label, its rows and, where it belongs, the
 * divider before the unread ones. MessageDays groups the messages, finds the one with the seen
 * mark and sums up what else the rows depend on in one string, the view key. Day is memoised and
 * takes new props only if showsTheSame finds a difference.
 */
import { memo, useMemo } from 'react';
import { dayLabel } from '#communications/messenger/day-labels.ts';
import { MessageLine } from '#communications/messenger/message/message-row.tsx';
import type { MessageRowContext } from '#communications/messenger/message/row-context.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { todayIso } from '#contracts/calendar-days.ts';
import type { ChatMessage } from '#contracts/communications/chat.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import {
  groupMessages,
  type MessageGroup,
  splitIntoDays,
  type ThreadDay,
} from './message-groups.ts';
import { seenMarkOf } from './seen-mark.ts';

interface MessageDaysProps {
  messages: readonly ChatMessage[];
  readMark: string | null;
  /** The steady one. */
  context: MessageRowContext;
}

/** Day by day, so that a new message leaves all earlier days alone, however many are loaded. */
export function MessageDays({ messages, readMark, context }: MessageDaysProps) {
  const { userId, conversation, editing, highlight } = context;
  const days = useMemo(
    () => splitIntoDays(groupMessages(messages, userId, readMark)),
    [messages, userId, readMark],
  );
  const seen = seenMarkOf(messages, conversation, userId);
  // Brought into the same form as ThreadDay.day, so that the two can be compared. Only the day
  // with the seen message gets the mark, so the others need no redraw when it moves.
  const seenOn = seen && todayIso(new Date(seen.message.sentAt));
  const names = conversation.participants.map(({ name }) => name);
  // Whatever is in here redraws all days when it changes. The current date is included so that day
  // labels are worked out anew after midnight. Null becomes an empty place: canManage false,
  // editing m7 and no highlight give "…|false|m7||…".
  const viewKey = [todayIso(), conversation.canManage, editing, highlight, ...names].join('|');
  return days.map((day) => (
    <Day
      key={day.day}
      {...{ day, context, viewKey }}
      seenId={day.day === seenOn ? seen?.message.id : undefined}
      seenBy={day.day === seenOn ? seen?.names : undefined}
    />
  ));
}

interface DayProps {
  day: ThreadDay;
  context: MessageRowContext;
  /** What the day's label and the view keys of its rows are made of. */
  viewKey: string;
  /**
   * Undefined on each day but the one that holds the seen message.
   */
  seenId: string | undefined;
  seenBy: string[] | undefined;
}

const Day = memo(DayOfMessages, showsTheSame);

function DayOfMessages({ day, context, seenId, seenBy }: DayProps) {
  const t = useMessengerText();
  const language = useLanguage();
  // A direct conversation has only one other side, so its groups need no name above them.
  const showsName = context.conversation.kind !== 'direct';

  // Side by side under their own ids: a row that joins another group keeps its state.
  const lines = day.groups.flatMap(({ key, messages }) => [
    key === day.unreadKey && (
      <p key="unread" className="app-chat-divider" data-unread>
        {t('newMessages')}
      </p>
    ),
    ...messages.map((message, index) => (
      <MessageLine
        key={message.id}
        {...{ message, context, showsName }}
        first={index === 0}
        last={index === messages.length - 1}
        seenBy={message.id === seenId ? seenBy : null}
      />
    )),
  ]);
  return (
    <div>
      <p className="app-chat-divider">{dayLabel(day.at, language, t)}</p>
      {lines}
    </div>
  );
}

/**
 * Compares contents, because grouping again gives every day a new object even if nothing in it
 * changed. The context is left out on purpose of the comparison; the view key stands in for it.
 */
function showsTheSame(before: DayProps, after: DayProps): boolean {
  const { groups, unreadKey } = before.day;
  return (
    before.viewKey === after.viewKey &&
    before.seenId === after.seenId &&
    before.seenBy?.join('|') === after.seenBy?.join('|') &&
    unreadKey === after.day.unreadKey &&
    groups.length === after.day.groups.length &&
    groups.every((group, index) => holdsTheSame(group, after.day.groups[index]))
  );
}

function holdsTheSame({ messages }: MessageGroup, other: MessageGroup | undefined): boolean {
  // Messages are compared by identity, so a changed message has to arrive as a new object, or its
  // day is not redrawn. A missing group has no length and counts as different.
  return (
    messages.length === other?.messages.length &&
    messages.every((message, index) => message === other.messages[index])
  );
}
