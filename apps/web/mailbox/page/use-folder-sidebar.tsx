/*
 * Hands the folder navigation to the service navigation as a render function, along with a string
 * that sums up the data behind it. `useAccountsSidebarNav` builds the props from a list of
 * mailboxes, without folders or scope, and takes the same path through `useFolderSidebar`.
 */
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { useServiceNav } from '#core/kit/page/surface.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { mailPath } from '#mailbox/mailbox-links.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { FolderNav, type FolderNavProps } from './folder-nav.tsx';

/** True when the dashboard's sidebar took the navigation. */
export function useFolderSidebar(nav: FolderNavProps): boolean {
  const { e } = useMailboxText();
  const { current, scope, accountsActive, folders = [], mailboxes } = nav;
  // Compared by value: `nav` and `render` may be new objects on every render, but equal data gives
  // an equal string.
  const signature = JSON.stringify([
    [e('folders'), current?.id, current?.access.send, scope, accountsActive],
    folders.map(({ id, unreadCount }) => [id, unreadCount]),
    mailboxes.map((one) => [
      one.id,
      one.displayName,
      one.unreadCount,
      one.status,
      one.connection.state,
    ]),
  ]);
  const render = () => <FolderNav {...nav} />;
  return useServiceNav(
    { label: e('folders'), items: [], value: '', onChange() {}, render },
    signature,
  );
}

export function visibleMailboxes(mailboxes: readonly Mailbox[] | null | undefined): Mailbox[] {
  // A list that is null or undefined becomes an empty array, so `mailboxes[0]` in the hook below
  // is then undefined.
  return mailboxes?.filter(({ status }) => status !== 'archived') ?? [];
}

export function useAccountsSidebarNav(
  listed: readonly Mailbox[] | null | undefined,
  accountsActive = true,
): boolean {
  const base = mailPath(useWorkspace().organizationId);
  const mailboxes = visibleMailboxes(listed);
  return useFolderSidebar({ base, mailboxes, current: mailboxes[0], accountsActive });
}
