/*
 * Lists the mailboxes with their actions and, for users with `addPersonal`, offers the providers
 * for a new account. The page loads the list and owns one `overlays` object that the rows, the add
 * card and the overlays share, so a single action's busy state, error and notice serve them all.
 * Rows and card only call `open` with a kind; what opens is rendered once, below the list.
 */
import { Mail, Plus } from 'lucide-react';
import { useId } from 'react';
import { Link } from 'react-router';
import {
  MAILBOX_PROVIDERS,
  type Mailbox,
  type MailboxList,
  type MailboxProvider,
} from '#contracts/mailbox/mailboxes.ts';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { PageHeader } from '#core/kit/page/page.tsx';
import { SkeletonLines } from '#core/kit/page/states.tsx';
import { openProviderWindow } from '#core/routes/provider-window.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { providerAvailability } from '#mailbox/kit/health-rules.ts';
import {
  AddressText,
  MailboxErrorLine,
  MailboxNotice,
  MailboxResourceView,
} from '#mailbox/kit/mailbox-states.tsx';
import { OwnershipChip, SyncHealthLine } from '#mailbox/kit/mailbox-status.tsx';
import { NoAccounts } from '#mailbox/kit/no-accounts.tsx';
import { useMailboxAbilities } from '#mailbox/kit/use-mailbox-abilities.ts';
import { useMailboxResource } from '#mailbox/kit/use-mailbox-resource.ts';
import { useReconnect } from '#mailbox/kit/use-reconnect.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { mailPath } from '#mailbox/mailbox-links.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { useAccountsSidebarNav, visibleMailboxes } from '#mailbox/page/use-folder-sidebar.tsx';
import { type AccountOverlay, AccountOverlays } from './account-overlays.tsx';
import { reasonKey } from './provider-rules.ts';
import { type Overlays, useOverlays } from './use-overlays.ts';
import './accounts.css';

type PageControls = { overlays: Overlays<AccountOverlay> };

export function AccountsPage() {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const { addPersonal } = useMailboxAbilities();
  const list = useMailboxResource(() => api.list(), [api]);
  const overlays = useOverlays<AccountOverlay>(list);
  // While an overlay is open the page does not show the action's error. The password and
  // disconnect dialogs display it themselves, so it does not appear twice.
  const { action, overlay } = overlays;
  // Rows, the empty state and the overlays work with this selection, while the sidebar hook gets
  // the loaded list as it is.
  const mailboxes = visibleMailboxes(list.data?.mailboxes);
  useAccountsSidebarNav(list.data?.mailboxes);
  return (
    <>
      <PageHeader icon={<Mail />} title={e('accounts')} lead={e('accountsLead')} />
      <MailboxNotice message={action.notice} />
      {!overlay && <MailboxErrorLine error={action.error} />}
      <MailboxResourceView resource={list} loading={<SkeletonLines rows={5} />}>
        {(loaded) => (
          <>
            <Card title={e('myAccounts')} lead={e('privateExplain')}>
              {mailboxes.length === 0 ? (
                <NoAccounts />
              ) : (
                <ul className="mb-accounts">
                  {mailboxes.map((mailbox) => (
                    <AccountRow
                      key={mailbox.id}
                      {...{ mailbox, overlays }}
                      onChanged={list.reload}
                    />
                  ))}
                </ul>
              )}
            </Card>
            {addPersonal && <AddAccountCard list={loaded} overlays={overlays} />}
          </>
        )}
      </MailboxResourceView>
      <AccountOverlays {...overlays} mailboxes={mailboxes} reload={list.reload} />
    </>
  );
}

/**
 * Shows one mailbox with its links, overflow menu and sync line. What is offered depends on
 * ownership, provider, status and access. `nameId` ties button texts that repeat in each row to
 * the name of the mailbox for screen readers.
 */
function AccountRow({
  mailbox,
  overlays: { action, open },
  onChanged,
}: PageControls & { mailbox: Mailbox; onChanged(): void }) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const { organizationId } = useWorkspace();
  const reconnect = useReconnect(action.run, () => open({ kind: 'password', mailbox }));
  const nameId = useId();
  const { id, address, access, provider, connectRequestedFromYou } = mailbox;
  const isPersonal = mailbox.ownership === 'personal';

  async function sync() {
    // The list is reloaded only after a truthy answer; a call that yields none leaves it alone.
    if (await action.run(() => api.sync(id), { notice: e('syncQueued') })) onChanged();
  }

  const items: MenuItem[] = [];
  // Folder roles are offered for IMAP mailboxes only. A personal one needs no further right,
  // another needs `access.manage`.
  if (provider === 'imap' && (isPersonal || access.manage)) {
    items.push({
      key: 'folders',
      label: e('manageFolders'),
      onSelect: () => open({ kind: 'folders', mailbox }),
    });
  }
  // A personal mailbox that is already disconnected gets no such item, and neither does one of
  // other ownership. If both items are absent, no menu is rendered.
  if (isPersonal && mailbox.status !== 'disconnected') {
    items.push({
      key: 'disconnect',
      label: e('disconnect'),
      tone: 'danger',
      onSelect: () => open({ kind: 'disconnect', mailbox }),
    });
  }
  // The sync line gets `onSync` only with read access, and `onReconnect` only for a personal
  // mailbox, a connect request to this user or `access.manage`; otherwise the handler is
  // undefined. An empty display name falls back to the address.
  return (
    <li>
      <div className="mb-account-name">
        <b id={nameId}>
          <bdi>{mailbox.displayName || address}</bdi>
        </b>
        <AddressText address={address} />
        <OwnershipChip ownership={mailbox.ownership} />
        <Chip tone="outline">{e(`provShort_${provider}`)}</Chip>
        {connectRequestedFromYou && (
          <Link to={mailPath(organizationId, `connect/${id}`)}>
            <Chip tone="warning">{e('connectRequested')}</Chip>
          </Link>
        )}
      </div>
      <div className="mb-account-actions">
        <Link
          className="vk-btn vk-btn-secondary vk-btn-sm"
          aria-describedby={nameId}
          to={mailPath(organizationId, `m/${id}`)}
        >
          {e('openMailbox')}
        </Link>
        <SecondaryButton
          size="sm"
          aria-describedby={nameId}
          onClick={() => open({ kind: 'settings', mailbox })}
        >
          {e('settings')}
        </SecondaryButton>
        <span>
          {items.length > 0 && (
            <OverflowMenu label={e('moreActions')} items={items} describedBy={nameId} />
          )}
        </span>
      </div>
      <SyncHealthLine
        mailbox={mailbox}
        describedBy={nameId}
        busy={action.busy}
        onSync={access.read ? sync : undefined}
        onReconnect={
          isPersonal || connectRequestedFromYou || access.manage
            ? () => reconnect(mailbox)
            : undefined
        }
      />
    </li>
  );
}

/**
 * Renders one button for each entry of `MAILBOX_PROVIDERS`. IMAP asks for its data in an overlay
 * without a server call first; the others fetch an authorize URL and open it.
 */
function AddAccountCard({
  list,
  overlays: { action, open },
}: PageControls & { list: MailboxList }) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const { used, max } = list.limits.personal;
  // With `used` 3 and `max` 3 the limit is reached, and `>=` also holds when `used` already
  // exceeds `max`. The provider buttons are then disabled and the note changes its text.
  const isFull = used >= max;

  async function add(provider: MailboxProvider) {
    if (provider === 'imap') return open({ kind: 'add' });
    // The key marks which button started the action. `action.busyKey` is compared with it below,
    // so one button reads as redirecting while the shared `busy` disables them all.
    const start = await action.run(() => api.startPersonalOAuth(provider), {
      key: `oauth:${provider}`,
    });
    if (start) openProviderWindow(start.authorizeUrl);
  }

  return (
    <Card title={e('addAccountTitle')} lead={e('addAccountLead')}>
      <p className="app-note">{e(isFull ? 'limitReached' : 'personalLimit', { used, max })}</p>
      <div className="mb-providers">
        {MAILBOX_PROVIDERS.map((provider) => {
          const { available, reason } = providerAvailability(list.providers, provider);
          return (
            <div key={provider}>
              <SecondaryButton
                block
                icon={<Plus />}
                disabled={!available || isFull || action.busy}
                onClick={() => add(provider)}
              >
                {e(action.busyKey === `oauth:${provider}` ? 'redirecting' : `prov_${provider}`)}
              </SecondaryButton>
              {!available && reason && <small className="app-note">{e(reasonKey(reason))}</small>}
            </div>
          );
        })}
      </div>
    </Card>
  );
}
