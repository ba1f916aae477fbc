/*
 * Turns the one open overlay of the company mailbox page into its drawer or dialog. The overlay's
 * kind is checked branch by branch, and each check narrows the type until just the two plain
 * confirmations remain. Drawers and the connection request end in finish with a notice, while the
 * password and confirmation dialogs send their call through runAndFinish and share the page's
 * action for busy and error.
 */
import type { CompanyMailbox, ProviderAvailability } from '#contracts/mailbox/mailboxes.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { useActiveMembers } from '#core/kit/forms/use-active-members.ts';
import { ImapPasswordDialog } from '#mailbox/accounts/imap/imap-password-form.tsx';
import type { Overlays } from '#mailbox/accounts/use-overlays.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { AddCompanyMailboxDrawer } from './add-company-mailbox-drawer.tsx';
import { MailboxMembersDrawer, RequestConnectionDialog } from './member-forms.tsx';

/**
 * The kind decides what comes along: adding needs the providers, as there is no mailbox yet, and
 * the other kinds need the row they act on.
 */
export type CompanyOverlay =
  | { kind: 'add'; providers: ProviderAvailability[] }
  | { kind: 'members' | 'request' | 'password' | 'disconnect' | 'archive'; row: CompanyMailbox };

/**
 * The keys double as method names of the company API, since the dialog calls company[kind]. A new
 * key needs a method of that name that takes the mailbox id.
 */
const CONFIRMATIONS = {
  archive: {
    title: 'archiveTitle',
    lead: 'archiveLead',
    button: 'archiveMailbox',
    notice: 'archivedNotice',
  },
  disconnect: {
    title: 'admDisconnectTitle',
    lead: 'admDisconnectLead',
    button: 'disconnect',
    notice: 'disconnectedNotice',
  },
} as const;

interface CompanyOverlaysProps extends Overlays<CompanyOverlay> {
  rows: readonly CompanyMailbox[];
  reload(): void;
}

export function CompanyOverlays({
  rows,
  reload,
  overlay,
  action,
  close,
  finish,
  runAndFinish,
}: CompanyOverlaysProps) {
  const { e } = useMailboxText();
  const { company } = useMailboxApi();
  // The name falls back to the email and then to the id, so that an empty name does not leave a
  // blank option.
  const people = useActiveMembers().map(({ userId, name, email }) => ({
    userId,
    name: name || email || userId,
  }));
  // This return has to stay below the hooks, which must run in the same order whether or not an
  // overlay is open.
  if (!overlay) return null;
  const form = { people, onClose: close };
  if (overlay.kind === 'add')
    return (
      <AddCompanyMailboxDrawer
        {...form}
        providers={overlay.providers}
        onCreated={() => finish(e('createdNotice'))}
      />
    );
  const { kind, row } = overlay;
  // The overlay holds the row as it was when opened. The drawer gets the row from the current list
  // instead, so that a reload brings it the new version and members; the old row serves if the
  // mailbox is no longer listed.
  if (kind === 'members')
    return (
      <MailboxMembersDrawer
        {...{ ...form, reload }}
        row={rows.find(({ id }) => id === row.id) ?? row}
        onSaved={() => finish(e('membersSaved'))}
      />
    );
  if (kind === 'request')
    return (
      <RequestConnectionDialog
        {...form}
        row={row}
        onSent={(name) => finish(e('requestSent', { name }))}
      />
    );
  const address = row.address;
  const dialog = { busy: action.busy, error: action.error, onClose: close };
  if (kind === 'password') {
    return (
      <ImapPasswordDialog
        {...dialog}
        title={e('connectNowTitle', { address })}
        address={row.address}
        submitLabel={e('connect')}
        onSubmit={(password, manual) =>
          runAndFinish(
            () => company.connectImap(row.id, { password, manual }),
            e('connectedNotice', { address }),
          )
        }
      />
    );
  }
  // Only 'archive' and 'disconnect' are left here, which is what lets kind index both the texts
  // and the API.
  const { title, lead, button, notice } = CONFIRMATIONS[kind];
  return (
    <ConfirmDialog
      {...dialog}
      danger
      title={e(title, { address })}
      lead={e(lead)}
      confirm={e(action.busy ? 'working' : button)}
      onConfirm={() => runAndFinish(() => company[kind](row.id), e(notice))}
    />
  );
}
