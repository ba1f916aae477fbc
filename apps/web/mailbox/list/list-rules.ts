import { daysBetween, todayIso } from '#contracts/calendar-days.ts';
import type {
  MailAction,
  MailFolder,
  MailMessage,
  MailThread,
  SystemView,
} from '#contracts/mailbox/mail.ts';
import type { MailScope } from '#mailbox/page/scope-rules.ts';

export type FilterTab = 'all' | 'unread' | 'attachments';

/** Neighbours of one day share a group; the order stays as it came. An older month is "2024-3". */
export function groupThreadsByDay<Thread extends Pick<MailThread, 'lastMessageAt'>>(
  threads: readonly Thread[],
  now: Date,
) {
  const groups: { key: string; threads: Thread[] }[] = [];
  for (const thread of threads) {
    const key = dayKeyOf(thread.lastMessageAt, now);
    const last = groups.at(-1);
    if (last?.key === key) last.threads.push(thread);
    else groups.push({ key, threads: [thread] });
  }
  return groups;
}

function dayKeyOf(time: string | null, now: Date): string {
  if (!time) return 'none';
  const date = new Date(time);
  const daysAgo = daysBetween(todayIso(date), todayIso(now));
  if (daysAgo <= 0) return 'today';
  if (daysAgo === 1) return 'yesterday';
  if (daysAgo <= 6) return 'week';
  const monthOf = (day: Date) => `${day.getFullYear()}-${day.getMonth() + 1}`;
  return monthOf(date) === monthOf(now) ? 'month' : monthOf(date);
}

export function snippetWithoutSubject(snippet: string, subject: string): string {
  const [text, title] = [snippet.trim(), subject.trim()];
  if (!title || !text.toLowerCase().startsWith(title.toLowerCase())) return text;
  return text.slice(title.length).replace(/^[\s·:\-–—|]+/, '');
}

export function primaryActions(view: SystemView | undefined) {
  if (view === 'trash') return ['restore'] as const;
  if (view === 'spam') return ['not_spam'] as const;
  // A draft stays among the drafts until it is sent.
  const isFiled = view === 'archive' || view === 'drafts';
  return isFiled ? (['trash'] as const) : (['archive', 'trash'] as const);
}

/** Where a whole thread is out of sight, though a search still finds it. */
export function hiddenIn(messages: readonly MailMessage[], folders: readonly MailFolder[]) {
  return (['trash', 'spam'] as const).find((use) => {
    const places = folders.filter(({ specialUse }) => specialUse === use);
    return messages.every(({ folderIds }) => places.some(({ id }) => folderIds.includes(id)));
  });
}

/** Where the list's mail does not lie already. */
export function moveTargets(folders: readonly MailFolder[], scope: MailScope) {
  if (scope.view === 'drafts') return [];
  return folders.filter(
    ({ id, selectable, specialUse }) =>
      selectable &&
      id !== scope.folderId &&
      specialUse !== scope.view &&
      ['custom', 'inbox', 'archive'].includes(specialUse),
  );
}

export function passesTab(thread: MailThread, tab: FilterTab): boolean {
  return tab === 'all' || (tab === 'unread' ? thread.unreadCount > 0 : thread.hasAttachments);
}

/** What an action takes out of the list at once; loading all its pages anew may take seconds. */
export function leavesList(
  action: MailAction,
  { view, folderId }: MailScope,
  folders: readonly MailFolder[],
): boolean {
  if (action === 'trash' || action === 'spam' || action === 'restore' || action === 'not_spam')
    return true;
  const isFolder = folders.some(({ id, kind }) => id === folderId && kind === 'folder');
  return (action === 'archive' || action === 'move') && (view === 'inbox' || isFolder);
}
