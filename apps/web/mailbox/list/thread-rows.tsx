/*
 * Draws the threads as one list with headings by day, and makes it usable from the keyboard.
 * `ThreadRows` groups the threads and decides which row Tab reaches; each row reports its focus
 * back, and so the stop follows the user. Arrow keys are handled once, on the list, by looking up
 * the row buttons in the document. The rows themselves are memoized and turn clicks into the
 * commands they were given.
 */
import { Paperclip, Star } from 'lucide-react';
import { type KeyboardEvent, memo, useId, useState } from 'react';
import type { MailAction, MailThread, SystemView } from '#contracts/mailbox/mail.ts';
import { itemAfter } from '#core/browser/item-after.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { Checkbox } from '#core/kit/page/fields.tsx';
import { addressLabel } from '#mailbox/kit/address-rules.ts';
import { formatListDate, formatMonth } from '#mailbox/kit/formats.ts';
import { subjectDirection } from '#mailbox/kit/text-rules.ts';
import { type MailboxTextKey, useMailboxText } from '#mailbox/mailbox-texts.ts';
import { textDirection } from '#rules/mailbox/line-direction.ts';
import { withoutDirections } from '#rules/texts/bidi.ts';
import { formatDateTime, joinWords } from '#rules/texts/formats.ts';
import { ActionButton } from './action-button.tsx';
import { groupThreadsByDay, primaryActions, snippetWithoutSubject } from './list-rules.ts';

/**
 * Other keys from the grouping, such as "2024-3" or "none", have no entry here. Their heading is
 * written by `formatMonth` from the group's first thread.
 */
const DAY_LABELS: Record<string, MailboxTextKey> = {
  today: 'dayToday',
  yesterday: 'dayYesterday',
  week: 'dayThisWeek',
  month: 'dayThisMonth',
};

/** The functions keep their identity, so that opening a thread draws two rows and not all. */
interface RowCommands {
  view: SystemView | undefined;
  canOrganize: boolean;
  onOpen(id: string): void;
  onSelect(id: string, isSelected: boolean): void;
  onAct(action: MailAction, ids: string[]): void;
}

interface ThreadRowsProps extends RowCommands {
  threads: MailThread[];
  openId: string | undefined;
  selection: ReadonlySet<string>;
}

/** Tab stops in one row only, so that the open mail is near; the arrows lead from row to row. */
export function ThreadRows({ threads, openId, selection, ...commands }: ThreadRowsProps) {
  const { e, language } = useMailboxText();
  const [focusedId, setFocusedId] = useState<string>();
  // The row last focused comes first, then the open one, then the top one. If the focused thread
  // has left the list, its id finds nothing and the next choice takes over, so a list with threads
  // has a stop.
  const stop =
    threads.find(({ id }) => id === focusedId) ??
    threads.find(({ id }) => id === openId) ??
    threads[0];
  // A heading is keyed by its first thread and not by its day, because the same day can come twice
  // when the threads are not in order of time.
  return (
    <ul ref={keepFocusInList} aria-label={e('listLabel')} onKeyDown={moveRowFocus}>
      {groupThreadsByDay(threads, new Date()).flatMap(({ key, threads: members }) => [
        <li key={`day ${members[0]?.id}`} className="mb-day" aria-hidden="true">
          {DAY_LABELS[key] ? e(DAY_LABELS[key]) : formatMonth(members[0]?.lastMessageAt, language)}
        </li>,
        ...members.map((thread) => (
          <ThreadRow
            key={thread.id}
            thread={thread}
            isOpen={thread.id === openId}
            isSelected={selection.has(thread.id)}
            isStop={thread === stop}
            onFocus={setFocusedId}
            {...commands}
          />
        )),
      ])}
    </ul>
  );
}

function moveRowFocus(event: KeyboardEvent<HTMLElement>): void {
  const rows = [...event.currentTarget.querySelectorAll('.mb-row-open')];
  // Only the main button of a row answers to the arrows. A checkbox or an action button inside the
  // row keeps its own keys.
  const isOnRow = rows.some((row) => row === event.target);
  const row = isOnRow && itemAfter(rows, event.key, ['ArrowUp', 'ArrowDown']);
  // With no row to go to, the key keeps its usual effect.
  if (!(row instanceof HTMLElement)) return;
  event.preventDefault();
  // The focus event bubbles to the row's `onFocus`, which makes this row the new tab stop.
  row.focus();
}

/**
 * A row is drawn again when one of its props changes. That is why it gets plain booleans for open,
 * selected and stop: the ids or the whole selection would change for all rows at once.
 */
const ThreadRow = memo(function ThreadRow(
  props: RowCommands & {
    thread: MailThread;
    isOpen: boolean;
    isSelected: boolean;
    isStop: boolean;
    onFocus(id: string): void;
  },
) {
  const { e, language } = useMailboxText();
  const subjectId = useId();
  const { thread, isOpen, isSelected, canOrganize } = props;
  const { id, participants, lastMessageAt } = thread;
  // The stop row keeps the natural tab order, including its checkbox and action buttons. In the
  // other rows -1 takes them out of it, though clicks and the arrow handler still reach them.
  const tabIndex = props.isStop ? undefined : -1;
  // Empty labels are dropped before the cut, so that they do not use up one of the three places.
  const names = participants.map(addressLabel).filter(Boolean).slice(0, 3);
  const who = joinWords(names, language) || e('unknownSender');
  const subject = withoutDirections(thread.subject) || e('noSubject');
  // Compared with the thread's own subject, not with the fallback text: under "Lunch" the snippet
  // "Lunch – at noon?" becomes "at noon?".
  const snippet = snippetWithoutSubject(thread.snippet, thread.subject);
  const isUnread = thread.unreadCount > 0;
  // Opposite actions take the same place, and the buttons are keyed by place. When 'star' turns
  // into 'unstar', the button is updated rather than replaced.
  const actions = [
    ...primaryActions(props.view),
    isUnread ? 'read' : 'unread',
    thread.starred ? 'unstar' : 'star',
  ] as const;
  return (
    <li
      className="mb-row"
      data-unread={isUnread || undefined}
      data-marked={isOpen || isSelected || undefined}
      onFocus={() => props.onFocus(id)}
    >
      {canOrganize && (
        <Checkbox
          label={e('selectThread', { subject })}
          checked={isSelected}
          tabIndex={tabIndex}
          onChange={(checked) => props.onSelect(id, checked)}
        />
      )}
      <Avatar name={names[0] ?? who} seed={participants[0]?.address ?? who} />
      <button
        type="button"
        className="mb-row-open"
        tabIndex={tabIndex}
        aria-current={isOpen || undefined}
        onClick={() => props.onOpen(id)}
      >
        <span className="mb-row-head">
          {isUnread && (
            <i className="vk-dot" data-tone="primary" role="img" aria-label={e('unread')} />
          )}
          <bdi className="mb-row-names">{who}</bdi>
          {thread.messageCount > 1 && <small>{thread.messageCount}</small>}
          {thread.hasAttachments && <Paperclip role="img" aria-label={e('hasAttachment')} />}
          {thread.starred && <Star className="mb-star" role="img" aria-label={e('v_starred')} />}
          <time title={formatDateTime(lastMessageAt, language)}>
            {formatListDate(lastMessageAt, language)}
          </time>
        </span>
        <span className="mb-row-text" dir={subjectDirection(subject)}>
          <span id={subjectId} className="mb-row-subject">
            {subject}
          </span>
          {snippet && (
            <>
              {' · '}
              <span dir={textDirection(snippet)}>{snippet}</span>
            </>
          )}
        </span>
      </button>
      {canOrganize && (
        <span className="mb-row-actions">
          {actions.map((action, place) => (
            <ActionButton
              key={place}
              action={action}
              tabIndex={tabIndex}
              describedBy={subjectId}
              onRun={() => props.onAct(action, [id])}
            />
          ))}
        </span>
      )}
    </li>
  );
});
