/*
 * Picks one of three ways to connect a mailbox again: a page, a password prompt or the provider's
 * window.
 */
import { useNavigate } from 'react-router';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { openProviderWindow } from '#core/routes/provider-window.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { mailPath } from '#mailbox/mailbox-links.ts';

/** Which way leads to connecting a mailbox again. `askPassword` serves a personal IMAP account. */
export function useReconnect(run: ActionRunner['run'], askPassword: (mailbox: Mailbox) => void) {
  const api = useMailboxApi();
  const { organizationId } = useWorkspace();
  const navigate = useNavigate();
  return async (mailbox: Mailbox) => {
    // Ownership is asked before the provider, so a company IMAP account goes to the connect page
    // and not to `askPassword`.
    if (mailbox.ownership !== 'personal')
      return navigate(mailPath(organizationId, `connect/${mailbox.id}`));
    if (mailbox.provider === 'imap') return askPassword(mailbox);
    // Only this way asks the server for something first, so it goes through `run`.
    await run(async () =>
      openProviderWindow((await api.startConnectOAuth(mailbox.id)).authorizeUrl),
    );
  };
}
