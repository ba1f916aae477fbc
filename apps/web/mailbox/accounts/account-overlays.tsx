/*
 * Renders the one overlay that is open on the accounts page, or nothing. The parent's overlay
 * state names the kind and, except for `add`, the mailbox. `close` is for leaving without a
 * result, `finish` takes a notice after a success, and `runAndFinish` takes an API call together
 * with its notice.
 */
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { AccountSettingsDrawer } from './account-settings-drawer.tsx';
import { FolderRolesDrawer } from './folder-roles-drawer.tsx';
import { ImapConnectDrawer } from './imap/imap-connect-drawer.tsx';
import { ImapPasswordDialog } from './imap/imap-password-form.tsx';
import type { Overlays } from './use-overlays.ts';

/**
 * `add` stands apart because it has no mailbox yet; for the other kinds the union makes TypeScript
 * demand one.
 */
export type AccountOverlay =
  { kind: 'add' } | { kind: 'settings' | 'folders' | 'password' | 'disconnect'; mailbox: Mailbox };

interface AccountOverlaysProps extends Overlays<AccountOverlay> {
  mailboxes: readonly Mailbox[];
  reload(): void;
}

export function AccountOverlays({
  mailboxes,
  reload,
  overlay,
  action,
  close,
  finish,
  runAndFinish,
}: AccountOverlaysProps) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const connected = ({ address }: Mailbox) => e('connectedNotice', { address });
  if (!overlay) return null;
  // Has to come before the destructuring below, which compiles only once `add` is ruled out.
  if (overlay.kind === 'add')
    return (
      <ImapConnectDrawer onClose={close} onConnected={(mailbox) => finish(connected(mailbox))} />
    );
  const { kind, mailbox } = overlay;
  // The password and disconnect dialogs share these, as their calls run through the parent's
  // action; the folder drawer has an action of its own.
  const dialog = { busy: action.busy, error: action.error, onClose: close };
  switch (kind) {
    // Takes the mailbox from the current list, so that a reload reaches the open form. The copy
    // from the moment of opening serves if the list no longer has it.
    case 'settings':
      return (
        <AccountSettingsDrawer
          mailbox={mailboxes.find(({ id }) => id === mailbox.id) ?? mailbox}
          reload={reload}
          onClose={close}
          onSaved={() => finish(e('settingsSaved'))}
        />
      );
    case 'folders':
      return <FolderRolesDrawer mailbox={mailbox} onClose={close} />;
    case 'password':
      return (
        <ImapPasswordDialog
          {...dialog}
          title={e('reconnect')}
          address={mailbox.address}
          submitLabel={e('reconnect')}
          onSubmit={(password, manual) =>
            runAndFinish(
              () => api.connectImap(mailbox.id, { password, manual }),
              connected(mailbox),
            )
          }
        />
      );
    case 'disconnect':
      return (
        <ConfirmDialog
          {...dialog}
          danger
          title={e('disconnectTitle', { address: mailbox.address })}
          lead={e('disconnectLead')}
          confirm={e(action.busy ? 'working' : 'disconnect')}
          onConfirm={() => runAndFinish(() => api.disconnect(mailbox.id), e('disconnectedNotice'))}
        />
      );
  }
}
