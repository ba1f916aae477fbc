/*
 * Shows the company's mailboxes to an administrator, with their limits and the actions each row
 * allows. The page loads the list once at the top and hands it down to the table, where a row
 * either navigates away, starts a provider sign-in or opens an overlay. The overlay state and the
 * shared action live above the table, so the dialogs, the notice and the row buttons all work on
 * the same state.
 */
import { Mail, Plus } from 'lucide-react';
import { useNavigate } from 'react-router';
import type {
  CompanyMailbox,
  CompanyMailboxList,
  MailboxStatus,
} from '#contracts/mailbox/mailboxes.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { openProviderWindow } from '#core/routes/provider-window.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { type Overlays, useOverlays } from '#mailbox/accounts/use-overlays.ts';
import { providerAvailability } from '#mailbox/kit/health-rules.ts';
import {
  MailboxErrorLine,
  MailboxNotice,
  MailboxResourceView,
} from '#mailbox/kit/mailbox-states.tsx';
import { useMailboxResource } from '#mailbox/kit/use-mailbox-resource.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { mailPath } from '#mailbox/mailbox-links.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { useCompanyColumns } from './company-columns.tsx';
import { type CompanyOverlay, CompanyOverlays } from './company-overlays.tsx';

/**
 * Statuses from which a row may offer to connect. A status left out of this list gets neither the
 * button nor the menu entry.
 */
const NEEDS_CONNECTING: readonly MailboxStatus[] = [
  'pending',
  'auth_required',
  'disconnected',
  'sync_error',
];

interface ListProps {
  list: CompanyMailboxList;
  overlays: Overlays<CompanyOverlay>;
}

export function CompanyMailboxes() {
  const { e } = useMailboxText();
  return (
    <AdminPageFrame path="email/mailboxes" title={e('admTitle')} lead={e('admLead')}>
      <Administration />
    </AdminPageFrame>
  );
}

function Administration() {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const resource = useMailboxResource(() => api.company.list(), [api]);
  // One action serves the whole page: a row starts the sign-in through it, and the password and
  // confirmation dialogs show its error themselves. The page's own error line is therefore held
  // back while an overlay is open, or the same message would stand there twice.
  const overlays = useOverlays<CompanyOverlay>(resource);
  return (
    <>
      <Callout>{e('admOnlyCompany')}</Callout>
      <MailboxNotice message={overlays.action.notice} />
      {!overlays.overlay && <MailboxErrorLine error={overlays.action.error} />}
      <MailboxResourceView resource={resource}>
        {(list) => <MailboxTable {...{ list, overlays }} />}
      </MailboxResourceView>
      <CompanyOverlays {...overlays} rows={resource.data?.items ?? []} reload={resource.reload} />
    </>
  );
}

function MailboxTable({ list, overlays }: ListProps) {
  const { e } = useMailboxText();
  const columns = useCompanyColumns();
  const { used, max } = list.limits.company;
  // Compared with >=, so a company that is above its limit counts as full too. With 10 used of 10
  // the add button is disabled and the lead switches to the text for a reached limit.
  const isFull = used >= max;
  const add = (
    <PrimaryButton
      size="sm"
      icon={<Plus />}
      disabled={isFull}
      onClick={() => overlays.open({ kind: 'add', providers: list.providers })}
    >
      {e('admAdd')}
    </PrimaryButton>
  );
  return (
    <Card
      flush
      title={e('admTitle')}
      lead={e(isFull ? 'limitCompanyReached' : 'admLimit', { used, max })}
      action={add}
    >
      <DataTable
        label={e('admTitle')}
        columns={columns}
        rows={list.items}
        rowActions={(row) => <RowActions {...{ row, list, overlays }} />}
        empty={<EmptyState icon={<Mail />} title={e('admEmpty')} lead={e('admEmptyLead')} />}
      />
    </Card>
  );
}

function RowActions({
  row,
  list,
  overlays: { action, open },
}: ListProps & { row: CompanyMailbox }) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const navigate = useNavigate();
  const { organizationId } = useWorkspace();
  const { id, status, provider } = row;
  // Both must hold: the status calls for connecting and the provider is available according to the
  // list. A pending mailbox whose provider is unavailable gets no connect action, though a
  // connection can still be requested from an employee through the menu.
  const offersConnect =
    NEEDS_CONNECTING.includes(status) && providerAvailability(list.providers, provider).available;
  const connectLabel = e(status === 'auth_required' ? 'reconnect' : 'connectNow');

  // IMAP has no sign-in page, so it goes to the password overlay. Other providers first need an
  // authorize URL from the service; when the action yields nothing, no window opens.
  async function connect() {
    if (provider === 'imap') return open({ kind: 'password', row });
    const start = await action.run(() => api.company.startOAuth(id));
    if (start) openProviderWindow(start.authorizeUrl);
  }

  // The kind serves as both the menu key and the overlay to open. 'add' is excluded because that
  // overlay carries providers instead of a row.
  const opens = (kind: Exclude<CompanyOverlay['kind'], 'add'>, label: string): MenuItem => ({
    key: kind,
    label,
    onSelect: () => open({ kind, row }),
  });
  // Disconnect is left out for pending and disconnected rows. A row with auth_required or
  // sync_error can thus show both connect and disconnect.
  const items: MenuItem[] = [
    {
      key: 'open',
      label: e('openMailbox'),
      onSelect: () => navigate(mailPath(organizationId, `m/${id}`)),
    },
    opens('members', e('editMembers')),
    opens('request', e('requestConnection')),
    ...(offersConnect ? [{ key: 'connect', label: connectLabel, onSelect: connect }] : []),
    ...(status === 'disconnected' || status === 'pending'
      ? []
      : [opens('disconnect', e('disconnect'))]),
    { key: 'line', separator: true },
    { ...opens('archive', e('archiveMailbox')), tone: 'danger' },
  ];
  return (
    <>
      {offersConnect && (
        <SecondaryButton size="sm" disabled={action.busy} onClick={connect}>
          {connectLabel}
        </SecondaryButton>
      )}
      <OverflowMenu label={e('moreActions')} items={items} />
    </>
  );
}
